/*
 * Handles the playroom's blocks, bag, pegs, book, vase and car with simulated fingers, and checks
 * what holds a thing and which of its pictures is shown. State is read from the tree of objects: a
 * holder, a block underneath or a visible part is found by name at the moment of asking, so the
 * helpers can be used again after StartAnew or a change of rooms. Steps within a test build on one
 * another. Near the end, several of these games are handed to InterruptAndRepeat, and for that
 * each of them copes with whatever an earlier run left behind.
 */
#include "engine/objects/Copy.h"
#include "engine/particles/ParticleSystem.h"
#include "framework/core/Clickable.h"
#include "framework/core/InputManager.h"
#include "framework/items/Bag.h"
#include "framework/items/RemoteControlledToy.h"
#include "framework/rooms/RoomNavigator.h"
#include "tests/assets/BigRoom.h"

namespace {

// High enough for the vase to break when it is let go here, so lowering this point would spoil
// that test. Tests shift it sideways when a second toy shouldn't land on the first.
constexpr Vector2 AwayFromAll{2, 4};

// What is piled up, sorted, packed, hung up, broken and driven.
class PlayroomThings : public BigRoom {
protected:
    PlayroomThings() : BigRoom("playroom") {}

    // These three are points for the finger, measured from an object as it stands now, so they
    // have to be asked for again once it has moved.
    static Vector2 HoleOf(const std::string& shape) { return PositionOf(Find(shape)) + Vector2{0.1f, 1.8f}; }
    static Vector2 Peg(const std::string& which) { return PositionOf(Find(which)) - Vector2{0, 0.7f}; }
    // A tap here opens a closed bag and closes an open one, so a test has to know which it is
    // before it taps.
    static Vector2 Pocket() { return MiddleOf("bag") - Vector2{0, 0.5f}; }
    // A block that lies on another hangs below a "Stack" two levels under that other one, hence
    // the two steps up from there. Without such a parent the result is empty, also for a block in
    // a hole or on the floor.
    static std::string Below(const std::string& block) {  // on which it lies
        const Transform* stack = Find(block).GetTransform().GetParent();
        return stack && stack->GetName() == "Stack" ? stack->GetParent()->GetParent()->GetName() : "";
    }
    // False also when the toy itself or something above it is hidden, so a false answer alone
    // doesn't tell whether the toy is there. The part must exist, as the path is followed without
    // a check.
    static bool IsShown(const std::string& toy, const std::string& part) {
        return Find(toy).GetTransform().Find(part)->GetGameObject().IsActiveInHierarchy();
    }
    static void Drive(const std::string& way, float seconds) {
        Press(PositionOf(Find("Remote")) + ButtonOf(way));
        Play(seconds);
        LetGo(0.1f);
    }
    // Relative to the remote, so callers add the remote's position. That holds as long as the
    // remote is neither turned nor scaled.
    static Vector2 ButtonOf(const std::string& way) {
        return Find("Remote").GetTransform().Find(way)->GetLocalPosition();
    }
};

}  // namespace

TEST_F(PlayroomThings, ABallThatFallsBehindATowerRollsBeforeIt) {
    Put("block-star", {3, 0.7f});
    const GameObject& tower = Find("block-star");
    Put("block-heart", PositionOf(tower) + Vector2{0, 1.4f});
    Put("block-moon", PositionOf(tower) + Vector2{0, 2.2f});
    // Without a tower of three blocks the ball would have nothing to fall behind.
    ASSERT_EQ(Below("block-moon"), "block-heart");
    const GameObject& ball = Bring("things/ball.json", PositionOf(tower) + Vector2{0.1f, 5});
    Play(2);
    // Lower on the screen means further to the front, so the ball lies neither on the tower nor
    // behind it.
    EXPECT_LT(PositionOf(ball).y, PositionOf(tower).y);
}

TEST_F(PlayroomThings, EachBlockFallsThroughItsOwnHole) {
    const std::map<std::string, std::string> holes{
        {"block-star", "Star"}, {"block-heart", "Heart"}, {"block-moon", "Moon"}};
    // The star starts on the heart and now bears the bunny. When the heart goes through its hole,
    // the star has to drop to the floor with the bunny still on top.
    Put("bunny", MiddleOf("block-star") + Vector2{0.1f, 1.1f});
    Put("block-heart", HoleOf("Heart"));
    EXPECT_EQ(HolderOf("block-heart"), "Heart");
    EXPECT_LT(PositionOf(Find("block-star")).y, 2) << "what lay on it stays outside";
    EXPECT_EQ(HolderOf("bunny"), "Top");
    Put("bunny", AwayFromAll);
    // Tries all nine pairs in the order of the names: heart, moon, star. The heart and the moon
    // are taken out of their own holes again for the next try and end on the floor, while the star
    // meets its own hole last and stays in it. The steps after the loop rely on that.
    for (const auto& [block, own] : holes)
        for (const auto& [other, hole] : holes) {
            Put(block, HoleOf(hole));
            // Compares two truths, so it fails both when a block misses its own hole and when it
            // gets into a foreign one.
            EXPECT_EQ(HolderOf(block) == hole, block == other) << block << " at " << hole;
            if (block != other) {
                EXPECT_LT(PositionOf(Find(block)).y, 2) << "on the floor";
            }
        }
    Put("block-moon", HoleOf("Star"));
    EXPECT_EQ(Below("block-moon"), "") << "nor does it stick on the one that is there";
    StartAnew();
    EXPECT_EQ(HolderOf("block-star"), "Star");
    Put("block-star", AwayFromAll);
    EXPECT_NE(HolderOf("block-star"), "Star");
}

TEST_F(PlayroomThings, FireworksCelebrateThatAllBlocksAreSorted) {
    const auto burst = [] { return Find("First").GetComponent<ParticleSystem>()->IsAlive(); };
    Put("block-star", HoleOf("Star"));
    Put("block-heart", HoleOf("Heart"));
    EXPECT_FALSE(burst());
    // Two blocks were sorted before this and one comes after, so those that already lie in their
    // holes have to count.
    StartAnew();
    Put("block-moon", HoleOf("Moon"));
    EXPECT_TRUE(burst());
}

TEST_F(PlayroomThings, BlocksArePiledUp) {
    EXPECT_EQ(Below("block-star"), "block-heart");
    Put("block-moon", MiddleOf("block-star") + Vector2{0.2f, 0.6f});
    EXPECT_EQ(Below("block-moon"), "block-star");
    // The drum makes room for the bunny, which stays on top for the checks that follow.
    for (const char* king : {"drum", "bunny"}) {
        Put(king, MiddleOf("block-moon") + Vector2{0.1f, 1.1f});
        EXPECT_EQ(HolderOf(king), "Top") << king;
        if (king != std::string("bunny")) Put(king, AwayFromAll + Vector2{1, 0});
    }
    Put("block-heart", AwayFromAll);  // with all that lies on it
    StartAnew();
    // Both links of the tower in one comparison: the moon on the star, the star on the heart.
    EXPECT_EQ(Below("block-moon") + " " + Below("block-star"), "block-star block-heart");
    EXPECT_EQ(HolderOf("bunny"), "Top");
    Put("bunny", AwayFromAll + Vector2{1, 0});

    // Takes the middle out of the tower. The moon has to stay in the room without lying on
    // anything, and 33 seconds later the star is back on the dresser and not on the heart.
    Find("block-star").GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(1);
    EXPECT_EQ(Below("block-moon"), "");
    EXPECT_TRUE(IsThere("block-moon"));
    Play(32);
    EXPECT_EQ(HolderOf("block-star"), "dresser");

    Put("block-moon", PositionOf(Find("Upper Middle")) + Vector2{0, 0.5f});
    EXPECT_EQ(HolderOf("block-moon"), "Upper Middle");
    Put("block-star", MiddleOf("block-moon") + Vector2{0.3f, 0.3f});
    EXPECT_EQ(Below("block-star"), "block-moon") << "not beside it on the shelf";

    Put("block-moon", {3.5f, 1});
    Put("block-star", MiddleOf("block-moon") + Vector2{0.1f, 1.3f});
    EXPECT_EQ(Below("block-star"), "block-moon") << "let go a little above it";

    // At rest, 1.3 above the moon block was near enough to land on it. Here the finger jumps 0.55
    // upwards within 0.02 seconds just before it lets go, so the block leaves with speed and must
    // not be caught.
    const Vector2 above = MiddleOf("block-moon") + Vector2{0, 0.9f};
    Hold(MiddleOf("block-star"), above);
    Input::Move(0, OnScreen(above + Vector2{0, 0.55f}));
    Play(0.02f);
    LetGo();
    EXPECT_EQ(Below("block-star"), "") << "thrown up from there";
}

TEST_F(PlayroomThings, ABlockThatGoesThroughADoorWithoutBeingLiftedFallsThereAsBefore) {
    auto* door = FindComponent<RoomNavigator>(Scene::GetOpen());
    // Copied before the room changes, since the door belongs to the room that is left.
    const std::string elsewhere = door->goToRoom->GetName();
    door->AddToTransferList(Find("block-star").GetComponent<Draggable>());  // a finger lies on it
    door->LoadRoom(0);
    Play(3);
    ASSERT_EQ(WhereAmI(), elsewhere);
    // Lifted for the first time, in the new room. It has to come down and not hang where it was
    // let go.
    Put("block-star", PositionOf(Find("block-star")) + Vector2{1, 4});
    EXPECT_LT(PositionOf(Find("block-star")).y, 2);
}

TEST_F(PlayroomThings, TheBagOpensForWhatIsHeldOverIt) {
    const auto isOpen = [] { return IsShown("bag", "Look/Picture/Open"); };
    Hold("small-ball", MiddleOf("bag"));
    EXPECT_TRUE(isOpen());
    // The finger is still down, so the bag has to close because the ball moved away and not
    // because it was let go.
    Input::Move(0, OnScreen(MiddleOf("bag") + Vector2{3, 0}));
    Play(0.2f);
    EXPECT_FALSE(isOpen()) << "it was carried on";
    LetGo();
    Put("small-ball", MiddleOf("bag"));
    EXPECT_EQ(HolderOf("small-ball"), "Inside");
    EXPECT_TRUE(isOpen());

    // Closes the bag, so that it would show if it opened for the duck.
    Tap(Pocket());
    const Socket& hand = *Find("boy").GetComponent<CharacterController>()->socketData.handLeft;
    Put("bag", hand.zone->zoneCollider->GetBounds().Center() + Vector2{0.4f, 0});
    ASSERT_EQ(HolderOf("bag"), hand.GetName());
    Put("duck", MiddleOf("boy"));
    EXPECT_EQ(HolderOf("duck"), "Hand Right Socket");
    EXPECT_FALSE(isOpen()) << "whoever carries it took the duck";
}

TEST_F(PlayroomThings, TheOpenBagTakesFiveThingsOfAnySize) {
    Tap(Pocket());
    const std::vector<std::string> packed{"small-ball", "book", "teddy", "carrot", "block-moon"};
    // Measured once, before anything is packed. The bag stays in its place meanwhile, and whatever
    // is put in has to peep out above this height.
    const float rim = Find("bag").GetComponent<Draggable>()->draggableCollider->GetBounds().Max().y;
    for (const std::string& toy : packed) {
        Put(toy, MiddleOf("bag"));
        EXPECT_EQ(HolderOf(toy), "Inside") << toy;
        EXPECT_GT(Find(toy).GetComponent<Draggable>()->draggableCollider->GetBounds().Max().y, rim) << toy;
    }
    // The sixth thing finds no room, neither in the bag nor on the block that sticks out of it.
    Put("block-star", MiddleOf("bag"));
    EXPECT_NE(HolderOf("block-star"), "Inside");
    Put("block-star", MiddleOf("block-moon"));
    EXPECT_EQ(Below("block-star"), "") << "nor on what is inside";
    Tap(Pocket());
    EXPECT_FALSE(IsThere("small-ball"));
    // The closed bag keeps its contents hidden while it is carried and after StartAnew, until a
    // tap opens it.
    Put("bag", AwayFromAll);
    StartAnew();
    EXPECT_FALSE(IsThere("small-ball"));
    Tap(Pocket());
    EXPECT_TRUE(IsThere("small-ball"));
    for (const std::string& toy : packed | std::views::reverse) {  // the last one lies before the first
        Put(toy, AwayFromAll + Vector2{3, 0});
        EXPECT_NE(HolderOf(toy), "Inside") << toy;
    }
}

TEST_F(PlayroomThings, WhatIsLetGoOverTheOpenBagFallsIn) {
    const auto& bag = *Find("bag").GetComponent<Draggable>();
    EXPECT_NEAR(bag.GetBodyBounds().Max().y, bag.draggableCollider->GetBounds().Max().y, 0.05f)
        << "or it hangs below its peg";
    Put("bag", AwayFromAll);
    Tap(Pocket());
    for (const std::string toy : {"book", "duck", "carrot", "car"}) {
        // Let go a whole unit above the middle, so being held by the bag isn't enough: the toy
        // also has to sink below the upper edge.
        Put(toy, MiddleOf("bag") + Vector2{0, 1});
        EXPECT_EQ(HolderOf(toy), "Inside") << toy;
        EXPECT_LT(PositionOf(Find(toy)).y, bag.GetBodyBounds().Max().y) << toy;
        Put(toy, AwayFromAll + Vector2{3, 0});
    }
}

TEST_F(PlayroomThings, APackedBagHangsFromItsPeg) {
    // The height at which the empty bag hangs at first. Packed and hung up again it has to match
    // within 0.05, so the teddy inside mustn't count towards its size.
    const float height = PositionOf(Find("bag")).y;
    Put("bag", AwayFromAll);
    Tap(Pocket());
    Put("teddy", MiddleOf("bag"));
    EXPECT_EQ(HolderOf("teddy"), "Inside");
    Tap(MiddleOf("bag") + Vector2{0, 0.2f});
    EXPECT_FALSE(IsThere("teddy")) << "the bag's face is touched, and not what is behind it";
    Put("bag", Peg("Middle") - Vector2{0, 0.8f});
    EXPECT_EQ(HolderOf("bag"), "Middle");
    EXPECT_NEAR(PositionOf(Find("bag")).y, height, 0.05f);
}

TEST_F(PlayroomThings, TheBagThatIsTakenOffShowsWhatIsInIt) {
    Put("small-ball", MiddleOf("bag"));
    // Looks the boy up at each call, so that it can be asked after StartAnew too.
    const auto back = [] { return Find("boy").GetComponent<CharacterController>()->socketData.neck; };
    Put("bag", back()->zone->zoneCollider->GetBounds().Center() - Vector2{0, 0.5f}, {0, -0.5f});
    ASSERT_EQ(back()->Count(), 1);
    EXPECT_FALSE(IsThere("small-ball"));
    StartAnew();
    // On the back the bag shows another picture, so the finger takes hold in the middle of that
    // one.
    const Vector2 straps =
        Find("bag").GetTransform().Find("Look/Worn")->GetComponent<SpriteRenderer>()->GetBounds().Center();
    Hold(straps, straps + Vector2{-3, 1});
    LetGo();
    EXPECT_EQ(back()->Count(), 0);
    EXPECT_TRUE(IsThere("small-ball"));
}

TEST_F(PlayroomThings, AShirtInTheBagOnSomebodysBackKeepsItsSleeves) {
    Bring("clothes/shirt-stars.json", AwayFromAll + Vector2{2, 0});
    Put("bag", AwayFromAll);
    // Reads the place of a part within the shirt, which can be done while the shirt is hidden in
    // the closed bag. Packing, wearing and StartAnew must leave it exactly as it was.
    const auto sleeve = [] {
        return Find("shirt-stars").GetTransform().Find("Sets/Arm Right")->GetLocalPosition().y;
    };
    const float before = sleeve();
    Put("shirt-stars", MiddleOf("bag"));
    const Socket& back = *Find("boy").GetComponent<CharacterController>()->socketData.neck;
    Put("bag", back.zone->zoneCollider->GetBounds().Center() - Vector2{0, 0.5f}, {0, -0.5f});
    ASSERT_EQ(back.Count(), 1);
    StartAnew();
    EXPECT_EQ(sleeve(), before);
}

TEST_F(PlayroomThings, TheBookIsClosedOnTheShelf) {
    // Read while the book still stands on its shelf, to put it back there later.
    const Vector2 place = MiddleOf("book");
    Put("book", AwayFromAll);
    Tap(MiddleOf("book"));
    EXPECT_TRUE(IsShown("book", "Look/Open"));
    Put("book", place);
    EXPECT_FALSE(IsShown("book", "Look/Open"));
    EXPECT_TRUE(IsShown("book", "Look/Picture"));
}

TEST_F(PlayroomThings, TheHatShowsWhereItWouldHang) {
    const auto ghosts = [] {
        return std::ranges::count_if(GetObjects(Scene::Find("playroom")), [](const GameObject* object) {
            return object->GetName().find("Preview") != std::string::npos;
        });
    };
    Hold("hat", AwayFromAll);
    for (const auto& [peg, expected] : std::map<std::string, int>{{"Left", 1}, {"Middle", 0}, {"Right", 1}}) {
        // The view has to move first, as OnScreen depends on where the camera looks.
        See(Peg(peg));
        Input::Move(0, OnScreen(Peg(peg)));
        Play(0.1f);
        // Exactly one, so the ghost at the peg before must be gone when the next appears.
        EXPECT_EQ(ghosts(), expected) << peg;  // in the middle hangs the bag
    }
    StartAnew();
    EXPECT_EQ(ghosts(), 0);
    Put("hat", Peg("Right"));
    EXPECT_EQ(ghosts(), 0);
    EXPECT_EQ(HolderOf("hat"), "Right");
}

TEST_F(PlayroomThings, APhotoHangsFromItsPegByTheFrame) {
    GameObject& photo =
        Copy(*Assets::Load<GameObject>("things/picture-frame.json"), &Find("Middle").GetTransform());
    photo.SetName("photo");
    photo.GetTransform().SetPosition(AwayFromAll);
    Play(1);
    Put("photo", Peg("Right") - Vector2{0, 0.5f});
    EXPECT_EQ(HolderOf("photo"), "Right");
    // The upper edge of the frame has to be near the peg, or the photo would hang from its middle.
    EXPECT_NEAR(photo.GetComponent<Draggable>()->draggableCollider->GetBounds().Max().y,
                PositionOf(Find("Right")).y, 0.2f);
}

TEST_F(PlayroomThings, TheUmbrellaIsClosedOnItsPeg) {
    // The second round begins with the umbrella that StartAnew found in the hand, and shows that
    // it still opens and hangs up.
    for (int visit = 0; visit < 2; ++visit) {
        Hold("umbrella", Peg("Right"));
        EXPECT_TRUE(IsShown("umbrella", "Look/Picture/Open"));
        LetGo();
        EXPECT_EQ(HolderOf("umbrella"), "Right");
        EXPECT_FALSE(IsShown("umbrella", "Look/Picture/Open"));
        Hold("umbrella", AwayFromAll);
        StartAnew();  // with it in the hand
        EXPECT_FALSE(IsShown("umbrella", "Look/Picture/Open"));
    }
}

TEST_F(PlayroomThings, AnUmbrellaThatIsLostInTheHandComesBackClosed) {
    Hold("umbrella", AwayFromAll);
    EXPECT_TRUE(IsShown("umbrella", "Look/Picture/Open"));
    // It vanishes while the finger holds it, so the finger is lifted from nothing. The 40 seconds
    // are more than it takes to come back.
    Find("umbrella").GetComponent<Draggable>()->DestroyMe(false, true, true);
    Input::Up(0);
    Play(40);
    // Asked first because an umbrella that is still missing would pass as closed.
    EXPECT_TRUE(IsShown("umbrella", "Look/Picture"));
    EXPECT_FALSE(IsShown("umbrella", "Look/Picture/Open"));
}

TEST_F(PlayroomThings, TheVaseBreaksWhenItFallsFar) {
    Put("vase", MiddleOf("vase") + Vector2{0, 0.5f});
    EXPECT_FALSE(IsShown("vase", "Look/Broken"));
    // First the child waits 40 seconds in the room; then it starts anew right after the fall, and
    // a single second has to do.
    for (const bool isLeft : {false, true}) {
        Put("vase", AwayFromAll);
        EXPECT_TRUE(IsShown("vase", "Look/Broken"));
        EXPECT_FALSE(IsShown("vase", "Look/Picture"));
        if (isLeft) StartAnew();
        Play(isLeft ? 1 : 40);  // who comes back needn't wait
        EXPECT_EQ(HolderOf("vase"), "dresser") << isLeft;
        EXPECT_TRUE(IsShown("vase", "Look/Picture"));
        EXPECT_FALSE(IsShown("vase", "Look/Broken"));
    }
}

TEST_F(PlayroomThings, TheCarIsAsLargeAsBeforeWhenItDrivesOffAShelf) {
    Put("car", PositionOf(Find("Upper Middle")) + Vector2{0, 0.5f});
    ASSERT_EQ(HolderOf("car"), "Upper Middle");
    Tap(MiddleOf("car"));
    // The scale in the world includes that of whatever holds the car, so it would show if the
    // shelf's still applied.
    EXPECT_EQ(Find("car").GetTransform().GetLossyScale().x, 1);
}

TEST_F(PlayroomThings, ATapOnTheCarThatPutsItsRemoteAwayMeansNobodyBehindIt) {
    Put("boy", {PositionOf(Find("car")).x, 3});  // behind it
    Tap(MiddleOf("car"));
    ASSERT_TRUE(IsThere("Remote"));
    // Pressed and not tapped: the finger must still be down when the inputs are counted. None may
    // be left, or the boy behind the car would have been caught by the same touch.
    Press(MiddleOf("car"));
    EXPECT_TRUE(ManagerRunner::Find<InputManager>()->GetInputs().empty());
    EXPECT_FALSE(IsThere("Remote"));
}

TEST_F(PlayroomThings, TheCarIsDrivenByItsRemote) {
    const auto place = [] { return PositionOf(Find("car")); };
    const auto isOpen = [] { return IsThere("Remote"); };
    Put("bunny", place() + Vector2{0, 2});
    Tap(MiddleOf("car"));
    ASSERT_TRUE(isOpen());
    const Vector2 start = place(), between = PositionOf(Find("Remote")) - Vector2{0, 0.15f};  // its arrows
    // The gap between the arrows has to belong to the remote as well, or a finger that slips there
    // would touch what lies behind.
    EXPECT_EQ(ManagerRunner::Find<InputManager>()->GetObjectAtPosition(between),
              Find("Remote").GetComponent<Clickable>());
    Drive("Left", 1);
    EXPECT_LT(place().x, start.x - 3);
    Drive("Up", 3);
    EXPECT_GT(place().y, start.y + 1.5f);
    const Rect rider = Find("bunny").GetComponent<Draggable>()->draggableCollider->GetBounds();
    EXPECT_LT(rider.Max().y, Camera::GetMain()->GetView().Max().y);
    Drive("Right", 2);
    EXPECT_LT(place().x, PositionOf(Find("Remote")).x - 2) << "not behind it";
    Drive("Right", 10);
    // Ten seconds are more than enough to reach the end, so the car has to stop by itself, 1
    // before the room's edge at 25.
    EXPECT_NEAR(place().x, 24, 0.1f);  // before the wall
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(PositionOf(Find("bunny")).x, place().x) << "it rides on the roof";
    Drive("Left", 0.5f);
    Play(1.5f);
    EXPECT_FALSE(Find("Remote").GetComponent<SpriteRenderer>()->GetBounds().Contains(place()))
        << "nor in the corner";

    // The first finger keeps its arrow pressed while the second touches elsewhere, and that alone
    // has to put the remote away.
    Input::Down(0, OnScreen(PositionOf(Find("Remote")) + ButtonOf("Left")));
    Play(0.2f);
    Input::Down(1, {1000, 30});  // another finger, beside it
    Play(0.1f);
    EXPECT_FALSE(isOpen());
    Input::Up(1);
    Input::Up(0);
    Play(2.5f);  // the room still follows
    EXPECT_EQ(HolderOf("car"), "Middle");
    Put("car", AwayFromAll);
    EXPECT_NEAR(place().x, AwayFromAll.x, 1);  // it may roll

    // Breaks off a drive with the arrow still pressed, once by StartAnew and once by leaving for
    // the kitchen. Either way the remote has to be closed and the car standing still on one of the
    // floor's strips.
    for (const bool isKilled : {true, false}) {
        Tap(MiddleOf("car"));
        Input::Down(0, OnScreen(PositionOf(Find("Remote")) + ButtonOf("Left")));
        Play(0.5f);
        if (isKilled) {
            StartAnew();
        } else {
            GoTo("kitchen");
            Input::Up(0);
            // The remote must not come along into the other room.
            EXPECT_THROW(Find("Remote"), std::invalid_argument);
            GoTo("playroom");
        }
        EXPECT_FALSE(isOpen());
        EXPECT_TRUE(HolderOf("car") == "Middle" || HolderOf("car") == "Front") << HolderOf("car");
        const Vector2 before = place();
        Play(0.5f);
        EXPECT_EQ(place().x, before.x);
    }
}

TEST_F(PlayroomThings, WhatWasInterruptedCanBeDoneAgain) {
    const auto drive = [] {
        Tap(MiddleOf("car"));
        const float start = PositionOf(Find("car")).x;
        // Turns away from the nearer wall: from beyond 6 it goes left, otherwise right, so there
        // is room for the 3 units it has to cover.
        Drive(start > 6 ? "Left" : "Right", 1);
        EXPECT_GT(std::abs(PositionOf(Find("car")).x - start), 3);
        Tap(PositionOf(Find("car")) + Vector2{0, 2});
        EXPECT_FALSE(IsThere("Remote"));
        Play(2);  // the room still follows
    };
    const auto pile = [] {
        // Takes both blocks apart first, so that a pile left by an earlier run can't pass for a
        // new one.
        Put("block-star", {-15, 4});
        Put("block-moon", {-18, 4});
        Put("block-star", MiddleOf("block-moon") + Vector2{0, 0.6f});
        EXPECT_EQ(Below("block-star"), "block-moon");
    };
    const auto sort = [] {
        Put("block-heart", HoleOf("Heart"));
        EXPECT_EQ(HolderOf("block-heart"), "Heart");
        // Takes the heart out again, or the next run would start with it already in its hole.
        Put("block-heart", AwayFromAll + Vector2{10, 0});
    };
    const auto pack = [] {
        Play(2);  // the ball may still bounce
        // An earlier run may have ended with the bag open or closed and the ball inside or not, so
        // both are put right before packing.
        if (!IsShown("bag", "Look/Picture/Open")) Tap(Pocket());
        if (HolderOf("small-ball") == "Inside") Put("small-ball", {-15, 4});
        Put("small-ball", MiddleOf("bag"));
        EXPECT_EQ(HolderOf("small-ball"), "Inside");
        Tap(Pocket());
        EXPECT_FALSE(IsThere("small-ball"));
    };
    const auto hang = [] {
        for (const auto& [thing, peg] : {std::pair{"hat", "Left"}, {"umbrella", "Right"}}) {
            // Away from the peg first, so that hanging there afterwards is the work of this run.
            Put(thing, {-13, 4});
            EXPECT_NE(HolderOf(thing), peg);
            Put(thing, Peg(peg));
            EXPECT_EQ(HolderOf(thing), peg);
        }
    };
    const auto smash = [] {
        // If the vase is still missing from an earlier run, waits until it is back, as there would
        // be nothing to drop.
        if (!IsThere("vase")) Play(32);
        Put("vase", {-21, 4});  // not onto the car
        EXPECT_TRUE(IsShown("vase", "Look/Broken"));
        Play(6);
        EXPECT_FALSE(IsThere("vase"));
    };
    InterruptAndRepeat(
        {{"drive", drive}, {"pile", pile}, {"sort", sort}, {"pack", pack}, {"hang", hang}, {"smash", smash}});
}

TEST_F(PlayroomThings, ABlockThatIsBackNeedsNoOtherBelowIt) {
    Find("block-star").GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(5);
    Find("block-heart").GetComponent<Draggable>()->DestroyMe(false, true, true);
    // The star has now been gone for 31 seconds and is back, while the heart, gone for 26, isn't.
    // So the star can't have waited for the block it first lay on. After 5 more seconds the heart
    // has had its 31 as well.
    Play(26);
    EXPECT_FALSE(IsThere("block-heart"));
    EXPECT_TRUE(IsThere("block-star"));
    Play(5);
    EXPECT_TRUE(IsThere("block-heart"));
}
