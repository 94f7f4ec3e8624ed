#pragma once
#include <limits>

#include "engine/physics/Rigidbody2D.h"

inline constexpr float Unbreakable = std::numeric_limits<float>::infinity();

class Joint2D : public Component {
public:
    static void Describe(Description<Joint2D>& type) { type.Extends<Component>(); }

protected:
    Joint2D() = default;
};

// Ties a point of its body to a point of another. Each kind numbers all its saved fields itself.
class AnchoredJoint2D : public Joint2D {
public:
    static void Describe(Description<AnchoredJoint2D>& type) { type.Extends<Joint2D>(); }

    Ref<Rigidbody2D> connectedBody;  // none: the world
    bool enableCollision = false;    // of the two bodies
    Vector2 anchor, connectedAnchor;
    bool autoConfigureConnectedAnchor = true;
    float breakForce = Unbreakable, breakTorque = Unbreakable;

protected:
    AnchoredJoint2D() = default;
};

// The game only asks whether an object has one of these two.
class DistanceJoint2D : public AnchoredJoint2D {
public:
    static void Describe(Description<DistanceJoint2D>& type);

private:
    bool autoConfigureDistance = true, maxDistanceOnly = false;
    float distance = 1;
};

class TargetJoint2D : public Joint2D {
public:
    static void Describe(Description<TargetJoint2D>& type);

private:
    Vector2 anchor, target;
    bool autoConfigureTarget = true;
    float maxForce = 10000, dampingRatio = 1, frequency = 5, breakForce = Unbreakable;
};
