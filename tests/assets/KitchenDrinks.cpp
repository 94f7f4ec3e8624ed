#include "engine/drawing/SpriteRenderer.h"
#include "framework/items/LiquidItem.h"
#include "tests/assets/RealHouse.h"

namespace {

// Sink, juice machine and all that holds a drink.
class KitchenDrinks : public RealHouse {
protected:
    KitchenDrinks() { Enter(); }
    ~KitchenDrinks() override {
        for (const LogLine& line : log.lines) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
    }

    void Enter() {
        GoTo("kitchen");
        LookAt(24.5f);
        Play(0.1f);
    }
    // The app is put aside and killed, and started again.
    void StartAnew() {
        Engine::Pause();
        Start();
        Enter();
        Play(1);
    }

    static LiquidItem& In(std::string_view place) {
        for (const std::string_view part : {"Red", "Yellow", "Blue"})
            if (part == place)
                return *Find(part)
                            .GetTransform()
                            .Find("Place")
                            ->GetGameObject()
                            .GetComponentInChildren<LiquidItem>();
        return *Find(place).GetComponent<LiquidItem>();
    }
    static Vector2 MiddleOf(const Component& toy) {
        return toy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    }
    static Vector2 ButtonOf(const std::string& juice) {
        return PositionOf(Find(juice).GetTransform().Find("Button")->GetGameObject());
    }
    static Color ColorOf(const std::string& juice) {
        const Transform* light = Find(juice).GetTransform().Find("Button/Light");
        return light->GetComponent<SpriteRenderer>()->color;
    }

    // Takes it by its middle, and keeps it in the hand.
    static void Hold(const Component& toy, Vector2 to) {
        const Vector2 from = MiddleOf(toy);
        Input::Down(0, OnScreen(from));
        for (int step = 1; step <= 20; ++step) {
            Play(1 / 60.f);
            Input::Move(0, OnScreen(Lerp(from, to, static_cast<float>(step) / 20)));
        }
        Play(0.1f);
    }
    static void LetGo() {
        Input::Up(0);
        Play(2);
    }
    static void ExpectColor(Color color, Color expected) {
        EXPECT_NEAR(color.r, expected.r, 0.02f);
        EXPECT_NEAR(color.g, expected.g, 0.02f);
        EXPECT_NEAR(color.b, expected.b, 0.02f);
    }
    // The tilt that its picture has in the hand.
    static float TiltOf(const Component& vessel) {
        return std::remainder(vessel.GetTransform().Find("Look")->GetAngle(), 360.f);
    }
};

}  // namespace

TEST_F(KitchenDrinks, EachButtonFillsTheGlassUnderItsTap) {
    for (const std::string juice : {"Red", "Blue", "Yellow"}) {
        SCOPED_TRACE(juice);
        Tap(ButtonOf(juice));
        const float soon = In(juice).GetPercent();
        EXPECT_GT(soon, 0.1f);
        Play(4);
        EXPECT_EQ(In(juice).GetPercent(), 1);
        ExpectColor(In(juice).color, ColorOf(juice));
    }
}

TEST_F(KitchenDrinks, WhatIsPouredTogetherMixes) {
    for (const std::string juice : {"Red", "Yellow"}) {
        Tap(ButtonOf(juice));  // for a second
        Tap(ButtonOf(juice));
    }
    LiquidItem &red = In("Red"), &yellow = In("Yellow");
    const float both = red.GetAmount() + yellow.GetAmount();
    Hold(red, MiddleOf(yellow) + Vector2{0.1f, 0.4f});
    Play(0.8f);
    EXPECT_NEAR(TiltOf(red), 55, 1);
    EXPECT_NEAR(red.GetAmount() + yellow.GetAmount(), both, 1e-3f);
    Play(3);
    EXPECT_EQ(red.GetPercent(), 0);
    EXPECT_NEAR(yellow.GetAmount(), both, 1e-3f);
    ExpectColor(yellow.color, Lerp(ColorOf("Red"), ColorOf("Yellow"), 0.5f));
    LetGo();
    EXPECT_NEAR(TiltOf(red), 0, 0.1f);
    StartAnew();
    EXPECT_NEAR(In("Yellow").GetAmount(), both, 1e-3f);
}

TEST_F(KitchenDrinks, TheSinkFillsABowlFirstAndThenItself) {
    const Vector2 faucet = PositionOf(Find("Faucet"));
    LiquidItem& sink = In("sink");
    Tap(faucet);
    Play(2);
    const float before = sink.GetPercent();
    EXPECT_GT(before, 0.3f);
    Hold(In("bowl"), PositionOf(Find("sink")) + Vector2{-0.5f, 0.6f});
    LetGo();
    EXPECT_LT(sink.GetPercent(), before);
    EXPECT_GT(In("bowl").GetPercent(), 0.3f);
    StartAnew();  // while the water runs
    Play(8);
    EXPECT_EQ(In("bowl").GetPercent(), 1);
    EXPECT_EQ(In("sink").GetPercent(), 1);
    Tap(faucet);
    Play(5);
    EXPECT_EQ(In("sink").GetPercent(), 0);
    EXPECT_EQ(In("bowl").GetPercent(), 1);
}

TEST_F(KitchenDrinks, TheBearDrinksUp) {
    Tap(ButtonOf("Blue"));
    LiquidItem& glass = In("Blue");
    Hold(glass, MiddleOf(glass) + Vector2{0, 0.3f});
    const Vector2 mouth = PositionOf(Find("Mouth"));
    LookAt(mouth.x);
    Input::Move(0, OnScreen(mouth));
    Play(0.5f);
    EXPECT_GT(glass.GetPercent(), 0);
    Play(3);
    EXPECT_EQ(glass.GetPercent(), 0);
    LetGo();
}

TEST_F(KitchenDrinks, OnlyAGlassThatFallsFarBreaks) {
    LiquidItem& glass = In("Blue");
    const auto isBroken = [&] {
        return glass.GetTransform().Find("Look/Broken")->GetGameObject().IsActive();
    };
    const Vector2 home = PositionOf(glass.GetGameObject());
    Hold(glass, {19.87f, 2.4f});
    LetGo();
    EXPECT_FALSE(isBroken());
    Hold(glass, {19.87f, 5.5f});
    Input::Up(0);
    Play(1.5f);
    EXPECT_TRUE(isBroken());
    Play(40);
    EXPECT_FALSE(isBroken());
    EXPECT_NEAR((PositionOf(glass.GetGameObject()) - home).Length(), 0, 0.01f);
}

TEST_F(KitchenDrinks, NothingButAnEggSitsInTheEggCup) {
    const auto isTaken = [] {
        return Find("egg-cup").GetTransform().Find("Inside")->GetComponent<Socket>()->Count() > 0;
    };
    LookAt(26.5f);
    const Vector2 cup = PositionOf(Find("egg-cup")) + Vector2{0, 0.4f};
    Carry(MiddleOf(In("bowl")), cup);
    EXPECT_FALSE(isTaken());
    Carry(MiddleOf(In("bowl")), {26, 1});
    Carry(PositionOf(Find("egg-carton")), cup);  // it gives one to the finger
    EXPECT_TRUE(isTaken());
    StartAnew();
    EXPECT_TRUE(isTaken());
}
