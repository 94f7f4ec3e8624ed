#pragma once
#include <box2d/box2d.h>

#include "engine/objects/Transform.h"
#include "engine/physics/Collider2D.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/HingeJoint2D.h"

inline const b2BodyDef FixedBody;

// Keeps Box2D's world in step with the objects. Only the sources of the components in this folder include it.
class Solver {
public:
    static Solver& Get();

    void CatchUp();  // with all that moved or changed since the last time
    void Step();     // one fixed step; then the contact hooks

    static const Convex& ShapeOf(b2Fixture& fixture);  // seen from its body

    b2World world;
    b2Body& ground;  // what hangs on the world hangs on this
    Contacts contacts;
    std::vector<Ref<Transform>> moved;
    std::vector<Ref<Collider2D>> changed;
    std::vector<HingeJoint2D*> hinges;
    float owed = 0;  // time that was not worth a step yet

private:
    Solver();
    void NoticeListeners();
    void NoticeLayers();
    void MoveObjects();

    int knownListeners = 0;  // of triggers
};

inline b2Vec2 ToSolver(Vector2 v) { return {v.x, v.y}; }
inline Vector2 FromSolver(b2Vec2 v) { return {v.x, v.y}; }

// Components may hold any number, also none at all. The solver gets one that it can work with.
inline float Usable(float value, float least = -1e6f) {
    return std::isnan(value) ? std::max(0.f, least) : std::clamp(value, least, 1e6f);
}
inline Vector2 Usable(Vector2 v) { return {Usable(v.x), Usable(v.y)}; }

// None for what is fixed.
inline Rigidbody2D* OwnerOf(b2Body& body) {
    return reinterpret_cast<Rigidbody2D*>(body.GetUserData().pointer);
}
inline Collider2D& ColliderOf(b2Fixture& fixture) {
    return *reinterpret_cast<Collider2D*>(fixture.GetUserData().pointer);
}

// Puts a body where a transform is. False when it was there already.
bool PlaceBody(b2Body& body, const Transform& transform);
// How far a transform is turned about z, in radians.
float Turned(const Transform& transform);
// A body and all that touches it or hangs on it.
void WakeBody(b2Body& body);
