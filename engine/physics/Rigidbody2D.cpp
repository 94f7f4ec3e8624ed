/*
 * Keeps a Box2D body for the component while it is enabled and carries changes both ways between
 * body and object. Settings go through Apply, which sets the body's flags, then its mass, then the
 * joint that holds frozen axes. When the object is moved, the solver's CatchUp calls
 * FollowTransform to bring the body along; after a step the solver calls MoveObject to bring the
 * object along. Outside OnEnabled and OnDisabled `body` is null, so a method must check it or rely
 * on a caller that did.
 */
#include "engine/physics/Rigidbody2D.h"

#include "engine/physics/Collider2D.h"
#include "engine/physics/Solver.h"

void Rigidbody2D::Describe(Description<Rigidbody2D>& type) {
    type.Extends<Component>()
        .Saved({"bodyType", 1}, &Rigidbody2D::bodyType)
        .Saved({"sharedMaterial", 2}, &Rigidbody2D::sharedMaterial)
        .Saved({"simulated", 3}, &Rigidbody2D::simulated)
        .Saved({"useAutoMass", 4}, &Rigidbody2D::useAutoMass)
        .Saved({"mass", 5}, &Rigidbody2D::mass)
        .Saved({"linearDrag", 6}, &Rigidbody2D::linearDrag)
        .Saved({"angularDrag", 7}, &Rigidbody2D::angularDrag)
        .Saved({"gravityScale", 8}, &Rigidbody2D::gravityScale)
        .Saved({"collisionDetection", 9}, &Rigidbody2D::collisionDetection)
        .Saved({"sleepMode", 10}, &Rigidbody2D::sleepMode)
        .Saved({"interpolation", 11}, &Rigidbody2D::interpolation)
        .Saved({"constraints", 12}, &Rigidbody2D::constraints);
}

void Rigidbody2D::OnEnabled() {
    Transform& transform = GetTransform();
    transform.isWatched = true;
    b2BodyDef definition;
    definition.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
    body = Solver::Get().world.CreateBody(&definition);
    PlaceBody(*body, transform);
    Apply();
    // Must follow Apply, which ends by waking the body.
    body->SetAwake(sleepMode != SleepMode::StartAsleep);
    // Colliders on and below the object are queued, so that the next CatchUp reshapes them now
    // that there is a body.
    for (Collider2D* collider : GetGameObject().GetComponentsInChildren<Collider2D>()) collider->Changed();
}

void Rigidbody2D::OnDisabled() {
    // Reads the head of the list afresh each time, because Leave changes the list. The colliders
    // are queued again, to find their place without this body.
    while (b2Fixture* fixture = body->GetFixtureList()) {
        Collider2D& collider = ColliderOf(*fixture);
        collider.Leave();
        collider.Changed();
    }
    // Hinges let go before the body is destroyed, since Box2D destroys a body's joints with it.
    // That is also why `rail` is only cleared below.
    for (HingeJoint2D* hinge : Solver::Get().hinges)
        if (hinge->IsTiedTo(*body)) hinge->Release();
    Solver::Get().world.DestroyBody(body);
    body = nullptr;
    rail = nullptr;
    Solver::Get().contacts.Deliver();
}

void Rigidbody2D::OnBeforeSerialize() { mass = GetMass(); }

void Rigidbody2D::SetSimulated(bool simulate) {
    Set(simulated, simulate);
    // Switching a body off ends its contacts in Box2D; the hooks for that run before this returns.
    Solver::Get().contacts.Deliver();
}

bool Rigidbody2D::IsAwake() const {
    Solver::Get().CatchUp();
    return body && body->IsAwake();
}

Vector2 Rigidbody2D::GetVelocity() const { return body ? FromSolver(body->GetLinearVelocity()) : Vector2{}; }
float Rigidbody2D::GetAngularVelocity() const { return body ? body->GetAngularVelocity() * Degrees : 0; }

// Without a body the velocity is dropped, not kept for later.
void Rigidbody2D::SetVelocity(Vector2 velocity) {
    if (body) body->SetLinearVelocity(ToSolver(Usable(velocity)));
}
void Rigidbody2D::SetAngularVelocity(float velocity) {
    if (body) body->SetAngularVelocity(Usable(velocity) / Degrees);
}

void Rigidbody2D::AddForce(Vector2 force, ForceMode mode) {
    if (!body) return;
    Solver::Get().CatchUp();  // the mass counts
    if (mode == ForceMode::Force) {
        body->ApplyForceToCenter(ToSolver(Usable(force)), true);
    } else {
        body->ApplyLinearImpulseToCenter(ToSolver(Usable(force)), true);
    }
}

void Rigidbody2D::AddTorque(float torque, ForceMode mode) {
    if (!body) return;
    // Colliders that wait to be reshaped may still change how hard the body is to turn.
    Solver::Get().CatchUp();
    if (mode == ForceMode::Force) {
        body->ApplyTorque(Usable(torque), true);
    } else {
        body->ApplyAngularImpulse(Usable(torque), true);
    }
}

float Rigidbody2D::GetMass() const {
    // An automatic mass is a sum over the fixtures, so waiting collider changes have to be worked
    // in first.
    if (useAutoMass) Solver::Get().CatchUp();
    return mass;
}

void Rigidbody2D::SetMass(float newMass) {
    if (!useAutoMass) Set(mass, newMass);
}

void Rigidbody2D::Apply() {
    if (!body) return;
    // Box2D lets only dynamic bodies touch others, and triggers must notice kinematic ones. So these are
    // dynamic bodies without mass, which nothing moves.
    bool isDynamic = bodyType == BodyType::Dynamic;
    body->SetType(bodyType == BodyType::Static ? b2_staticBody : b2_dynamicBody);
    body->SetEnabled(simulated);
    // Box2D tests a bullet's path against dynamic bodies too. Kinematic bodies are dynamic ones to
    // Box2D, so they need this to be met by fast bodies.
    body->SetBullet(!isDynamic || collisionDetection == CollisionDetection::Continuous);
    body->SetSleepingAllowed(sleepMode != SleepMode::NeverSleep);
    body->SetFixedRotation(constraints & FreezeRotation);
    body->SetGravityScale(Usable(gravityScale));
    body->SetLinearDamping(isDynamic ? Usable(linearDrag, 0) : 0);
    body->SetAngularDamping(isDynamic ? Usable(angularDrag, 0) : 0);
    // Comes after SetType and SetFixedRotation, as both make Box2D reset the mass when they change
    // something.
    Weigh();
    HoldAxes();
    for (b2Fixture* fixture = body->GetFixtureList(); fixture; fixture = fixture->GetNext())
        fixture->Refilter();
    WakeBody(*body);
}

// Sums area, center and moment of inertia over the fixtures, then scales them to the wanted mass.
// A 2 by 1 box centered at (3, 0) has area 2 and a moment of 2 * (9 + 5 / 12), about 18.83, about
// the body's origin. With a mass of 4 that becomes about 37.67; Box2D subtracts 4 * 9 to get the
// moment about the center, which leaves about 1.67.
void Rigidbody2D::Weigh() {
    b2MassData sum{0, {0, 0}, 0};
    for (b2Fixture* fixture = body->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
        const Convex& shape = Solver::ShapeOf(*fixture);
        Rect box = shape.GetBounds();
        Vector2 center = box.Center(), size = box.Size() + Vector2{shape.radius, shape.radius} * 2;
        float area = shape.GetArea();
        sum.mass += area;
        sum.center += area * ToSolver(center);
        sum.I += area * (center.Dot(center) + size.Dot(size) / 12);  // it turns like a box
    }
    if (useAutoMass) mass = sum.mass;
    if (!HasWeight()) return body->ResetMassData();  // to none: no collider has a density
    // A dynamic body needs some mass, so zero, negative and NaN all become 1e-4.
    b2MassData all{std::max(Usable(mass, 0), 1e-4f), {0, 0}, 0};
    // Stands only when no fixture has an area: the moment then equals the mass, so the body can
    // still be turned.
    all.I = all.mass;
    if (sum.mass > 0) {
        all.center = 1 / sum.mass * sum.center;
        // A little more than the sum, which rounding may leave below what the solver subtracts.
        all.I = all.mass * (sum.I / sum.mass + 1e-5f * b2Dot(all.center, all.center));
    }
    body->SetMassData(&all);
}

bool Rigidbody2D::HasWeight() const {
    // All three bits must be set: 3 still has weight and is held by a joint, while 7 takes the
    // mass away and needs none.
    return bodyType == BodyType::Dynamic && (constraints & FreezeAll) != FreezeAll;
}

void Rigidbody2D::HoldAxes() {
    Solver& solver = Solver::Get();
    if (rail) solver.world.DestroyJoint(rail);
    rail = nullptr;
    bool isXFrozen = constraints & FreezeX, isYFrozen = constraints & FreezeY;
    if (!HasWeight() || (!isXFrozen && !isYFrozen)) return;
    // A pin holds the place but lets the body turn. A single frozen axis gets a track along the
    // other one: with x frozen, the body slides along (0, 1) and still turns.
    if (isXFrozen && isYFrozen) {
        b2RevoluteJointDef pin;
        pin.Initialize(&solver.ground, body, body->GetPosition());
        rail = solver.world.CreateJoint(&pin);
    } else {
        b2WheelJointDef track;
        track.Initialize(&solver.ground, body, body->GetPosition(), isXFrozen ? b2Vec2{0, 1} : b2Vec2{1, 0});
        rail = solver.world.CreateJoint(&track);
    }
}

void Rigidbody2D::FollowTransform() {
    if (!body || !PlaceBody(*body, GetTransform())) return;
    // The joint is anchored where the body was when it was made, so it would pull the body back to
    // the old place.
    HoldAxes();
    WakeBody(*body);
}

bool Rigidbody2D::MovesItself() const {
    if (!body || !simulated || bodyType == BodyType::Static) return false;
    // A kinematic body with no velocity follows its object instead.
    return bodyType == BodyType::Dynamic || body->GetLinearVelocity() != b2Vec2{0, 0} ||
           body->GetAngularVelocity() != 0;
}

void Rigidbody2D::MoveObject() {
    Transform& transform = GetTransform();
    transform.isWatched = false;  // the body is there already
    Vector3 position = transform.GetPosition();
    Vector2 target = FromSolver(body->GetPosition());
    // Depth is kept, since the body knows only x and y.
    if (target != Vector2(position)) transform.SetPosition({target, position.z});
    // The body's angle counts whole turns and the transform's does not. With 6.4 against 0.1 the
    // difference of 6.3 becomes about 0.017, not a full turn more.
    float turn = std::remainder(body->GetAngle() - Turned(transform), 2 * Pi);
    if (std::abs(turn) > 1e-6f)  // however it is tilted, it only turns about z
        transform.SetRotation(Quaternion::AboutZ(turn * Degrees) * transform.GetRotation());
    // Read while still unwatched, as a transform reports its next move only after its matrix was
    // read.
    transform.GetMatrix();
    transform.isWatched = true;
}
