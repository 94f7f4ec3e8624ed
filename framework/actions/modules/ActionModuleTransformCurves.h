#pragma once
#include "engine/math/AnimationCurve.h"
#include "framework/actions/modules/ActionModule.h"

// Moves, turns and resizes its target along curves that designers draw. What a save interrupts goes on from
// there.
class ActionModuleTransformCurves : public ActionModule {
public:
    enum class AnimationType { Position, LocalPosition, Rotation, LocalRotation, UniformScale, FreeScale };
    enum class AnimationTrigger { OnExecuteAndRevert, OnExecuteOnly, OnRevertOnly };  // for designers' notes

    struct Curves {
        static constexpr TypeName Stored{"Modules",
                                         "Framework.ActionModules.ActionModuleTransformCurves+Curves"};
        static void Describe(Description<Curves>& type);

        AnimationCurve curveX = AnimationCurve::Linear(0, 0, 1, 1), curveY = curveX;
    };

    struct Module {
        static constexpr TypeName Stored{"Modules",
                                         "Framework.ActionModules.ActionModuleTransformCurves+Module"};
        static void Describe(Description<Module>& type);

        Vector2 GetGoal(ActionWay way) const;
        bool UseOnlyX() const;  // of its value

        bool enabled = true;
        AnimationType type = AnimationType::Position;
        bool separateSets = false;  // the way back has curves of its own
        Turn rotateMode = Turn::Shortest;
        Vector2 value, origin;  // where it is executed, and reverted; sizes always go back to 1
        Vector2 difference;     // only stored
        Curves curveExecute, curveRevert;
        float savedProgress = 0;  // how long it had run when it was saved
        Tween tweener;            // the last of its tweens
    };

    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleTransformCurves"};
    static void Describe(Description<ActionModuleTransformCurves>& type);
    void BeforeSave(Room* room) override;

    Array<Module> modules = None;  // the first that is enabled ends the command

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleTransformCurves>(); }
    bool TellsFirst() const override { return true; }
    void Change(Transform& target, ActionWay way) override;
    void GiveAgain(ActionWay way) override;

private:
    void Play(Module& module, Transform& target, ActionWay way);

    Array<float> tweenProgresses = None;  // only stored
    bool goesOn = false;                  // where a save interrupted it
};

template <>
inline constexpr auto EnumerationOf<ActionModuleTransformCurves::AnimationType> = Enumeration(
    {"Modules", "Framework.ActionModules.ActionModuleTransformCurves+AnimationType"}, {{"Position", 0},
                                                                                       {"LocalPosition", 1},
                                                                                       {"Rotation", 2},
                                                                                       {"LocalRotation", 3},
                                                                                       {"UniformScale", 4},
                                                                                       {"FreeScale", 5}});
template <>
inline constexpr auto EnumerationOf<ActionModuleTransformCurves::AnimationTrigger> =
    Enumeration({"Modules", "Framework.ActionModules.ActionModuleTransformCurves+AnimationTrigger"},
                {{"OnExecuteAndRevert", 0}, {"OnExecuteOnly", 1}, {"OnRevertOnly", 2}});
