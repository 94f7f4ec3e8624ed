/*
 * Registers the box's saved fields and traces the box as one convex piece with four corners. The
 * matrix is applied to the corners alone, so the edge radius keeps its length however much the
 * object is scaled.
 */
#include "engine/physics/BoxCollider2D.h"

void BoxCollider2D::Describe(Description<BoxCollider2D>& type) {
    type.Extends<Collider2D>()
        .Saved({"sharedMaterial", 1}, &BoxCollider2D::sharedMaterial)
        .Saved({"isTrigger", 2}, &BoxCollider2D::isTrigger)
        .Saved({"usedByEffector", 3}, &BoxCollider2D::usedByEffector)
        .Saved({"usedByComposite", 4}, &BoxCollider2D::usedByComposite)
        .Saved({"autoTiling", 5}, &BoxCollider2D::autoTiling)
        .Saved({"offset", 6}, &BoxCollider2D::offset)
        .Saved({"size", 7}, &BoxCollider2D::size)
        .Saved({"edgeRadius", 8}, &BoxCollider2D::edgeRadius)
        .Saved({"enabled", 9}, &BoxCollider2D::enabled);
}

void BoxCollider2D::Trace(const Affine& matrix, std::vector<Convex>& pieces) const {
    Convex::Box(offset, size, edgeRadius).CarryInto(pieces, matrix);
}
