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
    // How one collider is touched by another. Each side has its own, for a hook of one may end it for both.
    struct Touch {
        int pieces = 0;  // of the two that touch each other
        bool isTrigger = false, isTold = false;
    };
    struct Event {
        Collider2D *own, *other;
        bool isBegin;
        Vector2 velocity = {};  // of the other, seen from the own
        std::vector<Vector2> points = {};
    };

    void Begin(Event event, bool isTrigger);
    void End(Collider2D& own, Collider2D& other);
    void Tell(const Event& event, bool isTrigger);

    std::unordered_map<std::uint64_t, Touch> touches;
    std::vector<Event> events;
};
