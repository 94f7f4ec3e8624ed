#pragma once
#include <vector>

#include "engine/math/Affine.h"
#include "engine/math/Rect.h"

// A convex outline, counter-clockwise, grown by a radius: a circle is one point, a capsule two.
struct Convex {
    static constexpr int MaxPoints = 8;

    Vector2 points[MaxPoints];
    int count = 0;
    float radius = 0;
    unsigned innerEdges = 0;  // a bit per edge, by its first point: behind it the same collider goes on
};
