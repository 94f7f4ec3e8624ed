/*
 * Plays the kitchen through touches and simulated time: a window, a curtain, scales and a puppet
 * that judges what it is shown. The fixture enters the room when it is built, and the tests then
 * find things by name, move them with fingers and read the result from transforms and sprites.
 * Hold leaves the finger down, so LetGo has to follow before the next toy. StartAnew ends with the
 * camera at 5.1, and a test working at the left end must look there again.
 */
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Lifecycle.h"
#include "tests/assets/RealHouse.h"

namespace {

class KitchenScene : public RealHouse {
protected:
    KitchenScene() { Enter(); }

    void Enter() {
        GoTo("kitchen");
        LookAt(5.1f);
        Play(0.1f);
    }
    // The app is put aside and killed, and started again.
    void StartAnew() {
        Engine::Pause();
        Start();
        Enter();
        Play(3);
    }

    // The target becomes a screen point after the camera has moved to 5.1; converted earlier, it
    // would miss. The first 0.3 upwards takes hold of the toy while it is still in view.
    static void Hold(const std::string& toy, Vector2 to) {
        const Vector2 at = Find(toy).GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        LookAt(std::clamp(at.x, -3.1f, 5.1f));
        Press(at);
        Input::Move(0, OnScreen(at + Vector2{0, 0.3f}));
        Play(0.05f);
        LookAt(5.1f);
        Input::Move(0, OnScreen(to));
        Play(0.4f);
    }

    static std::string Face() { return Find("Face").GetComponent<SpriteRenderer>()->sprite->GetName(); }
    // Subtracting from 360 makes the deflection positive: an angle of 350 gives 10, and rest gives
    // 360 % 360 = 0.
    static long Pointer() { return std::lround(360 - Find("Pointer").GetTransform().GetLocalAngle()) % 360; }
};

constexpr Vector2 BeforePuppet{9, 4.5f}, OverScales{10.8f, 5.2f}, Floor{4, 1.5f};
constexpr long Empty = 0;

}  // namespace

TEST_F(KitchenScene, TheWindowStaysAsItWasLeft) {
    const Vector2 window = PositionOf(Find("kitchen-window"));
    // Three taps leave the window open, and the fourth, after the restart, closes it.
    for (int tap = 0; tap < 3; ++tap) Tap(window);  // in the middle of its hop
    EXPECT_TRUE(Find("Robin").IsActiveInHierarchy());
    StartAnew();
    EXPECT_TRUE(Find("Robin").IsActiveInHierarchy());
    EXPECT_NEAR(Find("Robin").GetTransform().GetLocalPosition().y, 0, 1e-3);
    Tap(window);
    EXPECT_TRUE(Find("Closed").IsActive());
    EXPECT_FALSE(Find("Open").IsActive());
}

TEST_F(KitchenScene, NobodyLosesTheirHeadOnTheCounter) {
    LookAt(-3.1f);
    const GameObject& dad = Find("dad");
    const auto& body = *dad.GetComponent<Draggable>()->draggableCollider;
    Carry(body.GetBounds().Center(), PositionOf(Find("counter")) + Vector2{0.2f, 4});
    EXPECT_LT(body.GetBounds().Max().y, rooms->GetCurrentRoom()->UpperLimit);
    EXPECT_LT(PositionOf(dad).y, 1.5f) << "he stands before it";
}

TEST_F(KitchenScene, TheCurtainNeverStaysHalfOpen) {
    LookAt(-3.1f);
    const Vector2 curtain = PositionOf(Find("cupboard")) - Vector2{0.6f, 0};
    const auto tap = [&](float wait) { Tap(curtain, wait); };
    // Every round kills the app twice, once on the way to closed and once on the way back, so the
    // next begins with the curtain out again.
    for (const float moment : {0.05f, 0.2f, 0.5f}) {
        SCOPED_TRACE(moment);
        tap(moment);
        StartAnew();
        EXPECT_FALSE(Find("Curtain").IsActive());
        LookAt(-3.1f);
        tap(moment);
        StartAnew();
        EXPECT_TRUE(Find("Curtain").IsActive());
        EXPECT_NEAR(Find("Curtain").GetTransform().GetLocalScale().x, 1, 1e-3);
        LookAt(-3.1f);
    }
    tap(0.2f);  // and back on its way
    tap(2);
    EXPECT_TRUE(Find("Curtain").IsActive());
    EXPECT_NEAR(Find("Curtain").GetTransform().GetLocalScale().x, 1, 1e-3);
}

TEST_F(KitchenScene, ScalesTellLightFromHeavy) {
    // The weighed toys go to x = 4, 5.5 and 7, so none is laid on another.
    Vector2 aside = Floor;
    long lighter = Empty;
    for (const std::string toy : {"carrot", "teapot", "pan"}) {
        SCOPED_TRACE(toy);
        Hold(toy, OverScales);
        EXPECT_EQ(Pointer(), Empty);  // still in the hand
        LetGo();
        // Whole degrees are compared, so the carrot must give at least 6 and each later toy at
        // least 6 more than the one before.
        EXPECT_GT(Pointer(), lighter + 5);
        lighter = Pointer();
        Hold(toy, aside);
        LetGo();
        aside.x += 1.5f;
        EXPECT_EQ(Pointer(), Empty);
    }
    Hold("carrot", OverScales + Vector2{0.7f, 0});
    LetGo();
    const long carrot = Pointer();
    Hold("teapot", OverScales - Vector2{0.5f, 0});
    LetGo();
    const long both = Pointer();
    EXPECT_GT(both, carrot + 5);
    StartAnew();
    EXPECT_EQ(Pointer(), both);
    // The teapot goes without being lifted off, so the scales must weigh afresh what lies there
    // after the start.
    DestroyNow(&Find("teapot"));  // as the menu of people fetches somebody
    StartAnew();
    EXPECT_EQ(Pointer(), carrot);
}

TEST_F(KitchenScene, ThePuppetKnowsFoodFromClothesAndToys) {
    for (const auto& [toy, face] :
         {std::pair{"milk", "puppet-yes"}, {"apron", "puppet-no"}, {"teapot", "puppet-laugh"}}) {
        SCOPED_TRACE(toy);
        EXPECT_EQ(Face(), "puppet-calm");
        Hold(toy, BeforePuppet);
        EXPECT_EQ(Face(), face);
        // The toy is taken away from the puppet before it is let go, and the next round expects a
        // calm face again.
        Input::Move(0, OnScreen(Floor));
        LetGo();
    }
    Hold("carrot", BeforePuppet);
    StartAnew();  // in the middle of its nod
    EXPECT_EQ(Face(), "puppet-calm");
    EXPECT_NEAR(Find("Puppet").GetTransform().GetLocalPosition().y, 0, 1e-3);

    const Vector2 puppet = PositionOf(Find("Hand")) + Vector2{0, 0.7f};
    for (int finger : {0, 1}) Input::Down(finger, OnScreen(puppet));
    Play(0.3f);
    EXPECT_EQ(Face(), "puppet-yes");  // it still knows
    for (int finger : {0, 1}) Input::Up(finger);
    Play(2);
    EXPECT_EQ(Face(), "puppet-calm");

    Hold("carrot", PositionOf(Find("Puppet").GetTransform().Find("Mouth")->GetGameObject()));
    Play(4);
    EXPECT_FALSE(Find("carrot").IsActiveInHierarchy()) << "it eats what it nods at";
    LetGo();
}
