/*
 * Turns a polygon's outline into the convex pieces that the solver works with. Loading and
 * SetPoints both end in OnAfterDeserialize, which cuts the outline anew and reports the change;
 * Trace later hands out the pieces. `cut` must therefore be renewed whenever `points` changes.
 */
#include "engine/physics/PolygonCollider2D.h"

void PolygonCollider2D::Describe(Description<PolygonCollider2D>& type) {
    type.Extends<Collider2D>()
        .Saved({"sharedMaterial", 1}, &PolygonCollider2D::sharedMaterial)
        .Saved({"isTrigger", 2}, &PolygonCollider2D::isTrigger)
        .Saved({"usedByEffector", 3}, &PolygonCollider2D::usedByEffector)
        .Saved({"usedByComposite", 4}, &PolygonCollider2D::usedByComposite)
        .Saved({"autoTiling", 5}, &PolygonCollider2D::autoTiling)
        .Saved({"offset", 6}, &PolygonCollider2D::offset)
        .Saved({"points", 7}, &PolygonCollider2D::points)
        .Saved({"enabled", 8}, &PolygonCollider2D::enabled);
}

void PolygonCollider2D::OnAfterDeserialize() {
    cut = Convex::Cut(points);
    Changed();
}

void PolygonCollider2D::SetPoints(Array<Vector2> newPoints) {
    points = std::move(newPoints);
    OnAfterDeserialize();
}

void PolygonCollider2D::Trace(const Affine& matrix, std::vector<Convex>& pieces) const {
    // Shifts a copy, so `cut` stays without the offset and a new offset needs no new cut.
    for (Convex piece : cut) {
        for (int i = 0; i < piece.count; ++i) piece.points[i] += offset;
        piece.CarryInto(pieces, matrix);
    }
}
