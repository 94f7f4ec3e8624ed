/*
 * Tweens a transform's position, rotation or scale to an executed or a reverted goal, singly or as
 * one combined command. Each single module picks its goal by the way it is given, builds a tween
 * of the timed duration and hands it to EndWith. The combined module owns one of each and passes
 * target and way on to those whose flag is set. It needs its owner first, since that is when it
 * starts listening for the ends of its parts.
 */
#include "framework/actions/modules/ActionModuleTransform.h"

#include <cmath>
#include <utility>

#include "engine/Log.h"
#include "framework/utility/Bounds.h"

void ActionModuleTransformPosition::Describe(Description<ActionModuleTransformPosition>& type) {
    type.Extends<ActionModule>()
        .Saved("type", &ActionModuleTransformPosition::type)
        .Saved("animationType", &ActionModuleTransformPosition::animationType)
        .Saved("offset", &ActionModuleTransformPosition::offset)
        .Saved("origin", &ActionModuleTransformPosition::origin)
        .Saved("difference", &ActionModuleTransformPosition::difference)
        .Saved("savedProgress", &ActionModuleTransformPosition::savedProgress);
}

void ActionModuleTransformPosition::Change(Transform& target, ActionWay way) {
    const Vector3 goal = way == ActionWay::Execute ? offset : origin;
    const auto tween = type == PosRotType::World ? TweenPosition : TweenLocalPosition;
    EndWith(Timed(tween(target, goal, GetTiming().duration)));
}

// Simple leaves both goals alone, Shifting moves both and so keeps their distance, and otherwise
// the executed goal moves alone. With offset.x 5, origin.x 1, difference.x 2 and steps -1,
// offset.x becomes 3, and under Shifting origin.x becomes -1.
void ActionModuleTransformPosition::StepGoals(float steps) {
    if (animationType != AnimateType::Simple) offset += difference * steps;
    if (animationType == AnimateType::Shifting) origin += difference * steps;
}

void ActionModuleTransformRotation::Describe(Description<ActionModuleTransformRotation>& type) {
    type.Extends<ActionModule>()
        .Saved("type", &ActionModuleTransformRotation::type)
        .Saved("mode", &ActionModuleTransformRotation::mode)
        .Saved("animationType", &ActionModuleTransformRotation::animationType)
        .Saved("rotation", &ActionModuleTransformRotation::rotation)
        .Saved("origin", &ActionModuleTransformRotation::origin)
        .Saved("difference", &ActionModuleTransformRotation::difference)
        .Saved("savedProgress", &ActionModuleTransformRotation::savedProgress);
}

void ActionModuleTransformRotation::Change(Transform& target, ActionWay way) {
    const float goal = way == ActionWay::Execute ? rotation : origin;
    const auto tween = type == PosRotType::World ? TweenAngle : TweenLocalAngle;
    // Angles are kept clockwise while the tween counts them the other way, hence the minus: a
    // rotation of 90 tweens to -90.
    EndWith(Timed(tween(target, -goal, GetTiming().duration, mode)));
}

void ActionModuleTransformRotation::StepGoals(float steps) {
    if (animationType != AnimateType::Simple) rotation += difference * steps;
    if (animationType == AnimateType::Shifting) origin += difference * steps;
}

void ActionModuleTransformScale::Describe(Description<ActionModuleTransformScale>& type) {
    type.Extends<ActionModule>()
        .Saved("scaleType", &ActionModuleTransformScale::scaleType)
        .Saved("sizeType", &ActionModuleTransformScale::sizeType)
        .Saved("dynamicType", &ActionModuleTransformScale::dynamicType)
        .Saved("animationType", &ActionModuleTransformScale::animationType)
        .Saved("scale", &ActionModuleTransformScale::scale)
        .Saved("origin", &ActionModuleTransformScale::origin)
        .Saved("difference", &ActionModuleTransformScale::difference)
        .Saved("savedProgress", &ActionModuleTransformScale::savedProgress);
}

void ActionModuleTransformScale::Change(Transform& target, ActionWay way) {
    // GetGoal returns a free scale whole, so its depth is set to 1 beforehand, in the stored value
    // itself.
    if (way == ActionWay::Execute) scale.z = 1;
    const std::optional<Vector3> goal = way == ActionWay::Execute ? GetGoal(target) : origin;
    // With nothing to change there is no tween whose end could close the command, so it is ended
    // here.
    if (!goal) return End();
    const Tween tween = TweenLocalScale(target, *goal, GetTiming().duration);
    const bool isFree = way == ActionWay::Execute && scaleType == ScaleType::FreeScale;
    EndWith(isFree ? Delayed(tween) : Timed(tween));
}

// The first three types need no measuring. The others read scale as a wished size and divide it by
// the size at scale 1: sprites 4 wide that should be 2 wide get a factor of 0.5.
std::optional<Vector3> ActionModuleTransformScale::GetGoal(Transform& target) const {
    if (scaleType == ScaleType::DynamicSize) return {};
    if (scaleType == ScaleType::UniformScale) return Vector3{scale.x, scale.x, scale.x};
    if (scaleType == ScaleType::FreeScale) return scale;

    const Vector3 size = OriginalSize(target), present = target.GetLocalScale();
    // Both sides are divisors below, so both must be positive, even where one alone decides the
    // factor.
    if (size.x <= 0 || size.y <= 0) {
        Log::Warning(target.GetName() + " has no sprites whose size could be changed", debugGO);
        return {};
    }
    const Vector2 factors{scale.x / size.x, scale.y / size.y};
    switch (scaleType) {
        case ScaleType::UniformWidthSize:
            // The limit looks at the size as it is now, and abs keeps a mirrored target's width
            // positive. If it is 4 wide at scale 1 and now at -0.5, it counts as 2, so ShrinkOnly
            // refuses a wish for 3.
            if (!Valid(size.x * std::abs(present.x), scale.x)) return {};
            return Vector3{factors.x, factors.x, factors.x};
        case ScaleType::UniformHeightSize:
            if (!Valid(size.y * std::abs(present.y), scale.y)) return {};
            return Vector3{factors.y, factors.y, factors.y};
        default:
            return Vector3{factors.x, factors.y, 1};
    }
}

Vector3 ActionModuleTransformScale::OriginalSize(Transform& target) {
    const Vector3 present = target.GetLocalScale();
    // Measured at scale 1 so that earlier resizing doesn't enter the factor. The present scale has
    // to be put back, or the tween would set out from 1.
    target.SetLocalScale({1, 1, 1});
    const Vector2 size = CalculateBoundsFromRenderers(target).Size();
    target.SetLocalScale(present);
    return {size.x, size.y, 1};
}

bool ActionModuleTransformScale::Valid(float oldValue, float newValue) const {
    if (sizeType == SizingType::ShrinkOnly) return newValue <= oldValue;
    if (sizeType == SizingType::StretchOnly) return newValue >= oldValue;
    return true;
}

void ActionModuleTransform::Describe(Description<ActionModuleTransform>& type) {
    type.Extends<ActionModule>()
        .Saved("doPosition", &ActionModuleTransform::doPosition)
        .Saved("position", &ActionModuleTransform::position)
        .Saved("doRotation", &ActionModuleTransform::doRotation)
        .Saved("rotation", &ActionModuleTransform::rotation)
        .Saved("doScale", &ActionModuleTransform::doScale)
        .Saved("scale", &ActionModuleTransform::scale);
}

void ActionModuleTransform::SetOwner(Component& component) {
    ActionModule::SetOwner(component);
    // Parts that aren't wanted are wired too, because the flags are read at each command and may
    // change later.
    for (const Part& part : GetParts()) {
        part.module->SetOwner(component);
        part.module->OnExecuteEnd += {&component, this, &ActionModuleTransform::PartHasEnded};
        part.module->OnRevertEnd += {&component, this, &ActionModuleTransform::PartHasEnded};
    }
}

void ActionModuleTransform::Change(Transform& target, ActionWay way) {
    bool isFirst = true;
    for (const Part& part : GetParts()) {
        if (!part.isWanted) continue;
        // The exchange gives true once, so the first wanted part gets subModule false and later
        // ones true. With position off and the others on, rotation leads and scale follows.
        part.module->subModule = !std::exchange(isFirst, false);
        part.module->Give(way, &target, lastProperty);
    }
    if (isFirst) Log::Warning("No transform action selected on " + target.GetName() + "!", debugGO);
}

void ActionModuleTransform::Halt(bool finish) {
    const unsigned round = rounds;
    ActionModule::Halt(finish);
    // If rounds has moved on during the base call, the parts keep their times, which may belong to
    // the newer round.
    if (round != rounds) return;
    for (const Part& part : GetParts()) part.module->tweenStartTime = part.module->tweenSavedTime = -1;
}

// Asks all three parts, so one whose flag was cleared while it ran still counts.
bool ActionModuleTransform::IsRunning() const {
    return position.IsRunning() || rotation.IsRunning() || scale.IsRunning();
}

void ActionModuleTransform::BeforeSave(Room* room) {
    ActionModule::BeforeSave(room);
    for (const Part& part : GetParts()) part.module->BeforeSave(room);
}

// Its parts come after it: what it has set going, they leave alone.
void ActionModuleTransform::AfterLoad(Room* room) {
    ActionModule::AfterLoad(room);
    for (const Part& part : GetParts()) part.module->AfterLoad(room);
}

void ActionModuleTransform::GiveAgain(ActionWay way) {
    // The goals go one step against the way before the base call, so that it finds them moved: an
    // offset.x of 5 with a difference.x of 2 is 3 by then when executing. Parts that aren't wanted
    // keep theirs.
    for (const Part& part : GetParts())
        if (part.isWanted) part.module->StepGoals(way == ActionWay::Execute ? -1.f : 1.f);
    ActionModule::GiveAgain(way);
}
