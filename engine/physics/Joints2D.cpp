/*
 * Lists the saved fields of two joints that exist only as settings: no method here ties anything
 * in the solver.
 */
#include "engine/physics/Joints2D.h"

// The anchors, the connected body and breakForce are inherited, but AnchoredJoint2D describes no
// fields, so they are listed here. Their numbers differ from those in HingeJoint2D, where anchor
// is 7 and not 4, so one shared list would not fit both.
void DistanceJoint2D::Describe(Description<DistanceJoint2D>& type) {
    type.Extends<AnchoredJoint2D>()
        .Saved({"enableCollision", 1}, &DistanceJoint2D::enableCollision)
        .Saved({"connectedBody", 2}, &DistanceJoint2D::connectedBody)
        .Saved({"autoConfigureConnectedAnchor", 3}, &DistanceJoint2D::autoConfigureConnectedAnchor)
        .Saved({"anchor", 4}, &DistanceJoint2D::anchor)
        .Saved({"connectedAnchor", 5}, &DistanceJoint2D::connectedAnchor)
        .Saved({"autoConfigureDistance", 6}, &DistanceJoint2D::autoConfigureDistance)
        .Saved({"distance", 7}, &DistanceJoint2D::distance)
        .Saved({"maxDistanceOnly", 8}, &DistanceJoint2D::maxDistanceOnly)
        .Saved({"breakForce", 9}, &DistanceJoint2D::breakForce)
        .Saved({"enabled", 10}, &DistanceJoint2D::enabled);
}

// Extends Joint2D directly: it has no connected body, and its anchor and breakForce are its own
// members.
void TargetJoint2D::Describe(Description<TargetJoint2D>& type) {
    type.Extends<Joint2D>()
        .Saved({"anchor", 1}, &TargetJoint2D::anchor)
        .Saved({"target", 2}, &TargetJoint2D::target)
        .Saved({"autoConfigureTarget", 3}, &TargetJoint2D::autoConfigureTarget)
        .Saved({"maxForce", 4}, &TargetJoint2D::maxForce)
        .Saved({"dampingRatio", 5}, &TargetJoint2D::dampingRatio)
        .Saved({"frequency", 6}, &TargetJoint2D::frequency)
        .Saved({"breakForce", 7}, &TargetJoint2D::breakForce)
        .Saved({"enabled", 8}, &TargetJoint2D::enabled);
}
