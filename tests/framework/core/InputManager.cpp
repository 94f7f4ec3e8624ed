#include "framework/core/InputManager.h"

#include "tests/framework/Playroom.h"

namespace {

struct Brittle : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Brittle"};
    static void Describe(Description<Brittle>& type) {
        type.Extends<Component>().Designers("Break", &Brittle::Break);
    }
    void Break() { throw std::runtime_error("It broke"); }
};

// Fails at whatever a finger does to it.
struct Thorn : Clickable {
    static constexpr TypeName Stored{"Tests", "Tests.Thorn"};
    static void Describe(Description<Thorn>& type) { type.Extends<Clickable>(); }
    void PointerDown(Vector2, int, int) override { throw std::runtime_error("Ouch"); }
    void PointerHold(Vector2, int, int) override { throw std::runtime_error("Ouch"); }
    void PointerUp(Vector2, int, int, bool) override { throw std::runtime_error("Ouch"); }
};

using Touching = Playroom;

}  // namespace

TEST_F(Touching, AToyWhoseWiringFailsIsPutDownAllTheSame) {
    errorsExpected = true;
    Draggable& toy = MakeToy({0, 1.5f});
    auto& brittle = toy.GetGameObject().AddComponent<Brittle>();
    for (FrameworkEvent<>* event : {&toy.pointerDown, &toy.pointerTap, &toy.pointerUp})
        event->listeners = {{&brittle, "Break"}};
    for (float x : {2.f, -2.f}) {
        Play(1);
        Carry(toy.GetTransform().GetPosition(), {x, 4});
        Play(2);
        EXPECT_NEAR(toy.GetTransform().GetPosition().x, x, 0.1);
        EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
    }
    EXPECT_TRUE(log.Has(LogLevel::Error, "toy (Draggable): It broke"));
}

TEST_F(Touching, ATargetThatFailsCostsNoOtherFingerItsTouch) {
    errorsExpected = true;
    MakeBox("rose", {-3, 4}, {1, 1}, true).AddComponent<Thorn>();
    Draggable& toy = MakeToy({0, 1.5f});
    Play(1);
    Press({-3, 4}, 0);
    Vector2 at = toy.GetTransform().GetPosition();
    Press(at, 1);
    Drag(at, {3, 4}, 1);
    EXPECT_NEAR(toy.GetTransform().GetPosition().x, 3, 0.05);
    Release(0);
    EXPECT_TRUE(toy.IsInHand());
    EXPECT_TRUE(log.Has(LogLevel::Error, "Ouch [rose (Thorn)]"));
}
