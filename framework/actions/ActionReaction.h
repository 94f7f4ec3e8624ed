#pragma once
#include "engine/time/Routine.h"
#include "framework/actions/ActionBase.h"
#include "framework/events/FrameworkEvent.h"
#include "framework/wiring/RawConditions.h"

// Asks the reactions of another object to react to a word. Those that do answer after a while.
class ActionReaction : public ActionBase {
public:
    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionReaction+Module"};
        static void Describe(Description<Module>& type);

        bool enabled = true;  // only stored
        Text key = None;
        float delay = 0;                                 // before a receiver answers
        std::optional<RawConditions::Block> conditions;  // of a receiver, about the sender
        FrameworkEventTransform
            events;  // with who reacted, for a sender; with its own target, for a receiver
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionReaction"};
    static void Describe(Description<ActionReaction>& type);

    // Asks all at the target and below, or from one of the target's parents down.
    virtual void SendReaction(GameObject* target, const Text& key, bool strictKeyCheck, int nthParent);
    virtual void SendReaction(Transform* target, const Text& key, bool strictKeyCheck, int nthParent);
    virtual bool ReceiveReaction(Transform* sender, const Text& key, bool strictKeyCheck);

    Array<Module> senders, receivers;

private:
    Routine SendReceive(std::size_t receiver);
};
