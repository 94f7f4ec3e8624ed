#pragma once
#include "engine/types/Description.h"

struct Keyframe {
    static void Describe(Description<Keyframe>& type);

    float time = 0, value = 0, inTangent = 0, outTangent = 0;
};

// What the curve does before its first and after its last key.
enum class WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };
template <>
inline constexpr auto EnumerationOf<WrapMode> =
    Enumeration({"Engine", "Engine.WrapMode"},
                {{"Default", 0}, {"Once", 1}, {"Loop", 2}, {"PingPong", 4}, {"ClampForever", 8}});

// A curve that designers draw: smooth between its keys, which are in the order of time.
class AnimationCurve {
public:
    static void Describe(Description<AnimationCurve>& type);
    static AnimationCurve Linear(float fromTime, float fromValue, float toTime, float toValue);
    static AnimationCurve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

    float Evaluate(float time) const;

    Array<Keyframe> keys;
    WrapMode preWrapMode = WrapMode::ClampForever, postWrapMode = WrapMode::ClampForever;
};
