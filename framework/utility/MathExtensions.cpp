/*
 * Rounds and compares floats, alone or as the parts of vectors and colours.
 */
#include "framework/utility/MathExtensions.h"

#include <cmath>

float MathfExtensions::Simplify(float f, int decimals) {
    // With 1.234 and 2 decimals: times 100 is 123.4, rounded 123, divided 1.23.
    float scale = std::pow(10.f, static_cast<float>(decimals));
    return std::nearbyint(f * scale) / scale;
}
Vector2 MathfExtensions::Simplify(Vector2 v, int decimals) {
    return {Simplify(v.x, decimals), Simplify(v.y, decimals)};
}
Vector3 MathfExtensions::Simplify(Vector3 v, int decimals) {
    return {Simplify(v.x, decimals), Simplify(v.y, decimals), Simplify(v.z, decimals)};
}

bool MathfExtensions::Approximately(float a, float b) {
    constexpr float Smallest = std::numeric_limits<float>::denorm_min();
    // The tolerance grows with the larger value: around 1000000 it is about 1. The tiny floor lets
    // two zeros pass the strict comparison.
    return std::abs(b - a) < std::max(0.000001f * std::max(std::abs(a), std::abs(b)), 8 * Smallest);
}

Color ColorExtensions::Clamp(Color color) {
    auto clamped = [](float channel) { return std::clamp(channel, 0.f, 1.f); };
    return {clamped(color.r), clamped(color.g), clamped(color.b), clamped(color.a)};
}

bool ColorExtensions::Compare(Color a, Color b) {
    auto alike = [](float x, float y) {
        // Rounds before comparing, so 0.501 and 0.504 are alike, but 0.504 and 0.506 are not: they
        // become 0.5 and 0.51.
        return MathfExtensions::Simplify(x, 2) == MathfExtensions::Simplify(y, 2);
    };
    return alike(a.r, b.r) && alike(a.g, b.g) && alike(a.b, b.b) && alike(a.a, b.a);
}
