/*
 * Ties a body to another, or to the solver's ground, with a Box2D revolute joint. Switching on
 * only enters the hinge in the solver's list; Join makes the joint later, once the bodies exist,
 * and Release takes it away again. Whether the pointer joint is null tells which state the hinge
 * is in, and every method here that uses the joint checks it first.
 */
#include "engine/physics/HingeJoint2D.h"

#include <tuple>

#include "engine/physics/Solver.h"
#include "engine/time/Time.h"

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

void HingeJoint2D::OnEnabled() { Solver::Get().hinges.push_back(this); }

void HingeJoint2D::OnDisabled() {
    Release();
    std::erase(Solver::Get().hinges, this);
}

// Can be called again and again: it does nothing once there is a joint, or while a body it needs
// is missing.
void HingeJoint2D::Join() {
    auto* own = GetComponent<Rigidbody2D>();
    if (joint || !own || !own->body || (connectedBody && !connectedBody->body)) return;
    Solver& solver = Solver::Get();
    Vector2 point = GetTransform().TransformPoint(anchor), otherPoint = point;
    if (!connectedBody) {
        // The configured anchor is written back into the field, in world coordinates without a
        // connected body and in that body's own otherwise. With the anchor at (4,0) and an
        // unturned, unscaled body at (10,0) it becomes (-6,0), which leads back to (4,0), so the
        // joint starts without a pull.
        if (autoConfigureConnectedAnchor) connectedAnchor = point;
        otherPoint = connectedAnchor;
    } else {
        const Transform& other = connectedBody->GetTransform();
        if (autoConfigureConnectedAnchor) connectedAnchor = other.InverseTransformPoint(point);
        otherPoint = other.TransformPoint(connectedAnchor);
    }

    b2RevoluteJointDef hinge;
    // Box2D measures the angle of B against A, so with the own body as B a positive speed turns it
    // counter-clockwise.
    hinge.bodyA = connectedBody ? connectedBody->body : &solver.ground;
    hinge.bodyB = own->body;
    hinge.localAnchorA = hinge.bodyA->GetLocalPoint(ToSolver(Usable(otherPoint)));
    hinge.localAnchorB = hinge.bodyB->GetLocalPoint(ToSolver(Usable(point)));
    // The present difference counts as angle 0: with the own body at 30 degrees and the other at
    // 10, the limits are measured from 20.
    hinge.referenceAngle = hinge.bodyB->GetAngle() - hinge.bodyA->GetAngle();
    hinge.collideConnected = enableCollision;
    hinge.enableMotor = useMotor;
    // Box2D wants radians: 180 degrees a second become about 3.14.
    hinge.motorSpeed = Usable(motorSpeed) / Degrees;
    hinge.maxMotorTorque = Usable(maxMotorTorque, 0);
    hinge.enableLimit = useLimits;
    // Box2D needs the lower limit first, so 90 and -45 are swapped. minmax of a list returns
    // values, not references to temporaries.
    std::tie(hinge.lowerAngle, hinge.upperAngle) =
        std::minmax({Usable(lowerAngle) / Degrees, Usable(upperAngle) / Degrees});
    joint = solver.world.CreateJoint(&hinge);
}

// Clearing the pointer makes a second call harmless and lets Join build a new joint.
void HingeJoint2D::Release() {
    if (joint) Solver::Get().world.DestroyJoint(joint);
    joint = nullptr;
}

bool HingeJoint2D::IsTiedTo(const b2Body& body) const {
    return joint && (joint->GetBodyA() == &body || joint->GetBodyB() == &body);
}

bool HingeJoint2D::IsOverstrained() const {
    if (!joint) return false;
    // Box2D keeps impulses and needs the inverse step to make forces of them: at 0.02 s an impulse
    // of 4 is a force of 200. An infinite limit is never exceeded.
    constexpr float rate = 1 / Time::FixedStep;
    return joint->GetReactionForce(rate).Length() > breakForce ||
           std::abs(joint->GetReactionTorque(rate)) > breakTorque;
}
