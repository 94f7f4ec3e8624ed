/*
 * Holds rectangles as a corner and a size, and converts them from and to centres and opposite
 * corners.
 */
#pragma once
#include <algorithm>

#include "engine/math/Vectors.h"

// x and y are the lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect Around(Vector2 center, Vector2 size) {
        return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
    }
    // Nothing sorts the corners: if min is not the lower left one, the size becomes negative.
    static constexpr Rect Between(Vector2 min, Vector2 max) {
        return {min.x, min.y, max.x - min.x, max.y - min.y};
    }
    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {x + width, y + height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 Size() const { return {width, height}; }
    // From the lower left one on, against the clock.
    constexpr Vector2 Corner(int index) const {
        return {index == 1 || index == 2 ? x + width : x, index > 1 ? y + height : y};
    }
    // The right and upper edges are left out, so a point where two rectangles touch belongs to
    // just one of them.
    constexpr bool Contains(Vector2 p) const {
        return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
    }
    // An empty rectangle still counts with its corner: a default one stretches the union to 0, 0.
    constexpr Rect Union(Rect o) const {
        return Between({std::min(x, o.x), std::min(y, o.y)},
                       {std::max(x + width, o.x + o.width), std::max(y + height, o.y + o.height)});
    }
    friend constexpr bool operator==(Rect, Rect) = default;
};

struct RectInt {
    int x = 0, y = 0, width = 0, height = 0;
    friend constexpr bool operator==(RectInt, RectInt) = default;
};
