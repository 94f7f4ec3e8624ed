/*
 * Catches the ghost when a holder that still says no is moved over its socket. The holder is set
 * to yes, gets the ghost's picture and shrinks with the ghost inside for 2 seconds.
 * HandleTweenComplete then restores the holder, sends the ghost back, and GoOn starts the 28
 * seconds until it is free.
 */
#include "content/first-world/VelmoraFirstCatchableGhost.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Calls.h"
#include "framework/wiring/EventSequencer.h"

constexpr float CatchDuration = 2, TimeAway = 28;

void VelmoraFirstCatchableGhost::Describe(Description<VelmoraFirstCatchableGhost>& type) {
    type.Extends<Component>()
        .Saved("hauntingCurtain", &VelmoraFirstCatchableGhost::hauntingCurtain)
        .Saved("free", &VelmoraFirstCatchableGhost::free);
}

void VelmoraFirstCatchableGhost::Begin() {
    Need<Socket>().onEnteringOverSocket += {this, &VelmoraFirstCatchableGhost::Socket_OnEnteringOverSocket};
}

void VelmoraFirstCatchableGhost::Rest() {
    // A catch that was still shrinking is finished at once, so neither holder nor ghost stays
    // half-sized.
    if (container) HandleTweenComplete();
}

void VelmoraFirstCatchableGhost::GoOn() {
    // GoOn also runs after each catch, so an older call is cancelled first. The time already
    // waited is not saved: after a load the full 28 seconds begin again.
    CancelCalls(this);
    if (!free) CallLater(this, &VelmoraFirstCatchableGhost::SetGhostFree, TimeAway);
}

void VelmoraFirstCatchableGhost::Socket_OnEnteringOverSocket(Socket*, SocketHandlerBase* over,
                                                             const ZoneEventData&,
                                                             const DraggableEventData&) {
    auto* holder = over ? over->GetGameObject().GetComponentInChildren<DataHolderBool>() : nullptr;
    const bool isOut = GetTransform().GetLocalScale().x > 0;
    // A holder with a yes is taken, and a ghost scaled to zero is not out, so neither leads to a
    // catch.
    if (!holder || holder->CheckAnyTrue() || !IsFree() || !isOut) return;
    if (auto* sequencer = holder->GetGameObject().GetComponentInParent<EventSequencer>())
        sequencer->Play(true);
    holder->SetValue(true, 0, true);
    free = false;
    if (hauntingCurtain) hauntingCurtain->StopCurrentGhostMovement();
    ShowIn(holder->GetGameObject());
    jar = holder;
    // The old parent must be noted before the ghost moves into the holder, whose shrinking then
    // carries it along.
    home = GetTransform().GetParent();
    container = &holder->GetTransform();
    GetTransform().SetParent(container);
    tween = TweenLocalScale(*container, {}, CatchDuration)
                .Then(this, &VelmoraFirstCatchableGhost::HandleTweenComplete);
}

// Its picture is seen in there, and slips out.
void VelmoraFirstCatchableGhost::ShowIn(const GameObject& inside) const {
    const Ref<Sprite> look = Need<SpriteRenderer>().sprite;
    if (auto* caught = inside.GetComponentInChildren<SpriteRenderer>(true)) caught->sprite = look;
    if (auto* escaping = inside.GetComponentInChildren<ParticleSystem>(true)) escaping->sprite = look;
}

void VelmoraFirstCatchableGhost::HandleTweenComplete() {
    // Rest may come here in the middle of the tween, which would go on shrinking the holder.
    tween.Kill();
    if (container) container->SetLocalScale({1, 1, 1});
    // An empty container means that no catch is under way, which Rest relies on.
    container = nullptr;
    if (hauntingCurtain) {
        hauntingCurtain->PutBackCurrentGhost();
    } else {
        GetTransform().SetParent(home);
        GetTransform().SetLocalPosition({});
        GetTransform().SetLocalScale({});
    }
    GoOn();
}
