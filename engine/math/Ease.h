#pragma once
#include "engine/types/Type.h"

// clang-format off
#define FOR_EACH_EASE(EASE)                          \
    EASE(Linear)                                     \
    EASE(InSine) EASE(OutSine) EASE(InOutSine)       \
    EASE(InQuad) EASE(OutQuad) EASE(InOutQuad)       \
    EASE(InCubic) EASE(OutCubic) EASE(InOutCubic)    \
    EASE(InQuart) EASE(OutQuart) EASE(InOutQuart)    \
    EASE(InQuint) EASE(OutQuint) EASE(InOutQuint)    \
    EASE(InExpo) EASE(OutExpo) EASE(InOutExpo)       \
    EASE(InCirc) EASE(OutCirc) EASE(InOutCirc)       \
    EASE(InBack) EASE(OutBack) EASE(InOutBack)       \
    EASE(InElastic) EASE(OutElastic) EASE(InOutElastic) \
    EASE(InBounce) EASE(OutBounce) EASE(InOutBounce)

// How a change is spread over its time: the well-known curves by name.
enum class Ease {
#define EASE(name) name,
    FOR_EACH_EASE(EASE)
#undef EASE
};
template <>
inline constexpr auto EnumerationOf<Ease> = Enumeration({"Engine", "Engine.Ease"}, {
#define EASE(name) {#name, static_cast<int>(Ease::name)},
    FOR_EACH_EASE(EASE)
#undef EASE
});
// clang-format on

// Time runs from 0 to 1, and so does the result; some curves leave that range on their way. The amplitude is
// how far an elastic one swings; below 1 it counts as 1.
float Evaluate(Ease ease, float time, float amplitude = 1);
