/*
 * Plays one state of a controller at a time: each update advances its time, poses the parts
 * through the state's tracks and then calls the methods whose moments have come. The state is kept
 * by name and looked up again in each update, so nothing moves while the controller lacks that
 * name. Play starts a state, and OnEnabled plays the first one when none has been chosen.
 */
#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/Log.h"
#include "engine/time/Time.h"
#include "engine/types/Methods.h"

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
    if (stateName.empty() && controller && !controller->states.empty()) Play(controller->states.front().name);
}

const AnimatorState* Animator::FindState(const std::string& name) const {
    if (!controller) return nullptr;
    auto found = std::ranges::find(controller->states, name, &AnimatorState::name);
    return found == controller->states.end() ? nullptr : &*found;
}

void Animator::Play(const Text& name) {
    const AnimatorState* state = FindState(name);
    if (!state) {
        if (logWarnings) Log::Warning("There is no animator state " + name, this);
        return;
    }
    // Parts that are missing only cause warnings; the state plays all the same and moves the
    // others.
    for (const AnimationTrack& track : state->tracks)
        if (logWarnings && !track.FindPart(GetTransform()))
            Log::Warning("The animator state " + name + " moves " + track.part + ", which is not there",
                         this);
    stateName = name;
    // Below 0, so that an event at moment 0 still counts as to come: CountPasses gives 0 for -1,
    // but 1 for a time of 0.
    stateTime = -1;
    ++plays;
}

// How often a moment of the state has come when it has been played for so long.
static int CountPasses(const AnimatorState& state, float moment, float time) {
    if (time < moment) return 0;
    // With length 2 and moment 0.5, time 4.6 gives 1 + int(4.1 / 2) = 3 passes: at 0.5, 2.5 and
    // 4.5.
    return state.loop && state.length > 0 ? 1 + static_cast<int>((time - moment) / state.length) : 1;
}

void Animator::OnUpdate() {
    const AnimatorState* state = FindState(stateName);
    if (!state) return;
    const float last = stateTime;
    stateTime = std::max(last, 0.f) +
                speed * (updateMode == UpdateMode::UnscaledTime ? Time::UnscaledDelta() : Time::Delta());
    // Looks at the time before this step, so the step that crosses the end still shows the last
    // pose and its events.
    if (!state->loop && last >= state->length) return;  // its end has been shown
    const float time = state->loop && state->length > 0 ? std::fmod(stateTime, state->length)
                                                        : std::min(stateTime, state->length);
    for (const AnimationTrack& track : state->tracks) track.Show(GetTransform(), time);

    // The names are copied before the first call, since a called method may change the controller
    // that the state lies in.
    std::vector<std::string> due;
    for (const AnimationEvent& event : state->events)
        if (CountPasses(*state, event.time, stateTime) > CountPasses(*state, event.time, last))
            due.push_back(event.call);
    // Play raises the count even for the same state, and the calls left over from the earlier play
    // are then dropped.
    for (int playing = plays; const std::string& method : due)
        if (fireEvents && playing == plays) Call(method);  // a call may start another state
}

void Animator::Call(const std::string& method) {
    bool isKnown = false;
    // Walks over a copy, as a called method may add or remove components.
    for (const Ref<Component> component : std::vector(GetGameObject().GetComponents())) {
        if (!component) continue;
        const Method* found = FindMethod(component->GetType(), method, {});
        if (!found) continue;
        isKnown = true;
        Guarded(component, [&] { found->Call(component, {}); });
    }
    if (!isKnown && logWarnings) Log::Warning("Nothing here has the method " + method, this);
}
