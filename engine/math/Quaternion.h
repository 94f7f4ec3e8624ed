#pragma once
#include "engine/math/Vectors.h"

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float Degrees = 180 / Pi;  // degrees in one radian

// A rotation. Angles are degrees everywhere; turning about z is what a flat world mostly does.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion AboutZ(float degrees);
    static Quaternion Euler(Vector3 degrees);  // about z, then x, then y
    Vector3 EulerAngles() const;               // each from 0 up to 360
    float AngleZ() const { return EulerAngles().z; }

    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;  // no rotation when all parts are 0
    constexpr Vector3 operator*(Vector3 v) const;
    friend constexpr Quaternion operator*(Quaternion a, Quaternion b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr bool operator==(Quaternion, Quaternion) = default;
};

constexpr Vector3 Quaternion::operator*(Vector3 v) const {
    // v + 2w(q x v) + 2(q x (q x v))
    Vector3 t{2 * (y * v.z - z * v.y), 2 * (z * v.x - x * v.z), 2 * (x * v.y - y * v.x)};
    return v + t * w + Vector3{y * t.z - z * t.y, z * t.x - x * t.z, x * t.y - y * t.x};
}

// Direction and length change evenly.
Vector3 Slerp(Vector3 from, Vector3 to, float t);

Quaternion Lerp(Quaternion from, Quaternion to, float t);  // the short way round

// The signed difference between two angles, the short way round: -180 up to 180.
float DeltaAngle(float from, float to);
