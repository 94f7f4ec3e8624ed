#include "framework/utility/MathExtensions.h"

#include <cmath>

float Simplify(float f, int decimals) {
    float scale = std::pow(10.f, static_cast<float>(decimals));
    return std::nearbyint(f * scale) / scale;
}
Vector2 Simplify(Vector2 v, int decimals) { return {Simplify(v.x, decimals), Simplify(v.y, decimals)}; }
Vector3 Simplify(Vector3 v, int decimals) {
    return {Simplify(v.x, decimals), Simplify(v.y, decimals), Simplify(v.z, decimals)};
}

Color Clamp(Color color) {
    auto clamped = [](float channel) { return std::clamp(channel, 0.f, 1.f); };
    return {clamped(color.r), clamped(color.g), clamped(color.b), clamped(color.a)};
}

bool Compare(Color a, Color b) {
    auto alike = [](float x, float y) { return Simplify(x, 2) == Simplify(y, 2); };
    return alike(a.r, b.r) && alike(a.g, b.g) && alike(a.b, b.b) && alike(a.a, b.a);
}
