#pragma once
#include "engine/time/Tween.h"
#include "framework/actions/modules/ActionBasicProperty.h"
#include "framework/events/FrameworkEvent.h"

class Room;

// A change of a target that can be taken back: a record among the fields of the component that gives the
// commands. Each command ends the one before. One that is under way when its room is saved is given again
// when the room is loaded. What changes, and how, concrete modules say.
class ActionModule {
public:
    enum class PosRotType { Local, World };
    enum class AnimateType { Simple, Accumulative, Shifting };  // each command moves the goal on, or both
    // clang-format off
    enum class ScaleType {
        UniformScale, FreeScale, UniformWidthSize, UniformHeightSize, DynamicSize, FixedSize
    };
    // clang-format on
    enum class SizingType { ShrinkAndStretch, ShrinkOnly, StretchOnly };
    enum class DynamicType { ShrinkOnly, StretchOnly };

    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModule"};
    static void Describe(Description<ActionModule>& type);
    virtual ~ActionModule() = default;

    // The component that keeps the module says so when it is created, and whether saves are to take it up
    // again.
    virtual void SetOwner(Component& component);
    void InitSaveLoad();

    void Execute(Transform* target, Shared<ActionBasicProperty> property);
    void Execute(Transform* target, float duration, float inDelay);
    // Without a target, what was done to the last one.
    void Revert(Transform* target, Shared<ActionBasicProperty> property);
    void Revert(Transform* target, float duration, float outDelay);
    virtual void Halt(bool finish);  // all tweens of the target, whoever began them

    virtual bool IsRunning() const;
    float GetTweenProgress() const;  // from 0 to 1; -1 when idle

    virtual void BeforeSave(Room*);
    virtual void AfterLoad(Room*);

    Event<> OnExecuteStart, OnExecuteEnd, OnRevertStart, OnRevertEnd;
    FrameworkEventTransform SendActionTarget;  // before each of these
    FrameworkEvent<> ExecuteStarted, ExecuteEnded, RevertStarted, RevertEnded;

    bool subModule = false;          // part of a larger change, which speaks for it
    bool noEventsNextRound = false;  // the next command that comes to its end says nothing
    float tweenStartTime = 0;        // game time; negative for the way back, -1 after a halt, 0 when idle
    float tweenSavedTime = -1;       // how long what was under way had run when it was saved
    Shared<ActionBasicProperty> lastProperty;
    Ref<Transform> lastTarget;
    Ref<GameObject> debugGO;

protected:
    friend class ActionModuleTransform;

    virtual const Type& GetType() const = 0;
    virtual bool IsReady(Transform&) { return true; }  // false: there is nothing to command
    virtual bool TellsFirst() const { return false; }  // that it starts, before the change begins
    virtual void Change(Transform& target, ActionWay way) = 0;
    virtual void StepGoals(float /*steps*/) {}  // of modules whose goals move with each command
    virtual void GiveAgain(ActionWay way);
    virtual void HaltTweens(bool finish);

    // What a change is made of. The command ends with what EndWith gets; End ends it as soon as all know that
    // it began. A change without either goes on until the next command.
    Tween Timed(const Tween& tween) { return Delayed(tween).With(GetTiming().GetEase(way)); }
    Tween Delayed(const Tween& tween);  // moves like any tween
    void EndWith(const Tween& tween);
    void End();
    const ActionBasicProperty& GetTiming() const;

    Ref<Component> owner;
    Ref<Transform> target;  // of the present command
    std::vector<Tween> tweens;

private:
    enum class Silence { None, Part, Round };

    void Give(ActionWay newWay, Transform* newTarget, Shared<ActionBasicProperty> property);
    void Tell(const Event<>& code, const FrameworkEvent<>& designers);

    ActionWay way = ActionWay::Execute;
    Silence silence = Silence::None;  // of the present command, from start to end
    unsigned rounds = 0;              // commands so far: a listener may give the next one at any moment
    bool isStarting = false, endsAtOnce = false;
    bool initedSaveLoad = false;
};

template <>
inline constexpr auto EnumerationOf<ActionModule::PosRotType> =
    Enumeration({"Modules", "Framework.ActionModules.ActionModule+PosRotType"}, {{"Local", 0}, {"World", 1}});
template <>
inline constexpr auto EnumerationOf<ActionModule::AnimateType> =
    Enumeration({"Modules", "Framework.ActionModules.ActionModule+AnimateType"},
                {{"Simple", 0}, {"Accumulative", 1}, {"Shifting", 2}});
template <>
inline constexpr auto EnumerationOf<ActionModule::ScaleType> =
    Enumeration({"Modules", "Framework.ActionModules.ActionModule+ScaleType"}, {{"UniformScale", 0},
                                                                                {"FreeScale", 1},
                                                                                {"UniformWidthSize", 2},
                                                                                {"UniformHeightSize", 3},
                                                                                {"DynamicSize", 4},
                                                                                {"FixedSize", 5}});
template <>
inline constexpr auto EnumerationOf<ActionModule::SizingType> =
    Enumeration({"Modules", "Framework.ActionModules.ActionModule+SizingType"},
                {{"ShrinkAndStretch", 0}, {"ShrinkOnly", 1}, {"StretchOnly", 2}});
template <>
inline constexpr auto EnumerationOf<ActionModule::DynamicType> = Enumeration(
    {"Modules", "Framework.ActionModules.ActionModule+DynamicType"}, {{"ShrinkOnly", 0}, {"StretchOnly", 1}});
