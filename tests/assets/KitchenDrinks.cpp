/*
 * Plays the kitchen's drinks with simulated fingers and checks amounts, colours, tilt and holders
 * after a stretch of game time. A test sets vessels down with Put or keeps one in the hand with
 * Hold, lets time run with Play, and reads the result from the vessel's LiquidItem. The fixture's
 * helpers keep no state of their own and look things up by name at each call. What carries over
 * lies in the room, so the amounts and places one step leaves behind are where the next step
 * starts, and steps cannot be reordered freely.
 */
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Paints.h"
#include "framework/items/Sink.h"
#include "tests/assets/BigRoom.h"

namespace {

// Points in the room, tied to where the furniture stands. If the bear, the sink or the worktop
// moves in the kitchen, these must move with it.
constexpr Vector2 BearsMouth{4.35f, 4.45f}, Faucet{22.2f, 5}, InSink{21.7f, 3.6f}, Worktop{23.7f, 4.6f};
// Both have the same x, so only the height of the fall differs: 5.5 against 2.4.
constexpr Vector2 AboveFloor{19.87f, 2.4f}, HighAboveFloor{19.87f, 5.5f};

// The sink, the juice machine, and all that holds a drink.
class KitchenDrinks : public BigRoom {
protected:
    KitchenDrinks() : BigRoom("kitchen") {}

    // The vessel must have a LiquidItem, since the result is dereferenced at once.
    static LiquidItem& In(const std::string& vessel) { return *Find(vessel).GetComponent<LiquidItem>(); }
    // Compared exactly, so filling has to end at the volume itself and not a rounding error short
    // of it.
    static bool IsFull(const std::string& vessel) { return In(vessel).GetPercent() == 1; }
    static bool IsEmpty(const std::string& vessel) { return In(vessel).GetPercent() == 0; }
    static bool IsBroken(const std::string& vessel) {
        return Find(vessel).GetTransform().Find("Look/Broken")->GetGameObject().IsActiveInHierarchy();
    }
    static float TiltOf(const std::string& vessel) {
        // Brings the angle into -180 to 180, so that 355 reads as -5 and a slight tilt to either
        // side is near 0.
        return std::remainder(Find(vessel).GetTransform().Find("Look")->GetAngle(), 360.f);
    }
    // Over its edge: where it falls, neither hides the other.
    static void HoldOver(const std::string& from, const std::string& to) {
        // Taken from the collider's bounds, so it suits a vessel of any size: with a right edge at
        // 11 and a middle at height 2, the finger goes to (11.05, 2.3).
        const Rect look = Find(to).GetComponent<Draggable>()->draggableCollider->GetBounds();
        Hold(from, {look.Max().x + 0.05f, look.Center().y + 0.3f});
    }

    static const Transform& ButtonOf(const std::string& juice) {
        return *Find(juice).GetTransform().Find("Button");
    }
    static void Press(const std::string& juice) { Tap(ButtonOf(juice).GetPosition()); }
    // Waits until the portion has run out. One portion is half a glass, so two servings fill one.
    static void Serve(const std::string& juice) {
        Press(juice);
        Play(4);
    }
    // The light on the button stands for the colour of the juice, so no colour is written down in
    // the tests.
    static Color ColorOf(const std::string& juice) {
        return ButtonOf(juice).Find("Light")->GetComponent<SpriteRenderer>()->color;
    }
    static void ExpectColor(const std::string& vessel, Color color) {
        const Color own = In(vessel).color;
        // The differences of the three channels are added up and alpha is left out: 0.01 off in
        // each still passes, 0.02 off in two does not.
        EXPECT_NEAR(std::abs(own.r - color.r) + std::abs(own.g - color.g) + std::abs(own.b - color.b), 0,
                    0.03f);
    }
};

}  // namespace

TEST_F(KitchenDrinks, EachButtonFillsHalfTheGlassUnderItsTap) {
    for (const auto& [juice, glass] :
         {std::pair{"Red", "left-glass"}, {"Yellow", "middle-glass"}, {"Blue", "right-glass"}}) {
        SCOPED_TRACE(juice);
        Press(juice);
        // There is no Play in between: the juice must already run by the time the press returns,
        // but must not arrive all at once.
        EXPECT_GT(In(glass).GetPercent(), 0.1f);
        EXPECT_FALSE(IsFull(glass));
        Play(4);
        EXPECT_NEAR(In(glass).GetPercent(), 0.5f, 0.05f);
        ExpectColor(glass, ColorOf(juice));
    }
    // Read before the glass is moved, because MiddleOf follows the glass and not the tap.
    const Vector2 underBlue = MiddleOf("right-glass");
    Put("right-glass", Worktop);
    Put("middle-glass", underBlue);
    Serve("Blue");
    // Half a glass of yellow from the loop above and half of blue make a full one, mixed in equal
    // shares.
    EXPECT_TRUE(IsFull("middle-glass"));
    ExpectColor("middle-glass", MixPaints(ColorOf("Yellow"), ColorOf("Blue"), 0.5f));
}

TEST_F(KitchenDrinks, AGlassIsAlsoFilledThatAFingerHoldsUnderTheMachinesTap) {
    const Vector2 place = MiddleOf("left-glass"), button = ButtonOf("Red").GetPosition();
    See(place);
    // Finger 1 keeps the glass so that the other is free for the button. Hand:: is needed because
    // the fixture's own Press, which takes the name of a juice, hides the other one.
    Hand::Press(place, 1);
    Hand::Drag(place, place + Vector2{0, -0.3f}, 1);
    Hand::Tap(button);
    Play(1);
    EXPECT_GT(In("left-glass").GetPercent(), 0.1f);
    Release(1);
}

// Where it lands, it looks as if it stood under the tap.
TEST_F(KitchenDrinks, AGlassMayBePutALittleTooLow) {
    const Vector2 place = MiddleOf("left-glass");
    // Set down elsewhere first, so that the next Put really brings it back from outside.
    Put("left-glass", {place.x, 3});
    Put("left-glass", place - Vector2(0, 0.2f));
    Press("Red");
    EXPECT_GT(In("left-glass").GetPercent(), 0.1f);
}

TEST_F(KitchenDrinks, OfTwoGlassesUnderOneTapBothAreSeen) {
    const Vector2 behind = MiddleOf("right-glass");
    Put("left-glass", behind + Vector2{-0.1f, 0.1f});
    // Both stand in the same holder. The one that was there keeps its x, and the newcomer makes
    // room: let go 0.1 to the left, it must end up more than 0.2 to the left.
    EXPECT_EQ(Find("left-glass").GetParent(), Find("right-glass").GetParent());
    EXPECT_EQ(MiddleOf("right-glass").x, behind.x);
    EXPECT_LT(MiddleOf("left-glass").x, behind.x - 0.2f) << "on the side where it was let go";
    // Two glasses at two halves each take four servings, however the juice is shared between them.
    for (int time = 0; time < 4; ++time) Serve("Blue");
    EXPECT_TRUE(IsFull("left-glass") && IsFull("right-glass"));
}

TEST_F(KitchenDrinks, AJugBesideAGlassStandsInTheSinkToo) {
    Put("glass", InSink);
    Put("jug", InSink);
    const Rect basin = Find("sink").GetTransform().Find("Bottom")->GetComponent<Collider2D>()->GetBounds();
    const Rect jug = Find("jug").GetComponent<Draggable>()->draggableCollider->GetBounds();
    EXPECT_GT(jug.x, basin.x);
    EXPECT_LT(jug.Max().x, basin.Max().x);
    // The jug may cover the glass only so far that the glass's middle lies no more than 0.4 inside
    // the jug's left edge.
    EXPECT_LT(MiddleOf("glass").x, jug.x + 0.4f) << "and is still seen";
}

TEST_F(KitchenDrinks, AnEmptyGlassLooksEmptyOnTheBottomOfTheSinkToo) {
    const Transform& drink = *Find("glass").GetTransform().Find("Look/Picture/Drink");
    const float surface = drink.GetPosition().z;
    // Changes the parent directly, without a finger, so that nothing but the new parent can shift
    // the drink's depth. After a moment it must be back at the depth it had before.
    Find("glass").GetTransform().SetParent(Find("sink").GetTransform().Find("Bottom"));
    Play(0.1f);
    EXPECT_NEAR(drink.GetPosition().z, surface, 1e-4f);
}

TEST_F(KitchenDrinks, AllThatIsWashedUpLiesUnderTheWater) {
    const auto isUnderWater = [](const std::string& thing) {
        const auto& drawn = DrawOrder::BackToFront();
        const auto* water = Find("sink").GetTransform().Find("Water")->GetComponent<SpriteRenderer>();
        // What comes earlier in the list is drawn first and so lies beneath. A thing that is not
        // drawn at all gives the end of the list and fails.
        return std::ranges::find(drawn, Find(thing).GetComponentInChildren<SpriteRenderer>()) <
               std::ranges::find(drawn, water);
    };
    // All three go in before the first is checked, so that a later one cannot lift an earlier one
    // out of the water unnoticed.
    for (const char* thing : {"blue-tin", "pizza", "glass"}) Put(thing, InSink);
    for (const char* thing : {"blue-tin", "pizza", "glass"}) EXPECT_TRUE(isUnderWater(thing)) << thing;
}

TEST_F(KitchenDrinks, WhatIsHeldOverAFullPlaceOnAShelfHidesNothingThere) {
    Hold("honey", MiddleOf("mug") + Vector2{0, 0.9f});
    Play(1);
    const Transform& look = *Find("honey").GetTransform().Find("Look");
    // The Look leaves its object when it glides towards a place that would take the thing. Here it
    // must stay where it is, for the place is full.
    EXPECT_LT(Vector2(look.GetLocalPosition()).Length(), 0.01f);
    LetGo();
}

TEST_F(KitchenDrinks, WhatIsPouredTogetherMixes) {
    for (const std::string juice : {"Red", "Yellow"}) {
        Press(juice);
        Press(juice);  // and no more
    }
    const auto both = [] { return In("left-glass").GetAmount() + In("middle-glass").GetAmount(); };
    // The total is measured instead of assumed, so the test holds whatever the two presses gave.
    // Pouring may neither lose nor add any of it, halfway through as well as at the end.
    const float all = both();
    HoldOver("left-glass", "middle-glass");
    Play(0.9f);
    EXPECT_NEAR(TiltOf("left-glass"), 55, 1);
    EXPECT_NEAR(both(), all, 1e-3f);
    Play(3);
    EXPECT_TRUE(IsEmpty("left-glass"));
    EXPECT_NEAR(both(), all, 1e-3f);
    ExpectColor("middle-glass", MixPaints(ColorOf("Red"), ColorOf("Yellow"), 0.5f));
    LetGo();
    EXPECT_NEAR(TiltOf("left-glass"), 0, 0.1f);

    Put("left-glass", Worktop);
    HoldOver("teapot", "middle-glass");
    Play(4);
    EXPECT_TRUE(IsFull("middle-glass"));
    LetGo();
    // Takes the teapot out of the way before the glass is carried to the bear.
    Put("teapot", Worktop);
    Hold("middle-glass", BearsMouth);
    Play(4);
    EXPECT_TRUE(IsEmpty("middle-glass"));
}

TEST_F(KitchenDrinks, WhatIsHeldAboveAGlassPoursToo) {
    Serve("Red");
    const Vector2 above{0, 1.6f};  // from middle to middle, so that a hand's width of air is between them
    for (const std::string from : {"left-glass", "jug"}) {
        Hold(from, MiddleOf("middle-glass") + above + Vector2{0, from == "jug" ? 0.2f : 0});
        Play(2);
        EXPECT_GT(In("middle-glass").GetAmount(), 0.2f) << from;
        LetGo();
        // Emptied again, so that the jug has to pour its own 0.2 and cannot pass on what the glass
        // left.
        In("middle-glass").SetAmount(0);
    }
}

TEST_F(KitchenDrinks, TeaIsPouredIntoTheMugInEitherHand) {
    const auto& dad = *Find("dad").GetComponent<CharacterController>();
    Put("dad", {18, 2});
    for (const Socket* hand : {dad.socketData.handRight.Get(), dad.socketData.handLeft.Get()}) {
        SCOPED_TRACE(hand->GetName());
        Put("mug", hand->GetTransform().GetPosition());
        // Everything below is about a mug in a hand, so the test stops here if the hand did not
        // take it.
        ASSERT_EQ(HolderOf("mug"), hand->GetName());
        Hold("teapot", MiddleOf("mug") + Vector2{0.65f, 1.4f});
        Play(4);
        EXPECT_TRUE(IsFull("mug"));
        // From 3, a mug that holds 1 leaves 2. If dad sipped from the mug or the pot meanwhile,
        // more would be missing.
        EXPECT_NEAR(In("teapot").GetAmount(), 2, 0.01f) << "and nobody drinks from the pot";
        EXPECT_NEAR(TiltOf("teapot"), 40, 1) << "nobody sees that the mug is full";
        LetGo();
        EXPECT_FALSE(IsBroken("teapot"));
        // Puts pot and mug back as they were, so that the second hand starts from the same 3 and
        // 0.
        Put("teapot", Worktop);
        In("mug").SetAmount(0);
        In("teapot").SetAmount(3);
    }
}

TEST_F(KitchenDrinks, TeaIsPouredIntoTheGlassOnALap) {
    Put("dad", {9.4f, 2.8f});
    const auto& hands = Find("dad").GetComponent<CharacterController>()->socketData;
    // With something in either hand, the glass let go at his mouth finds no free hand and comes to
    // rest on the lap, where the chair is its holder.
    Put("carrot", hands.handRight->GetTransform().GetPosition());
    Put("apple", hands.handLeft->GetTransform().GetPosition());
    Put("left-glass", hands.mouth->GetTransform().GetPosition());
    ASSERT_EQ(HolderOf("left-glass"), "chair");
    Hold("teapot", MiddleOf("left-glass") + Vector2{0.7f, 1.1f});
    Play(2);
    EXPECT_GT(In("left-glass").GetAmount(), 0.2f);
    LetGo();
}

TEST_F(KitchenDrinks, WhoeverHoldsABucketDrinksTheMilkThatIsAtTheirMouth) {
    const auto& girl = *Bring("people/girl.json", {14, 1}).GetComponent<CharacterController>();
    Bring("things/bucket.json", {17, 1});
    Play(2);
    Put("bucket", girl.socketData.handLeft->GetTransform().GetPosition());
    ASSERT_EQ(HolderOf("bucket"), "Hand Left Socket");
    const Vector2 mouth = PositionOf(girl.socketData.mouth->GetGameObject());
    // Once right at her mouth and once a little aside. Either way she has to drink, and nothing
    // may run into the bucket she holds.
    for (const float aside : {0.f, 0.25f}) {
        // Filled anew each round, or the second would pass on what the first one drank.
        In("milk").Fill(Color::White());
        Hold("milk", mouth + Vector2{aside, 0});
        Play(2);
        EXPECT_FALSE(IsFull("milk"));
        EXPECT_TRUE(IsEmpty("bucket"));
        LetGo();
    }
}

TEST_F(KitchenDrinks, TheBearDrinksNoTeaThatIsPouredForWhoSitsBesideIt) {
    Put("dad", {4, 2});
    Put("mug",
        Find("dad").GetComponent<CharacterController>()->socketData.handLeft->GetTransform().GetPosition());
    Hold("teapot", MiddleOf("mug") + Vector2{0.65f, 1});
    Play(4);
    EXPECT_TRUE(IsFull("mug"));
    LetGo();
    // The mug is emptied so that a single drop poured into it at the bear's mouth would show.
    In("mug").SetAmount(0);
    Hold("teapot", BearsMouth);
    Play(1);
    EXPECT_TRUE(IsEmpty("mug"));
    // The mug took 1 of 3, so about 2 was left. Less than 1.9 means that the bear drank.
    EXPECT_LT(In("teapot").GetAmount(), 1.9f);
    LetGo();
}

TEST_F(KitchenDrinks, TeaRightAboveAMugIsNotForTheBearBehindIt) {
    Put("mug", BearsMouth + Vector2{0.35f, -0.6f});
    // The pot is near the bear's mouth too, only 0.2 above it, but straight over the mug, and that
    // decides.
    Hold("teapot", {MiddleOf("mug").x, BearsMouth.y + 0.2f});
    Play(4);
    EXPECT_TRUE(IsFull("mug"));
    LetGo();
}

TEST_F(KitchenDrinks, AJugFillsAGlassThatAnotherFingerHolds) {
    See({24.5f, 0});
    const Vector2 place = MiddleOf("middle-glass"), held{24.3f, 1.5f};
    Hand::Press(place, 1);
    Hand::Drag(place, held, 1);
    // The jug is held by another finger, 1.8 above the point where finger 1 keeps the glass.
    Hand::Hold(MiddleOf("jug"), held + Vector2{0, 1.8f});
    Play(2);
    EXPECT_GT(In("middle-glass").GetAmount(), 0.2f);
    LetGo();
    Release(1);
}

TEST_F(KitchenDrinks, TheBearDrinksFromAGlassOnATray) {
    Serve("Red");
    Put("tray", {13.5f, 2});
    Put("left-glass", MiddleOf("tray") + Vector2{0, 0.8f});
    ASSERT_EQ(HolderOf("left-glass"), "Load");
    Hold("tray", BearsMouth);
    Play(1);
    EXPECT_LT(In("left-glass").GetPercent(), 0.9f);
    const Vector2 glass = MiddleOf("left-glass");  // taken off it with another finger, what is left stays
    Input::Down(1, OnScreen(glass));
    Play(0.05f);
    Input::Move(1, OnScreen(glass + Vector2{2, 0}));
    Play(0.1f);
    // Read once the glass is 2 units away from the bear and a moment has passed. From then on the
    // amount must not change at all until the glass comes back.
    const float left = In("left-glass").GetPercent();
    Play(1);
    EXPECT_EQ(In("left-glass").GetPercent(), left);
    Input::Move(1, OnScreen(glass));
    Play(4);
    EXPECT_TRUE(IsEmpty("left-glass"));
    Input::Up(1);
    LetGo();
}

TEST_F(KitchenDrinks, WhatIsLaidOnTheTableBeforeTheBearIsServed) {
    const Vector2 onTable = BearsMouth - Vector2{0, 0.7f};
    Put("tray", {9, 1});
    Put("bowl", MiddleOf("tray") + Vector2{0, 0.5f});
    ASSERT_EQ(HolderOf("bowl"), "Load");
    // First the tray is laid down with the bowl on it, then a glass by itself. In both cases the
    // bear must not have helped himself on the way to the table.
    for (const auto& [laid, drink] : {std::pair{"tray", "bowl"}, {"left-glass", "left-glass"}}) {
        In(drink).Fill(Color::White());
        Put(laid, onTable);
        EXPECT_EQ(HolderOf(laid), "table");
        EXPECT_GT(In(drink).GetPercent(), 0.9f) << drink;
        Put(laid, {9, 1});
    }
}

TEST_F(KitchenDrinks, ToysFloatInTheSink) {
    Put("pizza", InSink);
    const Vector2 bottom = PositionOf(Find("pizza"));
    // Each tap on the faucet switches the water over: the first fills the sink and lifts the pizza
    // by 0.75, the second empties it and sets the pizza down again.
    for (const float height : {0.75f, 0.f}) {
        Tap(Faucet);
        Play(4);
        EXPECT_NEAR(PositionOf(Find("pizza")).y, bottom.y + height, 0.01f);
    }
}

TEST_F(KitchenDrinks, ASlowPressOpensTheFaucet) {
    See(Faucet);
    Hand::Press(Faucet);
    Play(1);
    LetGo();
    EXPECT_TRUE(Find("sink").GetComponent<Sink>()->isOn);
}

TEST_F(KitchenDrinks, AFullGlassIsRinsedUnderTheTap) {
    Serve("Red");
    Serve("Red");
    ASSERT_TRUE(IsFull("left-glass"));
    Put("left-glass", InSink);
    Tap(Faucet);
    Play(8);
    // Rinsing changes the colour to that of the sink's water, while the amount stays at full.
    ExpectColor("left-glass", Find("sink").GetComponent<Sink>()->color);
    EXPECT_TRUE(IsFull("left-glass"));
}

TEST_F(KitchenDrinks, TheSinkFillsABowlFirstAndThenItself) {
    Tap(Faucet);
    Play(2);
    const float before = In("sink").GetPercent();
    EXPECT_GT(before, 0.3f);
    Put("bowl", InSink);
    Play(0.5f);
    // The bowl stands under the tap now, so the water goes into it and the sink's own level is
    // lower than before.
    EXPECT_LT(In("sink").GetPercent(), before);
    EXPECT_GT(In("bowl").GetPercent(), 0.3f);
    // Both the open tap and the levels have to outlast the restart, for no finger touches the
    // faucet before the next check.
    StartAnew();  // while the water runs
    Play(8);
    EXPECT_TRUE(IsFull("bowl"));
    EXPECT_TRUE(IsFull("sink"));
    Tap(Faucet);
    Play(5);
    EXPECT_TRUE(IsFull("bowl"));
    EXPECT_TRUE(IsEmpty("sink"));
}

TEST_F(KitchenDrinks, WhatIsHeldOverTheSinkIsPouredAwayUnlessItWaitsForTheRoomToGoOn) {
    Hold("jug", InSink + Vector2{0, 3});
    // This brings the sink near the edge of the view. A jug held there waits for the room to slide
    // on and must not lose a drop meanwhile.
    LookAt(InSink.x - 6.5f);
    Input::Move(0, OnScreen(InSink + Vector2{0, 1.2f}));
    Play(1.1f);
    EXPECT_TRUE(IsFull("jug"));
    LetGo();
    LookAt(InSink.x);
    Hold("jug", InSink + Vector2{0.2f, 1.2f});
    Play(10);
    EXPECT_TRUE(IsEmpty("jug"));
    Input::Move(0, OnScreen(Worktop + Vector2{0, 2}));
    Play(0.2f);
    // What is poured away passes through the drain, which has to be empty soon after the jug has
    // left.
    EXPECT_TRUE(IsEmpty("Drain"));
    LetGo();
}

TEST_F(KitchenDrinks, WhatTheHouseOffersIsThereAgainOnceItIsUsedUp) {
    for (const std::string vessel : {"milk", "jug", "teapot"}) {
        SCOPED_TRACE(vessel);
        const Color drink = In(vessel).color;
        // Emptied once of its own drink and once of tap water. What comes back must be its own
        // drink both times, not whatever was in it last.
        for (const Color rinsed : {drink, Find("sink").GetComponent<Sink>()->color}) {
            In(vessel).Fill(rinsed);
            In(vessel).AddAmount(-In(vessel).volume, false);
            EXPECT_TRUE(IsEmpty(vessel));
            Play(20);
            EXPECT_TRUE(IsFull(vessel));
            ExpectColor(vessel, drink);
        }
    }
}

TEST_F(KitchenDrinks, AGlassIsFilledInTheHandUnderTheRunningTap) {
    Tap(Faucet);
    Hold("left-glass", InSink + Vector2{0, 0.8f});
    Play(4);
    EXPECT_TRUE(IsFull("left-glass"));
    LetGo();
}

TEST_F(KitchenDrinks, OnlyAGlassThatFallsFarBreaks) {
    const auto isBroken = [] { return IsBroken("right-glass"); };
    Put("right-glass", AboveFloor);
    EXPECT_FALSE(isBroken());
    Put("right-glass", HighAboveFloor);
    EXPECT_TRUE(isBroken());
    Play(6);
    EXPECT_FALSE(IsThere("right-glass"));
    // Gone within 6 s and back after 32 more, whole and under the tap where it belongs.
    Play(32);
    EXPECT_TRUE(IsThere("right-glass"));
    EXPECT_FALSE(isBroken());
    EXPECT_EQ(HolderOf("right-glass"), "Place");
    // The drink must sit at the origin of its picture again, with no offset left from the fall.
    const Vector2 drink = Find("right-glass").GetTransform().Find("Look/Picture/Drink")->GetLocalPosition();
    EXPECT_NEAR(drink.Length(), 0, 1e-3);
}

TEST_F(KitchenDrinks, WhatIsLetGoAtAMouthStaysInAFreeHandOrLandsWhole) {
    const Socket& mouth = *Find("dad").GetComponent<CharacterController>()->socketData.mouth;
    // The expected holder; an empty name means that any will do. The three follow one another
    // without tidying up, so the last finds both of dad's hands taken.
    for (const auto& [drink, holder] :
         {std::pair{"milk", "Hand Right Socket"}, {"left-glass", "Hand Left Socket"}, {"right-glass", ""}}) {
        SCOPED_TRACE(drink);
        Put(drink, mouth.GetTransform().GetPosition());
        EXPECT_TRUE(!*holder || HolderOf(drink) == holder) << HolderOf(drink);
        // As long as a broken glass takes to vanish in the test above, so one that had broken here
        // would be gone.
        Play(6);
        EXPECT_TRUE(IsThere(drink));
    }
}

TEST_F(KitchenDrinks, NothingButAnEggSitsInTheEggCup) {
    const auto isTaken = [] {
        return Find("egg-cup").GetTransform().Find("Inside")->GetComponent<Socket>()->Count() > 0;
    };
    const auto cup = [] { return MiddleOf("egg-cup") + Vector2{0, 0.2f}; };
    Put("bowl", cup());
    EXPECT_FALSE(isTaken());
    Put("bowl", Worktop);
    Hold(PositionOf(Find("egg-carton")), cup());  // it gives one to the finger
    LetGo();
    EXPECT_TRUE(isTaken());
    StartAnew();
    EXPECT_TRUE(isTaken());
}

TEST_F(KitchenDrinks, WhatWasInterruptedCanBeDoneAgain) {
    const auto drink = [] {
        const Vector2 place = PositionOf(Find("Blue").GetTransform().Find("Place")->GetGameObject());
        if (HolderOf("right-glass") != "Place") Put("right-glass", place + Vector2{0, 0.6f});
        // An interrupted run may leave the glass at any level, so it is topped up until it is
        // full, with three portions at most.
        for (int press = 0; press < 3 && !IsFull("right-glass"); ++press) {  // one that was running is reset
            Serve("Blue");
        }
        EXPECT_TRUE(IsFull("right-glass"));
        Hold("right-glass", BearsMouth);
        Play(4);
        EXPECT_TRUE(IsEmpty("right-glass"));
        LetGo();
    };
    const auto pour = [] {
        std::string from = "middle-glass", to = "left-glass";
        Put(from, Worktop + Vector2{0.4f, 0});
        Put(to, Worktop - Vector2{0.4f, 0});
        // Always pours from the fuller glass. If a run was cut off at 0.4 and 0.6, the one with
        // 0.6 is tipped, and there is something to pour again.
        if (In(from).GetAmount() < In(to).GetAmount()) std::swap(from, to);
        HoldOver(from, to);
        Play(5);
        EXPECT_TRUE(IsEmpty(from));
        EXPECT_GT(In(to).GetAmount(), 0.9f) << "all but a last drop";
        LetGo();
        EXPECT_NEAR(TiltOf(from), 0, 0.1f);
    };
    const auto wash = [] {
        // Opens the tap only if it is closed, since a tap on a running faucet would shut it.
        if (!Find("sink").GetComponent<Sink>()->isOn) Tap(Faucet);
        Play(5);
        EXPECT_TRUE(IsFull("sink"));
        Tap(Faucet);
        Play(5);
        EXPECT_TRUE(IsEmpty("sink"));
    };
    for (int time = 0; time < 2; ++time) Serve("Red");
    InterruptAndRepeat({{"drink", drink}, {"pour", pour}, {"wash", wash}});
}

TEST_F(KitchenDrinks, ABowlIsDrunkUpWhereverItIsHeld) {
    const auto& girl = *Bring("people/girl.json", {14, 1}).GetComponent<CharacterController>();
    Play(2);
    for (const Vector2 grip : {Vector2{0.45f, 0}, {-0.45f, 0.2f}, {0, -0.3f}}) {
        In("bowl").Fill(Color::White());
        // The same grip is added to the target, so the middle of the bowl comes to her mouth
        // wherever the finger holds it: with a grip of 0.45 the finger is 0.45 to the right of her
        // mouth.
        Hold("bowl", PositionOf(girl.socketData.mouth->GetGameObject()) + grip, grip);
        Play(2);
        EXPECT_FALSE(IsFull("bowl"));
        LetGo();
    }
}
