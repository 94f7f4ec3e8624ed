#include "engine/physics/Solver.h"

#include <utility>

#include "engine/objects/Lifecycle.h"
#include "engine/physics/Physics2D.h"
#include "engine/time/Time.h"

Solver& Solver::Get() {
    static Solver& solver = *new Solver;  // never freed: components may end after it
    return solver;
}

Solver::Solver() : world({0, -Physics2D::Gravity}), ground(*world.CreateBody(&FixedBody)) {
    world.SetContactFilter(&contacts);
    world.SetContactListener(&contacts);
    Transform::onMoved = [](Transform& transform) { Get().moved.push_back(&transform); };
}

void Solver::CatchUp() {
    // Bodies first: the shapes of colliders are seen from them.
    for (Transform* transform : moved) {
        if (!transform) continue;
        transform->GetMatrix();  // from now on it tells again when it moves
        for (Component* component : transform->GetGameObject().GetComponents())
            if (auto* body = As<Rigidbody2D>(component)) {
                body->FollowTransform();
            } else if (auto* collider = As<Collider2D>(component)) {
                collider->Changed();
            }
    }
    moved.clear();
    for (Collider2D* collider : changed)
        if (collider) collider->Reshape();
    changed.clear();
}

void Solver::Step() {
    CatchUp();
    NoticeListeners();
    NoticeLayers();
    for (HingeJoint2D* hinge : hinges) hinge->Join();
    world.Step(Time::FixedStep, 8, 3);
    MoveObjects();
    for (HingeJoint2D* hinge : std::vector(hinges))
        if (hinge->IsOverstrained()) DestroyNow(hinge);
    contacts.Deliver();
}

// Who begins to listen hears of what touches from now on.
void Solver::NoticeListeners() {
    if (std::exchange(knownListeners, Lifecycle::triggerListeners) == Lifecycle::triggerListeners) return;
    for (b2Body* body = world.GetBodyList(); body; body = body->GetNext())
        for (b2Fixture* fixture = body->GetFixtureList(); fixture; fixture = fixture->GetNext())
            fixture->Refilter();
}

// An object's layer is a plain field. What may move is asked for it before every step.
void Solver::NoticeLayers() {
    for (b2Body* body = world.GetBodyList(); body; body = body->GetNext()) {
        if (!body->IsAwake() || body->GetType() == b2_staticBody) continue;
        for (b2Fixture* fixture = body->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
            b2Filter filter = fixture->GetFilterData();
            auto layer = static_cast<std::uint16_t>(ColliderOf(*fixture).GetGameObject().layer);
            if (filter.categoryBits == layer) continue;
            filter.categoryBits = layer;
            fixture->SetFilterData(filter);
        }
    }
}

void Solver::MoveObjects() {
    for (b2Body* body = world.GetBodyList(); body; body = body->GetNext())
        if (Rigidbody2D* mover = OwnerOf(*body); mover && body->IsAwake() && mover->MovesItself())
            mover->MoveObject();
    // What hangs below a body went along. One that moves by itself goes back to its place, which may take
    // along others in turn; all else stays with its parent.
    auto movesItself = [](Transform* transform) {
        auto* body = transform->GetComponent<Rigidbody2D>();
        return body && body->MovesItself();
    };
    for (std::size_t i = 0; i < moved.size(); ++i)
        if (movesItself(moved[i])) moved[i]->GetComponent<Rigidbody2D>()->MoveObject();
    std::erase_if(moved, movesItself);
}

const Convex& Solver::ShapeOf(b2Fixture& fixture) {
    return std::ranges::find(ColliderOf(fixture).pieces, &fixture, &Collider2D::Piece::fixture)->shape;
}

float Turned(const Transform& transform) {
    // Told by what is up, for objects are mirrored sideways.
    Vector2 up = transform.GetRotation() * Vector3{0, 1};
    return std::atan2(-up.x, up.y);
}

bool PlaceBody(b2Body& body, const Transform& transform) {
    b2Vec2 position = ToSolver(Usable(transform.GetPosition()));
    float turn = std::remainder(Usable(Turned(transform)) - body.GetAngle(), 2 * Pi);
    if (position == body.GetPosition() && std::abs(turn) < 1e-6f) return false;
    body.SetTransform(position, body.GetAngle() + turn);
    return true;
}

void WakeBody(b2Body& body) {
    body.SetAwake(true);
    for (b2ContactEdge* edge = body.GetContactList(); edge; edge = edge->next) edge->other->SetAwake(true);
    for (b2JointEdge* edge = body.GetJointList(); edge; edge = edge->next) edge->other->SetAwake(true);
}
