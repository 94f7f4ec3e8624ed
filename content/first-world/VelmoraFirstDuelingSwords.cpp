/*
 * Lets swords in sockets fight when one of them is tapped. The socket events keep the tap handler
 * on just those swords that lie in a socket, and a tap starts the Duel routine, which turns the
 * animator on and then waits. AnimationCompleted ends both. Outside a fight the animator is off,
 * apart from the moment in which Rest puts the swords into their default pose.
 */
#include "content/first-world/VelmoraFirstDuelingSwords.h"

#include "content/WhileItRuns.h"
#include "framework/core/Draggable.h"

void VelmoraFirstDuelingSwords::Describe(Description<VelmoraFirstDuelingSwords>& type) {
    using Self = VelmoraFirstDuelingSwords;
    type.Extends<Component>()
        .Saved("sockets", &Self::sockets)
        .Saved("firstSpark", &Self::firstSpark)
        .Saved("secondSpark", &Self::secondSpark)
        .Saved("sound", &Self::sound)
        .Designers("AnimationCompleted", &Self::AnimationCompleted)
        .Designers("PlayFirstPs", &Self::PlayFirstPs)
        .Designers("PlaySecondPs", &Self::PlaySecondPs);
}

void VelmoraFirstDuelingSwords::Begin() {
    animator = GetComponent<Animator>();
    for (Socket* socket : sockets) {
        if (!socket) continue;
        socket->onReceivedHandlerBase += {this, &VelmoraFirstDuelingSwords::Socket_ReceivedHandlerBase};
        socket->onRemovedHandlerBase += {this, &VelmoraFirstDuelingSwords::Socket_RemovedHandlerBase};
        // Swords that already lie in a socket are taken up here, later ones through the events.
        for (SocketHandlerBase* sword : socket->elements) Listen(sword, true);
    }
}

void VelmoraFirstDuelingSwords::Listen(const SocketHandlerBase* sword, bool listens) {
    if (auto* draggable = sword ? sword->GetComponent<Draggable>() : nullptr)
        draggable->onPointerTap.Toggle({this, &VelmoraFirstDuelingSwords::Sword_OnPointerTap}, listens);
}

void VelmoraFirstDuelingSwords::Rest() {
    if (soundAc) soundAc->Stop();
    for (auto* sword : GetGameObject().GetComponentsInChildren<Draggable>(true))  // saved in a fight
        if (sword->draggableCollider) sword->draggableCollider->SetEnabled(true);
    if (!animator) return;
    animator->SetEnabled(true);
    animator->Play("defaultSwordState");
    duel.Start(*this, DisableAnimator());
}

// When it has put the swords into their places.
Routine VelmoraFirstDuelingSwords::DisableAnimator() {
    co_await EndOfFrame();
    if (animator) animator->SetEnabled(false);
}

void VelmoraFirstDuelingSwords::Sword_OnPointerTap(const UpInputData&) {
    // One socket that is empty or unset is enough to prevent the fight.
    if (std::ranges::any_of(sockets, [](Socket* socket) { return !socket || socket->Count() == 0; })) return;
    if (auto* clash = SoundManager::Own(soundAc, sound, *this)) clash->Play();
    duel.Start(*this, Duel());
}

// Until the clip says that it is over.
Routine VelmoraFirstDuelingSwords::Duel() {
    std::vector<Component*> blades;
    for (auto* sword : GetGameObject().GetComponentsInChildren<Draggable>())
        blades.push_back(sword->draggableCollider);
    // Belongs to the routine's frame, so it lasts until the routine is stopped or returns.
    const SwitchedOff untouchable(blades);
    // Without an animator no clip would ever report its end, and the wait below would last
    // forever.
    if (!animator) co_return;
    animator->SetEnabled(true);
    animator->Play("Start");
    // Never true by itself: only stopping the routine from outside ends this wait.
    co_await Until([] { return false; });
}

void VelmoraFirstDuelingSwords::AnimationCompleted() {
    duel.Stop();
    if (animator) animator->SetEnabled(false);
}

void VelmoraFirstDuelingSwords::PlayFirstPs() {
    if (firstSpark) firstSpark->Execute();
}

void VelmoraFirstDuelingSwords::PlaySecondPs() {
    if (secondSpark) secondSpark->Execute();
}
