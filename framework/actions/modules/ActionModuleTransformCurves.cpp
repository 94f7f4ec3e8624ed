/*
 * Plays several modules on one target at the same time, each tweening one property between its two
 * goals along a drawn curve. Change hands every enabled module to Play, which builds the tweens
 * and keeps the last one in the module. BeforeSave notes how far that tween has run, and GiveAgain
 * raises goesOn around the base call so that Play goes on from the noted time instead of from the
 * beginning.
 */
#include "framework/actions/modules/ActionModuleTransformCurves.h"

#include <utility>

#include "framework/utility/ComponentExtensions.h"

void ActionModuleTransformCurves::Describe(Description<ActionModuleTransformCurves>& type) {
    type.Extends<ActionModule>()
        .Saved("modules", &ActionModuleTransformCurves::modules)
        .Saved("tweenProgresses", &ActionModuleTransformCurves::tweenProgresses);
}

// The tween itself isn't stored; savedProgress is what remains of it.
void ActionModuleTransformCurves::Module::Describe(Description<Module>& type) {
    type.Saved("enabled", &Module::enabled)
        .Saved("type", &Module::type)
        .Saved("separateSets", &Module::separateSets)
        .Saved("rotateMode", &Module::rotateMode)
        .Saved("value", &Module::value)
        .Saved("origin", &Module::origin)
        .Saved("difference", &Module::difference)
        .Saved("curveExecute", &Module::curveExecute)
        .Saved("curveRevert", &Module::curveRevert)
        .Saved("savedProgress", &Module::savedProgress);
}

void ActionModuleTransformCurves::Curves::Describe(Description<Curves>& type) {
    type.Saved("curveX", &Curves::curveX).Saved("curveY", &Curves::curveY);
}

Vector2 ActionModuleTransformCurves::Module::GetGoal(ActionWay way) const {
    const bool executes = way == ActionWay::Execute;
    // A uniform scale copies x to both sides, so a value of {2, 3} is executed as {2, 2}.
    if (type == AnimationType::UniformScale) return executes ? Vector2{value.x, value.x} : Vector2{1, 1};
    if (type == AnimationType::FreeScale) return executes ? value : Vector2{1, 1};
    return executes ? value : origin;
}

bool ActionModuleTransformCurves::Module::UseOnlyX() const {
    return type == AnimationType::Rotation || type == AnimationType::LocalRotation ||
           type == AnimationType::UniformScale;
}

void ActionModuleTransformCurves::Change(Transform& target, ActionWay way) {
    bool isFirst = true;
    for (Module& module : modules) {
        if (!module.enabled) continue;
        Play(module, target, way);
        // Play has to come first, since it fills tweener. All modules share one duration, so the
        // first can end the command for the rest.
        if (std::exchange(isFirst, false)) EndWith(module.tweener);
    }
}

// It ends where it began.
static bool IsWag(const ActionModuleTransformCurves::Module& module) {
    const Vector2 way = module.GetGoal(ActionWay::Execute) - module.GetGoal(ActionWay::Revert);
    const auto& [curveX, curveY] = module.curveExecute;
    // Each axis in use must have no distance to go or a curve that is at exactly 0 at time 1. A
    // way of {3, 0} passes with curveX back at 0, whatever curveY does. Where the two goals are
    // equal nothing wags.
    return way != Vector2() && way.x * curveX.Evaluate(1) == 0 &&
           (module.UseOnlyX() || way.y * curveY.Evaluate(1) == 0);
}

void ActionModuleTransformCurves::Play(Module& module, Transform& target, ActionWay way) {
    const bool executes = way == ActionWay::Execute;
    const Vector2 goal = module.GetGoal(way);
    const Vector2 start = module.GetGoal(executes ? ActionWay::Revert : ActionWay::Execute);
    const Curves& curves = executes || !module.separateSets ? module.curveExecute : module.curveRevert;
    const float duration = GetTiming().duration;
    // Taken and cleared on each play, so a time saved earlier can't shift a later command; unless
    // goesOn is set it is dropped.
    const float saved = std::exchange(module.savedProgress, 0.f), progress = goesOn ? saved : 0;
    // The one before may have been cut short anywhere.
    const bool wags = executes && IsWag(module), beginsAtHome = wags || progress > 0;
    const bool beginsAtOnce = progress > 0 || (wags && GetTiming().GetDelay(way) == 0);
    const auto play = [&](const Tween& tween, const AnimationCurve& curve) {
        // For two axes this runs twice and tweener keeps the y tween, which has the same duration
        // as the x one.
        module.tweener = Delayed(tween).With(curve);
        if (beginsAtOnce) module.tweener.GoOnFrom(progress);
    };

    switch (module.type) {
        case AnimationType::Position:
            // Set before the tweens are made, so that they run from the start and not from where
            // the last one left the target.
            if (beginsAtHome) target.SetPosition(start);
            play(TweenPositionX(target, goal.x, duration), curves.curveX);
            play(TweenPositionY(target, goal.y, duration), curves.curveY);
            break;
        case AnimationType::LocalPosition:
            if (beginsAtHome) target.SetLocalPosition(start);
            play(TweenLocalPositionX(target, goal.x, duration), curves.curveX);
            play(TweenLocalPositionY(target, goal.y, duration), curves.curveY);
            break;
        case AnimationType::Rotation:
            // Angles are kept clockwise, so start and goal both change sign.
            if (beginsAtHome) SetRotation(target, -start.x);
            play(TweenAngle(target, -goal.x, duration, module.rotateMode), curves.curveX);
            break;
        case AnimationType::LocalRotation:
            if (beginsAtHome) SetLocalRotation(target, -start.x);
            play(TweenLocalAngle(target, -goal.x, duration, module.rotateMode), curves.curveX);
            break;
        case AnimationType::UniformScale:
            if (beginsAtHome) SetLocalScale(target, start);
            play(TweenLocalScale(target, {goal.x, goal.x, goal.x}, duration), curves.curveX);
            break;
        case AnimationType::FreeScale:
            if (beginsAtHome) SetLocalScale(target, start);
            play(TweenLocalScaleX(target, goal.x, duration), curves.curveX);
            play(TweenLocalScaleY(target, goal.y, duration), curves.curveY);
            break;
    }
}

void ActionModuleTransformCurves::BeforeSave(Room* room) {
    ActionModule::BeforeSave(room);
    for (Module& module : modules) module.savedProgress = module.tweener.GetElapsed();
}

void ActionModuleTransformCurves::GiveAgain(ActionWay way) {
    // Set for the base call alone: a save also leaves savedProgress behind in a game that plays
    // on, and a fresh command must begin at 0.
    goesOn = true;
    ActionModule::GiveAgain(way);
    goesOn = false;
}
