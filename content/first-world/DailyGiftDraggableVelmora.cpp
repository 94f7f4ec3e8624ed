/*
 * Brings a toy out of its chest in a bubble. GiveGift puts the toy into the bubble's socket, opens
 * the chest and sets two calls: one sends the bubble up, the other shuts the chest. The end of the
 * rise, a save of the room or a first frame with the gift already active all lead to SafeRelease,
 * which frees the toy and destroys the bubble. The flag releasing spans that whole time, so that a
 * gift is not started twice and a release is done once.
 */
#include "content/first-world/DailyGiftDraggableVelmora.h"

#include "engine/time/Calls.h"
#include "engine/time/Tween.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/rooms/RoomManager.h"

constexpr float ReleaseDelay = 0.5f, ClosingDelay = 1;
constexpr float Top = 7, RiseDuration = 3;

void DailyGiftDraggableVelmora::Describe(Description<DailyGiftDraggableVelmora>& type) {
    type.Extends<DailyGiftDraggable>().Saved("bubbleBurst", &DailyGiftDraggableVelmora::bubbleBurst);
}

// It sleeps until its day. One that is awake in its bubble was given just when the room was saved.
void DailyGiftDraggableVelmora::OnFirstFrame() {
    if (releasing || !active) return;
    FindParts();
    // Set here too, because SafeRelease returns at once without it, and so that GiveGift does not
    // start the show meanwhile.
    releasing = true;
    CallLater(this, &DailyGiftDraggableVelmora::SafeRelease, 0);
}

void DailyGiftDraggableVelmora::FindParts() {
    const GameObject* holder = GetGameObject().GetParent();
    // The parts are read from the tree, so this has to run while the toy still hangs in its
    // socket: its parent holds the socket, and the socket's parent is the bubble. Each part may be
    // missing, and the later steps check for that.
    socket = holder ? holder->GetComponent<Socket>() : nullptr;
    bubble = socket ? socket->GetTransform().GetParent() : nullptr;
    clickable = GetGameObject().GetComponentInParent<Clickable>(true);
    if (clickable)
        chestAnimator = clickable->GetGameObject().GetComponentInChildren<ActionBaseAnimator>(true);
}

void DailyGiftDraggableVelmora::GiveGift() {
    if (releasing || !active) return;
    releasing = true;
    FindParts();
    if (auto* rooms = ManagerRunner::Find<RoomManager>())
        rooms->OnRoomBeforeSave += {this, &DailyGiftDraggableVelmora::RoomManager_OnBeforeSave};
    if (clickable) {
        // A tween still running on the chest would write over the scale that is set next.
        KillTweens(clickable->GetTransform());
        clickable->GetTransform().SetLocalScale({1, 1, 1});
    }
    if (bubble) {
        bubble->GetGameObject().SetActive(true);
        bubble->SetLocalScale({1, 1, 1});
    }
    if (chestAnimator) {
        chestAnimator->currentIndex = 0;
        chestAnimator->Execute();
    }
    if (socket) {
        // The size is kept aside and put back, so that the toy looks the same whatever being
        // received does to its scale.
        const Vector3 size = GetTransform().GetLocalScale();
        socket->TryToReceive(&GetGameObject());
        GetTransform().SetLocalScale(size);
        GetTransform().SetLocalPosition({});
    }
    // Both calls count from now: the bubble leaves after 0.5 s, the chest shuts after 1 s, and
    // with a rise of 3 s the release comes at about 3.5 s.
    CallLater(this, &DailyGiftDraggableVelmora::ReleaseBubble, ReleaseDelay);
    CallLater(this, &DailyGiftDraggableVelmora::CloseChest, ClosingDelay);
}

void DailyGiftDraggableVelmora::ReleaseBubble() {
    DailyGiftDraggable::GiveGift();
    // With nothing to rise, the release comes at once, before the chest's own call is due;
    // SafeRelease cancels that call and shuts the chest itself.
    if (!bubble) return SafeRelease();
    TweenPositionY(*bubble, Top, RiseDuration).Then(this, &DailyGiftDraggableVelmora::SafeRelease);
}

void DailyGiftDraggableVelmora::CloseChest() {
    if (!chestAnimator) return;
    chestAnimator->Pause();  // one that still opens would go on with that
    chestAnimator->Revert();
}

// At the top, or at once when the room is saved before.
void DailyGiftDraggableVelmora::SafeRelease() {
    // Reads and clears the flag in one go, so a second call, also one set off by the steps below,
    // ends here.
    if (!std::exchange(releasing, false)) return;
    if (auto* rooms = ManagerRunner::Find<RoomManager>())
        rooms->OnRoomBeforeSave -= {this, &DailyGiftDraggableVelmora::RoomManager_OnBeforeSave};
    // After an early release, ReleaseBubble and CloseChest may still be waiting, and the first
    // would start the rise anew. As the closing is cancelled with them, it is done directly.
    CancelCalls(this);
    CloseChest();
    DailyGiftDraggable::GiveGift();
    if (socket) socket->TryToRemoveAll(true, false);
    SoundManager::PlayHere(bubbleBurst, *this);
    GameObject* chest = clickable ? &clickable->GetGameObject() : nullptr;
    if (auto* sparks = chest ? chest->GetComponentInChildren<ParticleSystemEntity>() : nullptr) {
        sparks->GetTransform().SetLocalPosition({});
        sparks->Play();
    }
    // A toy that still hangs below the bubble would be destroyed along with it at the end.
    if (bubble && GetTransform().IsChildOf(*bubble)) GetTransform().SetParent(nullptr);
    GetTransform().SetLocalScale({1, 1, 1});
    // Its bubble was its home. From now on that is the chest's lid.
    auto* lid = chest ? chest->GetComponentInChildren<PlacementCollider>() : nullptr;
    if (auto* toy = GetComponent<Draggable>(); toy && lid) toy->SetOriginalParent(lid);
    if (!bubble) return;
    // The rise may be under way when a save cuts in, so its tween is ended before the bubble it
    // moves is gone. This comes last, since the steps before still use the socket inside the
    // bubble.
    KillTweens(*bubble);
    DestroyNow(&bubble->GetGameObject());
}
