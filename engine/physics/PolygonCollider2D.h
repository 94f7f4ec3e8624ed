#pragma once
#include "engine/physics/Collider2D.h"

// Any outline that does not cross itself, turning either way.
class PolygonCollider2D final : public Collider2D {
public:
    static void Describe(Description<PolygonCollider2D>& type);
    void OnAfterDeserialize();

    const Array<Vector2>& GetPoints() const { return points; }
    void SetPoints(Array<Vector2> newPoints);

    bool usedByComposite = false, autoTiling = false;

protected:
    void Trace(const Affine& matrix, std::vector<Convex>& pieces) const override;

private:
    Array<Vector2> points;
    std::vector<Convex> cut;  // what the points enclose
};
