/*
 * Plays the room W2_Garden with simulated fingers and checks two things in it: light that passes
 * from mirror to mirror until a curtain opens, and a fairy who is caught, carried and brought
 * back. The fixture lets five seconds go by before each test, and its helpers keep no state but
 * look up places in the room afresh. "Fairy" and "fairy" are two different objects: the first
 * flies by herself, the second is what a finger carries, and catching or releasing her swaps one
 * for the other.
 */
#include "content/second-world/VelmoraSecondSunPlay.h"
#include "tests/assets/BigRoom.h"

namespace {

// In the order the light takes: each entry is aimed at the one after it, so index 3 finds its
// target, "Crystal", at index 4. The loops stop at 4 because "Crystal" is aimed at but not turned.
const char* const Mirrors[] = {"First Mirror", "Second Mirror", "Third Mirror", "Fourth Mirror", "Crystal"};

class GladeLight : public BigRoom {
protected:
    GladeLight() : BigRoom("W2_Garden") { Play(5); }  // the fairy has left her flower

    static bool IsLit(const std::string& mirror) {
        return Find(mirror).GetComponent<VelmoraSecondSunPlay>()->particleIsBeingPlayed;
    }
    // A touch close to the flying fairy could land on her, so this waits in half-second steps
    // until she is gone or at least 2 units from the mirror.
    static Vector2 Reach(const std::string& mirror) {
        const auto isInTheWay = [&] {
            return IsThere("Fairy") && (PositionOf(Find("Fairy")) - PositionOf(Find(mirror))).Length() < 2;
        };
        while (isInTheWay()) Play(0.5f);
        return PositionOf(Find(mirror));
    }
    static void Turn(const std::string& mirror, Vector2 towards) {
        Hold(Reach(mirror), towards);
        LetGo();
    }
    static void LeadLightToTheStage() {
        for (int i = 0; i < 4; ++i) Turn(Mirrors[i], PositionOf(Find(Mirrors[i + 1])));
    }
    static bool IsCurtainOpen() { return IsThere("Open Curtain"); }

    static void CatchFairy() {
        // She moves between taps, so her place is looked up anew for each one. The loop ends as
        // soon as "Fairy" is gone, and does nothing if she is caught already.
        for (int tap = 0; tap < 30 && IsThere("Fairy"); ++tap) {
            See(PositionOf(Find("Fairy")));
            Input::Down(0, OnScreen(PositionOf(Find("Fairy"))));
            Play(0.1f);
            Input::Up(0);
            Play(0.2f);
        }
    }
    static Vector2 Flower() { return PositionOf(Find("fairy-flower")) - Vector2{0, 0.4f}; }
    static void BringFairyHome() {
        Put("fairy", Flower());
        EXPECT_TRUE(IsThere("fairy")) << "she sits in it for a moment";
        Play(5);
        EXPECT_TRUE(IsThere("Fairy"));
        EXPECT_FALSE(IsThere("fairy"));
    }
};

}  // namespace

TEST_F(GladeLight, FourMirrorsLeadItToTheStageWhoseCurtainOpens) {
    OnEachVisit([] {
        EXPECT_TRUE(IsLit("First Mirror"));
        LeadLightToTheStage();
        EXPECT_TRUE(IsCurtainOpen());

        // Aimed away from the third mirror, the second stays lit itself, but all behind it goes
        // dark and the curtain closes.
        Turn("Second Mirror", PositionOf(Find("Second Mirror")) + Vector2{-2, -1});
        EXPECT_TRUE(IsLit("Second Mirror"));
        EXPECT_FALSE(IsLit("Third Mirror"));
        EXPECT_FALSE(IsLit("Fourth Mirror"));
        EXPECT_FALSE(IsCurtainOpen());

        Turn("Second Mirror", PositionOf(Find("Third Mirror")));
        EXPECT_TRUE(IsCurtainOpen()) << "those behind it are still aimed";
    });
}

TEST_F(GladeLight, TapsInTheMiddleOfEachMirrorLeadItThereToo) {
    for (int i = 0; i < 4; ++i) {
        // The last mirror has no mirror behind it, so the open curtain stands for its success.
        // Tapping stops once the aim is right, as one more tap could turn the mirror on.
        const auto isAimed = [i] { return i < 3 ? IsLit(Mirrors[i + 1]) : IsCurtainOpen(); };
        for (int tap = 0; tap < 3 && !isAimed(); ++tap) Tap(Reach(Mirrors[i]), 1.5f);
        EXPECT_TRUE(isAimed()) << Mirrors[i];
    }
}

TEST_F(GladeLight, AMirrorInTheDarkLeadsNothingOn) {
    // The first two mirrors have not been turned yet, so no light reaches the third, however well
    // it is aimed.
    Turn("Third Mirror", PositionOf(Find("Fourth Mirror")));
    EXPECT_FALSE(IsLit("Fourth Mirror"));
}

TEST_F(GladeLight, LightAndCurtainStayAsTheChildLeftThem) {
    LeadLightToTheStage();
    ComeBack();
    EXPECT_TRUE(IsLit("Fourth Mirror"));
    Play(2);
    EXPECT_TRUE(IsCurtainOpen());
    StartAnew();
    EXPECT_TRUE(IsLit("Fourth Mirror"));
    Play(2);
    EXPECT_TRUE(IsCurtainOpen());
}

TEST_F(GladeLight, TheFairyIsCaughtAndCarriedAndFliesOffFromHerFlower) {
    OnEachVisit([] {
        EXPECT_TRUE(IsThere("Fairy"));
        EXPECT_FALSE(IsThere("fairy"));
        CatchFairy();
        ASSERT_TRUE(IsThere("fairy"));
        EXPECT_FALSE(IsThere("Fairy"));
        Put("fairy", {12, 1});
        EXPECT_TRUE(IsThere("fairy"));
        // Leaves "Fairy" flying again, which the next visit expects at its start.
        BringFairyHome();
    });
}

TEST_F(GladeLight, AFingerThatLeadsTheFairyAwayTakesHerAlong) {
    for (const bool isFlying : {false, true}) {
        if (isFlying) Play(3);
        See(PositionOf(Find("Fairy")));
        const Vector2 touched = PositionOf(Find("Fairy"));
        Input::Down(0, OnScreen(touched));
        // The finger moves by (0.15, -0.1) a step, at most (3, -2) in all, and stays down when she
        // changes into "fairy". She must then be in the hand without a second touch.
        for (int step = 1; step <= 20 && IsThere("Fairy"); ++step) {
            Input::Move(0, OnScreen(touched + Vector2{0.15f, -0.1f} * step));
            Play(0.1f);
        }
        EXPECT_TRUE(Find("fairy").GetComponent<Draggable>()->IsInHand()) << isFlying;
        Input::Up(0);
        BringFairyHome();
    }
}

TEST_F(GladeLight, TheFairyFliesOnWhenNobodyTakesHer) {
    CatchFairy();
    Play(5);
    EXPECT_TRUE(IsThere("Fairy"));
}

TEST_F(GladeLight, TheFairyComesHomeFromOtherRooms) {
    CatchFairy();
    Hold("fairy", {22, 4});  // in the ship's gate
    Play(3);
    ASSERT_EQ(WhereAmI(), "W2_PirateShip");
    LetGo();
    ASSERT_TRUE(IsThere("fairy"));
    // Away from the garden she stays "fairy" when she is let go. The swap back to "Fairy" happens
    // only after she is carried home.
    Tap(MiddleOf("fairy"), 8);
    EXPECT_TRUE(IsThere("fairy"));
    GoTo("W2_Garden");
    Play(5);
    EXPECT_FALSE(IsThere("Fairy"));
    GoTo("W2_PirateShip");
    Hold("fairy", {-16, 4});  // back over the gangway
    Play(3);
    LetGo();
    ASSERT_EQ(WhereAmI(), "W2_Garden");
    Tap(MiddleOf("fairy"), 8);
    EXPECT_TRUE(IsThere("Fairy")) << "by herself";

    CatchFairy();
    Hold("fairy", {22, 4});
    Play(3);
    LetGo();
    Find("fairy").GetComponent<Draggable>()->DestroyMe(false, true, true);  // a bin took her
    GoTo("W2_Garden");
    Play(40);
    EXPECT_TRUE(IsThere("Fairy"));
}

TEST_F(GladeLight, TheFairyRestsNowAndThenButNeverForLong) {
    Vector2 last;
    float rest = 0, longest = 0, way = 0;
    for (float time = 0; time < 120; time += 0.5f) {
        Play(0.5f);
        const Vector2 place = PositionOf(Find("Fairy"));
        const float step = (place - last).Length();
        // A sample without movement adds half a second and any movement starts again at 0. Five
        // still samples in a row make 2.5, enough for the lower limit of 2; thirty would make 15
        // and break the upper one.
        rest = step > 0 ? 0 : rest + 0.5f;
        longest = std::max(longest, rest);
        // The first sample has no earlier place to be measured from, so it adds nothing to the
        // way.
        way += time > 0 ? step : 0;
        last = place;
        EXPECT_GT(place.x, 6);
        EXPECT_LT(place.x, 20);
        EXPECT_LT(place.y, 7.3f);
        EXPECT_GT(place.y, 1);
    }
    EXPECT_GT(way, 50);
    EXPECT_GT(longest, 2);
    EXPECT_LT(longest, 15);
}

TEST_F(GladeLight, EverythingWorksOnAfterABreak) {
    // Both parts can start from where they ended: the first aims all four mirrors again whatever
    // their state, and the second ends with "Fairy" flying, ready to be caught.
    InterruptAndRepeat({
        {"mirrors",
         [] {
             LeadLightToTheStage();
             EXPECT_TRUE(IsCurtainOpen());
             Turn("First Mirror", {17, 7});
             EXPECT_FALSE(IsCurtainOpen());
         }},
        {"fairy",
         [] {
             CatchFairy();
             ASSERT_TRUE(IsThere("fairy"));
             BringFairyHome();
         }},
    });
}
