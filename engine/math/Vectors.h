/*
 * Provides small value types for places, directions and sizes, with arithmetic part by part and
 * straight blending. Vector2 and Vector3 turn into each other without a cast: on the way up z is
 * 0, on the way down it is dropped. The operators take their operands by value, so + and - can
 * build on += and -= without touching the caller's vectors. Vector4 and the whole-number types
 * only hold and compare.
 */
#pragma once
#include <cmath>

struct Vector2 {
    float x = 0, y = 0;

    float Length() const { return std::hypot(x, y); }
    constexpr float Dot(Vector2 o) const { return x * o.x + y * o.y; }
    // Above 0 when o lies counterclockwise from this one, with y upwards: (1, 0) and (0, 1) give
    // 1.
    constexpr float Cross(Vector2 o) const { return x * o.y - y * o.x; }
    Vector2 Normalized() const {
        float length = Length();
        // A vector too short to have a clear direction gives 0, so the result need not have length
        // 1.
        return length > 1e-5f ? Vector2{x / length, y / length} : Vector2{};
    }

    constexpr Vector2& operator+=(Vector2 o) { return *this = {x + o.x, y + o.y}; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = {x - o.x, y - o.y}; }
    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return a += b; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return a -= b; }
    friend constexpr Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
    friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vector2 operator*(float f, Vector2 a) { return a * f; }
    // Nothing checks for 0 in b, which gives infinity or NaN in that part.
    friend constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.x / b.x, a.y / b.y}; }
    friend constexpr Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
    // Exact, without tolerance: the same place reached by different sums may compare as different.
    friend constexpr bool operator==(Vector2, Vector2) = default;
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    // The play world is flat: depth only orders drawing.
    constexpr operator Vector2() const { return {x, y}; }

    // Depth counts here; for a distance in the plane, convert to Vector2 first.
    float Length() const { return std::hypot(x, y, z); }
    constexpr float Dot(Vector3 o) const { return x * o.x + y * o.y + z * o.z; }

    constexpr Vector3& operator+=(Vector3 o) { return *this = {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3& operator-=(Vector3 o) { return *this = {x - o.x, y - o.y, z - o.z}; }
    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return a += b; }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return a -= b; }
    // A flat way leaves the depth as it is.
    friend constexpr Vector3 operator+(Vector3 a, Vector2 b) { return a += b; }
    // These overloads for mixed types are needed: as each type converts to the other, the call
    // would otherwise be ambiguous.
    friend constexpr Vector3 operator-(Vector3 a, Vector2 b) { return a -= b; }
    friend constexpr Vector3 operator-(Vector3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vector3 operator*(Vector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr Vector3 operator*(float f, Vector3 a) { return a * f; }
    friend constexpr Vector3 operator/(Vector3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    friend constexpr bool operator==(Vector3, Vector3) = default;
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    friend constexpr bool operator==(Vector4, Vector4) = default;
};

struct Vector2Int {
    int x = 0, y = 0;
    friend constexpr bool operator==(Vector2Int, Vector2Int) = default;
};

struct Vector3Int {
    int x = 0, y = 0, z = 0;
    friend constexpr bool operator==(Vector3Int, Vector3Int) = default;
};

// t is not held between 0 and 1: from 10 to 20, 0.25 gives 12.5 and 1.5 gives 25.
constexpr float Lerp(float from, float to, float t) { return from + (to - from) * t; }
constexpr Vector2 Lerp(Vector2 from, Vector2 to, float t) { return from + (to - from) * t; }
constexpr Vector3 Lerp(Vector3 from, Vector3 to, float t) { return from + (to - from) * t; }
