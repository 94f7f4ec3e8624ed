#pragma once
#include "engine/math/Ease.h"
#include "engine/types/Description.h"

// The two ways of an action: to its goal, and back.
enum class ActionWay { Execute, Revert };

// How long a change takes in either way, how long it waits before, and how it moves.
struct ActionBasicProperty {
    enum class EaseType {
        // clang-format off
        EaseInOut = 0, EaseIn = 10, EaseOut = 20,
        BackInOut = 30, BackIn, BackOut,
        ElasticInOut = 40, ElasticIn, ElasticOut,
        BounceInOut = 50, BounceIn, BounceOut,
        Linear = 100,
        // clang-format on
    };

    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionBasicProperty"};
    static void Describe(Description<ActionBasicProperty>& type);

    ActionBasicProperty() = default;
    // Below 0, the way back waits as long as the way there.
    ActionBasicProperty(float duration, float inDelay, float outDelay);

    static Ease GetEase(EaseType type);
    Ease GetEase(ActionWay way) const { return GetEase(way == ActionWay::Execute ? inEase : outEase); }
    float GetDelay(ActionWay way) const { return way == ActionWay::Execute ? inDelay : outDelay; }
    float GetTotalDuration() const { return duration + inDelay + outDelay; }

    // Take that much time off the front of the way: off its delay first.
    void CutExecuteDuration(float cut) { Cut(outDelay, Cut(duration, Cut(inDelay, cut))); }
    void CutRevertDuration(float cut) { Cut(inDelay, Cut(duration, Cut(outDelay, cut))); }
    static float Cut(float& value, float cut);  // what is left to cut elsewhere

    float duration = 0, inDelay = 0;
    EaseType inEase = EaseType::EaseInOut;
    float outDelay = 0;
    EaseType outEase = EaseType::EaseInOut;
};

// clang-format off
template <>
inline constexpr auto EnumerationOf<ActionBasicProperty::EaseType> = Enumeration(
    {"Modules", "Framework.ActionModules.ActionBasicProperty+EaseType"},
    {{"EaseInOut", 0}, {"EaseIn", 10}, {"EaseOut", 20},
     {"BackInOut", 30}, {"BackIn", 31}, {"BackOut", 32},
     {"ElasticInOut", 40}, {"ElasticIn", 41}, {"ElasticOut", 42},
     {"BounceInOut", 50}, {"BounceIn", 51}, {"BounceOut", 52}, {"Linear", 100}});
// clang-format on
