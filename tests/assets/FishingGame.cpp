/*
 * Plays a fishing mini-game by simulated touches and elapsed time, then checks score, camera
 * height, panel, rod and bucket. Usually a test seats the sailor and waits for the ride up, throws
 * the hook or hands a catch straight to ManageCaughtItem, and rides down again to see that the
 * room is back at rest. The helpers are static and look their objects up by name on each call, so
 * they hold no pointers from one call to the next. Durations must be long enough for the movement
 * they wait for, because checks read the state at that very moment.
 */
#include "content/first-world/VelmoraMGCanvasManager.h"
#include "content/first-world/VelmoraMGHookManager.h"
#include "content/first-world/VelmoraMGWaterItem.h"
#include "content/first-world/VelmoraMiniGameManager.h"
#include "engine/objects/Copy.h"
#include "engine/ui/Canvas.h"
#include "framework/items/SimpleSpawner.h"
#include "tests/assets/BigRoom.h"

namespace {

// Waits handed to Play and LetGo, not settings of the game. The ride must be over within the
// first, and the hook must be back at the tip of the rod within the second; with shorter values
// the checks would look into the middle of a movement.
constexpr float LiftDuration = 3.5f, CatchDuration = 6;
// Heights of the camera on the ground and at the lake, compared with a tolerance of 0.01.
constexpr float Down = 3.84f, Up = 18.46f;

class FishingGame : public BigRoom {
protected:
    FishingGame() : BigRoom("ShipExterior") {}

    static auto& TheGame() { return *Find("fishing").GetComponent<VelmoraMiniGameManager>(); }
    static auto& Panel() { return *Find("Fishing Canvas").GetComponent<VelmoraMGCanvasManager>(); }
    static float CameraHeight() { return Camera::GetMain()->GetTransform().GetPosition().y; }
    static bool IsPanelShown() { return Panel().GetComponent<Canvas>()->IsEnabled(); }
    static bool MayPlayAgain() { return Panel().playAgainPanelTrans->GetGameObject().IsActive(); }
    // GetTimeLeft is scaled by 60 and the cast drops the fraction: 0.76 becomes 45.6 and then 45.
    static int TimeLeft() { return static_cast<int>(Panel().GetTimeLeft() * 60); }

    // After Leave the sailor still sits in the Seat. Whoever is there already is first put down
    // beside it, so that the second Put is a real arrival and starts the ride again. On return the
    // ride up is over.
    static void SitDown(const std::string& who = "sailor") {
        if (HolderOf(who) == "Seat") Put(who, {-8, 1.4f});
        Put(who, PositionOf(Find("Seat")) + Vector2{0, 0.9f});
        Play(LiftDuration);
    }
    static void Press(Button* button) { RealHouse::Tap(button->GetTransform().GetPosition()); }
    // Ends the ride but leaves the sailor in the Seat; SitDown relies on that when it is called
    // again.
    static void Leave() {
        Press(Panel().GetExitButton());
        Play(LiftDuration);
    }
    // The duration covers the whole throw, with the half second in which the finger rests, so it
    // must not be below 0.5. A call with 1.4 leaves 0.9 for LetGo, which ends while a catch still
    // hangs on the hook.
    static void ThrowAt(Vector2 at, float duration = CatchDuration) {
        Hand::Press(at);
        Play(0.5f);  // small children take their time
        LetGo(duration - 0.5f);
    }
    static float HookDistance() {  // from the tip of the rod
        return (TheGame().hookPosition->GetPosition() - TheGame().hook->GetPosition()).Length();
    }
    // The loop stops and moves the given item too; the last line then brings it back to the middle
    // of the way. It therefore lies still afterwards, and a test that wants it to swim must call
    // StartSwimming. Other items must be placed after this call, or they are sent aside again.
    static void LeaveAlone(VelmoraMGWaterItem& item) {  // nothing else swims in the way
        for (auto* other : Find("Water").GetComponentsInChildren<VelmoraMGWaterItem>()) {
            other->StopSwimming();
            other->GetTransform().SetLocalPosition({7.5f, -1});
        }
        item.GetTransform().SetLocalPosition({-1, 0});
    }
    // Returns the change of the score, not the score itself, so trash can give a negative number.
    static int Catch(VelmoraMGWaterItem& item) {
        const int before = TheGame().score;
        LeaveAlone(item);
        ThrowAt(item.GetTransform().GetPosition());
        return TheGame().score - before;
    }
    // Looks for an item with a positive value, which leaves trash out. Its fishIdentifier is the
    // index of its entry in the list on the panel. The result depends on the state of the list:
    // once a wanted fish is caught, the next call with true gives another one.
    static VelmoraMGWaterItem& FishThatIsWanted(bool isWanted) {
        for (auto* item : Find("Water").GetComponentsInChildren<VelmoraMGWaterItem>()) {
            if (item->scoreValue <= 0) continue;
            const Transform& entry = *Panel().fishes->GetChildren()[item->fishIdentifier];
            const bool isTicked = entry.GetChildren()[0]->GetGameObject().IsActive();
            // Wanted means that the entry is shown and its first child, the tick, is not. With
            // false, a fish that is missing from the list matches, and so does one that is ticked
            // already.
            if ((entry.GetGameObject().IsActive() && !isTicked) == isWanted) return *item;
        }
        throw std::logic_error("No such fish");
    }

    // The common end state after Leave or a pause. It needs no particular score, so it also fits
    // games that were broken off.
    static void ExpectAllAtRest() {
        EXPECT_NEAR(CameraHeight(), Down, 0.01f);
        EXPECT_NEAR(PositionOf(Find("Basket")).y, TheGame().basketYPosLimits.x, 0.01f);
        EXPECT_EQ(HolderOf("Fishing Rod"), "Rod Rest");
        EXPECT_FALSE(IsPanelShown());
        EXPECT_FALSE(TheGame().IsPlaying());
        // At the lake the hook hangs far above 7, so this notices a hook that stayed up there.
        EXPECT_FALSE(TheGame().hook->GetPosition().y > 7);
        // A catch that still hung on the line or lay elsewhere in the hierarchy would make this
        // count smaller.
        EXPECT_EQ(Find("Water").GetComponentsInChildren<VelmoraMGWaterItem>().size(), 11U);
        EXPECT_NEAR(Panel().shipExtAudioSource->volume, 0.3f, 0.05f);
    }
};

}  // namespace

// LeaveAlone stops the fish, so StartSwimming sets it going again: the finger touches where it is
// now, and the hook has to get it although it moves on. Eight catches of 6 seconds take 48, which
// fits into one game of a minute.
TEST_F(FishingGame, AFishThatIsTouchedIsCaught) {
    SitDown();
    int caught = 0;
    for (auto* fish : Find("Water").GetComponentsInChildren<VelmoraMGWaterItem>()) {
        if (fish->scoreValue <= 0) continue;
        LeaveAlone(*fish);
        fish->StartSwimming();
        const int before = TheGame().score;
        ThrowAt(fish->GetTransform().GetPosition());
        if (TheGame().score > before) ++caught;
    }
    EXPECT_EQ(caught, 8);
}

// Looks at the water once a second for four games of 60 seconds. In each game a fish must be in
// view in at least 9 of the samples and may not be missing in 30 or more on end.
TEST_F(FishingGame, EachFishComesByInEachGame) {
    SitDown();
    for (int game = 0; game < 4; ++game) {
        std::map<std::string, int> seconds, away;
        for (int second = 0; second < 60; ++second) {
            for (const auto* fish : Find("Water").GetComponentsInChildren<VelmoraMGWaterItem>()) {
                const bool isSeen = Camera::GetMain()->GetView().Contains(PositionOf(fish->GetGameObject()));
                seconds[fish->GetName()] += isSeen;
                // Counts the samples since the fish was last seen: out of view three times and
                // then in view gives 1, 2, 3, 0. A name that is new to the map starts at 0.
                away[fish->GetName()] = isSeen ? 0 : away[fish->GetName()] + 1;
                EXPECT_LT(away[fish->GetName()], 30) << fish->GetName() << " in game " << game;
            }
            Play(1);
        }
        for (const auto& [fish, inSight] : seconds) EXPECT_GT(inSight, 8) << fish << " in game " << game;
        // One second beyond the minute, so that the end of the game has surely been handled before
        // the button is looked for.
        Play(1);
        ASSERT_TRUE(MayPlayAgain());
        Press(Panel().GetPlayButton());
    }
}

// The boot lies at 60 % of the straight way from the rod to the fish. It is placed after
// LeaveAlone, which would move it aside. The doubled value shows that the fish was caught and not
// the boot.
TEST_F(FishingGame, TheHookPassesWhatIsInTheWayOfTheFishThatIsTouched) {
    SitDown();
    auto& fish = FishThatIsWanted(true);
    LeaveAlone(fish);
    auto& boot = *Find("Trash Boot").GetComponent<VelmoraMGWaterItem>();
    const Vector2 tip = TheGame().hookPosition->GetPosition(), to = fish.GetTransform().GetPosition();
    boot.GetTransform().SetPosition(Lerp(tip, to, 0.6f));
    ThrowAt(to);
    EXPECT_EQ(TheGame().score, 2 * fish.scoreValue);
}

// Here the hook is dragged instead of thrown: first to a point 1.5 above the fish, where it must
// be within 0.5 of the finger, then onto the fish. The second round chooses its fish anew because
// the first one is ticked by then and would count once.
TEST_F(FishingGame, TheHookGoesAlongWithTheFingerThatPullsItToAFish) {
    SitDown();
    for (int round = 0; round < 2; ++round) {
        auto& fish = FishThatIsWanted(true);
        LeaveAlone(fish);
        const Vector2 grip = TheGame().hook->GetPosition() + Vector2{0, -0.3f};
        const Vector2 at = fish.GetTransform().GetPosition(), above = at + Vector2{0, 1.5f};
        const int before = TheGame().score;
        Hold(grip, above);
        EXPECT_LT((TheGame().hook->GetPosition() - above).Length(), 0.5f);
        Input::Move(0, OnScreen(at));
        Play(0.1f);
        LetGo(CatchDuration);
        EXPECT_EQ(TheGame().score - before, 2 * fish.scoreValue);
        EXPECT_LT(HookDistance(), 0.01f);
    }
}

// Goes through the ride twice, since the second time starts from what the first left behind.
TEST_F(FishingGame, WhoSitsDownRisesToTheLakeAndComesBack) {
    for (int time = 0; time < 2; ++time) {
        SitDown();
        EXPECT_NEAR(CameraHeight(), Up, 0.01f);
        EXPECT_TRUE(IsPanelShown());
        EXPECT_EQ(HolderOf("Fishing Rod"), "Hand Left Socket");
        EXPECT_EQ(Panel().shipExtAudioSource->volume, 0);
        // After only 0.7 the line is still out, so Leave also has to bring back a hook that is
        // under way.
        ThrowAt({-5, 16}, 0.7f);
        EXPECT_GT(HookDistance(), 1);
        // The string is stretched to reach the hook: its y scale is 1.72 times the distance, so
        // 3.44 for a distance of 2.
        EXPECT_NEAR(Find("String").GetTransform().GetLocalScale().y / 1.72f, HookDistance(), 0.01f);
        Leave();
        ExpectAllAtRest();
    }
    Put("sailor", {-8, 1.4f});
    EXPECT_NE(HolderOf("sailor"), "Seat");
}

TEST_F(FishingGame, TheRodSwingsWhenItIsTouchedAtRest) {
    const Transform& rod = *Find("Fishing Rod").GetTransform().Find("Rod");
    Tap(rod.TransformPoint({1.5f, 1, 0}), 0.15f);
    // The remainder brings angles into the range from -180 to 180. A swing to 350 degrees becomes
    // -10 and passes, while 360 counts as rest.
    EXPECT_GT(std::abs(std::remainder(rod.GetLocalAngle(), 360.f)), 5);
    Play(1);
    EXPECT_NEAR(std::remainder(rod.GetLocalAngle(), 360.f), 0, 0.01f);
    SitDown();
    EXPECT_FALSE(IsThere("Touch")) << "there is water behind it";
    Leave();
    EXPECT_TRUE(IsThere("Touch"));
}

// A small slip of the finger must still count as a tap on the basket, on its knot and on the rod,
// whereas a long pull moves the room and starts nothing.
TEST_F(FishingGame, ATapOnTheBasketTakesWhoeverStillSitsThereUpAgain) {
    const Vector2 basket = PositionOf(Find("Basket")), side = basket + Vector2{-1, 0.4f};
    const auto slip = [&](Vector2 at, float way) {  // the room comes along
        See(at);
        Hand::Press(at);
        for (int step = 1; step <= 4; ++step) {
            // OnScreen is asked anew at each step, as the view may have moved. The slip is in
            // screen units: a way of 8 goes 2 to the left per step, a way of 200 goes 50.
            Input::Move(0, OnScreen(at) - Vector2{way * static_cast<float>(step) / 4, 0});
            Play(0.04f);
        }
        LetGo(LiftDuration);
    };
    slip(side, 8);
    ExpectAllAtRest();  // nobody sits there
    SitDown();
    Leave();
    const Vector2 knot = basket + Vector2{0, 6.05f}, rod = basket + Vector2{2.8f, 2.5f};
    for (const Vector2 place : {side, knot, rod}) {
        // One of the three places is tried right after StartAnew, so the seated sailor is also
        // found when the room has not been used yet.
        if (place == knot) StartAnew();
        slip(place, 8);
        EXPECT_TRUE(TheGame().IsPlaying()) << place.x << ", " << place.y;
        EXPECT_EQ(HolderOf("Fishing Rod"), "Hand Left Socket");
        Leave();
        ExpectAllAtRest();
    }
    slip(side, 200);
    ExpectAllAtRest();  // the finger pulled the room along
}

// The throw follows the exit button without a wait. Its 6 seconds also cover the ride down, so
// everything must be at rest afterwards.
TEST_F(FishingGame, NobodyFishesOnTheWayDown) {
    SitDown();
    Press(Panel().GetExitButton());
    ThrowAt({-6, 15.5f});
    ExpectAllAtRest();
}

TEST_F(FishingGame, AResetOnTheWayUpLeavesNoFingerWithoutEffect) {
    // Uses Put directly, because SitDown would wait until the ride is over and the reset would
    // come too late.
    Put("sailor", PositionOf(Find("Seat")) + Vector2{0, 0.9f});
    rooms->ResetAllRooms();
    Play(3);
    GoTo("ShipExterior");
    SitDown();
    EXPECT_TRUE(TheGame().IsPlaying());
}

// The order matters. The boot comes first, at a score of 0, which must not fall below zero; later,
// with points to lose, it costs 2. The same fish counts twice while it is wanted and once when it
// is ticked.
TEST_F(FishingGame, WantedFishCountTwiceAndTrashTakesPointsOff) {
    SitDown();
    auto& wanted = FishThatIsWanted(true);
    auto& boot = *Find("Trash Boot").GetComponent<VelmoraMGWaterItem>();
    EXPECT_EQ(Catch(boot), 0) << "there are none";
    EXPECT_EQ(Catch(wanted), 2 * wanted.scoreValue);
    EXPECT_EQ(Catch(wanted), wanted.scoreValue);
    auto& other = FishThatIsWanted(false);
    EXPECT_EQ(Catch(other), other.scoreValue);
    EXPECT_EQ(Catch(boot), -2);
    EXPECT_LT(HookDistance(), 0.01f);
}

TEST_F(FishingGame, WhatWasCaughtIsInTheBasketWhenItIsDownAgain) {
    SitDown();
    auto& fish = FishThatIsWanted(true);
    // The name is kept because the fish is looked up again after StartAnew instead of through the
    // old reference.
    const std::string name = fish.GetGameObject().GetName();
    Catch(fish);
    Leave();
    StartAnew();
    const auto* look = Find(name).GetComponent<SpriteRenderer>();
    EXPECT_EQ(
        std::ranges::count(TheGame().fishContainer->GetGameObject().GetComponentsInChildren<SpriteRenderer>(),
                           look->sprite, &SpriteRenderer::sprite),
        1);
}

// Leaves at two moments when a catch is not yet in the bucket: blue still hangs on the hook, red
// has been flying for 0.2 seconds. Exactly one picture of each must lie there, so a catch is
// neither lost nor put in twice.
TEST_F(FishingGame, WhatHangsOnTheLineOrFliesIntoTheBucketAtTheEndIsThere) {
    for (const auto& [name, flies] : {std::pair{"Fish Blue", false}, {"Fish Red", true}}) {
        SCOPED_TRACE(name);
        SitDown();
        auto& fish = *Find(name).GetComponent<VelmoraMGWaterItem>();
        const Sprite* look = fish.GetComponent<SpriteRenderer>()->sprite;
        if (flies) {
            TheGame().ManageCaughtItem(fish.GetTransform());
            Play(0.2f);
        } else {
            LeaveAlone(fish);
            ThrowAt(fish.GetTransform().GetPosition(), 1.4f);
            ASSERT_TRUE(Find("Water").GetComponent<VelmoraMGHookManager>()->onHookItem);
        }
        Leave();
        const auto bucket =
            TheGame().fishContainer->GetGameObject().GetComponentsInChildren<SpriteRenderer>();
        EXPECT_EQ(std::ranges::count(bucket, look, [](const auto* place) { return place->sprite.Get(); }), 1);
    }
}

// Five kinds caught twice give 10 pictures. Taking one away leaves 9, and the next catch must make
// it 10 again; had it replaced a picture in a full place, the count would stay at 9.
TEST_F(FishingGame, AnEmptyPlaceInTheBucketIsFilledFirst) {
    const auto bucket = TheGame().fishContainer->GetGameObject().GetComponentsInChildren<SimpleSpawner>();
    const auto countSeen = [&] {
        return std::ranges::count_if(bucket, [](const SimpleSpawner* place) -> bool {
            return place->GetComponent<SpriteRenderer>()->sprite;
        });
    };
    SitDown();
    for (int round = 0; round < 2; ++round)
        for (const char* name : {"Fish Blue", "Fish Red", "Fish Pink", "Fish Green", "Fish Violet"}) {
            TheGame().ManageCaughtItem(Find(name).GetTransform());
            Play(2);
        }
    ASSERT_EQ(countSeen(), 10) << "as many as one catches in a game";
    bucket[1]->GetComponent<SpriteRenderer>()->sprite = nullptr;  // taken
    TheGame().ManageCaughtItem(Find("Fish Blue").GetTransform());
    Play(2);
    EXPECT_EQ(countSeen(), 10);
}

// With the pictures A, B, C, D in places 0 to 3, taking B must leave A, C, D and an empty place 3.
// The pictures are noted beforehand, as the places change their sprites.
TEST_F(FishingGame, FishSinkIntoTheBucketWhenOneBelowIsTaken) {
    SitDown();
    for (const char* name : {"Fish Blue", "Fish Red", "Fish Pink", "Fish Green"}) {
        TheGame().ManageCaughtItem(Find(name).GetTransform());
        Play(2);
    }
    Leave();
    const auto bucket = TheGame().fishContainer->GetGameObject().GetComponentsInChildren<SimpleSpawner>();
    const auto look = [&](int place) { return bucket[place]->GetComponent<SpriteRenderer>()->sprite; };
    const Ref<Sprite> newest = look(0), second = look(2), first = look(3);
    Hold(PositionOf(bucket[1]->GetGameObject()), {-9, 3});
    LetGo();
    EXPECT_EQ(look(0), newest);
    EXPECT_EQ(look(1), second);
    EXPECT_EQ(look(2), first);
    EXPECT_FALSE(look(3));
}

// Touches each place off its centre, in the place's own coordinates, where neighbours may overlap.
// Since the others move up after each one taken, five fish are enough for places 0, 1 and 2 to be
// filled in turn.
TEST_F(FishingGame, TheFishThatIsTouchedIsTakenOutOfTheBucket) {
    SitDown();
    for (const char* name : {"Fish Blue", "Fish Red", "Fish Pink", "Fish Green", "Fish Violet"}) {
        TheGame().ManageCaughtItem(Find(name).GetTransform());
        Play(2);
    }
    Leave();
    const auto bucket = TheGame().fishContainer->GetGameObject().GetComponentsInChildren<SimpleSpawner>();
    for (int place = 0; place < 3; ++place) {  // those above sink in between
        SCOPED_TRACE(place);
        const Vector3 cheek{0.25f, -0.1f, 0};
        Hold(bucket[place]->GetTransform().TransformPoint(cheek), {-9, 1.2f});
        LetGo();
        EXPECT_TRUE(bucket[place]->GetLastSpawned());
    }
}

TEST_F(FishingGame, WhatIsInTheBucketCanBeTakenAndFishEaten) {
    SitDown();
    for (const char* name : {"Fish Blue", "Trash Boot"}) {
        TheGame().ManageCaughtItem(Find(name).GetTransform());
        Play(2);
    }
    Leave();
    // The bucket must keep its contents through this. The mouth and the places are fetched
    // afterwards so that they belong to the room as it is now.
    StartAnew();
    Socket& mouth = *Find("sailor").GetComponent<CharacterController>()->socketData.mouth;
    const auto bucket = TheGame().fishContainer->GetGameObject().GetComponentsInChildren<SimpleSpawner>();
    // Place 1 is emptied first. If the boot in place 0 went first, the fish would sink there and
    // the second round would find nothing in place 1.
    for (const auto& [place, look, isEaten] : {std::tuple{1, "catch-blue", true}, {0, "trash-boot", false}}) {
        SCOPED_TRACE(look);
        Hold(PositionOf(bucket[place]->GetGameObject()), {-9, 1.2f});
        LetGo();
        GameObject* toy = bucket[place]->GetLastSpawned();
        ASSERT_TRUE(toy);
        EXPECT_NEAR(PositionOf(*toy).x, -9, 0.5f);
        EXPECT_EQ(toy->GetComponentInChildren<SpriteRenderer>()->sprite->GetName(), look);
        EXPECT_EQ(mouth.CanHold(*toy), isEaten);
        EXPECT_FALSE(bucket[place]->GetComponent<SpriteRenderer>()->sprite);
        const Transform& inside = Find("Bucket").GetTransform();
        const Collider2D& body = *toy->GetComponent<Draggable>()->draggableCollider;
        Hold(body.GetBounds().Center(), inside.GetPosition());
        LetGo();
        EXPECT_TRUE(toy->GetTransform().IsChildOf(inside)) << "it can be put back";
        Hold(body.GetBounds().Center(), {-5, 1.2f});
        LetGo();
    }
    // The Ref tells at the end whether the boot still exists, after a long time with the view
    // elsewhere.
    const Ref<GameObject> boot = bucket[0]->GetLastSpawned();
    See({9, 3});
    Play(1000, 0.1f);
    EXPECT_TRUE(boot) << "and lies where it was put";
}

// Catching the last wanted fish ends the game early and adds the remaining time to the score. With
// 20 points before, a fish worth 2 and 30 seconds left, the total is 20 + 4 + 30 - 1 = 53. The
// trash that arrives during the count must not change it.
TEST_F(FishingGame, TheTimeThatIsLeftBecomesPoints) {
    SitDown();
    for (int fish = 0; fish < 4; ++fish) Catch(FishThatIsWanted(true));
    auto& last = FishThatIsWanted(true);
    last.StopSwimming();
    const int before = TheGame().score, seconds = TimeLeft();
    TheGame().ManageCaughtItem(last.GetTransform());
    Play(0.2f);
    TheGame().ManageCaughtItem(Find("Trash Can").GetTransform());  // while they are counted
    Play(3);
    const int score = before + 2 * last.scoreValue + seconds - 1;
    EXPECT_EQ(TheGame().score, score);
    EXPECT_TRUE(MayPlayAgain());
    EXPECT_EQ(StoredSettings::Get("HIGHSCORE", 0), score);

    Press(Panel().GetPlayButton());
    EXPECT_TRUE(TheGame().IsPlaying());
    EXPECT_FALSE(MayPlayAgain());
    EXPECT_EQ(TheGame().score, 0);
    // The second game runs out without a catch, so its 0 points must not replace the stored high
    // score.
    Play(60);
    EXPECT_TRUE(MayPlayAgain());
    EXPECT_EQ(Catch(FishThatIsWanted(true)), 0) << "the game is over";
    EXPECT_EQ(StoredSettings::Get("HIGHSCORE", 0), score);
    Leave();
    ExpectAllAtRest();
}

// The rod needs the left hand. What is held there moves to the right hand if that is free; the
// ball, which comes while the teddy has the right hand, goes to the Company instead.
TEST_F(FishingGame, AFullHandIsEmptiedForTheRod) {
    const auto& hands = Find("sailor").GetComponent<CharacterController>()->socketData;
    GameObject& teddy = Bring("things/teddy.json", {-6, 1.4f});
    ASSERT_TRUE(hands.handLeft->TryToReceive(&teddy));
    // With the arm tilted by 40 degrees, a teddy that simply took over the angle of the hand would
    // fail the check for an upright one below.
    hands.handRight->GetTransform().GetParent()->SetAngle(40);  // he was carried there quickly
    SitDown();
    EXPECT_EQ(HolderOf("Fishing Rod"), "Hand Left Socket");
    EXPECT_EQ(HolderOf(teddy.GetName()), "Hand Right Socket");
    EXPECT_NEAR(std::remainder(teddy.GetTransform().GetAngle(), 360.f), 0, 1);
    Leave();
    GameObject& ball = Bring("things/small-ball.json", {-6, 1.4f});
    ASSERT_TRUE(hands.handLeft->TryToReceive(&ball));
    SitDown();
    EXPECT_EQ(HolderOf("Fishing Rod"), "Hand Left Socket");
    EXPECT_EQ(HolderOf(ball.GetName()), "Company") << "it comes along";
    Leave();
    ExpectAllAtRest();
}

TEST_F(FishingGame, ToysInTheBasketComeAlong) {
    const std::string teddy = Bring("things/teddy.json", {-6, 1.4f}).GetName();
    Put(teddy, PositionOf(Find("Seat")) + Vector2{0, 1});
    ASSERT_EQ(HolderOf(teddy), "Company");
    SitDown();
    EXPECT_GT(std::abs(PositionOf(Find(teddy)).x - PositionOf(Find("sailor")).x), 1) << "beside the fisher";
    EXPECT_GT(PositionOf(Find(teddy)).y, 16);
    Leave();
    StartAnew();
    EXPECT_EQ(HolderOf(teddy), "Company");
    EXPECT_LT(PositionOf(Find(teddy)).y, 4);
}

// A left hand that accepts no items cannot take the rod, yet fishing has to work and the rod stays
// where it was.
TEST_F(FishingGame, WithoutAHandForTheRodItFishesFromItsRest) {
    Find("sailor").GetComponent<CharacterController>()->socketData.handLeft->maxAcceptedItems = 0;
    SitDown();
    EXPECT_EQ(HolderOf("Fishing Rod"), "Rod Rest");
    EXPECT_GT(Catch(FishThatIsWanted(true)), 0);
    Leave();
    ExpectAllAtRest();
}

// The pause comes while a fish hangs on the hook. Only 2 seconds pass before the check, less than
// a ride takes, so the game has to be put back at once. The 20 seconds after that show that
// nothing left over starts later.
TEST_F(FishingGame, APauseEndsTheGame) {
    SitDown();
    LeaveAlone(FishThatIsWanted(true));
    ThrowAt(Find("Water").GetTransform().TransformPoint({-1, 0}), 1.4f);
    const Transform* fish = Find("Water").GetComponent<VelmoraMGHookManager>()->onHookItem;
    ASSERT_TRUE(fish);
    EXPECT_LT((fish->GetPosition() - TheGame().hook->GetPosition()).Length(), 1.5f) << "it hangs there";
    EXPECT_GT(fish->GetPosition().y, 17);
    Engine::Pause();
    Engine::Resume();
    Play(2);
    ExpectAllAtRest();
    Play(20);
    ExpectAllAtRest();
}

// The sailor is gripped half a unit below the top of his body, pulled a little aside and let go.
// He must land in exactly the same place, and that alone must start a new game.
TEST_F(FishingGame, WhoIsLiftedAndPutBackSitsAndFishesAgain) {
    SitDown();
    Leave();
    const Vector2 seat = Find("sailor").GetTransform().GetLocalPosition();
    const Rect body = Find("sailor").GetComponent<Draggable>()->draggableCollider->GetBounds();
    const Vector2 face{body.Center().x, body.Max().y - 0.5f};
    Hold(face, face + Vector2{1.2f, -0.6f});
    LetGo();
    Play(LiftDuration);
    EXPECT_EQ(Vector2(Find("sailor").GetTransform().GetLocalPosition()), seat);
    EXPECT_TRUE(TheGame().IsPlaying());
}

TEST_F(FishingGame, WhoeverLeavesCanFishAgain) {
    const auto fish = [] {
        SitDown();
        EXPECT_TRUE(TheGame().IsPlaying());
        Catch(FishThatIsWanted(true));
        EXPECT_GT(TheGame().score, 0);
        Leave();
        ExpectAllAtRest();
    };
    // The lambda captures nothing and finds its objects afresh, so it can run again after an
    // interruption.
    InterruptAndRepeat({{"fish", fish}});
}

TEST_F(FishingGame, ThePanelLiesBesideTheFisherOnNarrowScreensToo) {
    // Set before the ride, so that the panel is laid out for a 4:3 screen when it appears.
    Drawing::SetScreenSize({1024, 768});
    SitDown();
    const Rect head = Find("sailor").GetComponent<CharacterController>()->head->GetBounds();
    for (const char* part : {"List", "Time"})
        EXPECT_GT(Panel().GetTransform().Find(part)->GetComponent<Image>()->GetBounds().x, head.Max().x)
            << part;
}
