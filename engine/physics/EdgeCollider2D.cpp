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
