/*
 * Holds the settings of two effectors so that they can be described and saved; no method here
 * applies them to a body. Each class adds its own fields to the one they share in Effector2D.
 */
#pragma once
#include "engine/objects/Component.h"

// The game only asks whether an object has an effector.
class Effector2D : public Component {
public:
    static void Describe(Description<Effector2D>& type) { type.Extends<Component>(); }

protected:
    // Protected, so that only a derived effector can be made.
    Effector2D() = default;

    bool useColliderMask = true;
};

enum class ForceTarget : std::int32_t { Rigidbody, Collider };
// The numbers repeat the order of the enumerators; reordering those alone would put the names on
// the wrong values.
template <>
inline constexpr auto EnumerationOf<ForceTarget> = Enumeration({"Engine", "Engine.ForceTarget"},
                                                               {{"Rigidbody", 0}, {"Collider", 1}});

class AreaEffector2D : public Effector2D {
public:
    static void Describe(Description<AreaEffector2D>& type);

private:
    bool useGlobalAngle = false;
    float forceAngle = 0, forceMagnitude = 0, forceVariation = 0;
    ForceTarget forceTarget = ForceTarget::Rigidbody;
    float linearDrag = 0, angularDrag = 0;
};

class SurfaceEffector2D : public Effector2D {
public:
    static void Describe(Description<SurfaceEffector2D>& type);

private:
    // -1 has all 32 bits set.
    std::int32_t colliderMask = -1;
    float speed = 1, speedVariation = 0, forceScale = 0.1f;
    bool useContactForce = false, useFriction = true, useBounce = true;
};
