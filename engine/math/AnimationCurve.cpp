/*
 * Evaluates a curve through keys that hold a value and a slope on either side. Evaluate first
 * brings a time outside the keys back among them with Wrapped, then finds the two keys around it
 * and blends them with a cubic. The search relies on keys being in the order of time.
 */
#include "engine/math/AnimationCurve.h"

#include <algorithm>

void Keyframe::Describe(Description<Keyframe>& type) {
    type.Saved({"time", 1}, &Keyframe::time)
        .Saved({"value", 2}, &Keyframe::value)
        .Saved({"inTangent", 3}, &Keyframe::inTangent)
        .Saved({"outTangent", 4}, &Keyframe::outTangent);
}

void AnimationCurve::Describe(Description<AnimationCurve>& type) {
    type.Saved({"keys", 1}, &AnimationCurve::keys)
        .Saved({"preWrapMode", 2}, &AnimationCurve::preWrapMode)
        .Saved({"postWrapMode", 3}, &AnimationCurve::postWrapMode);
}

namespace {

// The time within the keys that stands for one outside of them.
float Wrapped(float time, float first, float last, WrapMode mode) {
    float length = last - first;
    // A single key has no length, so every time falls on it.
    float rounds = length > 0 ? (time - first) / length : 0;
    // Rounding down keeps part positive before the first key. With keys from 1 to 3, time 0.5
    // gives whole -1 and part 0.75: Loop returns 2.5, PingPong 1.5.
    float whole = std::floor(rounds), part = rounds - whole;
    switch (mode) {
        case WrapMode::Loop:
            return first + part * length;
        case WrapMode::PingPong:
            return first + (std::fmod(whole, 2) == 0 ? part : 1 - part) * length;
        default:
            return std::clamp(time, first, last);
    }
}

}  // namespace

AnimationCurve AnimationCurve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    AnimationCurve curve;
    // The two times must differ, since their distance divides.
    float slope = (toValue - fromValue) / (toTime - fromTime);
    curve.keys = {{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}};
    return curve;
}

AnimationCurve AnimationCurve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
    AnimationCurve curve;
    curve.keys = {{fromTime, fromValue, 0, 0}, {toTime, toValue, 0, 0}};
    return curve;
}

float AnimationCurve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    float first = keys.front().time, last = keys.back().time;
    if (time < first) time = Wrapped(time, first, last, preWrapMode);
    if (time > last) time = Wrapped(time, first, last, postWrapMode);
    // The first key later than the time, so the length below is above zero even where keys share a
    // time.
    auto next = std::ranges::upper_bound(keys, time, {}, &Keyframe::time);
    if (next == keys.begin()) return keys.front().value;
    const Keyframe& from = next[-1];
    if (next == keys.end()) return from.value;

    float length = next->time - from.time, t = (time - from.time) / length;
    // Tangents are slopes per unit of time; the cubic wants them over the whole stretch.
    float leave = from.outTangent * length, arrive = next->inTangent * length;
    if (!std::isfinite(leave) || !std::isfinite(arrive)) return from.value;  // a step
    float rest = 1 - t;
    // Halfway, each value weighs 0.5, and the tangents add 0.125 * leave - 0.125 * arrive.
    return (1 + 2 * t) * rest * rest * from.value + t * rest * rest * leave +
           t * t * (3 - 2 * t) * next->value - t * t * rest * arrive;
}
