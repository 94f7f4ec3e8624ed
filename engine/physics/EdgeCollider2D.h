/*
 * Keeps a line as points and a radius, and gives it to the base class as two-point Convex pieces
 * through Trace.
 */
#pragma once
#include "engine/physics/Collider2D.h"

// An open line without an inside.
class EdgeCollider2D : public Collider2D {
public:
    static void Describe(Description<EdgeCollider2D>& type);

    const Array<Vector2>& GetPoints() const { return points; }
    void SetPoints(Array<Vector2> newPoints);
    float GetEdgeRadius() const override { return edgeRadius; }  // in world units
    void SetEdgeRadius(float radius) { Set(edgeRadius, radius); }

protected:
    void Trace(const Affine& matrix, std::vector<Convex>& pieces) const override;

private:
    // A new line is level, one unit long and centred on the offset.
    Array<Vector2> points = std::vector<Vector2>{{-0.5f, 0}, {0.5f, 0}};
    float edgeRadius = 0;
};
