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
