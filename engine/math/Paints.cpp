#include "engine/math/Paints.h"

#include <algorithm>
#include <cmath>

constexpr float AcrossWheel = 0.4f;  // red, yellow and blue are nearer to each other
constexpr Color Mud{0.5f, 0.33f, 0.2f, 1};
constexpr float Muddiness = 2.5f;

// On the painter's wheel, red, yellow and blue are as far from each other.
static float OnPaintersWheel(float hue) {
    return hue < 1 / 6.f ? hue * 2 : hue < 1 / 3.f ? hue + 1 / 6.f : hue < 2 / 3.f ? hue / 2 + 1 / 3.f : hue;
}

static float FromPaintersWheel(float hue) {
    return hue < 1 / 3.f ? hue / 2 : hue < 1 / 2.f ? hue - 1 / 6.f : hue < 2 / 3.f ? hue * 2 - 2 / 3.f : hue;
}

Color MixPaints(Color from, Color to, float t) {
    const HSV one = HSV::Of(from), other = HSV::Of(to);
    const float saturation = std::lerp(one.s, other.s, t), hue = OnPaintersWheel(one.h);
    float way = OnPaintersWheel(other.h) - hue;
    way -= std::round(way);             // the shorter one round the wheel
    if (std::abs(way) > AcrossWheel) {  // and none from violet to yellow
        Color color = Lerp(Lerp(from, to, t), Mud, std::min(Muddiness * t * one.s * other.s, 1.f));
        color.a = std::lerp(from.a, to.a, t);
        return color;
    }
    const float share = saturation > 0 ? t * other.s / saturation : 0;  // milk has no hue to give
    const float mixed = hue + way * share;
    Color color =
        HSV{FromPaintersWheel(mixed - std::floor(mixed)), saturation, std::lerp(one.v, other.v, t)}.ToColor();
    color.a = std::lerp(from.a, to.a, t);
    return color;
}
