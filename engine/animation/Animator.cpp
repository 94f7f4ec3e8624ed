#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/time/Time.h"

void Animator::Describe(Description<Animator>& type) {
    type.Extends<Component>()
        .Saved({"controller", 1}, &Animator::controller)
        .Saved({"rootPosition", 2}, &Animator::rootPosition)
        .Saved({"rootRotation", 3}, &Animator::rootRotation)
        .Saved({"linearVelocityBlending", 4}, &Animator::linearVelocityBlending)
        .Saved({"applyRootMotion", 5}, &Animator::applyRootMotion)
        .Saved({"layersAffectMassCenter", 6}, &Animator::layersAffectMassCenter)
        .Saved({"logWarnings", 7}, &Animator::logWarnings)
        .Saved({"fireEvents", 8}, &Animator::fireEvents)
        .Saved({"enabled", 9}, &Animator::enabled)
        .Saved({"feetPivotActive", 10}, &Animator::feetPivotActive)
        .Saved({"speed", 11}, &Animator::speed)
        .Saved({"recorderStartTime", 12}, &Animator::recorderStartTime)
        .Saved({"recorderStopTime", 13}, &Animator::recorderStopTime)
        .Saved({"updateMode", 14}, &Animator::updateMode)
        .Saved({"cullingMode", 15}, &Animator::cullingMode)
        .Designers("Play", &Animator::Play);
}

void Animator::OnEnabled() {
    if (state.empty() && controller && !controller->states.empty()) Play(controller->states.front());
}

void Animator::OnUpdate() {
    stateTime += speed * (updateMode == UpdateMode::UnscaledTime ? Time::UnscaledDelta() : Time::Delta());
}

void Animator::Play(const Text& newState) {
    if (!controller || std::ranges::find(controller->states, newState) == controller->states.end()) {
        if (logWarnings) Log::Warning("There is no animator state " + newState, this);
        return;
    }
    state = newState;
    stateTime = 0;
}
