/*
 * Registers the circle's saved fields and traces it as a single point with a radius.
 */
#include "engine/physics/CircleCollider2D.h"

void CircleCollider2D::Describe(Description<CircleCollider2D>& type) {
    type.Extends<Collider2D>()
        .Saved({"sharedMaterial", 1}, &CircleCollider2D::sharedMaterial)
        .Saved({"isTrigger", 2}, &CircleCollider2D::isTrigger)
        .Saved({"usedByEffector", 3}, &CircleCollider2D::usedByEffector)
        .Saved({"offset", 4}, &CircleCollider2D::offset)
        .Saved({"radius", 5}, &CircleCollider2D::radius)
        .Saved({"enabled", 6}, &CircleCollider2D::enabled);
}

void CircleCollider2D::Trace(const Affine& matrix, std::vector<Convex>& pieces) const {
    // An uneven scale can't make an ellipse, so the longer axis counts: radius 0.5 under scale (2,
    // 3) becomes 1.5.
    float scale = std::max(Vector2(matrix.x).Length(), Vector2(matrix.y).Length());
    Convex{{offset}, 1, std::abs(radius) * scale}.CarryInto(pieces, matrix);
}
