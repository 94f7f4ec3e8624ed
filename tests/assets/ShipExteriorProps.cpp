#include "content/first-world/VelmoraFirstCrane.h"
#include "tests/assets/BigRoom.h"

namespace {

class ShipExteriorProps : public BigRoom {
protected:
    ShipExteriorProps() : BigRoom("ShipExterior") {}

    static void TapCrane() {
        Tap(PositionOf(Find("crane")));
        Play(2);
    }
    static int CraneState() { return Find("crane").GetComponent<VelmoraFirstCrane>()->state; }
    static float ClawY() { return Find("Claw").GetTransform().GetLocalPosition().y; }
};

}  // namespace

TEST_F(ShipExteriorProps, TheCraneBringsAChestThatStays) {
    EXPECT_FALSE(IsThere("Chest"));
    TapCrane();
    EXPECT_NEAR(ClawY(), -3.3f, 0.01f);
    StartAnew();
    EXPECT_NEAR(ClawY(), -3.3f, 0.01f);
    TapCrane();
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(IsThere("Chest"));
        EXPECT_NEAR(PositionOf(Find("Chest")).y, 1.8f, 0.01f);
        EXPECT_NEAR(ClawY(), 0, 0.01f);
        TapCrane();  // there is no other
        StartAnew();
    }
}

TEST_F(ShipExteriorProps, EachTapBringsTheNextFigurehead) {
    const std::array<std::string, 3> names{"Sun", "Whale", "Lantern_01"};
    for (int tap = 0; tap < 5; ++tap) {
        for (int i = 0; i < 3; ++i) {
            const bool shown = i == tap % 3;
            EXPECT_NEAR(Find(names[i]).GetComponent<SpriteRenderer>()->color.a, shown, 0.01f) << names[i];
        }
        EXPECT_EQ(IsThere("Light"), tap % 3 == 2);
        if (tap == 1) StartAnew();
        Tap(PositionOf(Find("Sun")));
        Play(0.5f);
    }
}

TEST_F(ShipExteriorProps, WhatIsLeftInMidPlayIsPlayedAgain) {
    InterruptAndRepeat({{"crane", [] {
                             while (CraneState() != 2) TapCrane();
                             Play(2);
                             EXPECT_TRUE(IsThere("Chest"));
                         }}});
}
