/*
 * Turns a row of points into collision pieces and lists the fields that are saved.
 */
#include "engine/physics/EdgeCollider2D.h"

void EdgeCollider2D::Describe(Description<EdgeCollider2D>& type) {
    type.Extends<Collider2D>()
        .Saved({"sharedMaterial", 1}, &EdgeCollider2D::sharedMaterial)
        .Saved({"isTrigger", 2}, &EdgeCollider2D::isTrigger)
        .Saved({"usedByEffector", 3}, &EdgeCollider2D::usedByEffector)
        .Saved({"offset", 4}, &EdgeCollider2D::offset)
        .Saved({"edgeRadius", 5}, &EdgeCollider2D::edgeRadius)
        .Saved({"enabled", 6}, &EdgeCollider2D::enabled)
        .Saved({"points", 7}, &EdgeCollider2D::points);
}

// The points are in place before Changed() reports them; a new setter for them needs the same
// order.
void EdgeCollider2D::SetPoints(Array<Vector2> newPoints) {
    points = std::move(newPoints);
    Changed();
}

// Starting at 1 gives n points n - 1 capsules, and none for an empty or single-point line. (0,0),
// (1,0), (1,1) with offset (0,2) give (0,2)-(1,2) and (1,2)-(1,3); nothing joins the last point to
// the first.
void EdgeCollider2D::Trace(const Affine& matrix, std::vector<Convex>& pieces) const {
    for (std::size_t i = 1; i < points.size(); ++i)
        Convex{{offset + points[i - 1], offset + points[i]}, 2, edgeRadius}.CarryInto(pieces, matrix);
}
