#pragma once
#include <span>
#include <vector>

#include "engine/math/Affine.h"
#include "engine/math/Rect.h"

// A convex outline, counter-clockwise, grown by a radius: a circle is one point, a capsule two.
// It measures itself, for Box2D's own distance is 0 wherever two shapes overlap, without the way out, and its
// casts find nothing that they overlap from the start.
struct Convex {
    static constexpr int MaxPoints = 8;

    Vector2 points[MaxPoints];
    int count = 0;
    float radius = 0;
    unsigned innerEdges = 0;  // a bit per edge, by its first point: behind it the same collider goes on

    static Convex Box(Vector2 center, Vector2 size, float radius = 0);
    // Pieces that together fill an outline, which may turn either way.
    static std::vector<Convex> Cut(std::span<const Vector2> outline);

    // Adds it as the matrix carries it, unless that shrinks it to nothing or is no proper shape.
    void CarryInto(std::vector<Convex>& pieces, const Affine& matrix) const;

    Rect GetBounds() const;  // of the points
    float GetArea() const;   // with the radius

    // The shortest way to another, or out of it: then the distance is negative.
    struct Gap {
        float distance;
        Vector2 own, other;  // the two points
        Vector2 normal;      // from the other's point to the own
        bool leadsInside;    // the way out ends in the next piece of the same collider
    };
    Gap GapTo(const Convex& other) const;

    // How far it can go in a direction (of length 1) until they touch; infinite when they never do.
    float WayTo(const Convex& other, Vector2 direction) const;
};
