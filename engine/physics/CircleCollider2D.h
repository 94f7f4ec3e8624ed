/*
 * Holds a circle's radius; setting a different one marks the collider as changed, setting the same
 * one does nothing.
 */
#pragma once
#include "engine/physics/Collider2D.h"

class CircleCollider2D final : public Collider2D {
public:
    static void Describe(Description<CircleCollider2D>& type);

    float GetRadius() const { return radius; }
    void SetRadius(float newRadius) { Set(radius, newRadius); }

protected:
    void Trace(const Affine& matrix, std::vector<Convex>& pieces) const override;

private:
    float radius = 0.5f;
};
