/*
 * Lists which fields of the two effectors are saved, each under a name and a number. Effector2D's
 * own Describe names no field, so useColliderMask has to stand in both lists.
 */
#include "engine/physics/Effectors2D.h"

// useColliderMask is protected in Effector2D, so C++ lets its member pointer be formed only
// through the derived class, not as &Effector2D::useColliderMask.
void AreaEffector2D::Describe(Description<AreaEffector2D>& type) {
    type.Extends<Effector2D>()
        .Saved({"useColliderMask", 1}, &AreaEffector2D::useColliderMask)
        .Saved({"useGlobalAngle", 2}, &AreaEffector2D::useGlobalAngle)
        .Saved({"forceAngle", 3}, &AreaEffector2D::forceAngle)
        .Saved({"forceMagnitude", 4}, &AreaEffector2D::forceMagnitude)
        .Saved({"forceVariation", 5}, &AreaEffector2D::forceVariation)
        .Saved({"forceTarget", 6}, &AreaEffector2D::forceTarget)
        .Saved({"linearDrag", 7}, &AreaEffector2D::linearDrag)
        .Saved({"angularDrag", 8}, &AreaEffector2D::angularDrag)
        .Saved({"enabled", 9}, &AreaEffector2D::enabled);
}

// The numbers start anew here: 2 is colliderMask, but useGlobalAngle in the list above.
void SurfaceEffector2D::Describe(Description<SurfaceEffector2D>& type) {
    type.Extends<Effector2D>()
        .Saved({"useColliderMask", 1}, &SurfaceEffector2D::useColliderMask)
        .Saved({"colliderMask", 2}, &SurfaceEffector2D::colliderMask)
        .Saved({"speed", 3}, &SurfaceEffector2D::speed)
        .Saved({"speedVariation", 4}, &SurfaceEffector2D::speedVariation)
        .Saved({"forceScale", 5}, &SurfaceEffector2D::forceScale)
        .Saved({"useContactForce", 6}, &SurfaceEffector2D::useContactForce)
        .Saved({"useFriction", 7}, &SurfaceEffector2D::useFriction)
        .Saved({"useBounce", 8}, &SurfaceEffector2D::useBounce)
        .Saved({"enabled", 9}, &SurfaceEffector2D::enabled);
}
