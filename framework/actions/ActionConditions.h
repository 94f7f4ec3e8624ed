/*
 * Holds the rules and reactions of an action as a list of modules that designers fill in and can
 * switch on and off by index. Execute and Revert share one private Run and differ in the modules
 * and events it uses. The overloads with a component first set the inherited target, which the
 * rules and the events then receive. source is shared by modules, while result is overwritten as
 * their rules are checked.
 */
#pragma once
#include "framework/actions/ActionBase.h"
#include "framework/events/FrameworkEvent.h"
#include "framework/wiring/RawConditions.h"

// An action that depends on rules. Each of its modules whose rules hold raises its events, and hands what the
// rules looked at to a component, as its target.
class ActionConditions : public ActionBase {
public:
    // Says which command a module answers to.
    enum class ModuleType { Execute, Revert, ExecuteAndRevert };
    // Where the object given to the rules comes from: null for None, this action's object for
    // Self, the action's source for General, the module's own source for Custom.
    enum class SourceType { None, Self, General, Custom };
    enum class TriggerType {
        None,
        DraggableTap,
        DraggablePointerDown,
        DraggablePointerUp,
        DraggableSocketEnter,
        DraggableSocketExit
    };
    // A type of its own, so that the event has its own stored name.
    struct FrameworkTransformDelegate : FrameworkEvent<Transform*> {
        static constexpr TypeName Stored{"Extensions",
                                         "Framework.Extensions.ActionConditions+FrameworkTransformDelegate"};
    };

    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ActionConditions+Module"};
        static void Describe(Description<Module>& type);

        bool enabled = true;
        ModuleType type = ModuleType::Execute;
        SourceType sourceType = SourceType::None;
        FrameworkTransformDelegate executeEvents, revertEvents;  // with the action's target
        // Read only when sourceType is Custom.
        Ref<GameObject> source;
        RawConditions::Block block;
        // Gets the result in its target field after the events; null when nothing is to be handed
        // over.
        Ref<Component> component;
        Array<TriggerType> triggerEvents = None;  // only stored
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ActionConditions"};
    static void Describe(Description<ActionConditions>& type);

    // Neither changes the target, so the one set last is used again.
    void Execute() override { Run(true); }
    void Revert() override { Run(false); }
    void Execute(Component* about);  // makes it the target
    void Revert(Component* about);

    void ModuleSetActive(int index, bool active);
    void ModuleToggleActive(int index, bool active);  // switches it the other way: scenes rely on it
    void ModuleExclusiveActive(int index);
    void ModuleSetActiveAll(bool active);  // so does this

    Ref<GameObject> source;
    // Null when the rules last checked found nothing, and set even if they didn't hold.
    Ref<Transform> result;  // of the last rules
    // Run goes through them in this order, so the last module checked decides the result that
    // remains.
    Array<Module> modules;

private:
    void Run(bool executes);
    GameObject* GetSource(const Module& module) const;
    void HandOver(Component& component);
    // The size is cast to int so that a negative index isn't compared as a huge unsigned number.
    bool Has(int index) const { return index >= 0 && index < static_cast<int>(modules.size()); }
};

// Written by hand to match the enum's order; a new ModuleType needs an entry here as well.
template <>
inline constexpr auto EnumerationOf<ActionConditions::ModuleType> =
    Enumeration({"Extensions", "Framework.Extensions.ActionConditions+ModuleType"},
                {{"Execute", 0}, {"Revert", 1}, {"ExecuteAndRevert", 2}});
template <>
inline constexpr auto EnumerationOf<ActionConditions::SourceType> =
    Enumeration({"Extensions", "Framework.Extensions.ActionConditions+SourceType"},
                {{"None", 0}, {"Self", 1}, {"General", 2}, {"Custom", 3}});
template <>
inline constexpr auto EnumerationOf<ActionConditions::TriggerType> = Enumeration(
    {"Extensions", "Framework.Extensions.ActionConditions+TriggerType"}, {{"None", 0},
                                                                          {"DraggableTap", 1},
                                                                          {"DraggablePointerDown", 2},
                                                                          {"DraggablePointerUp", 3},
                                                                          {"DraggableSocketEnter", 4},
                                                                          {"DraggableSocketExit", 5}});
