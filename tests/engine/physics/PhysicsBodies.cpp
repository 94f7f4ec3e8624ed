#include "engine/physics/HingeJoint2D.h"
#include "tests/engine/physics/Physics.h"

namespace {

constexpr float Tolerance = 0.02f;  // bodies rest a hair apart

struct Witness : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Witness"};
    static void Describe(Description<Witness>& type) { type.Extends<Component>(); }
    void OnCollisionBegan(const Collision2D& collision) override {
        Note("hit ", collision.collider);
        velocity = collision.relativeVelocity;
        contacts.assign(collision.contacts.begin(), collision.contacts.end());
    }
    void OnTriggerEntered(Collider2D& other) override { Note("in ", other); }
    void OnTriggerLeft(Collider2D& other) override { Note("out ", other); }

    void Note(std::string what, Collider2D& other) {
        heard.push_back(what + other.GetName());
        if (endsOther) DestroyNow(&other.GetGameObject());
        if (endsItself) DestroyNow(&GetGameObject());
        if (partsFrom) other.SetEnabled(false);
    }
    std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }

    std::vector<std::string> heard;
    Vector2 velocity;
    std::vector<Vector2> contacts;
    bool endsOther = false, endsItself = false, partsFrom = false;
};

using Heard = std::vector<std::string>;

class PhysicsBodies : public PhysicsScene {
protected:
    static Witness& GiveWitness(Component& component, std::string name) {
        component.SetName(std::move(name));
        return component.GetGameObject().AddComponent<Witness>();
    }
};

}  // namespace

TEST_F(PhysicsBodies, ABoxFallsAndRestsOnTheFloor) {
    BoxCollider2D& floor = PutBox({0, -1}, {10, 2});
    BoxCollider2D& box = PutBox({0, 3}, {1, 1});
    Rigidbody2D& body = GiveBody(box);
    Witness &boxWitness = GiveWitness(box, "box"), &floorWitness = GiveWitness(floor, "floor");
    boxWitness.SetEnabled(false);  // contacts are heard all the same
    box.GetTransform().SetPosition({0, 3, 7});

    Physics2D::Step(0.5f);
    EXPECT_NEAR(Height(box), 3 - 9.81f / 2 * 0.25f, 0.06f);
    Physics2D::Step(3);
    EXPECT_NEAR(Height(box), 0.5f, Tolerance);
    EXPECT_FALSE(body.IsAwake());
    EXPECT_EQ(box.GetTransform().GetPosition().z, 7);
    EXPECT_EQ(boxWitness.heard, Heard{"hit floor"});
    EXPECT_EQ(floorWitness.heard, Heard{"hit box"});
    EXPECT_NEAR(boxWitness.velocity.y, 7, 0.3f);  // the floor comes up, seen from the box
    EXPECT_NEAR(floorWitness.velocity.y, -7, 0.3f);
    ASSERT_EQ(boxWitness.contacts.size(), 2u);
    EXPECT_NEAR(boxWitness.contacts[0].y, 0, 0.1f);

    boxWitness.TakeHeard();
    box.SetEnabled(false);
    box.SetEnabled(true);
    Physics2D::Step(0.1f);
    EXPECT_EQ(boxWitness.heard, Heard{"hit floor"});  // begun anew

    floor.SetEnabled(false);
    Physics2D::Step(0.5f);
    EXPECT_LT(Height(box), 0);
}

TEST_F(PhysicsBodies, EveryShapeRestsOnEveryShape) {
    auto square = [](PolygonCollider2D& polygon, float half) {
        polygon.SetPoints(std::vector<Vector2>{{-half, half}, {half, half}, {half, -half}, {-half, -half}});
    };
    Collider2D* floors[] = {&Put<BoxCollider2D>({0, -0.5f}), &Put<EdgeCollider2D>({10, 0}),
                            &Put<PolygonCollider2D>({20, -0.5f}), &Put<CapsuleCollider2D>({30, -0.5f})};
    floors[0]->GetTransform().SetLocalScale({4, 1, 1});
    floors[1]->GetTransform().SetLocalScale({4, 1, 1});
    square(static_cast<PolygonCollider2D&>(*floors[2]), 0.5f);
    static_cast<CapsuleCollider2D*>(floors[3])->SetDirection(CapsuleDirection::Horizontal);
    static_cast<CapsuleCollider2D*>(floors[3])->SetSize({4, 1});
    std::vector<Collider2D*> fallers;
    for (Collider2D* floor : floors) {
        Vector2 above = floor->GetTransform().GetPosition() + Vector3{0, 2.5f};
        fallers.push_back(&Put<BoxCollider2D>(above - Vector2{0.2f, 0}));
        fallers.push_back(&Put<CircleCollider2D>(above - Vector2{0, 0.8f}));
        fallers.push_back(&Put<CapsuleCollider2D>(above + Vector2{0, 1}));
        fallers.push_back(&Put<PolygonCollider2D>(above + Vector2{0, 3}));
        square(static_cast<PolygonCollider2D&>(*fallers.back()), 0.3f);
        for (std::size_t i = fallers.size() - 4; i < fallers.size(); ++i)
            GiveBody(*fallers[i]).SetConstraints(Rigidbody2D::FreezeRotation | Rigidbody2D::FreezeX);
    }
    Physics2D::Step(6);
    float heights[] = {1.5f, 0.5f, 2.5f, 3.3f};
    for (std::size_t i = 0; i < fallers.size(); ++i)
        EXPECT_NEAR(Height(*fallers[i]), heights[i % 4], 0.08f) << i;
}

TEST_F(PhysicsBodies, WhatDoesNotMoveByItselfFollowsItsObjectAndItsAncestors) {
    Transform& parent = GameObject::Make("parent").GetTransform();
    for (bool isSimulated : {true, false})
        for (BodyType type : {BodyType::Kinematic, BodyType::Static, BodyType::Dynamic}) {
            if (type == BodyType::Dynamic && isSimulated) continue;
            BoxCollider2D& box = Put({1, 0});
            Rigidbody2D& body = GiveBody(box, type);
            body.SetSimulated(isSimulated);
            box.GetTransform().SetParent(&parent);
            Physics2D::Step(0.1f);
            parent.SetPosition({0, 5});
            EXPECT_EQ(Physics2D::OverlapPoint({1, 5}).size(), isSimulated);
            Physics2D::Step(0.1f);
            EXPECT_EQ(Height(box), 5);
            EXPECT_EQ(Physics2D::OverlapPoint({1, 0}).size(), 0);
            body.SetSimulated(true);
            EXPECT_EQ(Physics2D::OverlapPoint({1, 5}).size(), 1);
            DestroyNow(&box.GetGameObject());
            parent.SetPosition({0, 0});
        }
}

TEST_F(PhysicsBodies, AKinematicBodyKeepsItsVelocityWhateverIsInTheWay) {
    BoxCollider2D &pusher = Put({0, 0}), &toy = Put({2, 0});
    GiveBody(pusher, BodyType::Kinematic).SetVelocity({1, 0});
    GiveBody(toy).SetConstraints(Rigidbody2D::FreezeY);
    Physics2D::Step(3);
    EXPECT_NEAR(pusher.GetTransform().GetPosition().x, 3, 1e-3);
    EXPECT_NEAR(Height(pusher), 0, 1e-3);
    EXPECT_NEAR(toy.GetTransform().GetPosition().x, 4, 0.05f);
}

TEST_F(PhysicsBodies, ADynamicBodyMovesItsObjectAlsoBelowOthers) {
    Transform& parent = GameObject::Make("parent").GetTransform();
    parent.SetAngle(90);
    parent.SetLocalScale({2, 2, 1});
    BoxCollider2D &upper = Put({0, 10}), &lower = Put({3, 10}), &carried = Put({6, 10});
    GiveBody(upper);
    Rigidbody2D& still = GiveBody(lower);
    still.SetGravityScale(0);
    upper.GetTransform().SetParent(&parent);
    lower.GetTransform().SetParent(&upper.GetTransform());
    carried.GetTransform().SetParent(&lower.GetTransform());
    for (int i = 0; i < 2; ++i) {
        Physics2D::Step(1);
        EXPECT_NEAR(upper.GetTransform().GetPosition().x, 0, 1e-3);
        EXPECT_LT(Height(upper), 6);
        EXPECT_NEAR(Height(lower), 10, 1e-3);
        EXPECT_NEAR(Height(carried), 10, 1e-3);
        EXPECT_EQ(Physics2D::OverlapPoint({6, 10}).size(), 1);
        Physics2D::Step(1);  // by now the one that does not move sleeps
    }
    upper.GetTransform().SetPosition({0, 20});  // moved by hand, all below go along
    EXPECT_GT(Height(lower), 20);
}

TEST_F(PhysicsBodies, TurningKeepsAnObjectTilted) {
    BoxCollider2D& box = Put({0, 0});
    box.GetTransform().SetRotation(Quaternion::Euler({0, 180, 0}));
    box.SetOffset({1, 0});
    Rigidbody2D& body = GiveBody(box);
    body.SetGravityScale(0);
    body.SetAngularDrag(0);
    EXPECT_EQ(Physics2D::OverlapPoint({-1, 0}).size(), 1);
    body.SetAngularVelocity(90);
    Physics2D::Step(1);
    Vector3 up = box.GetTransform().GetRotation() * Vector3{0, 1, 0};
    EXPECT_NEAR(up.x, -1, 1e-3);
    EXPECT_NEAR((box.GetTransform().GetRotation() * Vector3{0, 0, 1}).z, -1, 1e-3);
}

// Physics looks for triggers only where somebody listens.
TEST_F(PhysicsBodies, WhoListensLaterHearsOfTriggersToo) {
    BoxCollider2D &zone = PutBox({0, 0}, {2, 2}, true), &toy = Put({0.5f, 0});
    GiveBody(toy, BodyType::Kinematic);
    Physics2D::Step(2);
    toy.SetName("toy");
    Witness& witness = GiveWitness(zone, "zone");
    Physics2D::Step(0.04f);
    EXPECT_EQ(witness.TakeHeard(), Heard{"in toy"});
    toy.GetTransform().SetPosition({5, 0});
    Physics2D::Step(0.04f);
    EXPECT_EQ(witness.TakeHeard(), Heard{"out toy"});
}

TEST_F(PhysicsBodies, TriggersNoticeBodiesThatAreNotDynamic) {
    for (BodyType type : {BodyType::Kinematic, BodyType::Dynamic}) {
        BoxCollider2D& zone = PutBox({0, 0}, {2, 2}, true);
        GiveBody(zone, BodyType::Kinematic);
        Witness& witness = GiveWitness(zone, "zone");
        BoxCollider2D& toy = Put({5, 0});
        GiveBody(toy, type).SetGravityScale(0);
        Witness& toyWitness = GiveWitness(toy, "toy");

        Physics2D::Step(2);  // both sleep
        EXPECT_EQ(witness.TakeHeard(), Heard{});
        toy.GetTransform().SetPosition({1, 0});
        Physics2D::Step(0.04f);
        EXPECT_EQ(witness.TakeHeard(), Heard{"in toy"});
        EXPECT_EQ(toyWitness.TakeHeard(), Heard{"in zone"});

        toy.SetEnabled(false);
        EXPECT_EQ(witness.TakeHeard(), Heard{"out toy"});
        toy.SetEnabled(true);
        Physics2D::Step(0.04f);
        EXPECT_EQ(witness.TakeHeard(), Heard{"in toy"});

        toy.GetTransform().SetLocalScale({0.5f, 0.5f, 1});  // shrinks without leaving
        Physics2D::Step(2);
        EXPECT_EQ(witness.TakeHeard(), Heard{});

        zone.GetTransform().SetPosition({-5, 0});
        Physics2D::Step(0.04f);
        EXPECT_EQ(witness.TakeHeard(), Heard{"out toy"});
        zone.GetTransform().SetPosition({0, 0});
        Physics2D::Step(0.04f);
        witness.TakeHeard();
        DestroyNow(&toy.GetGameObject());
        EXPECT_EQ(witness.TakeHeard(), Heard{"out toy"});
        DestroyNow(&zone.GetGameObject());
    }
}

TEST_F(PhysicsBodies, AColliderOfManyPiecesIsEnteredOnce) {
    PolygonCollider2D& horseshoe = Put<PolygonCollider2D>({0, 0}, true);
    horseshoe.SetPoints(std::vector<Vector2>{{0, 0}, {3, 0}, {3, 3}, {2, 3}, {2, 1}, {1, 1}, {1, 3}, {0, 3}});
    Witness& witness = GiveWitness(horseshoe, "horseshoe");
    BoxCollider2D& bar = PutBox({1.5f, 2}, {3, 0.5f});
    GiveBody(bar, BodyType::Kinematic);
    bar.SetName("bar");
    Physics2D::Step(0.1f);
    bar.GetTransform().SetPosition({0.5f, 2});
    Physics2D::Step(0.1f);
    EXPECT_EQ(witness.heard, Heard{"in bar"});
    bar.GetTransform().SetPosition({9, 2});
    Physics2D::Step(0.1f);
    EXPECT_EQ(witness.heard, (Heard{"in bar", "out bar"}));
}

TEST_F(PhysicsBodies, ObjectsMayEndInTheirContacts) {
    for (bool isTrigger : {false, true})
        for (int who = 0; who < 3; ++who) {
            BoxCollider2D& floor = PutBox({0, 0}, {9, 1}, isTrigger);
            Witness& witness = GiveWitness(floor, "floor");
            witness.endsOther = who != 1;
            witness.endsItself = who != 0;
            std::vector<Ref<Collider2D>> fallers;
            for (float x : {-2.f, 0.f, 2.f}) {
                fallers.push_back(&Put({x, 1.2f}));
                GiveBody(*fallers.back());
                GiveWitness(*fallers.back(), "faller");
            }
            Physics2D::Step(1);
            Objects::EndOfFrame(0);
            Physics2D::Step(1);
            EXPECT_EQ(std::ranges::count_if(fallers, [](Collider2D* left) { return left; }),
                      3 - (who == 0) * 3 - (who == 2));
            for (Collider2D* faller : fallers)
                if (faller) DestroyNow(&faller->GetGameObject());
            while (!Scene::GetActive().GetRoots().empty()) DestroyNow(Scene::GetActive().GetRoots()[0]);
        }
}

TEST_F(PhysicsBodies, NobodyHearsThatAnotherCameAfterItLeft) {
    for (bool isFirstRude : {false, true}) {
        BoxCollider2D &one = Put({0, 0}, true), &two = Put({0, 0}, true);
        GiveBody(one, BodyType::Kinematic);
        Witness &witnessOne = GiveWitness(one, "one"), &witnessTwo = GiveWitness(two, "two");
        (isFirstRude ? witnessOne : witnessTwo).partsFrom = true;
        Physics2D::Step(0.04f);
        for (Witness* witness : {&witnessOne, &witnessTwo})
            EXPECT_TRUE(witness->heard.empty() || witness->heard.back().starts_with("out"));
        DestroyNow(&one.GetGameObject());
        DestroyNow(&two.GetGameObject());
    }
}

TEST_F(PhysicsBodies, IgnoredPairsAndLayersFallThroughEachOther) {
    BoxCollider2D &shelf = PutBox({0, 2}, {9, 0.2f}), &floor = PutBox({0, 0}, {9, 0.2f});
    BoxCollider2D& ball = PutBox({0, 4}, {0.5f, 0.5f});
    GiveBody(ball);
    Physics2D::IgnoreCollision(ball, shelf);
    EXPECT_TRUE(Physics2D::GetIgnoreCollision(shelf, ball));
    Physics2D::Step(2);
    EXPECT_NEAR(Height(ball), 0.35f, Tolerance);

    Physics2D::IgnoreCollision(shelf, ball, false);
    EXPECT_FALSE(Physics2D::GetIgnoreCollision(ball, shelf));
    ball.GetTransform().SetPosition({0, 4});
    Physics2D::Step(2);
    EXPECT_NEAR(Height(ball), 2.35f, Tolerance);

    Layers::SetCollide(8, 9, false);
    shelf.GetGameObject().layer = 8;
    ball.GetGameObject().layer = 9;
    ball.GetTransform().SetPosition({0, 4});
    Physics2D::Step(2);
    EXPECT_NEAR(Height(ball), 0.35f, Tolerance);
    floor.GetGameObject().layer = 8;
    ball.GetGameObject().layer = 0;
    Layers::SetCollide(9, 8, true);
}

TEST_F(PhysicsBodies, FrozenAxesStayWhateverPushes) {
    struct {
        int constraints;
        bool movesX, movesY, turns;
    } cases[] = {{0, true, true, true},   {1, false, true, true},  {2, true, false, true},
                 {3, false, false, true}, {4, true, true, false},  {5, false, true, false},
                 {6, true, false, false}, {7, false, false, false}};
    for (auto expected : cases) {
        BoxCollider2D& box = Put({0, 0});
        Rigidbody2D& body = GiveBody(box);
        body.SetConstraints(expected.constraints);
        box.GetTransform().SetPosition({5, 5});
        BoxCollider2D& load = PutBox({5.4f, 6.2f}, {0.5f, 0.5f});
        GiveBody(load);
        body.AddForce({3, 0}, ForceMode::Impulse);
        body.AddTorque(1, ForceMode::Impulse);
        Physics2D::Step(0.5f);
        Vector2 position = box.GetTransform().GetPosition();
        EXPECT_EQ(std::abs(position.x - 5) > 0.01f, expected.movesX) << expected.constraints;
        EXPECT_EQ(std::abs(position.y - 5) > 0.01f, expected.movesY) << expected.constraints;
        EXPECT_EQ(std::abs(DeltaAngle(0, box.GetTransform().GetAngle())) > 0.1f, expected.turns)
            << expected.constraints;
        DestroyNow(&box.GetGameObject());
        DestroyNow(&load.GetGameObject());
    }
}

TEST_F(PhysicsBodies, MassIsOwnOrThatOfTheColliders) {
    BoxCollider2D& box = PutBox({0, 0}, {2, 3});
    Rigidbody2D& body = GiveBody(box);
    body.SetMass(4);
    body.AddForce({8, 0}, ForceMode::Impulse);
    EXPECT_NEAR(body.GetVelocity().x, 2, 1e-4);
    body.SetAutoMass(true);
    EXPECT_NEAR(body.GetMass(), 6, 1e-4);
    body.SetMass(1);
    EXPECT_NEAR(body.GetMass(), 6, 1e-4);
    Transform& child = GameObject::Make("child").GetTransform();
    child.SetParent(&box.GetTransform(), false);
    child.GetGameObject().AddComponent<CircleCollider2D>().SetRadius(1);
    EXPECT_NEAR(body.GetMass(), 6 + Pi, 1e-3);
    body.SetVelocity({});
    body.AddForce({6 + Pi, 0});  // for one step
    Physics2D::Step(0.04f);
    EXPECT_NEAR(body.GetVelocity().x, 0.02f, 1e-3);
}

TEST_F(PhysicsBodies, ABodyFallsOnWhenOneOfItsCollidersLeaves) {
    BoxCollider2D &box = Put({0, 9}), &load = Put({0, 9});
    load.GetTransform().SetParent(&box.GetTransform());
    Rigidbody2D& body = GiveBody(box);
    Physics2D::Step(0.02f);
    load.SetEnabled(false);
    body.SetVelocity({});
    for (int i = 0; i < 25; ++i) Physics2D::Step(0.02f);
    EXPECT_LT(Height(box), 8);
}

TEST_F(PhysicsBodies, AColliderThatShrankToNothingOutlivesItsBody) {
    BoxCollider2D &box = Put({0, 9}), &load = Put({0, 9});
    load.GetTransform().SetParent(&box.GetTransform());
    load.GetTransform().SetLocalScale({});
    Rigidbody2D& body = GiveBody(box);
    Physics2D::Step(0.02f);
    DestroyNow(&body);
    load.SetEnabled(false);
    load.SetEnabled(true);
    load.GetTransform().SetLocalScale({1, 1, 1});
    EXPECT_EQ(Physics2D::OverlapPoint({0, 9}).size(), 2);
}

TEST_F(PhysicsBodies, SurfacesRubAndThrowBack) {
    auto material = [](float friction, float bounciness) {
        auto* made = New<PhysicsMaterial2D>();
        made->friction = friction;
        made->bounciness = bounciness;
        return made;
    };
    PhysicsMaterial2D *ice = material(0, 0), *rubber = material(1, 0.8f);
    BoxCollider2D& floor = PutBox({0, -0.5f}, {99, 1});
    BoxCollider2D &icy = Put({0, 1.5f}), &rough = Put({5, 1.5f});
    icy.SetSharedMaterial(ice);
    GiveBody(icy).SetVelocity({1, 0});
    GiveBody(rough).SetVelocity({1, 0});
    CircleCollider2D& ball = Put<CircleCollider2D>({-5, 3});
    GiveBody(ball).SetSharedMaterial(rubber);
    float highest = 0;
    for (int i = 0; i < 100; ++i) {
        Physics2D::Step(0.02f);
        if (i > 50) highest = std::max(highest, Height(ball));
    }
    EXPECT_GT(highest, 1.5f);
    EXPECT_NEAR(icy.GetTransform().GetPosition().x, 2, 0.1f);
    EXPECT_LT(rough.GetTransform().GetPosition().x, 6.2f);
    EXPECT_NEAR(Height(rough), 0.5f, Tolerance);
    for (Object* made : {ice, rubber}) DestroyNow(made);
    (void)floor;
}

TEST_F(PhysicsBodies, AHingeHangsOnTheWorldOrOnAnotherBody) {
    BoxCollider2D& hook = Put({0, 5}, true);
    GiveBody(hook, BodyType::Kinematic);
    for (bool onHook : {false, true}) {
        BoxCollider2D& fish = PutBox({1, 5}, {0.5f, 0.5f});
        GiveBody(fish);
        HingeJoint2D& hinge = fish.GetGameObject().AddComponent<HingeJoint2D>();
        hinge.anchor = {-1, 0};
        if (onHook) hinge.connectedBody = hook.GetComponent<Rigidbody2D>();
        Vector2 lowest = fish.GetTransform().GetPosition();
        for (int i = 0; i < 60; ++i) {
            Physics2D::Step(0.02f);
            Vector2 position = fish.GetTransform().GetPosition();
            EXPECT_NEAR((position - Vector2{0, 5}).Length(), 1, 0.02f);
            if (position.y < lowest.y) lowest = position;
        }
        EXPECT_NEAR(lowest.y, 4, 0.02f);

        hook.GetTransform().SetPosition({10, 5});
        Physics2D::Step(1);
        EXPECT_NEAR((fish.GetTransform().GetPosition() - Vector3{onHook ? 10.f : 0.f, 5}).Length(), 1, 0.05f);
        hook.GetTransform().SetPosition({0, 5});

        hinge.SetEnabled(false);
        Physics2D::Step(2);
        EXPECT_LT(Height(fish), 2);
        DestroyNow(&fish.GetGameObject());
    }
}

TEST_F(PhysicsBodies, AHingeTurnsStopsAndBreaks) {
    auto make = [](float x) -> HingeJoint2D& {
        BoxCollider2D& wheel = Put({x, 0});
        GiveBody(wheel);
        return wheel.GetGameObject().AddComponent<HingeJoint2D>();
    };
    HingeJoint2D &motor = make(0), &limited = make(3), &weak = make(6);
    motor.useMotor = limited.useMotor = limited.useLimits = true;
    motor.motorSpeed = limited.motorSpeed = 90;
    limited.upperAngle = 30;
    weak.breakForce = 5;
    Ref<HingeJoint2D> broken = &weak;
    Physics2D::Step(1);
    EXPECT_NEAR(motor.GetTransform().GetAngle(), 90, 3);
    EXPECT_NEAR(limited.GetTransform().GetAngle(), 30, 2);
    EXPECT_FALSE(broken);
    EXPECT_LT(Height(weak), -1);
}

TEST_F(PhysicsBodies, NumbersThatAreNoneDoNotReachTheSolver) {
    float nan = std::nanf(""), infinite = INFINITY;
    PutBox({0, -1}, {10, 2});
    BoxCollider2D& sane = Put({0, 1});
    GiveBody(sane);
    for (float bad : {nan, infinite, -infinite, 1e30f}) {
        BoxCollider2D& box = PutBox({bad, bad}, {1, bad});
        box.SetEdgeRadius(bad);
        box.SetOffset({bad, 0});
        Put<CircleCollider2D>({0, 1}).SetRadius(bad);
        Rigidbody2D& body = GiveBody(Put({3, 3}));
        body.SetMass(bad);
        body.SetGravityScale(bad);
        body.SetLinearDrag(bad);
        body.SetAngularDrag(bad);
        body.SetVelocity({bad, bad});
        body.SetAngularVelocity(bad);
        body.AddForce({bad, bad});
        body.AddTorque(bad, ForceMode::Impulse);
        HingeJoint2D& hinge = body.GetGameObject().AddComponent<HingeJoint2D>();
        hinge.useLimits = hinge.useMotor = true;
        hinge.anchor = {bad, bad};
        hinge.lowerAngle = hinge.motorSpeed = hinge.maxMotorTorque = bad;
        Physics2D::Step(0.1f);
        body.GetTransform().SetPosition({bad, 0});
        body.GetTransform().SetLocalScale({bad, 1, 1});
        Physics2D::Step(0.1f);
        EXPECT_TRUE(box.GetSize().y == bad || std::isnan(bad));
        DestroyNow(&box.GetGameObject());
        DestroyNow(&body.GetGameObject());
    }
    Physics2D::Step(2);
    EXPECT_NEAR(Height(sane), 0.5f, Tolerance);
}

TEST_F(PhysicsBodies, ContinuousBodiesDoNotPassThinThings) {
    PutBox({0, 0}, {9, 0.02f});
    BoxCollider2D& bullet = PutBox({0, 50}, {0.1f, 0.1f});
    Rigidbody2D& body = GiveBody(bullet);
    body.SetCollisionDetection(CollisionDetection::Continuous);
    body.SetVelocity({0, -90});
    Physics2D::Step(2);
    EXPECT_NEAR(Height(bullet), 0.06f, Tolerance);
}

TEST_F(PhysicsBodies, SleepingIsLeftToTheBody) {
    const Field& mode = TypeOf<Rigidbody2D>().Details().fields[9];
    ASSERT_EQ(mode.name, "sleepMode");
    for (SleepMode sleep : {SleepMode::NeverSleep, SleepMode::StartAwake, SleepMode::StartAsleep}) {
        GameObject& object = GameObject::Make("sleeper");
        object.SetActive(false);
        Rigidbody2D& body = object.AddComponent<Rigidbody2D>();
        *static_cast<SleepMode*>(mode.In(static_cast<void*>(&body))) = sleep;
        body.SetGravityScale(0);
        object.SetActive(true);
        EXPECT_EQ(body.IsAwake(), sleep != SleepMode::StartAsleep);
        Physics2D::Step(1);
        EXPECT_EQ(body.IsAwake(), sleep == SleepMode::NeverSleep);
    }
}
