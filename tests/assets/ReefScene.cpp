/*
 * Plays the reef room by finger and checks what its fish, bubbles, chest, shell and turtle do with
 * whatever is put near them. Each test gets a fixture of its own, whose base starts the game and
 * deletes the saves at the end, so no test builds on another. A test moves things by name, lets
 * time run with Play, and then judges by position, sprite or the name that HolderOf gives.
 * StartAnew resets the engine, so things have to be looked up by name again after it and
 * references from before must not be used.
 */
#include "content/first-world/DailyGiftDraggableVelmora.h"
#include "content/first-world/VelmoraFirstBubbleLauncher.h"
#include "content/first-world/VelmoraFirstTailChanger.h"
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "tests/assets/BigRoom.h"

namespace {

class ReefScene : public BigRoom {
protected:
    ReefScene() : BigRoom("reef") {}

    // Tells states apart by the name of the sprite shown at this moment, so renaming a picture in
    // the assets breaks the tests that compare it.
    static std::string LookOf(const std::string& thing) {
        return Find(thing).GetComponent<SpriteRenderer>()->sprite->GetName();
    }
    // Asks the renderer and not the object: a thing can be hidden and still be found, and its
    // position read.
    static bool IsSeen(const std::string& thing) {
        const auto* look = Find(thing).GetComponent<SpriteRenderer>();
        return look->IsActiveAndEnabled();
    }
    // The position is read again after See, so that a thing which has moved meanwhile is tapped
    // where it is now.
    static void Poke(const std::string& thing) {
        See(PositionOf(Find(thing)));
        RealHouse::Tap(PositionOf(Find(thing)));
    }
    // Adds up the path in steps of 0.1 s instead of measuring from start to end, so a fish that
    // swims out and back still counts as having moved. A turn within one step is cut short.
    static float WayOf(const std::string& thing, float seconds) {
        float way = 0;
        for (float time = 0; time < seconds; time += 0.1f) {
            const Vector2 before = PositionOf(Find(thing));
            Play(0.1f);
            way += (PositionOf(Find(thing)) - before).Length();
        }
        return way;
    }
    // The event is asked before each step of 0.05 s and once more at the end, so it may be called
    // many times and must change nothing. If it holds already, no time passes.
    static bool WaitFor(const std::function<bool()>& event, float patience) {
        for (float waited = 0; waited < patience && !event(); waited += 0.05f) Play(0.05f);
        return event();
    }
    // A bubble counts as up only when it has nearly its full size. One that is still growing gives
    // false, just as a popped one does.
    static bool BubbleIsUp() { return Find("Bubble").GetTransform().GetLocalScale().x > 0.9f; }
    static Transform& Glass() { return *Find("Bubble").GetTransform().Find("Glass"); }
    static std::string TailOf(const std::string& who) {
        return Find(who).GetComponentInChildren<CharacterFishTail>(true)->GetName();
    }
};

}  // namespace

TEST_F(ReefScene, AFishWandersAndDartsAwayFromAFinger) {
    const float usual = WayOf("wandering-fish", 2);
    EXPECT_NEAR(usual, 2.5f, 0.3f);
    Poke("wandering-fish");
    // One second now has to bring more than 0.7 of what two seconds brought before. With a usual
    // 2.5 that is over 1.75, where calm swimming would give about 1.25.
    EXPECT_GT(WayOf("wandering-fish", 1), usual * 0.7f);
    Play(3);
    EXPECT_NEAR(WayOf("wandering-fish", 2), usual, 0.3f);
}

TEST_F(ReefScene, TheHidingFishBlinksTwiceAndThenLeavesForAWhile) {
    const Vector2 cave = PositionOf(Find("Hiding Fish"));
    See(cave);
    for (int tap = 0; tap < 2; ++tap) {
        Tap(cave, 0.1f);
        EXPECT_EQ(LookOf("Hiding Fish"), "fish-blinking");
        Play(1);
        EXPECT_EQ(LookOf("Hiding Fish"), "fish-hiding");
    }
    // This is the third tap, after two that only made it blink. The fish in the cave vanishes and
    // its twin swims off in its place.
    const auto leave = [&] {
        Tap(cave);
        EXPECT_FALSE(IsSeen("Hiding Fish"));
        EXPECT_GT(WayOf("Twin", 2), 1);
    };
    leave();
    Play(30);
    EXPECT_TRUE(IsSeen("Hiding Fish"));
    EXPECT_FALSE(Find("Twin").IsActive());
    // The count of taps has to begin again after the return: two more are borne, and only the next
    // one drives it away.
    for (int tap = 0; tap < 2; ++tap) Tap(cave);
    leave();
    // Killed while the fish is away: the absence must not be saved, or the cave would stay empty.
    StartAnew();
    EXPECT_TRUE(IsSeen("Hiding Fish"));
    EXPECT_FALSE(Find("Twin").IsActive());
}

TEST_F(ReefScene, AFishPeeksOutHereAndThereHoweverOftenItIsPoked) {
    std::set<float> places;
    for (int time = 0; time < 12; ++time) {
        ASSERT_TRUE(WaitFor([] { return Find("Peeking Fish").IsActive(); }, 3));
        places.insert(PositionOf(Find("Peeking Fish")).x);
        Play(0.4f);
        // Only every second visit is poked, so the fish has to withdraw within 3 s both by itself
        // and when touched.
        if (time % 2) Poke("Peeking Fish");
        ASSERT_TRUE(WaitFor([] { return !Find("Peeking Fish").IsActive(); }, 3));
    }
    // The set compares exact floats, so this also demands that the fish appears at precisely the
    // same x each time it uses a place.
    EXPECT_EQ(places.size(), 3);
}

TEST_F(ReefScene, TheWeedLetsItsCrabOutForAWalk) {
    const Vector2 home = PositionOf(Find("Crab"));
    EXPECT_FALSE(IsSeen("Crab"));
    Poke("seaweed");
    EXPECT_TRUE(IsSeen("Crab"));
    EXPECT_GT(WayOf("Crab", 3), 4);
    // The walk was measured for 3 s; this leaves the crab time to get home, where it must be
    // hidden at exactly its old position.
    Play(1.5f);
    EXPECT_FALSE(IsSeen("Crab"));
    EXPECT_EQ(LookOf("seaweed"), "weed-0");
    EXPECT_EQ(PositionOf(Find("Crab")), home);
}

TEST_F(ReefScene, TheSpringChangesItsColoursAtEachTap) {
    const auto& water = *Find("Main").GetComponent<ParticleSystem>();
    std::set<float> blues;
    for (int tap = 0; tap < 12; ++tap) {
        const float before = water.startColor.from.b;
        Poke("spring");
        EXPECT_NE(water.startColor.from.b, before);
        blues.insert(water.startColor.from.b);
    }
    // More than two different blues are needed, since mere switching between two colours would
    // pass the check after each tap.
    EXPECT_GT(blues.size(), 2);
}

TEST_F(ReefScene, ABubbleCarriesAToyUntilItPops) {
    ASSERT_TRUE(WaitFor(BubbleIsUp, 10));
    Hold("pearl", PositionOf(Find("Bubble")));
    // The bubble may have moved while the pearl was being fetched, so the finger follows to where
    // it is now before letting go.
    Input::Move(0, OnScreen(PositionOf(Find("Bubble"))));
    LetGo();
    EXPECT_EQ(HolderOf("pearl"), "Passenger");
    const float height = PositionOf(Find("pearl")).y;
    Play(1);
    EXPECT_GT(PositionOf(Find("pearl")).y, height);
    Poke("Bubble");
    EXPECT_FALSE(BubbleIsUp());
    Play(2);
    EXPECT_NE(HolderOf("pearl"), "Passenger");
    EXPECT_LT(PositionOf(Find("pearl")).y, height);
    EXPECT_TRUE(WaitFor(BubbleIsUp, 10)) << "the next one";
    // A pause takes away the bubble that is up, and a new one has to grow after it.
    Engine::Pause();
    Engine::Resume();
    EXPECT_FALSE(BubbleIsUp());
    EXPECT_TRUE(WaitFor(BubbleIsUp, 10)) << "after a pause";
}

TEST_F(ReefScene, ABubbleLeavesWhatIsHeldBesideItToTheFinger) {
    ASSERT_TRUE(WaitFor(BubbleIsUp, 10));
    Play(3);
    Hold("conch", PositionOf(Find("Bubble")) + Vector2{1.5f, 0});
    Play(0.5f);
    // The picture must stay on its object. Were the bubble to draw the conch towards itself, Look
    // would be shifted away from the finger.
    EXPECT_LT(Find("conch").GetTransform().Find("Look")->GetLocalPosition().Length(), 0.1f);
}

TEST_F(ReefScene, ABubbleSoonLeavesTheClamToItsPearl) {
    ASSERT_TRUE(WaitFor(BubbleIsUp, 10));
    Play(1);
    // The bubble was up a second ago. Did it still catch things here, the pearl would end in
    // Passenger and not in the clam.
    Put("pearl", PositionOf(Find("clam")));
    EXPECT_EQ(HolderOf("pearl"), "Mouth");
}

TEST_F(ReefScene, EverybodyRidesInABubbleWhateverTheyAreHeldBy) {
    for (const char* who : {"baby-brother", "aunt"})
        for (const float grip : {0.f, -1.1f}) {
            SCOPED_TRACE(who + std::to_string(grip));
            ASSERT_TRUE(WaitFor(BubbleIsUp, 20));
            // The grip goes both into the hold and into the finger's goal, so the two cancel out:
            // held 1.1 below its middle, the body still arrives where the bubble is.
            Hold(who, PositionOf(Find("Bubble")) + Vector2{0, grip}, {0, grip});
            Input::Move(0, OnScreen(PositionOf(Find("Bubble")) + Vector2{0, grip}));
            LetGo(1);
            EXPECT_EQ(HolderOf(who), "Passenger");
            const auto* body = Find(who).GetComponent<Draggable>()->draggableCollider.Get();
            const Rect glass = Glass().GetComponent<Collider2D>()->GetBounds();
            // The glass has to reach beyond the body above and, further down, below. The collider
            // leaves out hair, hence the look at each sprite at the top of the glass.
            EXPECT_GT(glass.Max().y, body->GetBounds().Max().y);
            for (const auto* part : Find(who).GetComponentsInChildren<SpriteRenderer>())  // and hair
                EXPECT_FALSE(IsSeenAt(*part, {glass.Center().x, glass.Max().y}));
            EXPECT_LT(glass.y, body->GetBounds().y);
            Poke("Bubble");
            Play(2);
            // Puts the rider well aside, so that the next round begins with a fresh hold and not
            // with whatever the pop left.
            Put(who, {-8, 1.5f});
        }
    ASSERT_TRUE(WaitFor(BubbleIsUp, 20));
    EXPECT_NEAR(Glass().GetLocalScale().x, 1, 0.01f) << "the next one is small again";
}

TEST_F(ReefScene, ABabyRidesInABubbleAndIsStillThereLater) {
    const auto leave = [this] {
        ComeBack();
        Play(1);
    };
    // The first entry spells out its type because the list's type is deduced from it; the second,
    // in braces of its own, is converted to that.
    for (const std::function<void()>& next : {std::function<void()>(leave), {[this] { StartAnew(); }}}) {
        ASSERT_TRUE(WaitFor(BubbleIsUp, 20));
        Hold("baby-brother", PositionOf(Find("Bubble")));
        Input::Move(0, OnScreen(PositionOf(Find("Bubble"))));
        LetGo();
        EXPECT_EQ(HolderOf("baby-brother"), "Passenger");
        next();
        EXPECT_TRUE(IsThere("baby-brother"));
        // The bubble does not outlast the leaving, so its passenger must be handed back to the
        // room, on the ground and without any of the bubble's scale.
        EXPECT_EQ(HolderOf("baby-brother"), "Middle");
        EXPECT_NEAR(PositionOf(Find("baby-brother")).y, 1, 0.3f);
        EXPECT_NEAR(Find("baby-brother").GetTransform().GetLossyScale().x, 1, 0.01f);
    }
}

TEST_F(ReefScene, ACaughtFishSwimsWhereverItIsLetGo) {
    GameObject& fish = Copy(*Assets::Load<GameObject>("things/caught-fish.json"));
    // Puts the copy among the things that the room saves; the test needs it again after StartAnew.
    rooms->GetCurrentRoom()->GetSaveScene()->Take(fish);
    fish.SetName("caught-fish");
    // Makes the fish an arrival from the beach, so that TryToSpawn has an entrance to look for.
    fish.AddComponent<GoToSpawnPoint>().spawnFromRoom = Assets::Load<Room>("rooms/beach.json");
    RoomSpawnPoint::TryToSpawn(*fish.GetComponent<GoToSpawnPoint>());
    Play(1);
    EXPECT_EQ(HolderOf("caught-fish"), "Fish") << "as soon as it has arrived";
    Put("caught-fish", {4, 5});
    EXPECT_NEAR(PositionOf(Find("caught-fish")).y, 4.6f, 0.3f);
    StartAnew();
    EXPECT_EQ(HolderOf("caught-fish"), "Fish");
    ASSERT_TRUE(WaitFor(BubbleIsUp, 20));
    Hold("caught-fish", PositionOf(Find("Bubble")));
    Input::Move(0, OnScreen(PositionOf(Find("Bubble"))));
    LetGo(4);
    EXPECT_EQ(HolderOf("caught-fish"), "Passenger");
    Poke("Bubble");
    Play(2);
    EXPECT_EQ(HolderOf("caught-fish"), "Fish") << "out of the bubble";
    // The same place as for the fish, so only the kind of thing can make the difference.
    Put("starfish", {4, 5});
    EXPECT_EQ(HolderOf("starfish"), "Middle") << "it is no fish";
}

TEST_F(ReefScene, TheSubmarineAndTheWhaleDiveSideBySide) {
    for (const std::string diver : {"submarine", "whale", "duck"}) {
        Copy(*Assets::Load<GameObject>("things/" + diver + ".json"), &Find("Middle").GetTransform());
        Put(diver + "(Clone)", {4, 5});
        EXPECT_EQ(HolderOf(diver + "(Clone)"), "Fish");
    }
    // Both were let go at the same point, so a distance of more than 1 shows that one has made
    // room for the other.
    const float between = PositionOf(Find("submarine(Clone)")).x - PositionOf(Find("whale(Clone)")).x;
    EXPECT_GT(std::abs(between), 1);
    // Three units lower there is room enough, so the whale must keep the x where it was dropped
    // and not be pushed aside.
    Put("whale(Clone)", PositionOf(Find("submarine(Clone)")) - Vector2{0, 3});
    EXPECT_NEAR(PositionOf(Find("whale(Clone)")).x, PositionOf(Find("submarine(Clone)")).x, 0.3f)
        << "below it";
}

TEST_F(ReefScene, TheFingerThatBringsASubmarineSteersItOn) {
    GoTo("beach");
    GameObject& submarine =
        Copy(*Assets::Load<GameObject>("things/submarine.json"), &Find("Middle").GetTransform());
    submarine.GetTransform().SetPosition({-5, 0.7f});
    Hold("submarine(Clone)", {-9, 3});
    // Held at this edge of the beach, the submarine passes into the reef. The finger is not lifted
    // on the way, which is what the rest depends on.
    Play(6);
    ASSERT_EQ(WhereAmI(), "reef");
    EXPECT_EQ(HolderOf("submarine(Clone)"), "Fish") << "the finger rests, and it floats";
    // Reckoned from where it floats now, since the room and the position have both changed since
    // the hold.
    const Vector2 goal = PositionOf(Find("submarine(Clone)")) + Vector2{-4, 1};
    Input::Move(0, OnScreen(goal));
    Play(0.5f);
    EXPECT_TRUE(Find("submarine(Clone)").GetComponent<Draggable>()->IsInHand());
    EXPECT_NEAR(PositionOf(Find("submarine(Clone)")).x, goal.x, 0.3f);
}

TEST_F(ReefScene, WhoIsHeldHighInTheGateLeaves) {
    Hold("aunt", PositionOf(Find("Way")) + Vector2{0, 1});
    Play(4);
    EXPECT_EQ(WhereAmI(), "beach");
}

TEST_F(ReefScene, WhoIsLetGoHighUpSwimsAndAllOthersStand) {
    for (const char* who : {"aunt", "baby-brother"}) {
        SCOPED_TRACE(who);
        Put(who, {3, 6});
        EXPECT_EQ(HolderOf(who), "Mermaids");
        StartAnew();
        EXPECT_EQ(HolderOf(who), "Mermaids");
        EXPECT_GT(PositionOf(Find(who)).y, 3);
        // Swimming is still expected at 4.5 but no longer at 3 further down, so the limit has to
        // lie between these heights.
        Put(who, {3, 4.5f});  // a little above the sand
        EXPECT_EQ(HolderOf(who), "Mermaids");
        Put(who, {15.6f, 6});  // up to the gate
        EXPECT_EQ(HolderOf(who), "Mermaids");
        Put(who, {5, 3});
        EXPECT_NE(HolderOf(who), "Mermaids");
        EXPECT_LT(PositionOf(Find(who)).y, 2);
    }
}

TEST_F(ReefScene, WhoeverSwimsMovesUpForTheNext) {
    for (const char* who : {"baby-brother", "aunt"}) Put(who, {3, 6});
    // Both were put at the same point, so the distance can only come from one moving up.
    EXPECT_GT(std::abs(PositionOf(Find("aunt")).x - PositionOf(Find("baby-brother")).x), 1.4f);
}

TEST_F(ReefScene, AToyInAYoungBubbleKeepsItsSize) {
    const auto& launcher = *Find("Launcher").GetComponent<VelmoraFirstBubbleLauncher>();
    // The pearl is in hand before the bubble exists, so that it can be let go within moments of
    // the launch, while the bubble is still small.
    Hold("pearl", PositionOf(launcher.GetGameObject()) - Vector2{0, 0.3f});
    ASSERT_TRUE(WaitFor([&] { return launcher.alive; }, 10));
    Play(0.05f);
    LetGo();
    ASSERT_EQ(HolderOf("pearl"), "Passenger");
    // The lossy scale takes in the parents' scales, so a pearl that simply shrank with its small
    // bubble would fail here.
    EXPECT_NEAR(Find("pearl").GetTransform().GetLossyScale().x, 1, 0.01f);
}

TEST_F(ReefScene, TheOpenChestKeepsWhatIsPutIntoIt) {
    const Vector2 chest = PositionOf(Find("gift-chest"));
    See(chest);
    RealHouse::Tap(chest, 2);
    EXPECT_NE(LookOf("Lid"), "gift-chest-lid-0");
    Put("starfish", chest + Vector2{0, 0.6f});
    EXPECT_EQ(HolderOf("starfish"), "Inside");
    // Taken hold of by place and not by name: what comes along is a copy, gold-coin(Clone), and it
    // has to come even from the rim.
    const Vector2 gold = PositionOf(Find("Gold")) + Vector2{0.9f, -0.35f};  // half on the chest's rim
    Hold(gold, gold + Vector2{3, -1});
    LetGo();
    EXPECT_TRUE(IsThere("gold-coin(Clone)"));
    See(chest);
    RealHouse::Tap(chest - Vector2{0, 0.4f}, 2);
    EXPECT_EQ(LookOf("Lid"), "gift-chest-lid-0");
    EXPECT_FALSE(IsThere("starfish"));
}

TEST_F(ReefScene, TheChestIsShutAlsoWhenAPauseReleasesItsGift) {
    Find("gift-dots").GetComponent<DailyGiftDraggableVelmora>()->GiveGift();
    Play(0.2f);
    EXPECT_NE(LookOf("Lid"), "gift-chest-lid-0");
    // Comes 0.2 s after the gift was started, while the lid is open. The gift is cut off, yet the
    // lid must shut and the gift lie before the chest.
    Engine::Pause();
    Engine::Resume();
    Play(1);
    EXPECT_EQ(LookOf("Lid"), "gift-chest-lid-0");
    EXPECT_EQ(HolderOf("gift-dots"), "Before It");
}

TEST_F(ReefScene, WhoSitsInTheShellGetsTheNextTail) {
    const auto press = [](const std::string& button) {
        Poke(button);
        Play(2);
    };
    const std::string first = TailOf("aunt");
    press("Next");
    EXPECT_EQ(TailOf("aunt"), first) << "nobody sits there";
    for (const std::string who : {"aunt", "baby-brother"}) {
        SCOPED_TRACE(who);
        Put(who, PositionOf(Find("Seat")) + Vector2{0, 1});
        ASSERT_EQ(HolderOf(who), "Seat");
        // Starts with the tail worn now. Three different ones are needed in the end, so buttons
        // that only swap two would fail. Whether Previous really goes back is not checked.
        std::set<std::string> tails{TailOf(who)};
        for (const char* button : {"Next", "Next", "Next", "Previous"}) {
            press(button);
            tails.insert(TailOf(who));
        }
        EXPECT_GT(tails.size(), 2);
        // Frees the seat for the next one, who could not be put there otherwise, and shows that a
        // sitter can be taken out again.
        Put(who, {-8, 1.5f});
        EXPECT_NE(HolderOf(who), "Seat");
    }
}

TEST_F(ReefScene, WhoSitsInTheShellGetsThingsIntoTheBucketInTheirHand) {
    GameObject& bucket =
        Copy(*Assets::Load<GameObject>("things/bucket.json"), &Find("Middle").GetTransform());
    bucket.SetName("bucket");
    const auto& aunt = *Find("aunt").GetComponent<CharacterController>();
    // The hand receives the bucket directly, before she sits down, so the test does not depend on
    // dragging it there.
    ASSERT_TRUE(aunt.socketData.handRight->TryToReceive(&bucket));
    Put("aunt", PositionOf(Find("Seat")) + Vector2{0, 1});
    ASSERT_EQ(HolderOf("aunt"), "Seat");
    Put("pearl", MiddleOf("bucket") + Vector2{0, 0.5f});
    // Any place beneath the bucket will do; the holder's name is printed only on failure.
    EXPECT_TRUE(Find("pearl").GetTransform().IsChildOf(bucket.GetTransform())) << HolderOf("pearl");
}

TEST_F(ReefScene, TheShellOffersATailThatOthersWear) {
    Put("aunt", PositionOf(Find("Seat")) + Vector2{0, 1});
    auto& tails = *ManagerRunner::Find<VelmoraManager>();
    // Enters every normal tail as worn by somebody else. Each friend has a name of their own, so
    // no entry replaces another.
    for (const CharacterFishTail* tail : tails.velmoraManagerData->normalFishTails)
        SetPaired(tails.usedFishTails.keys, tails.usedFishTails.values, Text("friend of " + tail->GetName()),
                  Text(tail->GetName()));
    const auto all = tails.velmoraManagerData;
    // For one press there is no list of tails at all. It must pass without a crash, and without a
    // warning too, as the house fails on log lines above Info unless errors are expected. The list
    // is put back before the press that counts.
    tails.velmoraManagerData = nullptr;
    Poke("Next");
    tails.velmoraManagerData = all;
    const std::string before = TailOf("aunt");
    Poke("Next");
    Play(2);
    EXPECT_NE(TailOf("aunt"), before);
}

TEST_F(ReefScene, EverythingWorksOnAfterABreak) {
    const Vector2 cave = PositionOf(Find("Hiding Fish"));
    // Each use runs once in full to be timed, then three times is cut short, disturbed and run
    // again. So a use must cope with whatever state it finds. The map sorts by name: the bubble
    // comes first, wherever it stands here.
    InterruptAndRepeat({
        {"hiding fish",
         [&] {
             // An earlier, interrupted round may have driven the fish away; 30 s bring it back, so
             // that the three taps start from a calm fish.
             Play(30);
             for (int tap = 0; tap < 3; ++tap) Tap(cave);
             EXPECT_TRUE(Find("Twin").IsActive());
             Play(30);
             EXPECT_TRUE(IsSeen("Hiding Fish"));
         }},
        {"weed",
         [] {
             // Lets a crab that is still out from the last round get home first, or the poke would
             // meet it halfway.
             Play(6);
             Poke("seaweed");
             EXPECT_TRUE(IsSeen("Crab"));
             Play(6);
             EXPECT_FALSE(IsSeen("Crab"));
         }},
        {"bubble",
         [] {
             // A failed ASSERT leaves only this lambda; the remaining rounds and uses still run.
             ASSERT_TRUE(WaitFor(BubbleIsUp, 40));
             Poke("Bubble");
             EXPECT_FALSE(BubbleIsUp());
         }},
        {"shell",
         [] {
             Play(3);
             // She may still be sitting there from the round before, and then needs no putting.
             if (HolderOf("aunt") != "Seat") Put("aunt", PositionOf(Find("Seat")) + Vector2{0, 1});
             EXPECT_EQ(HolderOf("aunt"), "Seat");
             const std::string before = TailOf("aunt");
             Poke("Next");
             Play(2);
             EXPECT_NE(TailOf("aunt"), before);
         }},
    });
}

TEST_F(ReefScene, TheTurtleCarriesWhoeverIsPutOntoItAndNobodyWhoStandsBeforeIt) {
    // Read once, as the place from which all offsets below are measured. At 1.1 below it one
    // stands before the turtle; from 0.7 below one rides.
    const Vector2 back = PositionOf(Find("Back"));
    for (const char* who : {"baby-brother", "aunt"})
        for (const auto& [finger, rides] : {std::pair{-1.1f, false}, {-0.7f, true}, {0.4f, true}}) {
            SCOPED_TRACE(who + std::to_string(finger));
            Put(who, back + Vector2{0, finger});
            EXPECT_EQ(HolderOf(who) == "Saddle", rides);
            // Off to the side, so that the next finger position is not tried by somebody already
            // in the saddle.
            Put(who, back + Vector2{5, 0.5f});
        }
}
