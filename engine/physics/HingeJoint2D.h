#pragma once
#include "engine/physics/Joints2D.h"

class b2Joint;

// Hangs its body on a point of another, or of the world, about which it turns. Settings count from when it is
// switched on. A joint that breaks is destroyed.
class HingeJoint2D : public AnchoredJoint2D {
public:
    static void Describe(Description<HingeJoint2D>& type);
    void OnEnabled() override;
    void OnDisabled() override;
    void OnAfterDeserialize() { Release(); }

    bool useMotor = false;
    float motorSpeed = 0, maxMotorTorque = 10000;  // degrees a second, counter-clockwise
    bool useLimits = false;
    float lowerAngle = 0, upperAngle = 359;  // from how the bodies stood when they were joined

private:
    friend class Rigidbody2D;
    friend class Solver;

    void Join();  // before every step, until both bodies are there
    void Release();
    bool IsTiedTo(const b2Body& body) const;
    bool IsOverstrained() const;

    b2Joint* joint = nullptr;
};
