/*
 * Works the valve and the lever of the brewing machine and checks the liquid's height, its colour
 * and the glass. ExpectReady describes the machine at rest, and the tests return to it after a
 * turn of the valve, an interruption or a new start. The machine is looked up at each use, so the
 * helpers stay valid after StartAnew.
 */
#include "content/second-world/VelmoraSecondBrewingMachine.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/items/LiquidItem.h"
#include "tests/assets/BigRoom.h"

namespace {

class BrewingMachine : public BigRoom {
protected:
    BrewingMachine() : BigRoom("W2_WitchHut") {}

    static auto& Machine() { return *Find("brewing-machine").GetComponent<VelmoraSecondBrewingMachine>(); }
    static LiquidItem& Glass() { return *Machine().machine->juiceTaps[0].vessel; }
    static float Level() { return Machine().liquid->GetPosition().y; }
    static Color Brew() { return Machine().liquid->GetComponent<SpriteRenderer>()->color; }
    // Tap waits its usual second first, so TapOn("Valve", 1.5f) lets about 2.5 seconds pass.
    static void TapOn(const std::string& part, float then = 0) {
        Tap(PositionOf(Find(part)));
        Play(then);
    }
    static void ExpectReady() {
        EXPECT_NEAR(Level(), Machine().maxLiquidLevel, 0.05f);
        EXPECT_TRUE(Machine().isFull);
        EXPECT_TRUE(Machine().tap->IsEnabled());
        EXPECT_FALSE(Machine().pouringPs->IsPlaying());
    }
};

}  // namespace

TEST_F(BrewingMachine, TheValveBringsAnotherBrewAndTheLeverServesIt) {
    // The second visit begins after StartAnew, with the brew that was served in the first.
    for (int visit = 0; visit < 2; ++visit) {
        ExpectReady();
        const Color before = Brew();
        TapOn("Valve", 1.5f);
        EXPECT_LT(Level(), 4);
        TapOn("Lever");
        EXPECT_FALSE(Machine().machine->juiceTaps[0].isOn) << "nobody pours while it moves";
        Play(4);
        ExpectReady();
        EXPECT_NE(Brew(), before);

        // Emptied first, so that a full glass can only come from the lever.
        Glass().SetAmount(0);
        TapOn("Lever", 4);
        EXPECT_EQ(Glass().GetPercent(), 1);
        EXPECT_EQ(Color32(Glass().color), Color32(Brew()));
        const Color served = Brew();
        StartAnew();
        EXPECT_EQ(Brew(), served);
    }
}

TEST_F(BrewingMachine, WhoeverTurnsTheValveAgainAndAgainGetsAnotherBrew) {
    const Color before = Brew();
    for (int turn = 0; turn < 6; ++turn) TapOn("Valve");
    Play(0.3f);
    ExpectReady();
    EXPECT_NE(Brew(), before);
}

TEST_F(BrewingMachine, TheValveStopsTheInflowAndLetsItGoOn) {
    // Without a cool-down each tap on the valve counts, however soon it follows the last.
    Find("Valve").GetComponent<Clickable>()->inputCoolDown = 0;
    TapOn("Valve", 3.5f);
    EXPECT_TRUE(Machine().pouringPs->IsPlaying());
    TapOn("Valve");
    const float level = Level();
    const Color brew = Brew();
    EXPECT_LT(level, Machine().maxLiquidLevel - 0.5f);
    EXPECT_FALSE(Machine().pouringPs->IsPlaying());
    EXPECT_TRUE(Machine().tap->IsEnabled());
    TapOn("Valve", 3);
    ExpectReady();
    // The third tap goes on with the halted brew: the colour must not change again.
    EXPECT_EQ(Brew(), brew);
}

TEST_F(BrewingMachine, WhoeverLeavesFindsItFull) {
    const Color before = Brew();
    TapOn("Valve", 1);
    StartAnew();
    ExpectReady();
    EXPECT_NE(Brew(), before) << "of what was on its way";
    InterruptAndRepeat({{"brew", [] {
                             ExpectReady();
                             TapOn("Valve", 7);
                             ExpectReady();
                         }}});
}

TEST_F(BrewingMachine, TheCatLikesTheBrew) {
    TapOn("Lever", 4);
    LiquidItem& glass = Glass();
    ASSERT_EQ(glass.GetPercent(), 1);
    // The glass is held at the cat's mouth and not let go, so it has to be emptied in the hand.
    Hold(PositionOf(glass.GetGameObject()) + Vector2{0, 0.3f},
         PositionOf(Find("witch-cat").GetTransform().Find("Mouth")->GetGameObject()));
    Play(4);
    EXPECT_EQ(glass.GetPercent(), 0);
    LetGo();
}
