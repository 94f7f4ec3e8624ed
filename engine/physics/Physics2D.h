#pragma once
#include <limits>
#include <span>

#include "engine/physics/Collider2D.h"
#include "engine/physics/Layers.h"

// What a component is told when its body begins to touch another.
struct Collision2D {
    Collider2D& collider;    // of the other
    Rigidbody2D* rigidbody;  // of the other, when it has one
    Collider2D& ownCollider;
    Vector2 relativeVelocity;  // of the other, seen from here
    std::span<const Vector2> contacts;
};

// What a query looks at.
struct QueryFilter {
    LayerMask layers = Layers::CastDefault;
    bool triggers = true, solids = true;

    // All that the collider's layer collides with.
    static QueryFilter CollidingWith(const Collider2D& collider, bool triggers = true);
};

struct RayHit2D {
    Collider2D* collider;
    float distance;  // travelled until the touch; 0 for what is touched at the start
    Vector2 point;   // where they touch
};

// The first answers to a query. Where figures of many parts crowd, there are more than a hundred.
template <class T>
class Hits {
public:
    static constexpr int Most = 256;

    void Add(T hit) {
        if (count < Most) hits[count++] = hit;
    }
    int size() const { return count; }
    bool empty() const { return count == 0; }
    const T& operator[](int index) const { return hits[index]; }
    const T* begin() const { return hits; }
    const T* end() const { return hits + count; }

private:
    T hits[Most];
    int count = 0;
};

// The shortest way between two colliders, or out of each other.
struct ColliderDistance2D {
    float distance;  // negative when they overlap; infinite when one has no shape
    Vector2 pointA, pointB;
    Vector2 normal;  // from B's point towards A's
};

// Every query sees all transforms as they are now.
class Physics2D {
public:
    static constexpr float Gravity = 9.81f;

    static void Step(float seconds);  // as many steps of 0.02 s as are due; then come the contact hooks
    static void Clear();              // forgets the time that was not worth a step yet

    static Hits<Collider2D*> OverlapPoint(Vector2 point, QueryFilter filter = {});
    static Hits<Collider2D*> OverlapCircle(Vector2 center, float radius, QueryFilter filter = {});
    static Hits<Collider2D*> OverlapBox(Vector2 center, Vector2 size, float degrees, QueryFilter filter = {});
    // In its own shape where it stands, also when it is switched off or not simulated. Colliders of the same
    // body are left out.
    static Hits<Collider2D*> OverlapCollider(const Collider2D& collider, QueryFilter filter = {});

    // Nearest first.
    static constexpr float NoLimit = std::numeric_limits<float>::infinity();
    static Hits<RayHit2D> Raycast(Vector2 from, Vector2 direction, QueryFilter filter = {},
                                  float distance = NoLimit);
    static Hits<RayHit2D> CastCircle(Vector2 center, float radius, Vector2 direction, QueryFilter filter = {},
                                     float distance = NoLimit);
    static Hits<RayHit2D> CastBox(Vector2 center, Vector2 size, float degrees, Vector2 direction,
                                  QueryFilter filter = {}, float distance = NoLimit);
    static Hits<RayHit2D> CastCollider(const Collider2D& collider, Vector2 direction, QueryFilter filter = {},
                                       float distance = NoLimit);

    static ColliderDistance2D Distance(const Collider2D& a, const Collider2D& b);

    static void IgnoreCollision(Collider2D& a, Collider2D& b, bool ignore = true);
    static bool GetIgnoreCollision(const Collider2D& a, const Collider2D& b);
};
