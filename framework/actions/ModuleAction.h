#pragma once
#include "engine/math/Random.h"
#include "framework/actions/ActionBase.h"
#include "framework/actions/DraggableActionBase.h"
#include "framework/actions/modules/ActionModule.h"

// An action of either kind that hands its commands to a module. Concrete ones name the module, and say what
// designers may set on it.
template <class Base, std::derived_from<ActionModule> Module>
class ModuleAction : public Base {
public:
    void OnCreated() override {
        Base::OnCreated();
        module.SetOwner(*this);
    }
    void Execute() override { Command(true); }
    void Revert() override { Command(false); }

    void Halt(bool finish) {
        if (this->enabled) module.Halt(finish);
    }
    void NoEventsNextRound() { module.noEventsNextRound = true; }
    void SetDuration(float duration) {
        if (!property) property = ActionBasicProperty();  // a save may lack it
        property->duration = duration;
    }
    void SetRandomDuration(float duration1, float duration2) {
        SetDuration(Random::Range(duration1, duration2));
    }
    void SetProperties(Shared<ActionBasicProperty> shared) { property = std::move(shared); }

    Module module;
    Shared<ActionBasicProperty> property{ActionBasicProperty()};

protected:
    static constexpr bool IsDraggable = std::derived_from<Base, DraggableActionBase>;

    void Command(bool on) {
        if (!this->enabled) return;
        if (IsOnFirst()) this->isOn = on;
        on ? module.Execute(this->GetTarget(), property) : module.Revert(this->GetTarget(), property);
        if (!IsOnFirst()) this->isOn = on;
    }
    // Who listens to the module may ask, and give the next command.
    virtual bool IsOnFirst() const { return IsDraggable; }
};

// What many of them offer to designers.
template <class Self>
Description<Self>& OfferTiming(Description<Self>& type) {
    return type.Designers("SetDuration", &Self::SetDuration)
        .Designers("SetRandomDuration", &Self::SetRandomDuration);
}
