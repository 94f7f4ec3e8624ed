/*
 * Ties a surface's two values and its name to the keys they are saved under.
 */
#include "engine/physics/PhysicsMaterial2D.h"

void PhysicsMaterial2D::Describe(Description<PhysicsMaterial2D>& type) {
    type.Extends<Object>()
        .Saved({"bounciness", 1}, &PhysicsMaterial2D::bounciness)
        .Saved({"friction", 2}, &PhysicsMaterial2D::friction)
        .Saved({"name", 3}, &PhysicsMaterial2D::name);
}
