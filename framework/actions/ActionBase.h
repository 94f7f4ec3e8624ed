#pragma once
#include "engine/objects/Transform.h"

// Does one thing to its target and undoes it. Designers wire actions to taps, drops, sockets and each other.
class ActionBase : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "ActionBase"};
    static void Describe(Description<ActionBase>& type);
    void OnCreated() override;

    virtual void Execute() { isOn = true; }
    virtual void Revert() { isOn = false; }
    virtual void ExecuteRevert();  // each in turn
    virtual void SetTarget(Transform* newTarget) { target = newTarget; }

    Transform* GetTarget() const { return target; }

    Ref<Transform> target;  // its own, when nothing else is said
    bool isOn = false;

protected:
    ActionBase() = default;  // by itself it does nothing
};
