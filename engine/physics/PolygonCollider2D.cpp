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
