/*
 * Plays in the cabin and checks its bed, cupboard, owl clock and magnet board by where things hang
 * and how far parts have moved. Small helpers turn positions into answers, such as whether the
 * owl's door is open. Many tests call StartAnew, some of them halfway through a movement, and then
 * expect a finished state and not one in between. Things move by Put and Hold, which bring the
 * camera along.
 */
#include "content/first-world/VelmoraFirstCounter.h"
#include "engine/objects/Copy.h"
#include "tests/assets/BigRoom.h"

namespace {

class CabinScene : public BigRoom {
protected:
    CabinScene() : BigRoom("cabin") {}

    static bool IsShown(const std::string& part) {
        return Find(part).GetComponent<SpriteRenderer>()->IsEnabled();
    }
    // At 0 the door covers the mouse and leaves the shelves within reach; at -2.6 it is the other
    // way round. Each touch sends it to the other end.
    static float Door() { return Find("Sliding Door").GetTransform().GetLocalPosition().x; }
    static void SlideDoor(float wait = 1.5f) { Tap(PositionOf(Find("Sliding Door")), wait); }
    static bool IsOwlOpen() { return Find("Door").GetTransform().GetLocalPosition().y > 0.9f; }
    static void PressOwl() { Tap(PositionOf(Find("owl-clock"))); }
    static Vector2 OnBoard(const std::string& magnet) {
        return Find(magnet).GetTransform().GetLocalPosition();
    }
    static void Invite(const std::string& name) {
        Scene::SetActive(*Scene::Find("cabin"));
        Bring("people/" + name + ".json", {0, 2});
        Play(1);
    }
};

constexpr Vector2 Rug{5, 2.5f};

}  // namespace

TEST_F(CabinScene, TheBlanketCoversWhoeverLiesInTheBed) {
    // Puts the visible blankets into one word: a half one is "right" if mirrored, else "left", and
    // the full one is "both". If a half stayed visible with the full one, the result would be
    // "leftboth" or "rightboth" and the test would fail.
    const auto blankets = [] {
        const bool isMirrored = Find("Half Blanket").GetComponent<SpriteRenderer>()->flipX;
        return std::string(IsShown("Half Blanket") ? isMirrored ? "right" : "left" : "") +
               (IsShown("Full Blanket") ? "both" : "");
    };
    EXPECT_EQ(blankets(), "");
    Invite("girl");
    Invite("boy");
    Put("boy", PositionOf(Find("Right Pillow")) + Vector2{1.1f, 0});
    EXPECT_NE(HolderOf("boy"), "Right Pillow") << "beside it";
    Put("boy", PositionOf(Find("Right Pillow")));
    EXPECT_EQ(HolderOf("boy"), "Right Pillow");
    EXPECT_EQ(blankets(), "right");
    Put("girl", PositionOf(Find("Left Pillow")));
    EXPECT_EQ(blankets(), "both");
    StartAnew();
    EXPECT_EQ(blankets(), "both");
    Put("boy", Rug);
    EXPECT_EQ(blankets(), "left");
    Put("girl", Rug);
    EXPECT_EQ(blankets(), "");
    Invite("baby-sister");
    Put("baby-sister", PositionOf(Find("Left Pillow")));
    EXPECT_EQ(blankets(), "left");
}

TEST_F(CabinScene, WhoeverGoesToBedFindsTheToysThatLieThere) {
    // The toy is laid on the pillow before grandma comes to it, so the pillow has to go to her and
    // the toy has to give way.
    for (const char* side : {"Left Pillow", "Right Pillow"}) {
        const Vector2 pillow = PositionOf(Find(side));
        Put("roly-poly", pillow);
        Put("grandma", pillow);
        EXPECT_EQ(HolderOf("grandma"), side);
        EXPECT_EQ(HolderOf("roly-poly"), "Toys");
        EXPECT_GT(std::abs(PositionOf(Find("roly-poly")).x - pillow.x), 1.2f) << "beside her face";
        Put("grandma", Rug);
    }
    Put("whale", PositionOf(Find("Toys")));
    Invite("girl");
    Put("grandma", PositionOf(Find("Left Pillow")));
    Put("girl", PositionOf(Find("Right Pillow")));
    for (const char* toy : {"roly-poly", "whale"}) EXPECT_EQ(HolderOf(toy), "Toys");
    EXPECT_GT(std::abs(PositionOf(Find("roly-poly")).x - PositionOf(Find("whale")).x), 0.4f)
        << "both are seen";
}

TEST_F(CabinScene, TallThingsInBedLieBetweenTheFaces) {
    Invite("girl");
    Put("grandma", PositionOf(Find("Left Pillow")));
    Put("girl", PositionOf(Find("Right Pillow")));
    Socket& toys = *Find("Toys").GetComponent<Socket>();
    for (const char* toy : {"sword", "goblet", "gold-coin", "cupcake"}) {
        ASSERT_TRUE(
            toys.TryToReceive(&Bring("things/" + std::string(toy) + ".json", PositionOf(Find("Toys")))));
        Play(1);
        // The sword comes first and is checked again after each further thing, so none of the
        // smaller ones may push it more than 0.3 from the middle.
        EXPECT_LT(std::abs(Find("sword").GetTransform().GetLocalPosition().x), 0.3f) << toy;
    }
}

TEST_F(CabinScene, ThingsStandOnTheCupboard) {
    Put("whale", PositionOf(Find("sliding-cupboard")) + Vector2{1, 2.8f});
    EXPECT_EQ(HolderOf("whale"), "sliding-cupboard");
}

TEST_F(CabinScene, NobodyReachesThroughTheSlidingDoor) {
    const float shelf = PositionOf(Find("Shelves")).y;
    SlideDoor();
    EXPECT_NEAR(Door(), -2.6f, 1e-3);
    EXPECT_NEAR(PositionOf(Find("boat")).y, PositionOf(Find("Upper Left")).y, 1e-3);
    // The shelves drop by 100 when the door covers them, and the boat goes down with them, out of
    // the finger's reach.
    EXPECT_LT(PositionOf(Find("boat")).y, -90);
    StartAnew();
    EXPECT_LT(PositionOf(Find("boat")).y, -90);
    // Starts anew 0, 0.3 and 0.9 seconds after the touch. Each time the door must be found at the
    // end it was heading for, with the shelves at the height that belongs to it.
    for (const float moment : {0.f, 0.3f, 0.9f}) {  // on its way
        SlideDoor(moment);
        StartAnew();
        EXPECT_NEAR(Door(), 0, 1e-3);
        EXPECT_NEAR(PositionOf(Find("Shelves")).y, shelf, 1e-3);
        SlideDoor(moment);
        StartAnew();
        EXPECT_NEAR(Door(), -2.6f, 1e-3);
        EXPECT_NEAR(PositionOf(Find("Shelves")).y, shelf - 100, 1e-3);
    }
    // The loop leaves the door at -2.6, so this brings the shelves back and the boat can be taken
    // out.
    SlideDoor();
    Put("boat", Rug);
    EXPECT_NE(HolderOf("boat"), "Upper Left");
}

TEST_F(CabinScene, AMouseLivesBehindTheSlidingDoor) {
    const Vector2 mouse = PositionOf(Find("Mouse"));
    const auto hops = [&] {
        // Taps where the mouse rests and looks 0.1 seconds later, in the middle of a hop; the two
        // seconds after that let it come down again.
        Tap(mouse, 0.1f);
        const bool isUp = PositionOf(Find("Mouse")).y > mouse.y + 0.05f;
        Play(2);
        return isUp;
    };
    EXPECT_FALSE(hops());  // that opened the door
    EXPECT_TRUE(hops());
    StartAnew();
    EXPECT_TRUE(hops());
    EXPECT_EQ(PositionOf(Find("Mouse")).y, mouse.y);

    ::Copy(*Assets::Load<GameObject>("things/cheese.json"), &Find("Middle").GetTransform()).SetName("cheese");
    Put("cheese", Rug);
    // The door is at -2.6 by now, so the first slide shuts the mouse in and the cheese stays. The
    // second frees it, and the cheese is gone from the hand before it is let go.
    for (const bool isShut : {true, false}) {
        SlideDoor();
        Hold("cheese", mouse);
        Play(4);
        EXPECT_EQ(IsThere("cheese"), isShut);
        LetGo();
    }
}

TEST_F(CabinScene, ThingsStandBesideTheMouseUnlessItsDoorIsShut) {
    const Vector2 there = PositionOf(Find("Mouse")) + Vector2{0.8f, 0.4f};
    for (const bool isShut : {true, false}) {
        Put("whale", there);
        // With the door shut the whale must not get to "Right of It"; with it open it must. One
        // comparison covers both rounds.
        EXPECT_EQ(HolderOf("whale") == "Right of It", !isShut);
        SlideDoor();
    }
}

TEST_F(CabinScene, TheOwlCountsToThree) {
    std::string doors;
    const float shut = Find("Doorway").GetTransform().GetLocalPosition().y;
    for (int press = 1; press <= 7; ++press) {
        Press(PositionOf(Find("owl-clock")));
        Play(0.1f);
        // Measured while the finger is still down, so each press has to show something, not only
        // the one that opens the door.
        EXPECT_GT(Find("Doorway").GetTransform().GetLocalPosition().y, shut + 0.1f) << "Nobody peeks out";
        LetGo(1);
        doors += IsOwlOpen() ? 'o' : '-';
    }
    // One sign for each press. The third opens the door, the fourth only shuts it, and the fifth,
    // sixth and seventh count to three again.
    EXPECT_EQ(doors, "--o---o");
    StartAnew();
    EXPECT_TRUE(IsOwlOpen());
    PressOwl();
    Play(0.5f);
    EXPECT_FALSE(IsOwlOpen());
}

TEST_F(CabinScene, AnOwlThatLostItsCountOpensAllTheSame) {
    // Whatever the count was, three presses at most must open the door; the loop below stops as
    // soon as one has, since another would shut it.
    for (const int damaged : {-7, 3, 99}) {
        Find("owl-clock").GetComponent<VelmoraFirstCounter>()->index = damaged;
        Find("Eyes").GetComponent<SpriteRenderer>()->SetEnabled(false);  // saved as it blinked
        StartAnew();
        EXPECT_FALSE(IsOwlOpen());
        EXPECT_TRUE(IsShown("Eyes"));
        for (int press = 0; press < 3 && !IsOwlOpen(); ++press) {
            PressOwl();
            Play(0.5f);
        }
        EXPECT_TRUE(IsOwlOpen());
    }
}

TEST_F(CabinScene, TheOwlBlinksAndWaves) {
    const auto wing = [](const std::string& name) { return Find(name).GetTransform().GetLocalAngle(); };
    // Two presses bring the count to the one that opens, so the press held below is the third.
    for (int press = 0; press < 2; ++press) PressOwl();
    Input::Down(0, OnScreen(PositionOf(Find("owl-clock"))));
    Play(0.45f);
    EXPECT_FALSE(IsShown("Eyes"));
    EXPECT_GT(wing("Left Wing"), 80);
    StartAnew();  // in the middle of it
    EXPECT_TRUE(IsShown("Eyes"));
    EXPECT_NEAR(wing("Left Wing"), 0, 1e-3);
    EXPECT_NEAR(wing("Right Wing"), 0, 1e-3);
}

TEST_F(CabinScene, NobodyTakesAThingWhereItWouldBeHidden) {
    const auto hand = [](const char* side) {
        return Find("grandma").GetTransform().Find(side)->GetPosition();
    };
    Invite("boy");
    Put("boy", Rug + Vector2{3, 0});
    Put("grandma", Rug);
    const Vector2 right = hand("Body/Figure/Arm Right/Hand Right Socket"),
                  left = hand("Body/Figure/Arm Left/Hand Left Socket");
    Put("book", right + Vector2{0, 0.2f});
    EXPECT_EQ(HolderOf("book"), "Hand Right Socket");
    // A point beside the left hand from which the crab does reach it. The same point is used again
    // below, so only the boy's head can make the difference.
    const Vector2 belly = left + Vector2{-0.45f, 0.2f};
    Put("crab", belly);
    EXPECT_EQ(HolderOf("crab"), "Hand Left Socket");
    Put("crab", Rug - Vector2{3, 0});
    const Vector2 face = Find("boy").GetComponent<CharacterController>()->head->GetTransform().GetPosition();
    // Put brings the boy's middle to the target, so the distance from face to middle is added to
    // bring his face there instead. If the face is 1 above the middle, the middle is sent 1 lower.
    Put("boy", left + Vector2{0.2f, 0} + MiddleOf("boy") - face);
    Put("crab", belly);
    EXPECT_NE(HolderOf("crab"), "Hand Left Socket") << "behind the boy's head";
}

TEST_F(CabinScene, MagnetsStayOnTheirBoard) {
    const Vector2 board = PositionOf(Find("magnet-board"));
    // The first number is where the finger goes, the second where the magnet must stay: -3 and 3
    // are held back to -1.05 and 1.05, while -0.4 is left as it is. A std::map goes by its keys,
    // so -3 is tried first.
    for (const auto& [to, expected] : std::map<float, float>{{-0.4f, -0.4f}, {-3, -1.05f}, {3, 1.05f}}) {
        Hold(PositionOf(Find("Sun")), board + Vector2{to, 0.2f});
        LetGo();
        EXPECT_NEAR(OnBoard("Sun").x, expected, 1e-2);
        EXPECT_NEAR(OnBoard("Sun").y, 0.2f, 1e-2);
    }
    Hold(PositionOf(Find("Sun")), board);
    const Vector2 before = OnBoard("Sun");
    StartAnew();  // with it under the finger
    EXPECT_NEAR((OnBoard("Sun") - before).Length(), 0, 1e-3);
}

TEST_F(CabinScene, TheMagnetThatWasMovedLastIsInFront) {
    const Vector2 house = PositionOf(Find("House")), meadow = PositionOf(Find("Cat"));
    Hold(PositionOf(Find("Sun")), house);
    LetGo();
    // House and Sun now lie on the same spot, and the finger takes whichever is in front. That has
    // to be the Sun, while the House stays where it was.
    Hold(house, meadow);
    LetGo();
    EXPECT_NEAR((PositionOf(Find("House")) - house).Length(), 0, 1e-2);
    EXPECT_NEAR((PositionOf(Find("Sun")) - meadow).Length(), 0, 1e-2);
}

TEST_F(CabinScene, WhatWasInterruptedCanBeDoneAgain) {
    const auto slide = [] {
        // Compares with where the door was, so this works from either end, wherever an
        // interruption has left it.
        const float before = Door();
        SlideDoor();
        EXPECT_NEAR(std::abs(Door() - before), 2.6f, 1e-3);
        SlideDoor();
        EXPECT_NEAR(Door(), before, 1e-3);
    };
    const auto count = [] {
        // An owl that is already open is shut first, or the loop would end without a single press.
        if (IsOwlOpen()) PressOwl();
        for (int press = 0; press < 3 && !IsOwlOpen(); ++press) {
            PressOwl();
            Play(0.5f);
        }
        EXPECT_TRUE(IsOwlOpen());
    };
    InterruptAndRepeat({{"slide", slide}, {"count", count}});
}
