#pragma once
#include <span>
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

    Rect GetBounds() const;  // of the points
    float GetArea() const;   // with the radius
};

// Adds the piece as the matrix carries it, unless it shrinks to nothing or is no proper shape.
void AddCarried(std::vector<Convex>& pieces, Convex piece, const Affine& matrix);

// Convex pieces that together fill an outline, which may turn either way.
std::vector<Convex> CutConvex(std::span<const Vector2> outline);

// The shortest way between two pieces, or out of each other: then the distance is negative.
struct Gap {
    float distance;
    Vector2 pointA, pointB;
    Vector2 normal;            // from B's point towards A's
    bool leadsInside = false;  // the way out of B's piece ends in the next piece of the same collider
};
Gap Measure(const Convex& a, const Convex& b);

// How far A can go in a direction (of length 1) until it touches B; infinite when it never does.
float Travel(const Convex& a, const Convex& b, Vector2 direction);
