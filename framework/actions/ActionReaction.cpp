/*
 * Lets actions on different objects answer each other by key. SendReaction offers the key to the
 * ActionReactions on the target and below it, and ReceiveReaction starts a delayed SendReceive for
 * each receiver module that accepts. The sender then raises its own events for those that
 * answered, without waiting for their delays.
 */
#include "framework/actions/ActionReaction.h"

#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/Names.h"

void ActionReaction::Describe(Description<ActionReaction>& type) {
    using Self = ActionReaction;
    type.Extends<ActionBase>()
        .Saved("senders", &Self::senders)
        .Saved("receivers", &Self::receivers)
        .Designers<void, Self, GameObject*, const Text&, bool, int>("SendReaction", &Self::SendReaction)
        .Designers<void, Self, Transform*, const Text&, bool, int>("SendReaction", &Self::SendReaction)
        .Designers("ReceiveReaction", &Self::ReceiveReaction);
}

void ActionReaction::Module::Describe(Description<Module>& type) {
    type.Saved("enabled", &Module::enabled)
        .Saved("key", &Module::key)
        .Saved("delay", &Module::delay)
        .Saved("conditions", &Module::conditions)
        .Saved("events", &Module::events);
}

void ActionReaction::SendReaction(GameObject* target, const Text& key, bool strictKeyCheck, int nthParent) {
    if (target) SendReaction(&target->GetTransform(), key, strictKeyCheck, nthParent);
}

void ActionReaction::SendReaction(Transform* target, const Text& key, bool strictKeyCheck, int nthParent) {
    if (!IsActiveAndEnabled() || !target) return;
    if (nthParent > 0) target = GetNthParent(*target, nthParent);
    if (!target) return;

    // Everyone is asked before the sender's events are raised. The references are tested again
    // below, since an earlier event may have removed a receiver.
    std::vector<Ref<ActionReaction>> reacting;
    for (ActionReaction* other : target->GetGameObject().GetComponentsInChildren<ActionReaction>())
        if (other->ReceiveReaction(&GetTransform(), key, strictKeyCheck)) reacting.push_back(other);
    for (const Module& sender : senders)
        if (sender.key == key)
            for (ActionReaction* receiver : reacting)
                if (receiver) sender.events(&receiver->GetTransform());
}

bool ActionReaction::ReceiveReaction(Transform* sender, const Text& key, bool) {
    if (!IsActiveAndEnabled() || !sender) return false;
    bool reacts = false;
    for (std::size_t i = 0; i < receivers.size(); ++i) {
        const Module& receiver = receivers[i];
        // Receivers match loosely and without regard to case, while the sender's own modules above
        // need the exact key.
        if (!ContainsIgnoringCase(receiver.key, key)) continue;
        // A receiver without conditions accepts any sender.
        if (receiver.conditions && !receiver.conditions->Check(&GetGameObject(), &sender->GetGameObject()))
            continue;
        // Takes the index, not a reference to the module, which could dangle if the array changed
        // during the delay.
        StartRoutine(*this, SendReceive(i));
        reacts = true;
    }
    return reacts;
}

Routine ActionReaction::SendReceive(std::size_t receiver) {
    co_await Seconds(receivers[receiver].delay);
    // Passes on this action's target, not the sender, and reads it after the delay, so a SetTarget
    // in between counts.
    receivers[receiver].events(target);
}
