/*
 * Plays through the ship's interior with simulated touches and checks what comes of them: the fish
 * in the barrel, the locked chest, the treasure under the carpet, the swords and the porthole. The
 * fixture's helpers find objects by name, turn them into points to touch, and read the state back
 * from sprite names, sockets and component flags. A test acts through Tap, Put or Hold, lets time
 * pass with Play, and then compares. Many tests call StartAnew half-way to see what outlasts a
 * save and a load. Object and sprite names and the offsets in the helpers must therefore match the
 * scene.
 */
#include "content/first-world/VelmoraFirstTreasureChest.h"
#include "engine/animation/Animator.h"
#include "engine/objects/Copy.h"
#include "framework/items/LiquidItem.h"
#include "tests/assets/BigRoom.h"

namespace {

// A free spot in the room: the tests expect what is dropped here to end up in the socket "Middle".
constexpr Vector2 Aside{5.4f, 3};
constexpr Vector2 Hilt{-0.35f, -0.4f};  // of the left sword, where the other does not cover it

class ShipInteriorScene : public BigRoom {
protected:
    ShipInteriorScene() : BigRoom("ShipInterior") {}

    // Names the sprite of a renderer on the object or below it. Neither the renderer nor its
    // sprite is checked for null, so ask only about objects that have both.
    static std::string LookOf(const GameObject& object) {
        return object.GetComponentInChildren<SpriteRenderer>(true)->sprite->GetName();
    }

    // The barrel
    static GameObject& Fish() { return Find("barrel-fish"); }
    static Vector2 MiddleOfFish() { return PositionOf(Find("Poke")); }
    // Waits up to 40 steps of 0.1 s, so about 4 s, and stops early once the fish is at 3.5. It
    // reports nothing if the fish stays below, which is why tests compare the height themselves,
    // with 3.4 to leave some slack.
    static void CallFish() {
        Tap(PositionOf(Find("fish-barrel")) + Vector2{0, 1});
        for (int time = 0; time < 40 && Fish().GetTransform().GetPosition().y < 3.5f; ++time) Play(0.1f);
    }
    // The fish has to be up before it can be poked, hence CallFish first. The three seconds let
    // the change finish, so that callers find the diamond in its final place.
    static void MakeDiamond() {
        CallFish();
        Tap(MiddleOfFish(), 0.25f);
        Play(3);
    }
    // Home means several things at once: the right socket, the fish's own sprite, visible, shrunk
    // to 0.2 and with no offset from its holder. A burst diamond has its renderer switched off, so
    // visibility needs its own check.
    static void ExpectFishAtHome() {
        EXPECT_EQ(HolderOf("barrel-fish"), "Water");
        EXPECT_EQ(LookOf(Fish()), "barrel-fish");
        EXPECT_TRUE(Fish().GetComponentInChildren<SpriteRenderer>()->IsEnabled());
        EXPECT_NEAR(Fish().GetTransform().GetLocalScale().x, 0.2f, 1e-3);
        EXPECT_NEAR(Vector2(Fish().GetTransform().GetLocalPosition()).Length(), 0, 1e-3);
    }

    // The pirate's chest
    static Vector2 Chest() { return PositionOf(Find("pirate-chest")) + Vector2{-0.9f, 0.6f}; }
    // Judges by the lid's picture, as a player would, and not by a flag of the chest.
    static bool IsOpen() { return LookOf(Find("Lid")) == "chest-lid-open"; }

    // The treasure
    static Vector2 Carpet() { return PositionOf(Find("Carpet")) + Vector2{0.5f, -0.3f}; }
    static Vector2 Door() { return PositionOf(Find("Door")) - Vector2{0.95f, 0.3f}; }
    static VelmoraFirstTreasureChest& Treasure() {
        return *Find("treasure-chest").GetComponent<VelmoraFirstTreasureChest>();
    }
    static bool IsUp() { return Treasure().chest->GetLocalPosition().y > 1; }
    static bool IsCovered() { return LookOf(Find("Carpet")) == "carpet-0"; }
    // Uses the crown as evidence: it can be found in "Treasure" while the door is open. Once a
    // test has taken the crown out, this is false whatever the door does.
    static bool IsDoorOpen() { return IsThere("crown") && HolderOf("crown") == "Treasure"; }
    // Pairs the children of "Code" and "Buttons" by index and taps a button until both show the
    // same sprite, so a place that already matches gets no tap. It gives up quietly after four
    // taps per place; callers learn of a failure from IsDoorOpen.
    static void SolveCode() {
        const auto& code = Find("Code").GetTransform().GetChildren();
        const auto& buttons = Find("Buttons").GetTransform().GetChildren();
        for (std::size_t i = 0; i < code.size(); ++i)
            for (int tap = 0;
                 tap < 4 && LookOf(code[i]->GetGameObject()) != LookOf(buttons[i]->GetGameObject()); ++tap)
                Tap(buttons[i]->GetPosition(), 0.25f);
        Play(1);
    }

    // The swords
    static Vector2 Blade(const std::string& sword) {
        // The offset goes through the sword's own transform, so the point stays on the blade
        // whether the sword leans or stands upright.
        return Find(sword).GetTransform().TransformPoint({0, 0.5f, 0});
    }
    static bool AreFighting() { return Find("dueling-swords").GetComponent<Animator>()->IsEnabled(); }
};

}  // namespace

TEST_F(ShipInteriorScene, TheFishSwimsAboutAndGoesHome) {
    ExpectFishAtHome();
    CallFish();
    EXPECT_GT(PositionOf(Fish()).y, 3.4f);
    // A minute is ample for the swim to end by itself. Calling the fish once more afterwards shows
    // that the first swim left nothing behind that blocks the next.
    Play(60);
    ExpectFishAtHome();
    CallFish();
    EXPECT_GT(PositionOf(Fish()).y, 3.4f);
}

TEST_F(ShipInteriorScene, TheFishPassesAToyThatFloatsInItsBarrel) {
    Put("submarine", PositionOf(Find("fish-barrel")) + Vector2{0, 4});
    EXPECT_EQ(HolderOf("submarine"), "Top");
    EXPECT_LT(PositionOf(Find("submarine")).y, 2.95f) << "its keel is below the rim";
    CallFish();
    EXPECT_GT(PositionOf(Fish()).y, 3.4f);
}

TEST_F(ShipInteriorScene, AToyInTheBarrelMovesUpForWhoeverBathes) {
    const Vector2 barrel = PositionOf(Find("fish-barrel"));
    Put("submarine", barrel + Vector2{0, 4});
    GameObject& guest = ::Copy(*Assets::Load<GameObject>("people/mum.json"), &Find("Middle").GetTransform());
    guest.SetName("guest");
    guest.GetTransform().SetPosition(barrel + Vector2{3, 0.5f});
    Play(0.5f);
    Put("guest", barrel + Vector2{0, 3});
    ASSERT_EQ(HolderOf("guest"), "Bath");
    // The distance is taken without its sign, since the toy may make room on either side.
    EXPECT_GT(std::abs(PositionOf(Find("submarine")).x - PositionOf(guest).x), 0.7f);
}

TEST_F(ShipInteriorScene, AGobletThatIsLetGoInTheBarrelFills) {
    // The goblet can be found only while the chest is open, so the key has to go in first.
    Put("pirate-key", Chest());
    Put("goblet", PositionOf(Find("fish-barrel")) + Vector2{0, 3});
    EXPECT_EQ(HolderOf("goblet"), "Top");
    EXPECT_EQ(Find("goblet").GetComponent<LiquidItem>()->GetPercent(), 1);
}

TEST_F(ShipInteriorScene, WhatIsHeldBeforeTheLowestBoardStandsOnIt) {
    for (const float height : {3.9f, 3.8f, 3.7f}) {
        See(PositionOf(Find("conch")));
        Hand::Hold(Find("conch"), {-1.4f, height});
        LetGo();
        EXPECT_EQ(HolderOf("conch"), "Lower Right") << height;
    }
}

TEST_F(ShipInteriorScene, APokedFishIsADiamondUntilItBursts) {
    // The second round starts from a fish that has burst and come home, and so proves that the
    // whole cycle can be repeated.
    for (int time = 0; time < 2; ++time) {
        MakeDiamond();
        EXPECT_EQ(LookOf(Fish()), "diamond");
        EXPECT_EQ(HolderOf("barrel-fish"), "Middle");
        EXPECT_EQ(Fish().GetTransform().GetLocalScale().x, 1);
        Put("barrel-fish", PositionOf(Find("toy-box")) + Vector2{0, 2.3f});
        EXPECT_EQ(HolderOf("barrel-fish"), "Inside");
        Tap(MiddleOf("barrel-fish"));
        // The picture vanishes with the tap, but the fish is back in the water only after the wait
        // below.
        EXPECT_FALSE(Fish().GetComponentInChildren<SpriteRenderer>()->IsEnabled());
        Play(3);
        ExpectFishAtHome();
    }
}

TEST_F(ShipInteriorScene, EverySaveFindsTheFishAtHome) {
    CallFish();
    StartAnew();
    ExpectFishAtHome();
    MakeDiamond();
    StartAnew();
    ExpectFishAtHome();
    MakeDiamond();
    // Holding the diamond over "Way" takes the player to the ship's exterior. The finger is still
    // down on arrival, so it is lifted by hand before going back.
    Hold("barrel-fish", PositionOf(Find("Way")));  // it does not come along
    Play(4);
    EXPECT_EQ(WhereAmI(), "ShipExterior");
    // Looking for a missing object throws, and here that is the proof that the diamond stayed
    // behind.
    EXPECT_THROW(Fish(), std::invalid_argument);
    Input::Up(0);
    GoTo("ShipInterior");
    ExpectFishAtHome();
    MakeDiamond();
    EXPECT_EQ(LookOf(Fish()), "diamond");
}

TEST_F(ShipInteriorScene, TheKeyOpensThePiratesChest) {
    Tap(Chest());
    EXPECT_FALSE(IsOpen());
    Put("pirate-key", Chest());
    EXPECT_EQ(HolderOf("pirate-key"), "Lock");
    EXPECT_TRUE(IsOpen());
    EXPECT_TRUE(IsThere("goblet"));
    EXPECT_EQ(LookOf(Find("pirate-key")), "pirate-key-in-lid");
    Tap(Chest());
    EXPECT_FALSE(IsOpen());
    EXPECT_FALSE(IsThere("goblet"));
    EXPECT_EQ(LookOf(Find("pirate-key")), "pirate-key-in-lock");
    StartAnew();
    EXPECT_FALSE(IsOpen());
    // Tapping the key in the lock toggles the lid. Three taps end with it open, which the goblet
    // needs below.
    for (bool opens : {true, false, true}) {
        Tap(MiddleOf("pirate-key"));
        EXPECT_EQ(IsOpen(), opens);
    }
    // Chest() lies 0.9 to the left of the chest's origin and 0.6 above it, so adding 0.9 cancels
    // the sideways part: the goblet is let go straight above the origin, at heights of 1.6 and
    // 0.9.
    for (const float height : {1.f, 0.3f}) {  // over it, or before it
        Put("goblet", Aside);
        EXPECT_EQ(HolderOf("goblet"), "Middle");
        Put("goblet", Chest() + Vector2{0.9f, height});
        EXPECT_EQ(HolderOf("goblet"), "Inside");
    }
    // Taking the key out shuts the lid, and without the key a tap no longer opens it.
    Put("pirate-key", Aside);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(LookOf(Find("pirate-key")), "pirate-key");
    Tap(Chest());
    EXPECT_FALSE(IsOpen());
}

TEST_F(ShipInteriorScene, TheTreasureComesUpAndOpensToWhoSolvesItsCode) {
    EXPECT_FALSE(IsUp());
    Tap(Carpet());
    Play(1);
    EXPECT_TRUE(IsUp());
    EXPECT_FALSE(IsCovered());
    Tap(Door());
    EXPECT_FALSE(IsDoorOpen());
    // Each round ends with the chest up and its door locked, just as the first one began, so the
    // second shows that the code can be solved again.
    for (int time = 0; time < 2; ++time) {
        SolveCode();
        EXPECT_TRUE(IsDoorOpen());
        Tap(Door());
        EXPECT_FALSE(IsDoorOpen());
        Tap(Door());
        EXPECT_TRUE(IsDoorOpen());
        StartAnew();
        EXPECT_TRUE(IsUp());
        EXPECT_TRUE(IsDoorOpen());
        // Sending the chest down also locks it: when it comes up again, the door doesn't open to a
        // tap until the code is solved.
        Tap(Carpet());
        Play(1.5f);
        EXPECT_FALSE(IsUp());
        EXPECT_TRUE(IsCovered());
        EXPECT_FALSE(IsDoorOpen());
        Tap(Carpet());
        Play(1);
        EXPECT_TRUE(IsUp());
        EXPECT_FALSE(Treasure().GetGameObject().GetComponentInChildren<VelmoraFirstCodedCabinet>()->unlocked);
        Tap(Door());
        EXPECT_FALSE(IsDoorOpen());
    }
}

TEST_F(ShipInteriorScene, WhoTookTheTreasureFindsGoldBehindIt) {
    Tap(Carpet());
    Play(1);
    SolveCode();
    for (const char* treasure : {"crown", "pearls"}) {
        Put(treasure, Aside);
        EXPECT_EQ(HolderOf(treasure), "Middle");
    }
    Hold(PositionOf(Find("Gold")), Aside);
    LetGo();
    EXPECT_TRUE(IsThere("gold-coin(Clone)"));
}

TEST_F(ShipInteriorScene, ADamagedCodeBarCanBeSolved) {
    // The absurd count goes through a save and a load, which must bring back 3 and a code that can
    // still be solved.
    Find("Code Bar").GetComponent<VelmoraFirstCodedCabinet>()->nrOfChilds = 99'999'999;
    StartAnew();
    EXPECT_EQ(Find("Code Bar").GetComponent<VelmoraFirstCodedCabinet>()->nrOfChilds, 3);
    Tap(Carpet());
    Play(1);
    SolveCode();
    EXPECT_TRUE(IsDoorOpen());
}

TEST_F(ShipInteriorScene, TheCarpetCanBePulledAway) {
    See(Carpet());
    Hold(Carpet(), Carpet() - Vector2{2, 0});
    LetGo(3);
    EXPECT_FALSE(IsCovered());
    EXPECT_TRUE(IsUp());
}

TEST_F(ShipInteriorScene, ACarpetThatIsTappedAgainAndAgainCoversAllOrNothing) {
    for (int taps = 1; taps <= 6; ++taps) {
        SCOPED_TRACE(taps);
        // Taps come 0.25 s apart and may hit the carpet while it still moves. Which state wins is
        // left open; chest, carpet and isOpened just have to agree once it is at rest.
        for (int tap = 0; tap < taps; ++tap) Tap(Carpet(), 0.25f);
        Play(4);
        EXPECT_NE(IsUp(), IsCovered());
        EXPECT_EQ(IsUp(), Treasure().isOpened);
    }
}

TEST_F(ShipInteriorScene, TheSecondTapOnTheCarpetMayComeAtAnyMoment) {
    // From 12 to 39 frames at 60 a second, the gap between the taps grows from 0.2 s to 0.65 s.
    // Each pair must end covered, which is also where the next pair starts.
    for (int frames = 12; frames < 40; ++frames) {
        SCOPED_TRACE(frames);
        Tap(Carpet(), static_cast<float>(frames) / 60);
        Tap(Carpet(), 3);
        EXPECT_FALSE(IsUp());
        EXPECT_TRUE(IsCovered());
    }
}

TEST_F(ShipInteriorScene, TwoSwordsFightAndOneDoesNot) {
    EXPECT_FALSE(AreFighting());
    Tap(Blade("Left Sword"), 0.25f);
    EXPECT_TRUE(AreFighting());
    // Grabbed at the hilt, since the other sword covers part of this one. During the fight the
    // sword must stay in its socket; the same Put works once the fight is over.
    Put("Left Sword", Aside, Hilt);
    EXPECT_EQ(HolderOf("Left Sword"), "Left") << "nobody reaches into the fight";
    Play(1);
    EXPECT_FALSE(AreFighting());
    Put("Left Sword", Aside, Hilt);
    EXPECT_EQ(HolderOf("Left Sword"), "Middle");
    Tap(Blade("Right Sword"), 0.25f);
    EXPECT_FALSE(AreFighting());
    Put("Left Sword", PositionOf(Find("Left")) + Vector2{0, 0.9f});
    EXPECT_EQ(HolderOf("Left Sword"), "Left");
    Tap(Blade("Right Sword"), 0.25f);
    EXPECT_TRUE(AreFighting());
    // Reloading in mid-fight must end the fight and also bring the left holder back to its resting
    // angle.
    StartAnew();
    EXPECT_FALSE(AreFighting());
    EXPECT_NEAR(Find("Left").GetTransform().GetLocalAngle(), 0, 1e-3);
}

TEST_F(ShipInteriorScene, ASwordThatTurnsUprightStaysUnderTheFinger) {
    const Vector2 blade = Blade("Left Sword");
    // The sword is grabbed exactly at Blade(). That point is worked out again after the turn and
    // must still lie under the finger.
    Hold(blade, Aside);
    Play(0.5f);
    EXPECT_NEAR((Blade("Left Sword") - Aside).Length(), 0, 0.02f);
}

TEST_F(ShipInteriorScene, SwordsThatWereSavedInAFightCanBeTaken) {
    // Makes by hand the state that a save during a fight would hold, a sword whose collider is
    // off, so the test needs no exact timing.
    Find("Left Sword").GetComponent<Draggable>()->draggableCollider->SetEnabled(false);
    StartAnew();
    Put("Left Sword", Aside, Hilt);
    EXPECT_EQ(HolderOf("Left Sword"), "Middle");
}

// These steps may start from whatever an interrupted run left behind. So they look first and act
// only where needed: the key is pulled out if it is in the lock, and the carpet is tapped only if
// the chest is down, since a tap would otherwise lower it.
TEST_F(ShipInteriorScene, WhatWasInterruptedCanBeDoneAgain) {
    const auto diamond = [] {
        MakeDiamond();
        EXPECT_EQ(LookOf(Fish()), "diamond");
        Tap(MiddleOf("barrel-fish"));
        Play(3);
        ExpectFishAtHome();
    };
    const auto key = [] {
        if (HolderOf("pirate-key") == "Lock") Put("pirate-key", Aside);
        EXPECT_FALSE(IsOpen());
        Put("pirate-key", Chest());
        EXPECT_TRUE(IsOpen());
    };
    const auto treasure = [] {
        if (!IsUp()) Tap(Carpet());
        Play(1);
        EXPECT_TRUE(IsUp());
        SolveCode();
        if (!IsDoorOpen()) Tap(Door());
        EXPECT_TRUE(IsDoorOpen());
        Tap(Carpet());
        Play(2);
        EXPECT_FALSE(IsUp());
        EXPECT_TRUE(IsCovered());
    };
    const auto fight = [] {
        Tap(Blade("Left Sword"), 0.25f);
        EXPECT_TRUE(AreFighting());
        Play(2);
        EXPECT_FALSE(AreFighting());
        // A collider left off after the fight would make the sword impossible to pick up.
        EXPECT_TRUE(Find("Left Sword").GetComponent<Draggable>()->draggableCollider->IsEnabled());
    };
    InterruptAndRepeat({{"diamond", diamond}, {"key", key}, {"treasure", treasure}, {"fight", fight}});
}

TEST_F(ShipInteriorScene, AFishLeapsBehindThePortholeThatIsTouched) {
    const GameObject& porthole = Find("porthole");
    // Looked up below the porthole itself, so that it isn't mistaken for another fish in the room.
    const GameObject& fish = porthole.GetTransform().Find("Fish")->GetGameObject();
    Tap(PositionOf(porthole), 0.2f);
    EXPECT_TRUE(fish.IsActive());
    Play(2);
    EXPECT_FALSE(fish.IsActive());
}
