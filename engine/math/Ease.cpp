/*
 * Bends a time from 0 to 1 into the progress of an animation. Evaluate splits the number of the
 * ease into a shape and a form, and builds each form from EaseIn alone.
 */
#include "engine/math/Ease.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Quaternion.h"

namespace {

// Evaluate computes these from the number of the ease, so their order must not change.
enum Shape { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce };
enum Form { In, Out, InOut };

float BounceOut(float t) {
    constexpr float Steepness = 7.5625f, Width = 2.75f;
    if (t < 1 / Width) return Steepness * t * t;
    float middle = t < 2 / Width ? 1.5f : t < 2.5f / Width ? 2.25f : 2.625f;
    float height = t < 2 / Width ? 0.75f : t < 2.5f / Width ? 0.9375f : 0.984375f;
    // Centers the arc on its lowest point, where only height remains.
    t -= middle / Width;
    return Steepness * t * t + height;
}

// All other forms are this one turned round or joined to its mirror image. Where two are joined, the back
// swings out further and the elastic swings slower.
float EaseIn(Shape shape, float t, float amplitude, bool isJoined) {
    switch (shape) {
        case Sine:
            return 1 - std::cos(t * Pi / 2);
        case Expo:
            // The power alone would start at 1/1024 instead of 0.
            return t == 0 ? 0 : std::exp2(10 * (t - 1));
        case Circ:
            return 1 - std::sqrt(1 - t * t);
        case Back: {
            float overshoot = isJoined ? 1.70158f * 1.525f : 1.70158f;
            return t * t * ((overshoot + 1) * t - overshoot);
        }
        case Elastic: {
            if (t == 0 || t == 1) return t;
            // Below 1, the arcsine of 1 / swing would not exist.
            float period = isJoined ? 0.45f : 0.3f, swing = std::max(amplitude, 1.f);
            return -swing * std::exp2(10 * (t - 1)) *
                   std::sin((t - 1) * 2 * Pi / period - std::asin(1 / swing));
        }
        case Bounce:
            return 1 - BounceOut(1 - t);
        default:
            // Quad gives the power 2, Quint 5.
            return std::pow(t, static_cast<float>(shape - Quad + 2));
    }
}

}  // namespace

float Evaluate(Ease ease, float time, float amplitude) {
    if (ease <= Ease::Linear || ease > Ease::InOutBounce) return time;  // a save may hold any number
    // Number 5 gives index 4: shape 1, Quad, and form 1, Out.
    int index = static_cast<int>(ease) - 1;
    auto shape = static_cast<Shape>(index / 3);
    switch (static_cast<Form>(index % 3)) {
        case In:
            return EaseIn(shape, time, amplitude, false);
        case Out:
            return 1 - EaseIn(shape, 1 - time, amplitude, false);
        default:
            // Each half runs at double speed and half height: InOut of Quad gives 0.125 at 0.25
            // and 0.875 at 0.75.
            return time < 0.5f ? EaseIn(shape, 2 * time, amplitude, true) / 2
                               : 1 - EaseIn(shape, 2 - 2 * time, amplitude, true) / 2;
    }
}
