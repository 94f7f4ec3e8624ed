/*
 * Holds the size and edge radius of a box and reports their changes through the base class.
 */
#pragma once
#include "engine/physics/Collider2D.h"

class BoxCollider2D final : public Collider2D {
public:
    static void Describe(Description<BoxCollider2D>& type);

    Vector2 GetSize() const { return size; }
    void SetSize(Vector2 newSize) { Set(size, newSize); }
    float GetEdgeRadius() const override { return edgeRadius; }  // grows the box on all sides, in world units
    void SetEdgeRadius(float radius) { Set(edgeRadius, radius); }

    // Set() is not involved here: writing these does not ask for a new shape.
    bool usedByComposite = false, autoTiling = false;

protected:
    void Trace(const Affine& matrix, std::vector<Convex>& pieces) const override;

private:
    Vector2 size{1, 1};
    float edgeRadius = 0;
};
