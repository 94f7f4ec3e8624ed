/*
 * Plays with the crane, the boat run, the water tub, the figureheads and the barrels of one room,
 * and checks where things end up and what lasts. Most tests put something at a place, let time
 * pass and ask which socket holds it. StartAnew comes in the middle of many of them: what was
 * reached before it has to hold after it, or go on from there. Finding is done by name, so copies
 * and used bottles are renamed where the next search must not meet them.
 */
#include "content/first-world/VelmoraFirstBoats.h"
#include "content/first-world/VelmoraFirstCrane.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Lifecycle.h"
#include "framework/items/DraggableBreaker.h"
#include "framework/utility/Bounds.h"
#include "tests/assets/BigRoom.h"

namespace {

class ShipExteriorProps : public BigRoom {
protected:
    ShipExteriorProps() : BigRoom("ShipExterior") {}

    // Taps the claw wherever it hangs at the moment, then gives the crane two seconds. Tests that
    // need the whole movement play on after it.
    static void TapCrane() {
        Tap(PositionOf(Find("Claw")));
        Play(2);
    }
    // Tests tap until this is 2, the state in which the chest is there, so they needn't know where
    // the crane begins.
    static int CraneState() { return Find("crane").GetComponent<VelmoraFirstCrane>()->state; }
    static VelmoraFirstBoats& Boats() { return *Find("boat-run").GetComponent<VelmoraFirstBoats>(); }
    // The boat's picture is switched off, not the boat itself, so it can still be found and asked
    // for its place while hidden.
    static bool BoatIsHidden() { return !Find("boat").GetComponentInChildren<SpriteRenderer>()->IsEnabled(); }
    // Counts bottles whose pieces are showing. One that is gone altogether isn't counted, so 0 can
    // also mean that no bottles are left; tests that care ask for the number of bottles, too.
    static auto BrokenBottles() {
        return std::ranges::count_if(Find("barrel-stack").GetComponentsInChildren<DraggableBreaker>(),
                                     [](DraggableBreaker* bottle) {
                                         return bottle->objectSwapModule.swapTargetGameObject->IsActive();
                                     });
    }
    // Measured from the claw's parent: 0 when it is drawn up with the chest, -3.3 when it is let
    // down.
    static float ClawY() { return Find("Claw").GetTransform().GetLocalPosition().y; }
};

}  // namespace

TEST_F(ShipExteriorProps, TheCraneBringsAChestAndPutsItBack) {
    EXPECT_FALSE(IsThere("Chest"));
    TapCrane();
    EXPECT_NEAR(ClawY(), -3.3f, 0.01f);
    StartAnew();
    EXPECT_NEAR(ClawY(), -3.3f, 0.01f);
    // The second round begins with the claw let down again, as the first did, and so shows that
    // the crane can repeat its whole course.
    for (int time = 0; time < 2; ++time) {
        SCOPED_TRACE(time);
        TapCrane();
        Play(1);
        EXPECT_TRUE(IsThere("Chest"));
        EXPECT_NEAR(PositionOf(Find("Chest")).y, 1.8f, 0.01f);
        EXPECT_NEAR(ClawY(), 0, 0.01f);
        StartAnew();
        TapCrane();
        Play(1.5f);
        EXPECT_FALSE(IsThere("Chest"));
        EXPECT_NEAR(ClawY(), -3.3f, 0.01f);
    }
}

TEST_F(ShipExteriorProps, TheCranesChestGivesACoinAndStaysOpen) {
    while (CraneState() != 2) TapCrane();
    Play(2);
    Tap(PositionOf(Find("Chest")) - Vector2{0, 0.5f});
    const Vector2 gold = PositionOf(Find("Gold"));
    // Dragging the gold leaves it where it is and yields a coin of its own, which is why both are
    // looked for afterwards.
    Hold(gold, gold + Vector2{3, -1});
    LetGo();
    EXPECT_TRUE(IsThere("gold-coin(Clone)"));
    EXPECT_TRUE(IsThere("Gold"));
    Put("gold-coin(Clone)", gold);
    EXPECT_EQ(HolderOf("gold-coin(Clone)"), "Inside");
    TapCrane();
    EXPECT_FALSE(IsThere("gold-coin(Clone)")) << "the claw has it, too";
}

TEST_F(ShipExteriorProps, WhoBathesIsTakenAndNotTheClawBehindThem) {
    while (CraneState() != 2) TapCrane();
    Play(2);
    // From state 2 one more tap lets the claw down again, so that it hangs at -3.3 before the
    // sailor gets into the tub.
    TapCrane();
    Play(3);
    ASSERT_NEAR(ClawY(), -3.3f, 0.01f);
    Put("sailor", PositionOf(Find("water-tub")) + Vector2{0, 1});
    ASSERT_EQ(HolderOf("sailor"), "Bath");
    const Vector2 face =
        Find("sailor").GetComponent<CharacterController>()->head->GetTransform().GetPosition();
    // The finger begins at his head. He must leave the bath while the claw keeps its height; a
    // touch that went to the claw would set the crane moving.
    Hold(face, face + Vector2{2.5f, 0});
    LetGo();
    EXPECT_NE(HolderOf("sailor"), "Bath");
    EXPECT_NEAR(ClawY(), -3.3f, 0.01f);
}

TEST_F(ShipExteriorProps, ThoseWhoHadTheirRideSwimSideBySide) {
    const Vector2 berth = PositionOf(Find("Berth"));
    for (const char* rider : {"first", "second"}) {
        // The new name keeps the next round from finding the same bottle again.
        Find("bottle").SetName(rider);
        Put(rider, berth + Vector2{0.9f, 0.6f});  // and not on the boat's deck
        EXPECT_EQ(HolderOf(rider), "Berth");
    }
    Put("sailor", PositionOf(Find("boat")) + Vector2{0, 0.8f});
    EXPECT_EQ(HolderOf("sailor"), "Bath");
    const float boat = PositionOf(Find("boat")).x;
    // Both riders have to end up more than 1 to the side of the boat, so that nobody swims in the
    // same spot.
    EXPECT_GT(std::abs(PositionOf(Find("first")).x - boat), 1);
    EXPECT_GT(std::abs(PositionOf(Find("sailor")).x - boat), 1);
}

TEST_F(ShipExteriorProps, PeopleBatheWhereBottlesFloat) {
    for (const char* water : {"water-tub", "boat-run"}) {
        SCOPED_TRACE(water);
        const Vector2 at = PositionOf(Find(water)) + Vector2{1, 0};
        Put("sailor", at);
        EXPECT_EQ(HolderOf("sailor"), "Bath");
        // The rest of the round is for the tub; at the boat run only the sailor is tried here.
        if (water != std::string("water-tub")) continue;
        Put("bottle", at);  // at his hand, which is under water
        EXPECT_EQ(HolderOf("bottle"), "Water");
        EXPECT_GT(std::abs(PositionOf(Find("bottle")).x - PositionOf(Find("sailor")).x), 1.2f);
        // Lets the search below find another bottle than the one in the tub.
        Find("bottle").SetName("floating");
    }
    // Let go well above the water, it has to land there whole. It is the only bottle in the boat
    // run, as the other one floats in the tub.
    Put("bottle", PositionOf(Find("boat-run")) + Vector2{0.5f, 2.6f});
    const auto afloat = Find("boat-run").GetComponentsInChildren<DraggableBreaker>();
    ASSERT_EQ(afloat.size(), 1u);
    EXPECT_FALSE(afloat[0]->objectSwapModule.swapTargetGameObject->IsActive());
}

TEST_F(ShipExteriorProps, TwoBatheInTheTubFaceBesideFace) {
    Bring("people/girl.json", {8, 1});
    // Both are put at the very same point, so the distance checked below has to come from the tub.
    for (const char* bather : {"sailor", "girl"}) Put(bather, PositionOf(Find("water-tub")) + Vector2{1, 0});
    for (const char* bather : {"sailor", "girl"}) EXPECT_EQ(HolderOf(bather), "Bath");
    EXPECT_GT(std::abs(PositionOf(Find("girl")).x - PositionOf(Find("sailor")).x), 1.2f);
}

TEST_F(ShipExteriorProps, EachTapBringsTheNextFigurehead) {
    const std::array<std::string, 3> names{"Sun", "Whale", "Lantern_01"};
    for (int tap = 0; tap < 5; ++tap) {
        for (int i = 0; i < 3; ++i) {
            // Taps 0 to 4 expect Sun, Whale, Lantern_01, Sun and Whale. The bool serves as the
            // expected alpha: 1 for the one shown, 0 for the others, which stay findable.
            const bool shown = i == tap % 3;
            EXPECT_NEAR(Find(names[i]).GetComponent<SpriteRenderer>()->color.a, shown, 0.01f) << names[i];
        }
        EXPECT_EQ(IsThere("Light"), tap % 3 == 2);
        // Starting anew while the whale shows must not lose the place in the row: the tap after it
        // has to bring the lantern.
        if (tap == 1) StartAnew();
        Tap(PositionOf(Find("Sun")));
        Play(0.5f);
    }
}

TEST_F(ShipExteriorProps, ShakenBarrelsBreakTheBottlesRowByRow) {
    EXPECT_EQ(BrokenBottles(), 0);
    const Vector2 barrel = PositionOf(Find("barrel-stack")) + Vector2{0, 1.9f};
    See(barrel);
    // Pressed and released by hand within 0.05 seconds, so that the counting starts before the
    // first row breaks.
    Input::Down(0, OnScreen(barrel));
    Play(0.05f);
    Input::Up(0);
    // One bottle breaks first, then two and two more, half a second apart, which makes all five.
    for (const int count : {1, 3, 5}) {
        Play(0.5f);
        EXPECT_EQ(BrokenBottles(), count);
    }
    StartAnew();
    EXPECT_NEAR(Find("Third Row").GetTransform().GetLocalPosition().y, 0, 1e-4f);
    Play(35);
    EXPECT_EQ(Find("barrel-stack").GetComponentsInChildren<DraggableBreaker>().size(), 5u);  // new ones
    EXPECT_EQ(BrokenBottles(), 0);
    // Eight seconds are enough for the pieces to vanish, but not for new bottles to come, so none
    // are found.
    Tap(barrel, 8);
    EXPECT_TRUE(Find("barrel-stack").GetComponentsInChildren<DraggableBreaker>().empty());
    StartAnew();
    Play(1);  // who comes back needn't wait
    EXPECT_EQ(Find("barrel-stack").GetComponentsInChildren<DraggableBreaker>().size(), 5u);
}

TEST_F(ShipExteriorProps, GoldIsWholeAfterTheBarrelsWereShaken) {
    GameObject& goblet =
        ::Copy(*Assets::Load<GameObject>("things/goblet.json"), &Find("Lower Left").GetTransform());
    // Takes the bottle out of the place that the goblet now shares, so the goblet alone is shaken
    // there.
    DestroyNow(&Find("Lower Left").GetComponentInChildren<DraggableBreaker>()->GetGameObject());
    Play(0.1f);
    Tap(PositionOf(Find("barrel-stack")) + Vector2{0, 1.9f}, 2);
    EXPECT_TRUE(goblet.GetTransform().Find("Look/Picture")->GetGameObject().IsActiveInHierarchy());
}

TEST_F(ShipExteriorProps, AToyBreaksTheBottleThatItHits) {
    const Vector2 barrels = PositionOf(Find("barrel-stack"));
    Put("boat", barrels + Vector2{0.3f, 0.8f});
    EXPECT_EQ(BrokenBottles(), 0);                                     // it only stands before them
    for (const Vector2 at : {Vector2{0, 7}, {-1, 3.2f}, {1.9f, 2}}) {  // from above, and onto bottles
        Put("boat", barrels + at);
        EXPECT_EQ(BrokenBottles(), 1) << at.x;
        // Waits until the broken bottle is replaced, so each throw starts from 0 and has to break
        // exactly one.
        Play(40);
        ASSERT_EQ(BrokenBottles(), 0) << "there are new ones";
    }
    // The second fall comes before new bottles do. With the top one already in pieces the boat
    // meets the barrels, and the shaking breaks more.
    for (int time = 0; time < 2; ++time) Put("boat", barrels + Vector2{0, 7});
    Play(1);
    EXPECT_GT(BrokenBottles(), 1) << "it hits only pieces and barrels, and shakes them";
}

TEST_F(ShipExteriorProps, ToysStandOnTheBarrelsBoardsAlsoWhereABottleBroke) {
    const Vector2 barrels = PositionOf(Find("barrel-stack"));
    Bring("things/cookie.json", {barrels.x + 4, 1});
    Play(1);
    // The first two points lie 0.6 to either side of the middle and share a board; the third is a
    // row higher. No bottle may break from this.
    for (const auto& [at, board] : {std::pair{Vector2{-0.6f, 1.9f}, "Lower Middle"},
                                    {Vector2{0.6f, 1.9f}, "Lower Middle"},
                                    {Vector2{0, 3.2f}, "Upper Middle"}}) {
        Put("cookie", barrels + at);
        EXPECT_EQ(HolderOf("cookie"), board);
    }
    EXPECT_EQ(BrokenBottles(), 0);
    // Shakes all the bottles to pieces and waits until they are gone, so the cookie must find the
    // board where a bottle stood.
    Tap(barrels + Vector2{0, 1.2f}, 8);
    Put("cookie", barrels + Vector2{1.9f, 1.8f});
    EXPECT_EQ(HolderOf("cookie"), "Lower Right");
}

TEST_F(ShipExteriorProps, WhoeverAndWhateverIsInTheBathStaysBehindTheBoards) {
    const std::string baby = Bring("people/baby.json", {25, 1.2f}).GetName();
    const std::string guitar = Bring("things/ukulele.json", {28, 0.8f}).GetName();
    const Socket& hand = *Find(baby).GetComponent<CharacterController>()->socketData.handRight;
    Put(guitar, PositionOf(hand.GetGameObject()));
    // The bath check means nothing unless the baby really holds the guitar.
    ASSERT_EQ(hand.Count(), 1);
    Put(baby, PositionOf(Find("boat-run")) + Vector2{1, 0});
    ASSERT_EQ(HolderOf(baby), "Bath");
    const Rect boards =
        Find("boat-run").GetTransform().Find("Bathers/Front")->GetComponent<SpriteRenderer>()->GetBounds();
    // Compares lower edges: what the baby holds must not stick out below the boards.
    EXPECT_GT(Find(guitar).GetComponent<Draggable>()->draggableCollider->GetBounds().y, boards.y);
    Bring("people/mum.json", {25, 1.2f});
    Play(1);
    Put("mum", PositionOf(Find("boat-run")) + Vector2{3.5f, 0});
    ASSERT_EQ(HolderOf("mum"), "Bath");
    // Measured over all her pictures, since her right edge may lie beyond that of her body.
    const Rect mum = CalculateBoundsFromRenderers(Find("mum"));
    EXPECT_LT(mum.Max().x, boards.Max().x) << "the tail, too";
}

TEST_F(ShipExteriorProps, TheCannonSendsTheBoatOnATripThatGoesOnTheNextDay) {
    const Vector2 berth = PositionOf(Find("boat"));
    Tap(PositionOf(Find("Cannon")));
    Play(1);
    // 330 degrees is the same as 30 degrees clockwise, so the bow points downwards.
    EXPECT_NEAR(Find("boat").GetTransform().GetAngle(), 330, 1);  // down the water
    Put("boat", {20, 1});
    EXPECT_EQ(HolderOf("boat"), "Berth");  // no finger stops it
    while (!BoatIsHidden()) Play(0.1f);
    StartAnew();
    EXPECT_TRUE(Boats().hasBeenClicked);
    while (BoatIsHidden()) Play(0.1f);
    EXPECT_LT(Find("boat").GetTransform().GetLocalScale().x, 0);
    while (Boats().hasBeenClicked) Play(0.1f);
    EXPECT_NEAR(PositionOf(Find("boat")).x, berth.x, 0.01f);
    EXPECT_NEAR(PositionOf(Find("boat")).y, berth.y, 0.01f);

    Put("boat", {20, 1});
    EXPECT_NE(HolderOf("boat"), "Berth");
    // With the boat taken out of its berth the cannon has nothing to send, so no trip may begin.
    Tap(PositionOf(Find("Cannon")));
    EXPECT_FALSE(Boats().hasBeenClicked);
}

TEST_F(ShipExteriorProps, WhoeverAndWhateverTakesTheBoatsPlaceRides) {
    const Vector2 berth = PositionOf(Find("Berth"));
    Put("bottle", berth + Vector2{0, 0.5f});
    EXPECT_EQ(HolderOf("boat"), "Water") << "which makes room";
    // How far his middle lies from his position. Added to a target, it aims his position there
    // rather than his middle.
    const Vector2 grip = MiddleOf("sailor") - PositionOf(Find("sailor"));
    Put("sailor", berth + Vector2{0, -0.5f} + grip);
    EXPECT_EQ(HolderOf("sailor"), "Berth");
    Put("bottle", MiddleOf("sailor"));
    EXPECT_EQ(HolderOf("sailor"), "Berth") << "what is brought pushes nobody off";
    const Vector2 seat = PositionOf(Find("sailor"));
    Tap(PositionOf(Find("Cannon")));
    EXPECT_GT(PositionOf(Find("sailor")).x, seat.x);
    StartAnew();
    // A copy is named with (Clone) at its end, so it gets the plain name that is searched for
    // below.
    Copy(*Assets::Load<GameObject>("people/grandpa.json"), &Find("Middle").GetTransform()).SetName("grandpa");
    Put("grandpa", berth + Vector2{0, -0.5f} + grip);
    EXPECT_EQ(HolderOf("sailor"), "Berth") << "nor does the next one, who waits in the water";
    Put("grandpa", {8, 1});
    while (Boats().hasBeenClicked) Play(0.1f);
    // After the whole trip the sailor must sit where he sat before the shot.
    EXPECT_NEAR((PositionOf(Find("sailor")) - seat).Length(), 0, 0.01f);
    Tap(PositionOf(Find("Cannon")));
    Play(1);
    Put("sailor", {20, 1});
    EXPECT_NE(HolderOf("sailor"), "Berth") << "people get off on the way";
    // The remainder takes whole turns away, so 360 counts as 0 and 359.95 as -0.05. He must stand
    // upright again, whatever tilt the boat had.
    EXPECT_NEAR(std::remainder(Find("sailor").GetTransform().GetAngle(), 360.f), 0, 0.1f);
    EXPECT_FALSE(Boats().hasBeenClicked);
}

TEST_F(ShipExteriorProps, WhoeverMakesRoomForTheNextRiderBathes) {
    const Vector2 berth = PositionOf(Find("Berth")) + Vector2{0, 0.6f};
    for (const char* rider : {"sailor", "dad", "girl"}) {
        // The sailor belongs to the room; the others are brought first. The text is wrapped in a
        // string so that letters are compared and not pointers.
        if (rider != std::string("sailor")) Bring("people/" + std::string(rider) + ".json", {8, 1});
        Put(rider, berth);
        EXPECT_EQ(HolderOf(rider), "Berth");
    }
    // Each newcomer took the berth from the one before, so the first two bathe and the girl, who
    // came last, keeps it.
    for (const char* rider : {"sailor", "dad"}) EXPECT_EQ(HolderOf(rider), "Bath") << rider;
}

TEST_F(ShipExteriorProps, AShortTripEndsAtItsLastPoint) {
    Boats().pointsToGo.resize(5);  // which is in the cave
    // Far beyond the five points that are left, numbered 0 to 4. The trip must nevertheless begin
    // and end, with the boat visible and upright when taken out.
    Boats().index = 99;
    StartAnew();
    Tap(PositionOf(Find("Cannon")));
    Play(8);
    EXPECT_FALSE(Boats().hasBeenClicked);
    EXPECT_FALSE(BoatIsHidden());
    Put("boat", {20, 1});
    EXPECT_NE(HolderOf("boat"), "Berth");
    EXPECT_NEAR(std::remainder(Find("boat").GetTransform().GetAngle(), 360.f), 0, 0.1f);
}

TEST_F(ShipExteriorProps, WhatIsLeftInMidPlayIsPlayedAgain) {
    // Each action has to work from wherever the interruption left things: the crane is tapped
    // until it reaches its state, and the boat first gets 15 seconds to finish an old trip.
    InterruptAndRepeat({{"crane",
                         [] {
                             while (CraneState() != 2) TapCrane();
                             Play(2);
                             EXPECT_TRUE(IsThere("Chest"));
                         }},
                        {"boat", [] {
                             Play(15);  // the trip that may still go on
                             Tap(PositionOf(Find("Cannon")));
                             EXPECT_TRUE(Boats().hasBeenClicked);
                             Play(15);
                             EXPECT_FALSE(Boats().hasBeenClicked);
                             EXPECT_EQ(HolderOf("boat"), "Berth");
                         }}});
}

TEST_F(ShipExteriorProps, WhatIsLetGoOverTheTubSwimsAlsoBehindTheOpenChest) {
    while (CraneState() != 2) TapCrane();
    Tap(PositionOf(Find("Hanging Chest")));
    GameObject& fish =
        Copy(*Assets::Load<GameObject>("things/caught-fish.json"), &Find("Middle").GetTransform());
    fish.GetTransform().SetPosition({8, 0.6f});
    Play(1);
    // All four points share x = 11.4 and differ in height alone: at 3.1 and 3.9 the fish goes into
    // the water, at 2.2 and 1.3 into the open chest.
    for (const float height : {3.1f, 3.9f}) {
        Put("caught-fish(Clone)", {11.4f, height});
        EXPECT_EQ(HolderOf("caught-fish(Clone)"), "Water") << height;
    }
    for (const float height : {2.2f, 1.3f}) {
        Put("caught-fish(Clone)", {11.4f, height});
        EXPECT_EQ(HolderOf("caught-fish(Clone)"), "Inside") << height;
    }
}

TEST_F(ShipExteriorProps, AFishSwimsAwayBeyondTheRail) {
    Bring("things/caught-fish.json", {-4, 1});
    Play(1);
    for (const Vector2 at : {Vector2{-3.4f, 4}, {-10, 4.2f}, {1.6f, 3}}) {
        Put("caught-fish", at);
        EXPECT_EQ(HolderOf("caught-fish"), "Bay") << at.x;
    }
    // The counterpart: let go in much the same place as the fish, the lifebuoy must not end up in
    // the bay.
    Put("lifebuoy", {-3, 4});
    EXPECT_NE(HolderOf("lifebuoy"), "Bay") << "it belongs on board";
}
