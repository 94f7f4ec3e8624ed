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

const PhysicsMaterial2D& MaterialOf(const Collider2D& collider) {
    static const PhysicsMaterial2D& plain = *New<PhysicsMaterial2D>();
    if (PhysicsMaterial2D* own = collider.GetSharedMaterial()) return *own;
    Rigidbody2D* body = collider.GetAttachedRigidbody();
    return body && body->GetSharedMaterial() ? *body->GetSharedMaterial() : plain;
}

std::uint64_t PairOf(const Collider2D& a, const Collider2D& b) {
    auto [low, high] = std::minmax({a.GetInstanceID(), b.GetInstanceID()});
    return static_cast<std::uint64_t>(static_cast<std::uint32_t>(low)) << 32 |
           static_cast<std::uint32_t>(high);
}

// Components hear of contacts on the collider's object and on its body's, also while they are switched off.
template <class Call>
void Tell(const Collider2D& own, std::uint32_t hook, Call call) {
    std::vector<Ref<Component>> listeners;
    auto add = [&](const GameObject& object) {
        for (Component* component : object.GetComponents())
            if (component->Has(hook)) listeners.push_back(component);
    };
    add(own.GetGameObject());
    Rigidbody2D* body = own.GetAttachedRigidbody();
    if (body && &body->GetGameObject() != &own.GetGameObject()) add(body->GetGameObject());
    for (const Ref<Component>& listener : listeners)
        if (listener && listener->GetGameObject().IsActiveInHierarchy())
            Guarded(listener, [&] { call(*listener); });
}

}  // namespace

bool Contacts::ShouldCollide(b2Fixture* fixtureA, b2Fixture* fixtureB) {
    const Collider2D &a = ColliderOf(*fixtureA), &b = ColliderOf(*fixtureB);
    bool isTrigger = fixtureA->IsSensor() || fixtureB->IsSensor();
    if (!isTrigger && !IsPushed(*fixtureA) && !IsPushed(*fixtureB)) return false;
    if (!Layers::Collide(a.GetGameObject().layer, b.GetGameObject().layer)) return false;
    if (Physics2D::GetIgnoreCollision(a, b)) return false;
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
    if (touches[PairOf(a, b)].pieces++) return;
    b2Vec2 velocity = fixtureB.GetBody()->GetLinearVelocity() - fixtureA.GetBody()->GetLinearVelocity();
    Event event{&a, &b, isTrigger, true, FromSolver(velocity), {}};
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    for (int i = 0; i < contact->GetManifold()->pointCount; ++i)
        event.points.push_back(FromSolver(manifold.points[i]));
    events.push_back(std::move(event));
}

void Contacts::EndContact(b2Contact* contact) {
    b2Fixture &fixtureA = *contact->GetFixtureA(), &fixtureB = *contact->GetFixtureB();
    Collider2D &a = ColliderOf(fixtureA), &b = ColliderOf(fixtureB);
    auto touch = touches.find(PairOf(a, b));
    if (--touch->second.pieces) return;
    bool isTrigger = fixtureA.IsSensor() || fixtureB.IsSensor();
    if (isTrigger && touch->second.isTold) events.push_back({&a, &b, true, false, {}, {}});
    touches.erase(touch);
}

void Contacts::Deliver() {
    // A hook may end contacts, which are then delivered at once, while both sides still live.
    for (const Event& event : std::exchange(events, {})) {
        if (event.isBegin) {
            auto touch = touches.find(PairOf(*event.a, *event.b));
            if (touch == touches.end()) continue;  // a hook before this one parted them
            touch->second.isTold = true;
        }
        auto tell = [&](Collider2D& own, Collider2D& other, float side) {
            if (!own.GetHandle().IsAlive()) return;
            if (event.isTrigger) {
                auto hook = event.isBegin ? &Component::OnTriggerEntered : &Component::OnTriggerLeft;
                Tell(own, Hooks::Trigger, [&](Component& listener) { (listener.*hook)(other); });
            } else if (other.GetHandle().IsAlive()) {
                Collision2D collision{other, other.GetAttachedRigidbody(), own, event.velocity * side,
                                      event.points};
                Tell(own, Hooks::Collision,
                     [&](Component& listener) { listener.OnCollisionBegan(collision); });
            }
        };
        tell(*event.a, *event.b, 1);
        tell(*event.b, *event.a, -1);
    }
}
