#pragma once
#include <box2d/b2_world_callbacks.h>

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/math/Vectors.h"

class Collider2D;

// Decides who touches whom, and tells the components of both sides.
class Contacts : public b2ContactFilter, public b2ContactListener {
public:
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
    void BeginContact(b2Contact* contact) override;
    void EndContact(b2Contact* contact) override;

    // The solver can't be changed while it reports contacts, and game code changes it. So they wait for this.
    void Deliver();

private:
    struct Touch {
        int pieces = 0;  // of the two colliders that touch each other
        bool isTold = false;
    };
    struct Event {
        Collider2D *a, *b;
        bool isTrigger, isBegin;
        Vector2 velocity;  // of b, seen from a
        std::vector<Vector2> points;
    };

    std::unordered_map<std::uint64_t, Touch> touches;  // by the two colliders
    std::vector<Event> events;
};
