/*
 * Moves points from one space into another and chains such moves; Axis leaves the translation out,
 * as directions need.
 */
#pragma once
#include "engine/math/Quaternion.h"

// A place, a rotation and a scale folded into one: three axes and a translation.
struct Affine {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, translation;

    static constexpr Affine Of(Vector3 position, Quaternion rotation, Vector3 scale) {
        return {rotation * Vector3{scale.x, 0, 0}, rotation * Vector3{0, scale.y, 0},
                rotation * Vector3{0, 0, scale.z}, position};
    }
    constexpr Vector3 Axis(Vector3 v) const { return x * v.x + y * v.y + z * v.z; }
    constexpr Vector3 operator*(Vector3 point) const { return Axis(point) + translation; }
    // The inner one is applied first: doubling inside a shift by 5 along x takes x = 1 to 7.
    constexpr Affine operator*(const Affine& inner) const {
        return {Axis(inner.x), Axis(inner.y), Axis(inner.z), *this * inner.translation};
    }
    friend constexpr bool operator==(const Affine&, const Affine&) = default;
};
