/*
 * Plays out gardening in the garden room with simulated touches and checks what the scene holds
 * afterwards. The fixture's helpers look things up anew by name, so a test can go on after
 * StartAnew or ComeBack without keeping old pointers. Sow carries a bag to a pot and home again;
 * after that a test lets GrowthTime or FruitTime pass with Play and counts the fruit, which are
 * copies with "(Clone)" in their names. Pots are told apart by their index in that search, and
 * positions are in the room's units until OnScreen turns them into touches.
 */
#include "engine/device/Machine.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Lifecycle.h"
#include "framework/characters/CharacterController.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/SeedBag.h"
#include "framework/items/SeedPlant.h"
#include "framework/utility/ComponentExtensions.h"
#include "tests/assets/BigRoom.h"

namespace {

// OverBin has the same x as Bin and is 4 - 2.8 = 1.2 higher, so what is let go there comes down on
// the bin, while taps and grabs aim at Bin itself.
constexpr Vector2 OverBin{15.9f, 4}, Bin{15.9f, 2.8f}, OverCompost{25.3f, 4};
// Seconds for Play: from seed to ripe fruit, from a picked fruit to the next, and until a thing
// from bin or compost is back. If the game gets slower than these, the counts below come too
// early.
constexpr float GrowthTime = 5, FruitTime = 6, ReturnTime = 35;

// What grows, is laid, watered and thrown away behind the house.
class GardenGrowth : public BigRoom {
protected:
    GardenGrowth() : BigRoom("garden") {}

    // Matches the whole name and skips what is inactive or has an inactive parent. The order is
    // that of GetObjects, which the indices of pots rest on. The pointers belong to the scene, so
    // they mustn't be kept over a restart.
    static std::vector<GameObject*> All(std::string_view name) {
        std::vector<GameObject*> found;
        for (GameObject* object : GetObjects(Scene::Find("garden")))
            if (object->GetName() == name && object->IsActiveInHierarchy()) found.push_back(object);
        return found;
    }
    // Counts fruit wherever it is in the garden, hanging or lying. Picking one therefore changes
    // nothing here until another has grown.
    static std::size_t Count(const std::string& made) { return All(made + "(Clone)").size(); }
    // Takes the first copy found, whichever that is, and grabs it at the middle of its collider.
    // With no copy there, at(0) throws and the test fails.
    static void PutOne(const std::string& made, Vector2 to) {
        Hold(All(made + "(Clone)").at(0)->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
             to);
        LetGo();
    }

    // An index beyond the last pot throws in at(), and each "plant-pot" must have a SeedPlant, as
    // the result is dereferenced unchecked.
    static const SeedPlant& Plant(int pot) { return *All("plant-pot").at(pot)->GetComponent<SeedPlant>(); }
    // The pot is itself a Draggable and is found too, hence the 1 that is taken off: a pot with
    // three fruits yields 4 - 1 = 3.
    static std::size_t HangingIn(int pot) {
        return Plant(pot).GetGameObject().GetComponentsInChildren<Draggable>().size() - 1;
    }
    static Vector2 PotAt(int pot) { return PositionOf(Plant(pot).GetGameObject()) + Vector2{0, 0.5f}; }
    // The place of the bag is noted before it is moved, and the finger returns there before it
    // lets go. So the bag ends where it began, and the next Sow finds it there. Let go over the
    // pot instead, it would fall among the plants.
    static void Sow(const std::string& kind, int pot) {
        const Vector2 place = MiddleOf("seeds-" + kind);
        Hold("seeds-" + kind, PotAt(pot) + Vector2{0.3f, 1});
        Play(0.7f);
        See(place);
        // The place must be in view first, because the touch is given in screen coordinates.
        Input::Move(0, OnScreen(place));
        Play(0.2f);
        LetGo();
    }
    static void BringAnApple() {
        const HooksHeld held;  // until it is in its place
        Transform* lawn = Find("whale").GetTransform().GetParent();
        GameObject& apple = Copy(*Assets::Load<GameObject>("things/apple.json"), lawn);
        // Without this it would be called "apple(Clone)", and the tests that ask for "apple"
        // wouldn't find it.
        apple.SetName("apple");
        apple.GetTransform().SetPosition({22.5f, 0.8f});
    }
};

}  // namespace

// Each kind starts with 3 fruits. On day 0 one is carried off, which leaves the count at 3, and
// after FruitTime it is 4; day 1 starts from 3 + 1 and ends at 5. StartAnew stands in the loop's
// step, so it also runs after the last day, and the rest of the test begins in a restarted house.
TEST_F(GardenGrowth, EachPotBearsTheFruitThatIsOnTheBag) {
    const std::string kinds[] = {"strawberry", "lemon", "grapes"};
    for (int pot = 0; pot < 3; ++pot) Sow(kinds[pot], pot);
    Play(GrowthTime);
    for (int day = 0; day < 2; ++day, StartAnew()) {
        for (const std::string& kind : kinds) {
            SCOPED_TRACE(kind);
            ASSERT_EQ(Count(kind), 3 + day) << "what was picked is still there";
            PutOne(kind, {23, 0.9f});
            EXPECT_EQ(Count(kind), 3 + day);
            Play(FruitTime);
            EXPECT_EQ(Count(kind), 4 + day);
        }
    }
    // A tap on the pot must not shake the fruit off: all three still hang.
    Tap(PotAt(0));
    EXPECT_EQ(HangingIn(0), 3);
    Sow("lemon", 0);
    EXPECT_EQ(HangingIn(0), 0);
    // Two strawberries were carried off on the two days, and the three that hung in pot 0 fell
    // when lemon was sown over them.
    EXPECT_EQ(Count("strawberry"), 2 + 3) << "what was ripe lies there";
    Play(GrowthTime);
    // Pots 0 and 1 bear three lemons each, and two more lie where they were put.
    EXPECT_EQ(Count("lemon"), 6 + 2);
    Sow("grapes", 0);
    EXPECT_EQ(Count("strawberry"), 2 + 3) << "nothing ends before the child's eyes";
    // Moving one of the fallen strawberries marks it as touched. Once the view is elsewhere, the
    // two others go: 5 - 2 = 3, the two of before and this one.
    PutOne("strawberry", {23, 0.9f});
    LookAt(-5);
    Play(0.1f);
    EXPECT_EQ(Count("strawberry"), 2 + 1) << "what nobody touched made room";
}

// The bag is let go three quarters of a unit to the left of pot 0 and to the right of pot 2. It
// goes back to its place each time, so that it doesn't lie near the next pot.
TEST_F(GardenGrowth, SomethingGrowsInAnEmptyPotThatABagNearlyMisses) {
    const Vector2 place = MiddleOf("seeds-lemon");
    for (const auto& [pot, aside] : {std::pair{0, -0.75f}, {2, 0.75f}}) {
        Put("seeds-lemon", PotAt(pot) + Vector2{aside, 0.5f});
        EXPECT_TRUE(Plant(pot).growStarted) << pot;
        Put("seeds-lemon", place);
    }
}

// Pot 1 is moved 1.1 to the right of pot 0 at the same height; the -0.5 undoes what PotAt adds.
// The bag then glides 2.6 units in one second, from 1.2 left of pot 0 to 1.4 right of it, which is
// 1.4 - 1.1 = 0.3 beside pot 1, the same offset that Sow uses. Pot 0 must keep its grown plant,
// and pot 1 must have begun a new one.
TEST_F(GardenGrowth, SeedsAreForThePotWhereTheFingerRests) {
    for (int pot : {0, 1}) Sow("lemon", pot);
    Play(GrowthTime);
    const Vector2 first = PotAt(0), before = first + Vector2{-1.2f, 1}, over = first + Vector2{1.4f, 1};
    All("plant-pot").at(1)->GetTransform().SetPosition(first + Vector2{1.1f, -0.5f});  // they touch
    Hold("seeds-grapes", before);
    for (int step = 1; step <= 60; ++step)
        Input::Move(0, OnScreen(Lerp(before, over, static_cast<float>(step) / 60))), Play(1 / 60.f);
    Play(1);
    EXPECT_TRUE(Plant(0).grown) << "it was only passed";
    EXPECT_TRUE(Plant(1).growStarted && !Plant(1).grown);
}

// The pot is held at the door until the room changes. After a restart it must have the pot's own
// Draggable and three fruits; a fourth would mean that it bore again on top of the saved ones.
TEST_F(GardenGrowth, APotThatGoesThroughTheDoorBearsNoMoreThanBefore) {
    Sow("lemon", 2);
    Play(GrowthTime);
    Hold(PotAt(2) - Vector2{0, 0.3f}, {10.8f, 3});
    Play(3);
    ASSERT_EQ(WhereAmI(), "playroom");
    LetGo();
    StartAnew();
    EXPECT_EQ(Find("plant-pot").GetComponentsInChildren<Draggable>().size(), 1 + 3);
}

TEST_F(GardenGrowth, FruitGoesThroughTheDoorWithWhoeverHasIt) {
    const Vector2 door{10.8f, 3};
    Sow("lemon", 0);
    Sow("grapes", 1);
    Play(GrowthTime);
    Hold(MiddleOf("grapes(Clone)"), door);
    Play(3);
    ASSERT_EQ(WhereAmI(), "playroom");
    // MiddleOf has to find the grapes in the playroom, so a throw here means that they stayed
    // behind.
    EXPECT_NO_THROW(MiddleOf("grapes(Clone)"));
    LetGo();

    GoTo("garden");
    const GameObject& lemon = *All("lemon(Clone)").at(0);
    EXPECT_FALSE(lemon.GetTransform().Find("Shadow")->GetGameObject().IsActive()) << "it hangs";
    // Lays the lemon down near the boy first, so that it no longer hangs when his hand receives
    // it.
    Hold(MiddleOf("lemon(Clone)"), {8, 0.9f});
    LetGo();
    auto* boy = Find("teen-boy").GetComponent<CharacterController>();
    ASSERT_TRUE(boy->socketData.handRight->TryToReceive(&lemon.GetTransform()));
    Hold("teen-boy", door);
    Play(3);
    ASSERT_EQ(WhereAmI(), "playroom");
    // The check comes before StartAnew in each pass: the first sees the lemon as it arrived, the
    // second as it was restored.
    for (const char* visit : {"first", "after a kill"}) {
        SCOPED_TRACE(visit);
        EXPECT_EQ(HolderOf("lemon(Clone)"), "Hand Right Socket");
        StartAnew();
    }
}

// The bag is emptied twice, once to be thrown into the bin before a restart and once to be left
// lying. Pot 1 serves the first pass and pot 2 the second, because growStarted tells something
// only of a pot where nothing grew before.
TEST_F(GardenGrowth, AnEmptyBagComesBackFull) {
    const Vector2 place = MiddleOf("seeds-lemon");
    const int seeds = Find("seeds-lemon").GetComponent<SeedBag>()->seedsCount;
    for (const bool isThrownAway : {true, false}) {
        SCOPED_TRACE(isThrownAway);
        // Sowing again and again into the same pot uses up the bag while the other pots stay empty
        // for the check.
        for (int seed = 0; seed < seeds; ++seed) Sow("lemon", 0);
        const int next = isThrownAway ? 1 : 2;
        Sow("lemon", next);
        EXPECT_FALSE(Plant(next).growStarted);
        if (isThrownAway) {
            Put("seeds-lemon", OverBin);
            StartAnew();
        }
        Play(ReturnTime + 5);
        EXPECT_LT((MiddleOf("seeds-lemon") - place).Length(), 0.1f);
        Sow("lemon", next);
        EXPECT_TRUE(Plant(next).growStarted);
        Put("seeds-lemon", place);
    }
    // Leaves one seed, so a single Sow empties the bag. ComeBack must then refill it at once,
    // without the wait for ReturnTime.
    Find("seeds-lemon").GetComponent<SeedBag>()->usedCount = seeds - 1;
    Sow("lemon", 0);
    ComeBack();
    EXPECT_EQ(Find("seeds-lemon").GetComponent<SeedBag>()->usedCount, 0) << "also where it was left";
}

// The strawberry bag goes in first and the lemon bag last, so the lemon bag must come out first.
// Just x is compared with the place where the finger let go, since the bag falls from there.
TEST_F(GardenGrowth, TheBinGivesTheLastThingBackToTheFinger) {
    Put("seeds-strawberry", OverBin);
    Put("seeds-lemon", Bin);
    for (const char* thing : {"seeds-lemon", "seeds-strawberry"}) {
        const Vector2 there{18, 1.5f};
        Tap(Bin);  // opens the lid
        Hold(Bin, there);
        LetGo();
        EXPECT_NEAR(MiddleOf(thing).x, there.x, 1) << thing;
        // A thing that left the bin must have its full size again.
        EXPECT_EQ(Find(thing).GetTransform().GetLocalScale().x, 1);
        Play(4);  // the lid closes
    }
}

// The things stay findable by name and are held by the compost's "Earth", unlike the apple in the
// next test, which is gone at once.
TEST_F(GardenGrowth, WhatACompostCantEatLiesOnIt) {
    for (const char* thing : {"watering-can", "seeds-lemon", "flower"}) {
        Put(thing, OverCompost);
        EXPECT_EQ(HolderOf(thing), "Earth") << thing;
    }
}

TEST_F(GardenGrowth, WhatFallsOnTheCompostIsBackInItsPlaceLater) {
    BringAnApple();
    // Lets the apple come to rest, so that the place compared at the end is where it really lies.
    Play(1);
    const Vector2 place = MiddleOf("apple");
    Put("apple", OverCompost);
    EXPECT_FALSE(IsThere("apple"));
    ComeBack();
    Play(ReturnTime);
    EXPECT_TRUE(IsThere("apple"));
    EXPECT_LT((MiddleOf("apple") - place).Length(), 0.1f);
}

// The boy stands in the compost's socket and the apple is let go 0.4 above his position. It must
// vanish all the same, and not end up with him.
TEST_F(GardenGrowth, WhoStandsOnTheCompostKeepsNothingFromTheWorm) {
    BringAnApple();
    Put("teen-boy", OverCompost + Vector2{0, 2});
    ASSERT_EQ(HolderOf("teen-boy"), "Earth");
    Put("apple", PositionOf(Find("teen-boy")) + Vector2{0, 0.4f});
    EXPECT_FALSE(IsThere("apple"));
}

// Each picked apple is replaced at once, so three picks add 3. They lie at x = -7, -8 and -9, far
// from the view at 20, and during four visits of 240 seconds the surplus must go until the first
// count is reached again.
TEST_F(GardenGrowth, ApplesAndEggsNeitherRunOutNorPileUp) {
    const std::size_t apples = Count("tree-apple");
    for (int picked = 1; picked <= 3; ++picked) {
        PutOne("tree-apple", {-6.f - picked, 0.9f});
        EXPECT_EQ(Count("tree-apple"), apples + picked);
    }
    for (int visit = 0; visit < 4; ++visit) {
        ComeBack();
        LookAt(20);  // they end behind the child's back
        Play(240);
        EXPECT_LE(Count("tree-apple"), apples + 3);
        EXPECT_EQ(Count("egg"), 3);  // one for each nest
    }
    EXPECT_EQ(Count("tree-apple"), apples);
    LookAt(PositionOf(Find("hen-house")).x);
    Tap(MiddleOf("egg(Clone)"));
    Play(20);
    EXPECT_EQ(Count("egg"), 3) << "one that is only touched stays in its nest";
    // Now an egg really leaves its nest: three nests filled again and the one laid aside make 4.
    PutOne("egg", {26, 0.9f});
    Play(20);
    EXPECT_EQ(Count("egg"), 4);
}

// The picture tilts by 40 degrees while the can itself is held, so "Look" must be back at angle 0
// and at its parent's origin after the finger is gone. A second pot shows that the can works again
// after a stop.
TEST_F(GardenGrowth, TheCanSprinklesOverAPotAndStopsWithTheFinger) {
    const Transform& look = *Find("watering-can").GetTransform().Find("Look");
    auto& water = *look.Find("Picture/Water")->GetComponent<ParticleSystemEntity>();
    for (int pot : {0, 2}) {
        Hold("watering-can", PotAt(pot) + Vector2{0.3f, 1});
        Play(1);
        EXPECT_TRUE(water.IsEmitting());
        EXPECT_NEAR(look.GetLocalAngle(), 40, 0.1f);
        LetGo();
        EXPECT_FALSE(water.IsEmitting());
        EXPECT_NEAR(look.GetLocalAngle(), 0, 0.1f);
        EXPECT_NEAR(Vector2(look.GetLocalPosition()).Length(), 0, 0.01f);
    }
}

TEST_F(GardenGrowth, TheCanWatersFlowersInPotsAndWindowBoxes) {
    const auto& water = *Find("watering-can").GetTransform().Find("Look/Picture/Water");
    Transform& violet =
        Copy(*Assets::Load<GameObject>("things/violet.json"), &Find("Middle").GetTransform()).GetTransform();
    // The violet stands at 0.8 and is watered at 1.6, at the height of its blossom; the other two
    // points are flowers that the garden already has.
    violet.SetPosition({16, 0.8f});
    for (const Vector2 flowers : {Vector2{12.8f, 3.3f}, Vector2{12.5f, 2.5f}, Vector2{16, 1.6f}}) {
        Hold("watering-can", flowers + Vector2{0.5f, 0.8f});
        Play(1);
        EXPECT_TRUE(water.GetComponent<ParticleSystemEntity>()->IsEmitting()) << flowers.y;
        LetGo();
    }
}

// The can starts in the shallows, where it could be filled as well as pour. It is drawn to the
// flower bed in 20 steps of 0.03 seconds, and its place is read anew in each pass because it lies
// where it was last let go.
TEST_F(GardenGrowth, TheCanAlsoWatersFlowersWhenItComesFromThePond) {
    const auto& water = *Find("watering-can").GetTransform().Find("Look/Picture/Water");
    const auto isSprinkling = [&] { return water.GetComponent<ParticleSystemEntity>()->IsEmitting(); };
    const Vector2 flowers = PositionOf(Find("flower-bed")) + Vector2{0, 2};
    Put("watering-can", PositionOf(Find("Shallows")) + Vector2{0, 0.5f});
    for (bool isTappedFirst : {false, true}) {
        const Vector2 place = MiddleOf("watering-can");
        if (isTappedFirst) Tap(place);
        Input::Down(0, OnScreen(place));
        for (int step = 1; step <= 20; ++step)  // slowly: it is over both for a while
            Input::Move(0, OnScreen(Lerp(place, flowers, static_cast<float>(step) / 20))), Play(0.03f);
        float bow = 0;
        for (int i = 0; i < 20; ++i) {
            Play(0.05f);
            // The remainder turns an angle such as 352 into -8, and so the bow counts as 8
            // degrees, not 352. The largest value within a second is kept, as the flower sways.
            bow = std::max(bow, std::abs(std::remainder(Find("Lily").GetTransform().GetLocalAngle(), 360.f)));
        }
        EXPECT_GT(bow, 5);
        EXPECT_TRUE(isSprinkling()) << isTappedFirst;
        LetGo();
        EXPECT_FALSE(isSprinkling());
    }
}

TEST_F(GardenGrowth, NobodyStandsOnWater) {
    const Vector2 pond = PositionOf(Find("pond")), fountain = PositionOf(Find("fountain"));
    for (const auto& [thing, water, holder] : {std::tuple{"snail", pond, "Water"},
                                               {"snail", pond - Vector2{0, 0.8f}, "Water"},
                                               {"roly-poly", pond, "Water"},
                                               {"teen-boy", pond, "Bank"},
                                               {"teen-boy", pond - Vector2{0, 0.8f}, "Bank"},
                                               {"teen-boy", pond + Vector2{0, 0.8f}, "Bank"},
                                               {"teen-boy", pond - Vector2{0, 2.6f}, "Bank"},  // by the head
                                               {"teen-boy", fountain - Vector2{0, 0.6f}, "Bath"},
                                               {"teen-boy", fountain - Vector2{0, 1.6f}, "Bath"},
                                               {"whale", fountain - Vector2{0, 0.6f}, "Pool"}})
        for (const float height : {0.f, 2.5f}) {  // put there, and dropped
            // Hold moves the middle of a thing, but the case is about its feet. Adding the
            // distance between middle and position brings the feet to the wanted point: with the
            // middle 1 above them, the finger goes 1 higher.
            Hold(thing, water + Vector2{0, height} + MiddleOf(thing) - PositionOf(Find(thing)));
            LetGo(2.5f);
            EXPECT_EQ(HolderOf(thing), holder) << thing << " from " << height;
            // Not everyone has lids; where none are found the check passes.
            const Transform* lids = Find(thing).GetTransform().Find("Look/Picture/Asleep/Lids");
            EXPECT_FALSE(lids && lids->GetGameObject().IsActive()) << thing << " sleeps";
            // Takes it out of the water, so that the next height or case doesn't begin in the
            // socket that it tests.
            Put(thing, {MiddleOf(thing).x - 3, 2});
        }
}

// Both are aimed at the very same point, so the distance of 1.9 can come only from their moving
// apart.
TEST_F(GardenGrowth, WhoBathesInThePondMovesUpForTheNext) {
    for (const char* person : {"teen-boy", "teen-girl"}) {
        Put(person, PositionOf(Find("pond")) + MiddleOf(person) - PositionOf(Find(person)));
        ASSERT_EQ(HolderOf(person), "Bank");
    }
    EXPECT_GT(std::abs(PositionOf(Find("teen-boy")).x - PositionOf(Find("teen-girl")).x), 1.9f);
}

// The farther a layer, the more it slides: the lawn stays, the hills go 0.4 and the clouds 0.8.
// The acceleration is global to the Machine and is set back for the tests that follow.
TEST_F(GardenGrowth, HillsSlideWhenTheDeviceIsTilted) {
    const auto place = [](const char* layer) { return Find(layer).GetTransform().GetLocalPosition().x; };
    Machine::SetAcceleration(Vector3{0.5f, -0.8f, 0});
    Play(2);
    EXPECT_EQ(place("Lawn"), 0);
    EXPECT_NEAR(place("Near Hills"), 0.4f, 0.01f);
    EXPECT_NEAR(place("Clouds"), 0.8f, 0.01f);
    Machine::SetAcceleration({});
}

// Each step can start from whatever an interrupted run left behind, so it first looks at where its
// things are instead of relying on the step before.
TEST_F(GardenGrowth, WhatWasInterruptedCanBeDoneAgain) {
    const auto sow = [] {
        const SeedBag& bag = *Find("seeds-grapes").GetComponent<SeedBag>();
        // An empty bag can't be sown from; it is sent through the bin, and the next line waits
        // until it is back.
        if (bag.usedCount == bag.seedsCount) Put("seeds-grapes", OverBin);
        if (HolderOf("seeds-grapes") == "Inside") Play(ReturnTime);
        Put("seeds-grapes", {23, 1.5f});  // not before the pots
        Sow("grapes", 0);
        Play(GrowthTime);
        EXPECT_EQ(HangingIn(0), 3);
        PutOne("grapes", {24, 0.9f});
        Play(FruitTime);
        EXPECT_EQ(HangingIn(0), 3);
    };
    const auto water = [] {
        const Transform& look = *Find("watering-can").GetTransform().Find("Look");
        Hold("watering-can", PotAt(2) + Vector2{0.3f, 1});
        Play(1);
        EXPECT_NEAR(look.GetLocalAngle(), 40, 0.1f);
        LetGo();
        EXPECT_NEAR(look.GetLocalAngle(), 0, 0.1f);
        Put("watering-can", {26, 1.5f});
    };
    const auto throwAway = [] {
        // After an interruption the bag may already be in the bin, and then it has just to be
        // taken out.
        if (HolderOf("seeds-lemon") != "Inside") Put("seeds-lemon", OverBin);
        Play(3);  // the lid closes
        Tap(Bin);
        Hold(Bin, {17.5f, 1.5f});
        LetGo();
        EXPECT_NEAR(MiddleOf("seeds-lemon").x, 17.5f, 1);
    };
    const auto compost = [] {
        if (IsThere("apple")) Put("apple", OverCompost);
        Play(ReturnTime);
        EXPECT_TRUE(IsThere("apple"));
    };
    const auto pick = [] {
        PutOne("tree-apple", {-7, 0.9f});
        // Right after a pick each branch must have exactly one apple: neither bare nor with a
        // second one on top.
        for (const GameObject* branch : All("apple-branch"))
            EXPECT_EQ(branch->GetTransform().GetChildren().size(), 1);
        Play(20);
        PutOne("egg", {26, 0.9f});
    };
    BringAnApple();
    Play(60);
    InterruptAndRepeat(
        {{"sow", sow}, {"water", water}, {"throw away", throwAway}, {"compost", compost}, {"pick", pick}});
}
