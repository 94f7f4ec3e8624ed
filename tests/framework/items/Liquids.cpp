/*
 * Tests liquids in glasses that are poured into each other, drunk at a mouth or changed directly.
 * The Liquids fixture builds glasses whose rim is a socket for other glasses, so holding one over
 * another starts the pouring. Speeds are amounts per second with 1 as a full glass, and the
 * expected amounts follow from them and the time played. The picture and its particle stream are
 * children of the glass: they move and tilt during a performance while the glass stays in the
 * hand, and several tests check that they come back.
 */
#include "engine/assets/Assets.h"
#include "engine/sound/AudioClip.h"
#include "framework/items/LiquidItem.h"
#include "framework/wiring/RawConditions.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

namespace {

constexpr Color Red{1, 0, 0, 1}, Blue{0, 0, 1, 1};

// Glasses on the floor, one unit wide and high, that pour into each other.
class Liquids : public Playroom {
protected:
    Liquids() { glass->SetName("glass"); }

    // Makes a glass that can pour, receive and be drunk from. The look must be created before the
    // rim, because IsAtRest takes the first child for the picture.
    LiquidItem& MakeGlass(float x, float amount, Color color) {
        HooksHeld held;
        GameObject& object = MakeToy({x, 1.5f}, glass).GetGameObject();
        auto& tags = object.GetComponent<DraggableSocketHandler>()->tagData;
        tags.emplace_back().tag = mouth;
        // Hovering is enough for both the other glass and the mouth, so the held glass does not
        // settle in either.
        tags[0].hoverOnly = tags[1].hoverOnly = true;
        object.AddComponent<Zone>();
        Transform& look = GameObject::Make("look", object.GetTransform()).GetTransform();
        auto& rim = GameObject::Make("rim", object.GetTransform()).AddComponent<Socket>();
        rim.tags = {glass};
        rim.allowSnapPreview = false;
        auto& liquid = object.AddComponent<LiquidItem>();
        // Sits below the look, so the stream moves and tilts with the picture.
        liquid.particleEntity = &GameObject::Make("stream", look).AddComponent<ParticleSystemEntity>();
        liquid.particleEntity->start = false;
        liquid.SetAmount(amount);
        liquid.color = color;
        liquid.tagsPour = {glass};
        liquid.snapPoint = {-1, 0};
        // Half a glass per second: a full glass is empty after two seconds.
        liquid.pouringSpeed = liquid.drinkingSpeed = 0.5f;
        return liquid;
    }
    // From the floor to over another place there.
    void HoldOver(float from, float to) { Hold({from, 1.5f}, {to, 2}); }
    // Compares the picture's place and angle exactly, so a small remaining offset counts as not at
    // rest.
    static bool IsAtRest(const LiquidItem& liquid) {
        const Transform& look = *liquid.GetTransform().GetChildren().front();
        return look.GetLocalPosition() == Vector3() && look.GetLocalAngle() == 0;
    }

    SocketTag* glass = New<SocketTag>();
    SocketTag* mouth = SocketTagValues::GetSocketTag("CHARACTER_MOUTH");
};

}  // namespace

// There is 1 + 0.5 = 1.5 in both together, and this sum must hold while it flows. Blue has room
// for 0.5, so pouring ends by itself after about a second with red half full.
TEST_F(Liquids, PourIntoEachOtherAndMix) {
    LiquidItem &red = MakeGlass(-3, 1, Red), &blue = MakeGlass(3, 0.5f, Blue);
    auto& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("starts", red.OnPourStart);
    diary.Follow("started", red.PouringStart);
    diary.Follow("full", blue.OnBecameFull);
    diary.Follow("ends", red.OnPourEnd);
    Play(1);
    HoldOver(-3, 3);
    Play(0.5f);
    EXPECT_TRUE(red.particleEntity->IsPlaying());
    // With a snapPoint of -1 the picture stands 1 to the right of the other glass.
    EXPECT_NEAR(red.picture->GetPosition().x, blue.GetTransform().GetPosition().x + 1, 0.01f);
    EXPECT_NEAR(red.picture->GetAngle(), 90, 0.1f);
    EXPECT_NEAR(red.GetAmount() + blue.GetAmount(), 1.5f, 1e-4);
    Play(2);  // until there is no more room
    EXPECT_EQ(blue.GetAmount(), 1);
    EXPECT_NEAR(red.GetAmount(), 0.5f, 0.002f);
    // Equal halves meet midway between the hues: blue is 2/3 and red is 1 the short way round,
    // which gives 5/6.
    EXPECT_NEAR(HSV::Of(blue.color).h, 5 / 6.f, 0.01f) << "violet";
    EXPECT_EQ(red.color, Red);
    EXPECT_FALSE(red.particleEntity->IsPlaying());
    EXPECT_TRUE(IsAtRest(red));
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"starts", "started", "full", "ends"}));
    Release();
}

// At a sixtieth of a second, less than what counts as nothing.
TEST_F(Liquids, AThinStreamFillsToo) {
    LiquidItem &red = MakeGlass(-3, 1, Red), &blue = MakeGlass(3, 0, Blue);
    // 0.03 / 60 = 0.0005 per frame. Such steps must add up and not be dropped one by one: ten
    // seconds give 0.3.
    red.pouringSpeed = 0.03f;
    blue.pouringSpeed = 0.03f;
    Play(1);
    HoldOver(-3, 3);
    Play(10);
    EXPECT_NEAR(blue.GetAmount(), 0.3f, 0.03f);
    EXPECT_NEAR(red.GetAmount() + blue.GetAmount(), 1, 1e-4);
    // The glass was empty, so it takes on the colour of what flows in without mixing.
    EXPECT_EQ(blue.color, Red);
    Release();
    red.SetAmount(1);
    // Empties without another glass below, at the same speed: 1 - 0.03 = 0.97 after a second.
    red.StartAutoEmpty();
    Play(1);
    EXPECT_NEAR(red.GetAmount(), 0.97f, 1e-3);
}

TEST_F(Liquids, ChangeWithinTheirBounds) {
    LiquidItem& cup = MakeGlass(0, 0.9f, Red);
    cup.topObject = &GameObject::Make("foam", cup.GetTransform());
    Diary& diary = cup.GetGameObject().AddComponent<Diary>();
    diary.Follow("full", cup.BecameFull);
    diary.Follow("empty", cup.BecameEmpty);
    Play(0.1f);
    EXPECT_FALSE(cup.topObject->IsActive());
    // The rows build on each other, starting from 0.9. Applied is the part of the change that
    // fitted: of 0.3 just 0.1 does. The fourth row leaves 0.9995, which still reads as full, and
    // the fifth takes it to 0.9.
    const struct {
        float change, applied, percent;
        bool force;
    } cases[] = {{0.3f, 0.1f, 1, false},
                 {0.3f, 0, 1, false},
                 {0.3f, 0, 1, true},
                 {-0.0005f, -0.0005f, 1, false},  // not to be seen yet, but it counts
                 {-0.0995f, -0.0995f, 0.9f, false},
                 {-2, -0.9f, 0, false},
                 {-2, 0, 0, false}};
    for (const auto& [change, applied, percent, force] : cases) {
        EXPECT_NEAR(cup.AddAmount(change, force), applied, 1e-5) << change;
        EXPECT_NEAR(cup.GetPercent(), percent, 1e-5) << change;
        EXPECT_EQ(cup.topObject->IsActive(), percent == 1) << change;
    }
    // Told when a bound is reached and not again by the rows that push against it.
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"full", "empty"}));

    Transform* found = nullptr;
    const auto holds = [&](const std::string& rule) {
        return RawConditions::Check(&cup.GetGameObject(), nullptr, rule, found);
    };
    EXPECT_TRUE(holds("source is_liquiditem is true") && holds("source liquid_empty is true"));
    EXPECT_FALSE(holds("source liquid_full is true"));
    cup.constantColor = true;
    // 15 per second for a sixtieth of a second is 0.25. Blue is poured in, but constantColor keeps
    // the red.
    cup.ChangeAmount(15, Blue, false);  // a quarter in one frame
    EXPECT_EQ(cup.color, Red);
    EXPECT_TRUE(holds("source liquid_percent == 0.25"));

    cup.color = Blue;
    cup.respawnFull = true;
    // Calls the respawn handler directly. The glass is filled and gets back the colour it was made
    // with, not the blue set above.
    cup.GetComponent<Draggable>()->onRespawned(nullptr);
    EXPECT_EQ(cup.GetAmount(), 1);
    EXPECT_EQ(cup.color, Red);
}

TEST_F(Liquids, AreDrunkAtAMouth) {
    Socket& face = MakeSocket({3, 3}, mouth);
    face.allowSnapPreview = false;
    LiquidItem& cup = MakeGlass(-3, 0.4f, Red);
    Diary& diary = cup.GetGameObject().AddComponent<Diary>();
    diary.Follow("start", cup.OnDrinkStart);
    diary.Follow("empty", cup.OnBecameEmpty);
    diary.Follow("end", cup.OnDrinkEnd);
    Play(1);
    HoldOver(-3, 3);
    // At 0.5 per second the 0.4 lasts 0.8 seconds, so drinking has begun during the drag but is
    // not over.
    EXPECT_LT(cup.GetAmount(), 0.35f);
    EXPECT_GT(cup.GetAmount(), 0);
    Play(1);
    EXPECT_EQ(cup.GetAmount(), 0);
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"start", "empty", "end"}));
    Release();
    // A small rest is poured away when drinking stops, so the glass is truly empty.
    cup.SetAmount(0.05f);
    cup.StartDrinking(true);
    cup.StopDrinking();
    EXPECT_EQ(cup.GetAmount(), 0) << "what is hardly seen would colour the next drink";
}

// Whatever ends it, the picture is back in its place: at once before a save.
TEST_F(Liquids, LeaveNothingBehindWhenPouringIsInterrupted) {
    LiquidItem &red = MakeGlass(-3, 1, Red), &blue = MakeGlass(3, 0, Blue);
    // So slow that the glass neither runs out nor fills the other during the test, which leaves
    // the interruptions as the one way to end the pouring.
    red.pouringSpeed = 0.01f;
    Play(1);
    HoldOver(-3, 3);
    Play(0.5f);
    ASSERT_TRUE(red.particleEntity->IsPlaying());
    Engine::Pause();
    // Checked without a Play in between: pausing itself must put the picture back.
    EXPECT_TRUE(IsAtRest(red));
    EXPECT_FALSE(red.particleEntity->IsPlaying());
    Engine::Resume();
    Play(1);

    // Starts from wherever the glass lies now and makes sure that it pours, so that the checks
    // after it mean something.
    const auto pourAgain = [&] {
        const Vector2 at = red.GetTransform().GetPosition();
        Press(at);
        Drag(at, {3, 2});
        Play(0.5f);
        EXPECT_TRUE(red.particleEntity->IsPlaying());
    };
    pourAgain();
    auto* rim = blue.GetGameObject().GetComponentInChildren<Socket>();
    rim->SetEnabled(false);  // such a socket tells nothing
    Release();
    Play(0.5f);
    EXPECT_TRUE(IsAtRest(red));
    EXPECT_FALSE(red.particleEntity->IsPlaying());

    // Needed before the next round, since a glass held over a disabled rim would not pour.
    rim->SetEnabled(true);
    pourAgain();
    // The target vanishes in the middle of pouring while the glass is still in the hand.
    Destroy(&blue.GetGameObject());
    Play(0.5f);
    EXPECT_TRUE(IsAtRest(red));
    EXPECT_FALSE(red.particleEntity->IsPlaying());
    Release();
}

TEST_F(Liquids, PourIntoOneAfterTheOtherInARow) {
    MakeGlass(-3, 1, Red);
    // The glasses are 1.1 apart and one wide, so a glass held between them reaches both rims.
    LiquidItem &near = MakeGlass(2, 0, Blue), &far = MakeGlass(3.1f, 0, Blue);
    Play(1);
    HoldOver(-3, 1.8f);
    Drag({1.8f, 2}, {2.5f, 2});  // above both
    const float first = near.GetAmount();
    EXPECT_GT(first, 0.1f);
    // The one it began with keeps the stream, even while the other is within reach.
    EXPECT_EQ(far.GetAmount(), 0);
    Drag({2.5f, 2}, {3.3f, 2});
    Play(0.5f);
    // An allowance of 0.15 is 0.3 seconds of pouring, for the way over to the other glass.
    EXPECT_LT(near.GetAmount(), first + 0.15f);
    EXPECT_GT(far.GetAmount(), 0.1f);
    Release();
}
