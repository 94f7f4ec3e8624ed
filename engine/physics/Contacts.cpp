/*
 * Filters and records what Box2D reports, and tells components about it later. Each touching pair
 * of colliders has two records, one for each side, counting the pairs of pieces in contact. The
 * first piece queues a begin event, and the last one to part removes the record. Deliver() then
 * empties the queue and calls the hooks, outside the solver's step, where game code may change the
 * world.
 */
#include "engine/physics/Contacts.h"

#include <box2d/box2d.h>

#include <utility>

#include "engine/Log.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/physics/Solver.h"

namespace {

bool IsPushed(b2Fixture& fixture) {
    Rigidbody2D* body = OwnerOf(*fixture.GetBody());
    return body && body->GetBodyType() == BodyType::Dynamic;
}

// The collider's own material comes first, then its body's, then a shared plain one that is made
// on first use.
const PhysicsMaterial2D& MaterialOf(const Collider2D& collider) {
    static Ref<PhysicsMaterial2D> plain;
    if (!plain) plain = New<PhysicsMaterial2D>();
    if (PhysicsMaterial2D* own = collider.GetSharedMaterial()) return *own;
    Rigidbody2D* body = collider.GetAttachedRigidbody();
    return body && body->GetSharedMaterial() ? *body->GetSharedMaterial() : *plain;
}

// The order matters: own 1 with other 2 gives 0x100000002, the reverse 0x200000001. Going through
// 32 unsigned bits keeps a negative id from spilling into the upper half.
std::uint64_t PairOf(const Collider2D& own, const Collider2D& other) {
    return static_cast<std::uint64_t>(static_cast<std::uint32_t>(own.GetInstanceID())) << 32 |
           static_cast<std::uint32_t>(other.GetInstanceID());
}

bool HearsOfTriggers(const Collider2D& collider) {
    auto hears = [](const GameObject& object) {
        return std::ranges::any_of(object.GetComponents(),
                                   [](const Component* component) { return component->Has(Hooks::Trigger); });
    };
    const Rigidbody2D* body = collider.GetAttachedRigidbody();
    return hears(collider.GetGameObject()) || (body && hears(body->GetGameObject()));
}

}  // namespace

bool Contacts::ShouldCollide(b2Fixture* fixtureA, b2Fixture* fixtureB) {
    const Collider2D &a = ColliderOf(*fixtureA), &b = ColliderOf(*fixtureB);
    bool isTrigger = fixtureA->IsSensor() || fixtureB->IsSensor();
    // Solid colliders need a dynamic body on at least one side; triggers do not.
    if (!isTrigger && !IsPushed(*fixtureA) && !IsPushed(*fixtureB)) return false;
    if (!Layers::Collide(a.GetGameObject().layer, b.GetGameObject().layer)) return false;
    if (Physics2D::GetIgnoreCollision(a, b)) return false;
    // A trigger that neither side listens to makes no contact at all.
    if (isTrigger && !HearsOfTriggers(a) && !HearsOfTriggers(b)) return false;
    if (isTrigger) {  // else nobody would look whether two that sleep touch
        fixtureA->GetBody()->SetAwake(true);
        fixtureB->GetBody()->SetAwake(true);
    }
    return true;
}

void Contacts::BeginContact(b2Contact* contact) {
    b2Fixture &fixtureA = *contact->GetFixtureA(), &fixtureB = *contact->GetFixtureB();
    Collider2D &a = ColliderOf(fixtureA), &b = ColliderOf(fixtureB);
    bool isTrigger = fixtureA.IsSensor() || fixtureB.IsSensor();
    if (!isTrigger) {
        const PhysicsMaterial2D &materialA = MaterialOf(a), &materialB = MaterialOf(b);
        contact->SetFriction(b2MixFriction(Usable(materialA.friction, 0), Usable(materialB.friction, 0)));
        contact->SetRestitution(
            b2MixRestitution(Usable(materialA.bounciness, 0), Usable(materialB.bounciness, 0)));
    }
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    std::vector<Vector2> points;
    for (int i = 0; i < contact->GetManifold()->pointCount; ++i)
        points.push_back(FromSolver(manifold.points[i]));
    // If B moves at 3 and A at 1, A is told 2 and B is told -2. Spin is not counted.
    Vector2 velocity =
        FromSolver(fixtureB.GetBody()->GetLinearVelocity() - fixtureA.GetBody()->GetLinearVelocity());
    Begin({&a, &b, true, velocity, points}, isTrigger);
    Begin({&b, &a, true, -velocity, points}, isTrigger);
}

void Contacts::EndContact(b2Contact* contact) {
    Collider2D &a = ColliderOf(*contact->GetFixtureA()), &b = ColliderOf(*contact->GetFixtureB());
    End(a, b);
    End(b, a);
}

void Contacts::Begin(Event event, bool isTrigger) {
    Touch& touch = touches[PairOf(*event.own, *event.other)];
    touch.isTrigger = isTrigger;
    // Further pieces of the same two colliders only raise the count.
    if (++touch.pieces == 1) events.push_back(std::move(event));
}

void Contacts::End(Collider2D& own, Collider2D& other) {
    auto touch = touches.find(PairOf(own, other));
    // Needs an earlier Begin() for the pair. With two pieces touching, the first to part leaves 1
    // and nothing is told; the second ends the touch. Only triggers hear of the end, and only if
    // they heard of the beginning.
    if (--touch->second.pieces) return;
    if (touch->second.isTrigger && touch->second.isTold) events.push_back({&own, &other, false});
    touches.erase(touch);
}

void Contacts::Deliver() {
    // A hook may end contacts. That is delivered at once, while both sides still live.
    for (const Event& event : std::exchange(events, {})) {
        if (!event.isBegin) {
            Tell(event, true);
            continue;
        }
        auto touch = touches.find(PairOf(*event.own, *event.other));
        // A touch that ended before delivery is skipped, and one that ended and began again is
        // told once.
        if (touch == touches.end() || touch->second.isTold) continue;
        // Set before the hooks run: if one of them ends the touch, End() must know that a leaving
        // event is due.
        touch->second.isTold = true;
        Tell(event, touch->second.isTrigger);
    }
}

// Components hear of contacts on the collider's object and on its body's, also while they are switched off.
void Contacts::Tell(const Event& event, bool isTrigger) {
    Collider2D &own = *event.own, &other = *event.other;
    if (!own.GetHandle().IsAlive()) return;
    // Collected before any hook runs, since hooks may add, remove or destroy components.
    std::vector<Ref<Component>> listeners;
    auto add = [&](const GameObject& object) {
        for (Component* component : object.GetComponents())
            if (component->Has(isTrigger ? Hooks::Trigger : Hooks::Collision)) listeners.push_back(component);
    };
    add(own.GetGameObject());
    Rigidbody2D* body = own.GetAttachedRigidbody();
    // When the body sits on the collider's own object, its components are already in the list and
    // must not hear twice.
    if (body && &body->GetGameObject() != &own.GetGameObject()) add(body->GetGameObject());

    for (const Ref<Component>& listener : listeners) {
        if (event.isBegin && !touches.contains(PairOf(own, other))) return;  // the last hook parted them
        // An earlier hook may have destroyed this listener or switched its object off.
        if (!listener || !listener->GetGameObject().IsActiveInHierarchy()) continue;
        Guarded(listener, [&] {
            if (!event.isBegin) {
                listener->OnTriggerLeft(other);
            } else if (isTrigger) {
                listener->OnTriggerEntered(other);
            } else {
                listener->OnCollisionBegan(
                    {other, other.GetAttachedRigidbody(), own, event.velocity, event.points});
            }
        });
    }
}
