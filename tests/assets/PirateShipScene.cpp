/*
 * Plays the pirate ship as a child does, with taps, drags and waiting, and checks the flying ship,
 * the crocodile's tub, the plank and the boat to the island. Small helpers turn the names of
 * objects into places to touch; the tests then ask who holds whom, which picture is shown and
 * which room is open. Many waits are fitted to how long something takes in the room, so a change
 * of its timing has to be followed here. Several tests leave or restart in the middle of an action
 * to see that nobody is lost.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/ShelfRow.h"
#include "framework/core/Socket.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "tests/assets/BigRoom.h"

namespace {

class PirateShipScene : public BigRoom {
protected:
    PirateShipScene() : BigRoom("W2_PirateShip") {}

    // As children do it, and what is seen then.
    static void TurnWheel() {
        // A quarter turn from the right of the wheel to its top, reckoned from the middle so that
        // it works wherever the wheel stands.
        const Vector2 middle = PositionOf(Find("Wheel"));
        Carry(middle + Vector2{0.8f, 0}, middle + Vector2{0, 0.8f}, 0.5f);
    }
    static void TurnWinch() { Tap(PositionOf(Find("Winch"))); }
    // While the ship flies it is the background that moves: the higher the ship, the further the
    // sea lies below 0.
    static Vector2 Sea() { return PositionOf(Find("Background")); }
    // The drop is 0.6 above the seat's own position; aside shifts it sideways to choose a place
    // among several.
    static void PutInto(const std::string& who, const std::string& seat, float aside = 0) {
        Put(who, PositionOf(Find(seat)) + Vector2{aside, 0.6f});
    }
    // The crocodile can be drawn in the tub or at the plank. If several pictures fit, the last one
    // counts, and without any the text is empty.
    static std::string LookOfCrocodile() {
        std::string look;
        for (const char* part : {"Crocodile", "Crocodile Plank"})
            for (const auto* picture : Find(part).GetComponentsInChildren<SpriteRenderer>())
                if (picture->sprite && picture->sprite->GetName().starts_with("crocodile"))
                    look = picture->sprite->GetName();
        return look;
    }
    // False for whoever has no PlacementCollider above them, such as someone who isn't laid down
    // anywhere.
    static bool IsOnTheFloor(const std::string& who) {
        const auto* floor = Find(who).GetComponentInParent<PlacementCollider>();
        return floor && floor->GetGameObject().GetParent()->GetName() == "floor";
    }
    // Hides the method of the same name in the base class, so a test that needs the person it
    // returns has to call that one by its full name.
    static void Bring(const std::string& who, Vector2 to) {
        RealHouse::Bring("people/" + who + ".json", to);
        Play(0.5f);
    }
};

}  // namespace

TEST_F(PirateShipScene, TheWheelMakesTheShipFlyToBothSides) {
    for (const char* visit : {"first", "second"}) {
        SCOPED_TRACE(visit);
        TurnWheel();
        EXPECT_FALSE(IsThere("Gangway"));
        EXPECT_LT(Sea().y, 0);
        // The whole flight is given 11 seconds until the gangway is back, and 2 more until the sea
        // rests exactly at the other side.
        Play(11);
        EXPECT_TRUE(IsThere("Gangway"));
        Play(2);
        EXPECT_EQ(Sea(), Vector2(-12, 0));

        TurnWheel();
        // This flight is cut short: after 4 seconds the ship is more than 6 up, and another turn
        // of the wheel brings it down between the two ends, within 2 seconds.
        Play(4);
        EXPECT_LT(Sea().y, -6);
        TurnWheel();
        Play(2);
        EXPECT_FLOAT_EQ(Sea().y, 0) << "it comes down where it is";
        EXPECT_GT(Sea().x, -12);
        EXPECT_LT(Sea().x, 12);
        EXPECT_TRUE(IsThere("Gangway")) << "nobody is stuck on board";
        ComeBack();
    }
}

TEST_F(PirateShipScene, TheWheelTurnsAsTheFingerDoes) {
    const Transform& wheel = Find("Wheel").GetTransform();
    // From the right to the top is a turn of +90 degrees, from the left to the top one of -90.
    for (const float side : {1.f, -1.f}) {
        const Vector2 middle = wheel.GetPosition();
        const float before = wheel.GetAngle();
        Hold(middle + Vector2{0.8f * side, 0}, middle + Vector2{0, 0.8f});
        // The finger stays down while the angle is read, so the flight that follows can't disturb
        // it. LetGo then waits long enough for that flight to end before the other side is tried.
        Play(1);
        EXPECT_NEAR(DeltaAngle(before, wheel.GetAngle()), 90 * side, 3);
        LetGo(14);
    }
}

TEST_F(PirateShipScene, TheCrocodileSnapsFourTimesAndThenLooksOn) {
    for (const char* visit : {"first", "second"}) {
        SCOPED_TRACE(visit);
        // Taps 1 to 4 snap and the fifth looks, then 6 to 9 snap and the tenth looks, which shows
        // that the count starts over.
        for (int tap = 1; tap <= 10; ++tap) {
            Tap(PositionOf(Find("Crocodile")));
            EXPECT_EQ(IsThere("Looking"), tap % 5 == 0) << "at tap " << tap;
            EXPECT_EQ(IsThere("Snapping"), tap % 5 != 0);
            Play(0.5f);
            EXPECT_EQ(LookOfCrocodile(), "crocodile-0");
        }
        ComeBack();
    }
}

TEST_F(PirateShipScene, NothingHangsBeforeTheTub) {
    // A point in front of the tub's wall, one unit right of and above its position. What is
    // dropped there must land in the tub, thing or person, and not on the plank.
    const Vector2 staves = PositionOf(Find("Crocodile Tub")) + Vector2{1, 1};
    Put("compass", staves);
    EXPECT_EQ(HolderOf("compass"), "Water");
    Put("compass", PositionOf(Find("Plank")) + Vector2{0, 1});
    EXPECT_EQ(HolderOf("compass"), "Plank");
    Put("captain", staves);
    EXPECT_EQ(HolderOf("captain"), "Bath") << "only the plank is for jumpers";
}

TEST_F(PirateShipScene, AllWhoBatheInTheTubAreSeen) {
    const Vector2 place = PositionOf(Find("Crocodile Tub")) + Vector2{1, 1};
    // The last number is the least distance between the two: people need more room than toys.
    for (const auto& [one, other, apart] :
         {std::tuple{"captain", "pirate-girl", 1.9f}, {"ball", "compass", 1.f}}) {
        Put(one, place);
        // Dropped on the very same spot, so any distance between them comes from the tub and not
        // from the finger.
        Put(other, place);
        EXPECT_EQ(HolderOf(one), HolderOf(other));
        EXPECT_GT(std::abs(PositionOf(Find(one)).x - PositionOf(Find(other)).x), apart);
    }
}

TEST_F(PirateShipScene, WhoBathesOnTheLeftDoesNotHideTheCrocodilesEye) {
    const Vector2 eye = PositionOf(Find("Crocodile")) + Vector2{-0.65f, 0};
    Put("captain", eye);
    ASSERT_EQ(HolderOf("captain"), "Bath");
    // The left edge of his body, and not just his middle, has to be to the right of the eye.
    EXPECT_GT(Find("captain").GetComponent<Draggable>()->GetBodyBounds().x, eye.x);
}

TEST_F(PirateShipScene, TheCaptainLooksThroughTheSpyglass) {
    Put("spyglass", PositionOf(Find("captain").GetComponent<CharacterController>()->head->GetGameObject()));
    EXPECT_EQ(HolderOf("spyglass"), "Face Socket");
}

TEST_F(PirateShipScene, ASmallPirateHoldsTheSwordBesideHerHead) {
    const auto& girl = *Find("pirate-girl").GetComponent<CharacterController>();
    for (const Socket* hand : {girl.socketData.handLeft.Get(), girl.socketData.handRight.Get()}) {
        Put("sword", PositionOf(hand->GetGameObject()));
        ASSERT_EQ(HolderOf("sword"), hand->GetName());
        // The tip is given in the sword's own space, 1.2 above its origin, and so follows however
        // the hand turns the sword.
        const Vector2 tip = Find("sword").GetTransform().TransformPoint({0, 1.2f, 0});
        EXPECT_FALSE(girl.head->GetBounds().Contains(tip)) << hand->GetName();
    }
}

TEST_F(PirateShipScene, WhoeverSitsOnThePlankJumpsIntoTheMenu) {
    PutInto("captain", "Seat");
    ASSERT_EQ(HolderOf("captain"), "Seat");
    Play(4.5f);
    EXPECT_EQ(LookOfCrocodile(), "crocodile-near-2");
    // Makes 4.5 + 4.3 = 8.8 seconds on the plank, the wait after which other tests here expect a
    // jumper in the air, too.
    Play(4.3f);
    EXPECT_EQ(HolderOf("captain"), "Air");
    Play(2);
    EXPECT_FALSE(IsThere("captain"));
    EXPECT_EQ(HolderOf("captain"), "") << "nothing holds on to him";
    EXPECT_TRUE(ManagerRunner::Find<MenuManager>()->menuCharacter->IsOpen()) << "the child sees where he is";
    Play(6);
    EXPECT_EQ(LookOfCrocodile(), "crocodile-0");

    PutInto("pirate-girl", "Seat");
    Play(2);
    // The restart comes while she still waits on the plank. She must keep her seat and jump later,
    // and the captain must not come back.
    StartAnew();
    EXPECT_EQ(HolderOf("pirate-girl"), "Seat");
    EXPECT_FALSE(IsThere("captain"));
    See(PositionOf(Find("Seat")));
    Play(8.3f);
    ASSERT_EQ(HolderOf("pirate-girl"), "Air");
    // Now the room is left in the middle of her jump. She must be gone on return, and the menu
    // opens once the child looks at the seat.
    ComeBack();
    EXPECT_FALSE(IsThere("pirate-girl")) << "nobody is left in the air";
    See(PositionOf(Find("Seat")));
    Play(1);
    EXPECT_TRUE(ManagerRunner::Find<MenuManager>()->menuCharacter->IsOpen())
        << "where the child looks for her";
}

TEST_F(PirateShipScene, WhoeverFellOffThePlankAndWasCalledElsewhereIsNotLookedFor) {
    PutInto("captain", "Seat");
    Play(8.8f);
    ASSERT_EQ(HolderOf("captain"), "Air");
    GoTo("W2_Garden");
    MenuCharacter& people = *ManagerRunner::Find<MenuManager>()->menuCharacter;
    for (CharacterController* person : people.GetLoadedCharacters())
        if (person && person->GetName() == "captain")
            person->ComeOut(*rooms->GetCurrentRoom()->GetSaveScene(), {0, 1});
    GoTo("W2_PirateShip");
    See(PositionOf(Find("Seat")));
    Play(1);
    // He was fetched into the garden in the meantime, so there is no reason to show the child
    // where he is.
    EXPECT_FALSE(people.IsOpen());
}

TEST_F(PirateShipScene, WhoeverSitsOnThePlankWaitsForAChildThatPlaysElsewhere) {
    const auto isMenuOpen = [] { return ManagerRunner::Find<MenuManager>()->menuCharacter->IsOpen(); };
    PutInto("captain", "Seat");
    // The seat is out of the child's sight. The 12 seconds are longer than the 8.8 after which a
    // watched one is in the air, so it is the view that holds him back.
    See(PositionOf(Find("Wheel")));
    Play(12);
    EXPECT_EQ(HolderOf("captain"), "Seat");
    See(PositionOf(Find("Seat")));
    Play(1);
    ASSERT_EQ(HolderOf("captain"), "Air");
    // A finger is kept on the drum while he falls. He disappears all the same, and the menu waits
    // for the release.
    Press(MiddleOf("drum"));
    Play(4);
    EXPECT_FALSE(IsThere("captain"));
    EXPECT_FALSE(isMenuOpen()) << "no panel opens under a busy finger";
    LetGo();
    EXPECT_TRUE(isMenuOpen());
}

TEST_F(PirateShipScene, AFingerCatchesWhoeverJumps) {
    PutInto("pirate-girl", "Seat");
    Play(8.8f);
    ASSERT_EQ(HolderOf("pirate-girl"), "Air");
    // Takes her out of the air and drops her above the deck, where she must land like anybody
    // else.
    Put("pirate-girl", {9, 3});
    Play(3);
    EXPECT_TRUE(IsThere("pirate-girl"));
    EXPECT_TRUE(IsOnTheFloor("pirate-girl"));
}

TEST_F(PirateShipScene, TheBoatTakesItsPassengersToTheIslandAndBack) {
    const Vector2 place = PositionOf(Find("Boat"));
    PutInto("captain", "Boat");
    PutInto("pirate-girl", "Boat");
    // Looks both up at each call, because it is used in one room and then in another.
    const auto distance = [] { return PositionOf(Find("captain")).x - PositionOf(Find("pirate-girl")).x; };
    const float between = distance();
    EXPECT_GT(std::abs(between), 1.8f);
    TurnWinch();
    EXPECT_LT(PositionOf(Find("Boat")).y, place.y);
    // Further turns must do no harm. The loop stops once the island is there, as the winch belongs
    // to the ship's room.
    for (int impatient = 0; impatient < 3 && WhereAmI() == "W2_PirateShip"; ++impatient) TurnWinch();
    Play(2);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    // A break right after the landing must not throw the passengers out of their seats.
    Engine::Pause();
    Engine::Resume();
    Play(0.5f);
    for (const char* who : {"captain", "pirate-girl"})
        EXPECT_EQ(HolderOf(who), "SittingSocket_FindThis") << who;
    EXPECT_NEAR(distance(), between, 0.1f);
    Press(PositionOf(Find("Hull")));
    Play(0.2f);
    EXPECT_NE(Find("Landed Boat").GetTransform().GetLocalRotation().EulerAngles().z, 0) << "it rocks";
    // Letting go of the hull ends a tap, and that sends the boat home.
    LetGo(3);

    ASSERT_EQ(WhereAmI(), "W2_PirateShip") << "and sails back";
    EXPECT_EQ(PositionOf(Find("Boat")), place);
    for (const char* who : {"captain", "pirate-girl"}) EXPECT_EQ(HolderOf(who), "Boat") << who;
    EXPECT_NEAR(distance(), between, 0.1f);
    // Empties the boat, as it still holds the two from the first trip.
    Find("Boat").GetComponent<Socket>()->TryToRemoveAll(true, false);
    TurnWinch();  // goes on its way without anybody, too
    Play(5);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    EXPECT_TRUE(IsThere("Landed Boat"));
}

TEST_F(PirateShipScene, WhoWasOnTheIslandIsCalledWithWhatTheyFoundThere) {
    PutInto("captain", "Boat");
    TurnWinch();
    Play(5);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    const auto hand = [] { return Find("captain").GetComponent<CharacterController>()->socketData.handLeft; };
    ASSERT_TRUE(hand()->TryToReceive(&Find("scallop")));
    // Leaves before the boat is back, so he is called away in the middle of the trip.
    GoTo("playroom");  // while the boat brings him back to the ship
    // Exactly one finds a scallop that was doubled as well as one that was lost.
    EXPECT_EQ(hand()->GetGameObject().GetComponentsInChildren<Draggable>(true).size(), 1u);
}

TEST_F(PirateShipScene, WhoStandsBeforeTheBoatStaysOnBoard) {
    PutInto("captain", "Boat");
    // She is put where the boat's navigator is and gets a name of her own, so that both rooms can
    // be asked for her.
    RealHouse::Bring("people/grandma.json", PositionOf(Find("BoatNavigator_FindThis"))).SetName("on deck");
    Play(1);
    TurnWinch();
    Play(5);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    EXPECT_TRUE(IsThere("captain"));
    EXPECT_FALSE(IsThere("on deck"));
}

TEST_F(PirateShipScene, TheBoatTakesToysAlong) {
    for (const char* who : {"ball", "drum", "sword", "captain", "pirate-girl"}) PutInto(who, "Boat");
    TurnWinch();
    Play(5);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    // It isn't enough that all are held: the middle of each must also lie within the camera's
    // view.
    for (const char* who : {"ball", "drum", "captain", "sword", "pirate-girl"}) {
        EXPECT_EQ(HolderOf(who), "SittingSocket_FindThis") << who;
        EXPECT_TRUE(Camera::GetMain()->GetView().Contains(MiddleOf(who))) << who;
    }
}

TEST_F(PirateShipScene, TheBoatTakesAsManyPeopleAsCanBeSeen) {
    const std::vector<std::string> crew{"captain", "dad", "girl", "mum", "boy"};
    for (const std::string& who : crew) {
        // The captain belongs to the ship; the others are first brought on deck.
        if (who != "captain") Bring(who, {8, 0.6f});
        PutInto(who, "Boat");
        EXPECT_EQ(HolderOf(who), "Boat");
    }
    Bring("singer", {8, 0.6f});
    PutInto("singer", "Boat");
    // Five people fill the boat and a sixth is turned away, yet the ball at the end still finds a
    // place.
    EXPECT_NE(HolderOf("singer"), "Boat");

    const auto faceOf = [](const std::string& who) {
        const float middle = PositionOf(Find(who)).x;
        // A face is taken to be 1.4 wide, 0.7 to each side of the middle.
        return Stretch{middle - 0.7f, middle + 0.7f};
    };
    const auto orderOf = [](const std::string& who) {
        return Find(who).GetComponent<SortingGroup>()->sortingOrder;
    };
    for (const std::string& who : crew) {
        std::vector<Stretch> before;
        for (const std::string& other : crew)
            if (orderOf(other) > orderOf(who)) before.push_back(faceOf(other));
        // Those with a higher sorting order are drawn in front. One of them sitting 1 unit away
        // would cover 0.4 of the 1.4 and leave 0.71, which is too little.
        EXPECT_GT(GetSeen(faceOf(who), before), 0.75f) << who;
    }
    PutInto("ball", "Boat");
    EXPECT_EQ(HolderOf("ball"), "Boat");
}

TEST_F(PirateShipScene, EverybodyKeepsTheirSeatInTheBoat) {
    const auto order = [] {
        std::vector<std::string> crew{"boy", "girl", "pirate-girl", "captain"};
        // Names from left to right, so that two calls can be compared whatever the exact places
        // are.
        std::ranges::sort(crew, {}, [](const std::string& who) { return PositionOf(Find(who)).x; });
        return crew;
    };
    for (const char* who : {"boy", "girl"}) Bring(who, {8, 0.6f});
    // They get in out of order, the rightmost first, so that their seats must come from where they
    // are dropped and not from who came first.
    for (const auto& [who, aside] :
         {std::pair{"captain", 1.4f}, {"boy", -1.4f}, {"girl", -0.5f}, {"pirate-girl", 0.5f}}) {
        PutInto(who, "Boat", aside);
        EXPECT_EQ(HolderOf(who), "Boat");
    }
    const auto before = order();
    TurnWinch();
    Play(5);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    EXPECT_EQ(order(), before);
    Press(PositionOf(Find("Hull")));
    LetGo(4);
    // Checked once more after the way back, because they change from one boat to the other twice.
    EXPECT_EQ(order(), before);
}

TEST_F(PirateShipScene, ABabySitsBeforeTheGrownUpsInTheBoat) {
    const auto orderOf = [](const char* who) { return Find(who).GetComponent<SortingGroup>()->sortingOrder; };
    for (const auto& [who, aside] : {std::pair{"dad", -1.4f}, {"mum", 0.f}, {"baby", -0.5f}}) {
        Bring(who, {8, 0.6f});
        PutInto(who, "Boat", aside);
    }
    PutInto("captain", "Boat", 1.4f);
    // The baby sits between dad and mum, and a higher order means that it is drawn in front of
    // them.
    for (const char* other : {"dad", "mum", "captain"}) EXPECT_GT(orderOf("baby"), orderOf(other)) << other;
}

TEST_F(PirateShipScene, WhoeverIsOnTheBeachStandsBesideTheNextBoat) {
    GoTo("W2_SkullIsland");
    const Vector2 landing = PositionOf(Find("Landed Boat"));
    const std::vector<std::string> crew{"dad", "mum", "girl", "boy"};
    // All are set down right where the boat will land.
    for (const std::string& who : crew) Bring(who, landing);
    Put("starfish", landing - Vector2{0, 0.3f});
    Put("scallop", landing - Vector2{2.8f, 0.3f});
    // The boat has to come from the ship, so the beach is left with everybody on it.
    GoTo("W2_PirateShip");
    PutInto("pirate-girl", "Boat");
    TurnWinch();
    Play(5);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    EXPECT_EQ(HolderOf("pirate-girl"), "SittingSocket_FindThis");
    for (const std::string& who : crew) {
        EXPECT_TRUE(IsOnTheFloor(who)) << who;
        EXPECT_GT(std::abs(PositionOf(Find(who)).x - landing.x), 3) << who;
    }
    EXPECT_GT(std::abs(PositionOf(Find("starfish")).x - landing.x), 2.6f);
    // It lay 2.8 to the left and is pushed on to about 3, instead of being moved across to the
    // other side.
    EXPECT_NEAR(PositionOf(Find("scallop")).x, landing.x - 3, 0.3f) << "on the side where it was laid";
}

TEST_F(PirateShipScene, ATapOnItsHullSendsTheBoatOff) {  // and opens no face of those whose tails it hides
    const Vector2 hull = PositionOf(Find("Boat")) - Vector2{0, 0.4f};
    PutInto("captain", "Boat");
    // The hull's height with the captain's x: the finger hits the boat just where he sits behind
    // it.
    Tap(hull + Vector2{PositionOf(Find("captain")).x - hull.x, 0});
    EXPECT_LT(PositionOf(Find("Boat")).y, hull.y);
}

TEST_F(PirateShipScene, TheWinchTurnsUnderAFingerThatPullsItsHandleDown) {
    const float height = PositionOf(Find("Boat")).y;
    const Vector2 winch = PositionOf(Find("Winch"));
    See(winch);
    // Beside the middle of the winch and downwards by 1.3, which turns it as a tap does.
    Carry(winch + Vector2{0.5f, 0.5f}, winch + Vector2{0.5f, -0.8f}, 0.6f);
    EXPECT_LT(PositionOf(Find("Boat")).y, height);
}

TEST_F(PirateShipScene, WhoseTripWasCutShortGoesWithTheNextBoat) {
    PutInto("captain", "Boat");
    TurnWinch();
    Play(2.05f);  // it is down, and the island still to come
    // The trip ends here without an arrival. He must still be in the boat after the restart, or
    // the next trip would be empty.
    StartAnew();
    TurnWinch();
    Play(5);
    ASSERT_EQ(WhereAmI(), "W2_SkullIsland");
    EXPECT_EQ(HolderOf("captain"), "SittingSocket_FindThis");
}

TEST_F(PirateShipScene, AllGoesOnAfterABreak) {
    // Each step must be able to start again wherever a break left it, and so each ends with the
    // room put in order.
    InterruptAndRepeat({{"the wheel",
                         [] {
                             TurnWheel();
                             Play(3);
                             // If the ship has landed meanwhile, another turn would start a new
                             // flight instead of ending this one.
                             if (Sea().y < 0) TurnWheel();  // a pause does not end the flight
                             Play(2);
                             EXPECT_FLOAT_EQ(Sea().y, 0);
                         }},
                        {"the plank",
                         [] {
                             PutInto("pirate-girl", "Seat");
                             Play(4);
                             EXPECT_EQ(LookOfCrocodile(), "crocodile-near-2");
                             // Taken off after 4 seconds, well before she would jump, so that the
                             // plank is free for the repetition.
                             Put("pirate-girl", {9, 3});
                             Play(6);
                             EXPECT_EQ(LookOfCrocodile(), "crocodile-0");
                         }},
                        {"the boat", [this] {
                             // A break may have left the child on the island, where there is no
                             // winch to turn.
                             if (WhereAmI() != "W2_PirateShip") GoTo("W2_PirateShip");
                             Play(2);  // the winch may have been turned just now
                             TurnWinch();
                             Play(5);
                             EXPECT_EQ(WhereAmI(), "W2_SkullIsland");
                             GoTo("W2_PirateShip");
                         }}});
}
