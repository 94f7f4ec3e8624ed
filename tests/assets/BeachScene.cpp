#include "content/first-world/VelmoraFirstCastle.h"
#include "engine/physics/Rigidbody2D.h"
#include "tests/assets/BigRoom.h"

namespace {

class BeachScene : public BigRoom {
protected:
    BeachScene() : BigRoom("beach") {}

    static VelmoraFirstCastle& Castle() { return *Find("sand-castle").GetComponent<VelmoraFirstCastle>(); }
    static void TapCastle(float wait = 1) {
        const Vector2 at = PositionOf(Find("sand-castle"));
        See(at);
        Input::Down(0, OnScreen(at));
        Play(0.05f);
        Input::Up(0);
        Play(wait);
    }
    static int Shown() {  // of the castle's pictures
        const VelmoraFirstCastle& castle = Castle();
        const auto shown = std::ranges::find(castle.sprites, castle.GetComponent<SpriteRenderer>()->sprite);
        return static_cast<int>(shown - castle.sprites.begin());
    }
    static void SitOnTheSlide() {
        Hold("grandpa", PositionOf(Find("Top")) + Vector2{0, 1});
        Input::Up(0);
        Play(0.6f);
    }
};

}  // namespace

TEST_F(BeachScene, ACastleCrumblesAndIsBuiltAgain) {
    EXPECT_EQ(Shown(), 0);
    for (int time = 0; time < 2; ++time) {
        TapCastle();
        EXPECT_EQ(Shown(), 3);
        TapCastle();
        EXPECT_EQ(Shown(), 0);
    }
}

TEST_F(BeachScene, ACastleThatIsTappedWhileItRisesFallsAgain) {
    TapCastle();
    TapCastle(0.05f);
    ASSERT_GT(Shown(), 0);
    ASSERT_LT(Shown(), 3);
    TapCastle();
    EXPECT_EQ(Shown(), 3);
    TapCastle();
    EXPECT_EQ(Shown(), 0);
}

TEST_F(BeachScene, ACastleLiesAsItWasLeft) {
    TapCastle();
    StartAnew();
    EXPECT_EQ(Shown(), 3);
    TapCastle();  // a pat on the sand
    EXPECT_EQ(Shown(), 3);
    TapCastle();
    EXPECT_EQ(Shown(), 0);
}

TEST_F(BeachScene, ADamagedNumberMeansTheNearestPicture) {
    for (const auto& [damaged, shown] : {std::pair{-7, 0}, {99, 3}}) {
        Castle().index = damaged;
        StartAnew();
        EXPECT_EQ(Shown(), shown);
    }
}

TEST_F(BeachScene, WhoSitsOnTheSlideArrivesBelow) {
    SitOnTheSlide();
    EXPECT_EQ(HolderOf("grandpa"), "Top");
    Play(3);
    EXPECT_NE(HolderOf("grandpa"), "Top");
    EXPECT_NEAR(PositionOf(Find("grandpa")).x, PositionOf(Find("End")).x, 0.5f);
    EXPECT_TRUE(Find("grandpa").GetComponent<Rigidbody2D>()->IsSimulated());
}

TEST_F(BeachScene, WhoLeavesTheSlideOnTheWayIsPulledNoFurther) {
    SitOnTheSlide();
    Play(0.8f);  // on the way
    auto& rider = *Find("grandpa").GetComponent<Draggable>();
    const float x = PositionOf(Find("grandpa")).x;
    ASSERT_TRUE(Find("Top").GetComponent<Socket>()->TryToRemove(&rider, true, false));
    Play(3);
    EXPECT_NEAR(PositionOf(Find("grandpa")).x, x, 0.1f);
    EXPECT_TRUE(Find("grandpa").GetComponent<Rigidbody2D>()->IsSimulated());
    SitOnTheSlide();
    Play(3);
    EXPECT_NEAR(PositionOf(Find("grandpa")).x, PositionOf(Find("End")).x, 0.5f);
}

TEST_F(BeachScene, WhatIsLeftInMidPlayIsPlayedAgain) {
    InterruptAndRepeat({{"castle", [] {
                             TapCastle();
                             if (Shown() == 3) TapCastle();
                             if (Shown() == 3) TapCastle();  // the first after a night is a pat only
                             EXPECT_EQ(Shown(), 0);
                         }}});
}
