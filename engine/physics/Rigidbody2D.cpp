#include "engine/physics/Rigidbody2D.h"

void Rigidbody2D::Describe(Description<Rigidbody2D>& type) {
    type.Extends<Component>()
        .Saved({"bodyType", 1}, &Rigidbody2D::bodyType)
        .Saved({"sharedMaterial", 2}, &Rigidbody2D::sharedMaterial)
        .Saved({"simulated", 3}, &Rigidbody2D::simulated)
        .Saved({"useAutoMass", 4}, &Rigidbody2D::useAutoMass)
        .Saved({"mass", 5}, &Rigidbody2D::mass)
        .Saved({"linearDrag", 6}, &Rigidbody2D::linearDrag)
        .Saved({"angularDrag", 7}, &Rigidbody2D::angularDrag)
        .Saved({"gravityScale", 8}, &Rigidbody2D::gravityScale)
        .Saved({"collisionDetection", 9}, &Rigidbody2D::collisionDetection)
        .Saved({"sleepMode", 10}, &Rigidbody2D::sleepMode)
        .Saved({"interpolation", 11}, &Rigidbody2D::interpolation)
        .Saved({"constraints", 12}, &Rigidbody2D::constraints);
}
