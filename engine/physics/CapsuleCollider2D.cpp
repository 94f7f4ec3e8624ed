#include "engine/physics/CapsuleCollider2D.h"

void CapsuleCollider2D::Describe(Description<CapsuleCollider2D>& type) {
    type.Extends<Collider2D>()
        .Saved({"sharedMaterial", 1}, &CapsuleCollider2D::sharedMaterial)
        .Saved({"isTrigger", 2}, &CapsuleCollider2D::isTrigger)
        .Saved({"usedByEffector", 3}, &CapsuleCollider2D::usedByEffector)
        .Saved({"offset", 4}, &CapsuleCollider2D::offset)
        .Saved({"size", 5}, &CapsuleCollider2D::size)
        .Saved({"direction", 6}, &CapsuleCollider2D::direction)
        .Saved({"enabled", 7}, &CapsuleCollider2D::enabled);
}
