/*
 * Runs a list of modules, each with its own rules, when the action is executed or reverted. Both
 * commands end in Run, which picks the modules that apply, checks their rules against a source and
 * the target, raises their events and hands the object found to a component by looking up its
 * target field. The target is set before Run and passed to the events; result carries what the
 * rules found over to HandOver.
 */
#include "framework/actions/ActionConditions.h"

#include "engine/Log.h"

void ActionConditions::Describe(Description<ActionConditions>& type) {
    using Self = ActionConditions;
    // The written-out signatures pick the overloads that take a component; ActionBase already
    // describes the plain ones.
    type.Extends<ActionBase>()
        .Saved("source", &Self::source)
        .Saved("result", &Self::result)
        .Saved("modules", &Self::modules)
        .Designers<void, Self, Component*>("Execute", &Self::Execute)
        .Designers<void, Self, Component*>("Revert", &Self::Revert)
        .Designers("ModuleSetActive", &Self::ModuleSetActive)
        .Designers("ModuleToggleActive", &Self::ModuleToggleActive)
        .Designers("ModuleExclusiveActive", &Self::ModuleExclusiveActive)
        .Designers("ModuleSetActiveAll", &Self::ModuleSetActiveAll);
}

void ActionConditions::Module::Describe(Description<Module>& type) {
    type.Saved("enabled", &Module::enabled)
        .Saved("type", &Module::type)
        .Saved("sourceType", &Module::sourceType)
        .Saved("executeEvents", &Module::executeEvents)
        .Saved("revertEvents", &Module::revertEvents)
        .Saved("source", &Module::source)
        .Saved("block", &Module::block)
        .Saved("component", &Module::component)
        .Saved("triggerEvents", &Module::triggerEvents);
}

void ActionConditions::Execute(Component* about) {
    // The new target stays for later commands too, and null clears the old one.
    target = about ? &about->GetTransform() : nullptr;
    Execute();
}
void ActionConditions::Revert(Component* about) {
    target = about ? &about->GetTransform() : nullptr;
    Revert();
}

void ActionConditions::Run(bool executes) {
    for (std::size_t i = 0; i < modules.size(); ++i) {
        const Module& module = modules[i];
        // Only the opposite type is skipped, so ExecuteAndRevert runs for both commands.
        if (!module.enabled || module.type == (executes ? ModuleType::Revert : ModuleType::Execute)) continue;
        Transform* found = nullptr;
        const bool holds =
            module.block.Check(GetSource(module), target ? &target->GetGameObject() : nullptr, found);
        // Stored before the rules are judged, so a module that fails also replaces the result,
        // possibly with null.
        result = found;
        if (!holds) continue;
        (executes ? module.executeEvents : module.revertEvents)(target);
        // Comes after the events, so their listeners run before the component has its new target.
        if (module.component) HandOver(*module.component);
    }
    isOn = executes;
}

GameObject* ActionConditions::GetSource(const Module& module) const {
    switch (module.sourceType) {
        // clang-format off
        case SourceType::Self: return &GetGameObject();
        case SourceType::General: return source;
        case SourceType::Custom: return module.source;
        case SourceType::None: break;
            // clang-format on
    }
    return nullptr;
}

// To a field called target, if it takes transforms.
void ActionConditions::HandOver(Component& component) {
    const std::string name(component.GetType().name.Simple()), place = " on <b>" + GetName() + "</b>";
    // Goes from the component's own type up through its bases. The first field called target
    // decides: if it can't hold a transform, the search ends with an error instead of trying a
    // base.
    for (const Type* owner = &component.GetType(); owner; owner = owner->Base())
        for (const Field& field : owner->Details().fields) {
            if (field.name != "target") continue;
            if (field.type->kind == Kind::Reference && TypeOf<Transform>().Offers(*field.type->element)) {
                *static_cast<AnyRef*>(field.In(&component)) = AnyRef(result.Get());
            } else {
                Log::Error(name + ".targetcould not be set to " +
                               (result ? result->Object::Describe() : "null") + place,
                           this);
            }
            return;
        }
    Log::Error(name + " has no field with the name target" + place, this);
}

void ActionConditions::ModuleSetActive(int index, bool active) {
    if (Has(index)) modules[index].enabled = active;
}
// Doesn't look at the current state: true switches the module off, false switches it on.
void ActionConditions::ModuleToggleActive(int index, bool active) { ModuleSetActive(index, !active); }
void ActionConditions::ModuleExclusiveActive(int index) {
    // Checked first, because a bad index would otherwise leave all modules off.
    if (!Has(index)) return;
    // True disables them all here, and the next line enables the chosen one.
    ModuleSetActiveAll(true);
    ModuleSetActive(index, true);
}
void ActionConditions::ModuleSetActiveAll(bool active) {
    for (Module& module : modules) module.enabled = !active;
}
