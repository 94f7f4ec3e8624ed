#include "engine/physics/HingeJoint2D.h"

void HingeJoint2D::Describe(Description<HingeJoint2D>& type) {
    type.Extends<AnchoredJoint2D>()
        .Saved({"motorSpeed", 1}, &HingeJoint2D::motorSpeed)
        .Saved({"maxMotorTorque", 2}, &HingeJoint2D::maxMotorTorque)
        .Saved({"useMotor", 3}, &HingeJoint2D::useMotor)
        .Saved({"lowerAngle", 4}, &HingeJoint2D::lowerAngle)
        .Saved({"upperAngle", 5}, &HingeJoint2D::upperAngle)
        .Saved({"useLimits", 6}, &HingeJoint2D::useLimits)
        .Saved({"anchor", 7}, &HingeJoint2D::anchor)
        .Saved({"connectedAnchor", 8}, &HingeJoint2D::connectedAnchor)
        .Saved({"autoConfigureConnectedAnchor", 9}, &HingeJoint2D::autoConfigureConnectedAnchor)
        .Saved({"breakForce", 10}, &HingeJoint2D::breakForce)
        .Saved({"breakTorque", 11}, &HingeJoint2D::breakTorque)
        .Saved({"connectedBody", 12}, &HingeJoint2D::connectedBody)
        .Saved({"enableCollision", 13}, &HingeJoint2D::enableCollision)
        .Saved({"enabled", 14}, &HingeJoint2D::enabled);
}
