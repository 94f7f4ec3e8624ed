/*
 * Measures a whole engine step, with updates, tweens and physics, against Box2D alone stepping
 * equal boxes. OurFrame and PlainPhysics share walls, starting places, sizes and kicks, so that
 * the ratio shows what the engine adds around the solver. Whatever changes in one of the two
 * worlds has to change in the other, or the comparison loses its meaning.
 */
#include <box2d/box2d.h>

#include "bench/Bench.h"
#include "engine/Engine.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/time/Time.h"
#include "engine/time/Tween.h"

namespace {

constexpr int Objects = 1000, Bodies = 300, Tweened = 200;
constexpr int KickEvery = 100;  // frames: what lies still costs nothing
constexpr Vector2 BodySize{0.8f, 0.8f}, Kick{0, 8};
constexpr Rect Walls[] = {{-15, -2, 30, 2}, {-16, -2, 1, 60}, {15, -2, 1, 60}};

Vector2 PlaceOf(int body) { return {body % 20 - 10.f, body / 20 + 0.5f}; }

// Has next to nothing to do, so that what is measured is the cost of calling OnUpdate on many
// objects.
struct Turner : Component {
    static constexpr TypeName Stored{"Bench", "Bench.Turner"};
    static void Describe(Description<Turner>& type) { type.Extends<Component>(); }
    void OnUpdate() override { angle += 90 * Time::Delta(); }

    float angle = 0;
};

class OurFrame {
public:
    OurFrame() {
        for (Rect wall : Walls) AddBox(GameObject::Make("wall"), wall.Center(), wall.Size());
        for (int i = 0; i < Objects; ++i) {
            GameObject& object = GameObject::Make("object");
            object.AddComponent<Turner>();
            // Objects 0 to 299 get a box and a body, 300 to 499 a tween, and the other 500 just
            // turn.
            if (i < Bodies) {
                AddBox(object, PlaceOf(i), BodySize);
                bodies.push_back(&object.AddComponent<Rigidbody2D>());
            } else if (i < Bodies + Tweened) {
                TweenLocalPosition(object.GetTransform(), {9, 9}, 1e6f);
            }
        }
    }
    ~OurFrame() { Engine::Reset(); }
    void Step() {
        // Steps 0, 100, 200 and so on. PlainPhysics counts in the same way, and Ratio calls both
        // equally often, so the kicks fall into the same turns.
        if (frame++ % KickEvery == 0)
            for (Rigidbody2D* body : bodies) body->SetVelocity(Kick);
        Engine::Step(Time::FixedStep);
    }

private:
    static void AddBox(GameObject& object, Vector2 place, Vector2 size) {
        object.GetTransform().SetPosition(place);
        object.AddComponent<BoxCollider2D>().SetSize(size);
    }

    std::vector<Rigidbody2D*> bodies;
    int frame = 0;
};

// The same bodies, handed straight to the solver.
class PlainPhysics {
public:
    PlainPhysics() {
        for (Rect wall : Walls) AddBox(b2_staticBody, wall.Center(), wall.Size());
        for (int i = 0; i < Bodies; ++i) bodies.push_back(AddBox(b2_dynamicBody, PlaceOf(i), BodySize));
    }
    void Step() {
        if (frame++ % KickEvery == 0)
            for (b2Body* body : bodies) body->SetLinearVelocity({Kick.x, Kick.y});
        // Eight velocity and three position iterations: they set how much work the solver does in
        // a step.
        world.Step(Time::FixedStep, 8, 3);
    }

private:
    b2Body* AddBox(b2BodyType type, Vector2 place, Vector2 size) {
        b2BodyDef definition;
        definition.type = type;
        definition.position = {place.x, place.y};
        b2PolygonShape shape;
        // SetAsBox wants half the width and height. Box2D clones the shape and copies the
        // definition, so both may live on the stack.
        shape.SetAsBox(size.x / 2, size.y / 2);
        b2Body* body = world.CreateBody(&definition);
        body->CreateFixture(&shape, 1);
        return body;
    }

    b2World world{{0, -9.81f}};
    std::vector<b2Body*> bodies;
    int frame = 0;
};

double Measure() {
    OurFrame ours;
    PlainPhysics plain;
    return Ratio([&] { ours.Step(); }, [&] { plain.Step(); });
}
const Benchmark frame{"frame-vs-physics", Measure};

}  // namespace
