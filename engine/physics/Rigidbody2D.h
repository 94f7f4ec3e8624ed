/*
 * Declares the component that makes an object a physical body, with the enumerations for its
 * settings. Setters store a value through Set, which passes a change on to the Box2D body at once;
 * without a body the value waits in its field until OnEnabled applies it. Velocities and forces
 * have no field here, so they need a body. Colliders, hinges and the solver are friends because
 * they work on the body directly.
 */
#pragma once
#include "engine/objects/Component.h"
#include "engine/physics/PhysicsMaterial2D.h"

// Only declared, so that those who include this header do not need Box2D's.
class b2Body;
class b2Joint;

// The numbers of these enumerators are repeated in the tables below; change both together.
enum class BodyType : std::int32_t { Dynamic, Kinematic, Static };
enum class CollisionDetection : std::int32_t { Discrete, Continuous };
enum class SleepMode : std::int32_t { NeverSleep, StartAwake, StartAsleep };
enum class BodyInterpolation : std::int32_t { None, Interpolate, Extrapolate };
enum class ForceMode : std::int32_t { Force, Impulse };

template <>
inline constexpr auto EnumerationOf<BodyType> =
    Enumeration({"Engine", "Engine.BodyType"}, {{"Dynamic", 0}, {"Kinematic", 1}, {"Static", 2}});
template <>
inline constexpr auto EnumerationOf<CollisionDetection> = Enumeration({"Engine", "Engine.CollisionDetection"},
                                                                      {{"Discrete", 0}, {"Continuous", 1}});
template <>
inline constexpr auto EnumerationOf<SleepMode> =
    Enumeration({"Engine", "Engine.SleepMode"}, {{"NeverSleep", 0}, {"StartAwake", 1}, {"StartAsleep", 2}});
template <>
inline constexpr auto EnumerationOf<BodyInterpolation> = Enumeration(
    {"Engine", "Engine.BodyInterpolation"}, {{"None", 0}, {"Interpolate", 1}, {"Extrapolate", 2}});
template <>
inline constexpr auto EnumerationOf<ForceMode> = Enumeration({"Engine", "Engine.ForceMode"},
                                                             {{"Force", 0}, {"Impulse", 1}});

// Makes its object, with all colliders on it and below, one body. A dynamic one falls, is pushed and moves
// its object; a kinematic or unsimulated one goes where its object goes.
class Rigidbody2D final : public Component {
public:
    // Bits that add up: 5 freezes x and the rotation, 7 everything.
    enum Constraint : std::int32_t { FreezeX = 1, FreezeY = 2, FreezeRotation = 4, FreezeAll = 7 };

    static void Describe(Description<Rigidbody2D>& type);
    void OnEnabled() override;
    void OnDisabled() override;
    void OnBeforeSerialize();
    // Loaded fields bypass the setters, so all of them are applied together here.
    void OnAfterDeserialize() { Apply(); }

    BodyType GetBodyType() const { return bodyType; }
    void SetBodyType(BodyType type) { Set(bodyType, type); }
    bool IsSimulated() const { return simulated; }  // its colliders are found only while it is
    void SetSimulated(bool simulate);
    bool IsAwake() const;

    Vector2 GetVelocity() const;
    // Lost when there is no body. A kinematic body given a velocity moves its object until the
    // velocity is zero again.
    void SetVelocity(Vector2 velocity);
    float GetAngularVelocity() const;  // degrees a second
    void SetAngularVelocity(float velocity);
    // A Force acts over the coming step, an Impulse changes the velocity at once. Both wake the
    // body.
    void AddForce(Vector2 force, ForceMode mode = ForceMode::Force);
    void AddTorque(float torque, ForceMode mode = ForceMode::Force);

    float GetMass() const;
    void SetMass(float newMass);  // no effect while the mass follows from the colliders
    // Switching it on replaces `mass` by the summed area of the colliders; switching it off keeps
    // the last sum as the mass.
    void SetAutoMass(bool automatic) { Set(useAutoMass, automatic); }
    float GetGravityScale() const { return gravityScale; }
    void SetGravityScale(float scale) { Set(gravityScale, scale); }
    float GetLinearDrag() const { return linearDrag; }
    void SetLinearDrag(float drag) { Set(linearDrag, drag); }
    void SetAngularDrag(float drag) { Set(angularDrag, drag); }
    int GetConstraints() const { return constraints; }
    void SetConstraints(int newConstraints) { Set(constraints, newConstraints); }
    void SetCollisionDetection(CollisionDetection detection) { Set(collisionDetection, detection); }
    // For colliders without their own.
    PhysicsMaterial2D* GetSharedMaterial() const { return sharedMaterial; }
    void SetSharedMaterial(PhysicsMaterial2D* material) { sharedMaterial = material; }

private:
    friend class Collider2D;
    friend class HingeJoint2D;
    friend class Solver;

    // Equal values return early, because Apply wakes the body and its neighbors and refilters
    // every fixture. NaN never equals itself, so setting it applies each time.
    template <class T>
    void Set(T& field, T value) {
        if (field == value) return;
        field = value;
        Apply();
    }
    void Apply();
    // Needs a body; call it again whenever fixtures come, go or change shape.
    void Weigh();
    bool HasWeight() const;
    void HoldAxes();
    void FollowTransform();
    bool MovesItself() const;
    // Only for a body that exists: callers ask MovesItself first.
    void MoveObject();

    BodyType bodyType = BodyType::Dynamic;
    Ref<PhysicsMaterial2D> sharedMaterial;
    bool simulated = true, useAutoMass = false;
    // Kept as given, even when out of range; Apply and Weigh limit only what they pass to Box2D.
    float mass = 1, linearDrag = 0, angularDrag = 0.05f, gravityScale = 1;
    CollisionDetection collisionDetection = CollisionDetection::Discrete;
    SleepMode sleepMode = SleepMode::StartAwake;
    BodyInterpolation interpolation = BodyInterpolation::None;
    std::int32_t constraints = 0;

    // Owned by the solver's world; set from OnEnabled to OnDisabled and null otherwise.
    b2Body* body = nullptr;
    b2Joint* rail = nullptr;  // holds it on frozen axes
};
