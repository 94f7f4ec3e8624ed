/*
 * Blends the slopes of the four grid corners around a point; each slope's direction is hashed from
 * its corner alone, so neighbouring cells agree where they meet.
 */
#include "engine/math/Noise.h"

#include <cstdint>

#include "engine/math/Quaternion.h"

namespace {

// How high the slope that belongs to a corner of the grid is at that distance from it.
float Slope(int x, int y, Vector2 distance) {
    std::uint32_t hash =
        static_cast<std::uint32_t>(x) * 0x9E3779B1u ^ static_cast<std::uint32_t>(y) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    hash = (hash ^ hash >> 12) * 0x297A2D39u;
    const float angle = static_cast<float>(hash >> 8) * (2 * Pi / 0x1000000);
    return distance.Dot({std::cos(angle), std::sin(angle)});
}

// Flat at 0 and at 1, so that no edge shows between cells.
float Smooth(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

}  // namespace

float Noise(Vector2 at) {
    const Vector2 corner{std::floor(at.x), std::floor(at.y)}, in = at - corner;
    const int x = static_cast<int>(corner.x), y = static_cast<int>(corner.y);
    const float below = Lerp(Slope(x, y, in), Slope(x + 1, y, in - Vector2{1, 0}), Smooth(in.x));
    const float above =
        Lerp(Slope(x, y + 1, in - Vector2{0, 1}), Slope(x + 1, y + 1, in - Vector2{1, 1}), Smooth(in.x));
    // Slopes of length 1 blend to at most about 0.707 either way; the division makes that 0.5.
    return 0.5f + Lerp(below, above, Smooth(in.y)) / std::sqrt(2.f);
}
