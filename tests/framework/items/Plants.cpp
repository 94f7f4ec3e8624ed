/*
 * Feeds a room written as JSON with simulated touches and played seconds, then checks how a seed
 * bag and a pot answer: seeds spent, growth, fruit and what survives a restart. Pour and Pick are
 * the gestures, while Pot, Picture, SeedsUsed and Fruits read the outcome from the live scene. The
 * files have to be written before Start loads them. The waits are chosen around three intervals in
 * that scene: 1 second to pour, 1 for each change of state and 5 for new fruit.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Socket.h"
#include "framework/items/SeedBag.h"
#include "framework/items/SeedPlant.h"
#include "tests/framework/House.h"

namespace {

// World points: the pot is at x 2 and its fruit positions have x 0 and 2, so the fruits are
// touched at x 2 and 4.
constexpr Vector2 OverPot{2, 2.5f}, Aside{-3, 4}, LeftFruit{2, 4}, RightFruit{4, 4};

// A bag of berry seeds and a pot stand on the kitchen floor.
class Plants : public House {
protected:
    Plants() {
        Write("tags/SocketTagValues.json", R"({"type": "SocketTagValues", "tags": [
            {"Key": "SANITARY_TRASHCAN", "Value": "tags/bin.json"}]})");
        // The pot and the bin's socket both name this one tag, which is how the bin can take the
        // pot.
        Write("tags/bin.json", R"({"type": "SocketTag"})");
        for (const char* picture : {"seed", "leaf", "tree"})
            Write(
                std::string("art/") + picture + ".svg",
                R"(<svg xmlns="http://www.w3.org/2000/svg" width="60" height="30"><rect width="60" height="30"/></svg>)");
        Write("things/berry.json", MakeToy("berry", 0));
        WriteScene(
            "kitchen",
            FloorWith(MakeToy("bag", -3, R"(,
            "SeedBag": {"plantStates": ["art/seed.svg", "art/leaf.svg", "art/tree.svg"], "pourDuration": 1,
                "seedsCount": 3, "fruit": "things/berry.json", "fruitPositions": [[0, 3, 0], [2, 3, 0]]},
            "DraggableInteractionsCustomizer": {"layerMask": ["Default"], "raycastSize": 1,
                "rawConditions": {"modules": [{"conditions": ["target name is pot", "target is_plant is true"]}]}},
            "children": [{"name": "look"}])") +
                      ", " + MakeToy("pot", 2, R"(,
            "DraggableSocketHandler": {"tagData": [{"tag": "tags/bin.json"}]},
            "SeedPlant": {"stateChangeInterval": 1, "generateItemsInterval": 5,
                "plantSpriteRenderer": "look/plant", "animator": "look/plant"},
            "children": [{"name": "look", "SpriteRenderer": {"sprite": "art/seed.svg"}, "children": [{"name": "plant", "active": false, "position": [0, 1], "SpriteRenderer": {},
                "ActionSpriteAnimator": {"stepByStep": true, "changeInterval": 0}}]}])")) +
                R"(, {"name": "bin", "position": [8, 3], "Zone": {}, "Socket": {"tags": ["tags/bin.json"]},
                                      "BoxCollider2D": {"isTrigger": true, "size": 2}})");
        Start();
    }

    // Looked up by name on each call, so a test that restarts the scene holds no reference from
    // before.
    static SeedPlant& Pot() { return *FindToy("pot")->GetComponent<SeedPlant>(); }
    static const SpriteRenderer& Picture() { return *Pot().plantSpriteRenderer; }
    static int SeedsUsed() { return FindToy("bag")->GetComponent<SeedBag>()->usedCount; }
    // The seconds are spent hovering over the pot. Releasing aside leaves only the hovering to
    // pour, while releasing at OverPot tests the letting go itself.
    static void Pour(float seconds, Vector2 release = Aside) {
        Draggable& bag = *FindToy("bag");
        // Read anew each time, because the bag need not lie where it started after an earlier
        // pour.
        const Vector2 from = bag.draggableCollider->GetBounds().Center();
        Press(from);
        Drag(from, OverPot);
        Play(seconds);
        Drag(OverPot, release);
        LetGo(0.1f);
    }
    // Where the fruits hang, from the left.
    static std::vector<float> Fruits() {
        std::vector<float> places;
        for (Draggable* fruit :
             Pot().GetTransform().GetChildren()[0]->GetGameObject().GetComponentsInChildren<Draggable>())
            places.push_back(fruit->GetTransform().GetLocalPosition().x);
        // The order of the children says nothing about their places, so sorting makes the
        // comparison with a fixed list possible.
        std::ranges::sort(places);
        return places;
    }
    static void Pick(Vector2 fruit) {
        Press(fruit);
        Drag(fruit, fruit + Vector2{4, 0});
        LetGo(0.1f);
    }
    using Places = std::vector<float>;
};

}  // namespace

TEST_F(Plants, GrowFromWhatABagPours) {
    // Half a second is less than the pourDuration of 1, so no seed may be spent; 1.2 seconds is
    // enough for one.
    Pour(0.5f);
    EXPECT_FALSE(Pot().growStarted);
    EXPECT_EQ(SeedsUsed(), 0);
    Pour(1.2f);
    EXPECT_TRUE(Pot().growStarted && !Pot().grown);
    EXPECT_EQ(SeedsUsed(), 1);
    Play(1);
    Pour(1.2f);  // another seed, while the first one still grows
    EXPECT_EQ(SeedsUsed(), 2);
    EXPECT_EQ(Fruits(), Places{});
    Play(3);
    EXPECT_TRUE(Pot().grown);
    EXPECT_EQ(Picture().sprite->GetName(), "tree");
    EXPECT_EQ(Fruits(), (Places{0, 2}));
    // Two of the three seeds are used by now. The first pour takes the last one and the second
    // finds none, so the count stops at 3.
    Pour(1.2f);
    Pour(1.2f);
    EXPECT_EQ(SeedsUsed(), 3);  // it is empty
    FindToy("bag")->DestroyMe(false, true, true);
    EXPECT_EQ(SeedsUsed(), 0);
}

TEST_F(Plants, GrowFromABagThatIsLetGoOverThePot) {
    // A tenth of a second is too short for pouring by hovering, so this seed can only come from
    // the release over the pot.
    Pour(0.1f, OverPot);
    EXPECT_TRUE(Pot().growStarted);
    EXPECT_EQ(SeedsUsed(), 1);
}

TEST_F(Plants, BearFruitAgainWhereItWasPicked) {
    Pour(1.2f);
    Play(4);
    Press(LeftFruit);  // a mere tap
    LetGo(0.1f);
    // Longer than the 5 seconds between fruits: a tapped fruit still holds its place, and no
    // second one grows there.
    Play(6);
    EXPECT_EQ(Fruits(), (Places{0, 2}));
    Pick(LeftFruit);
    Play(1);
    Pick(RightFruit);
    EXPECT_EQ(Fruits(), Places{});
    // About five seconds after the first pick one fruit is back, but in the place emptied last, x
    // 2. The other follows about a second later, as its pick did.
    Play(4);
    EXPECT_EQ(Fruits(), Places{2});
    Play(1.5f);
    EXPECT_EQ(Fruits(), (Places{0, 2}));

    // A tap on the pot itself uproots the plant: fruits and picture go, and the pot can be sown
    // again.
    Press({2, 1});
    LetGo(0.1f);
    EXPECT_FALSE(Pot().growStarted || Pot().grown);
    EXPECT_EQ(Fruits(), Places{});
    EXPECT_FALSE(Picture().sprite);
    Pour(1.2f);
    EXPECT_TRUE(Pot().growStarted);
}

TEST_F(Plants, BearFruitAgainHoweverLongAFingerRestedOnIt) {
    Pour(1.2f);
    Play(4);
    Press(LeftFruit);
    Play(6);  // it would be time for the next
    Drag(LeftFruit, LeftFruit + Vector2{4, 0});
    LetGo(0.1f);
    // The place became free only when the fruit was dragged off, so the 6 seconds of resting do
    // not count and the next one needs a full interval.
    EXPECT_EQ(Fruits(), Places{2});
    Play(6);
    EXPECT_EQ(Fruits(), (Places{0, 2}));
}

TEST_F(Plants, BearFruitThatStaysWhereItIsPutForAWhile) {
    Pour(1.2f);
    Play(4);
    Pick(LeftFruit);
    const auto count = [&] {
        const auto toys = FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene());
        return std::ranges::count(toys, "berry(Clone)", &Draggable::GetName);
    };
    Engine::Pause();
    Start();
    // Two hang on the plant and one was picked. The emptied place is already filled after the
    // restart, without any time played here.
    EXPECT_EQ(count(), 2 + 1);
    Press({2, 1});  // uprooted, it leaves them, too
    LetGo(1);
    Engine::Pause();
    Start();
    EXPECT_EQ(Fruits(), Places{});
    EXPECT_EQ(count(), 2 + 1);
    Play(910);
    EXPECT_EQ(count(), 2 + 1) << "Nothing ends before the child's eyes";
    // Time alone removes nothing that is in view. With the camera far away, a tenth of a second is
    // enough for all three to go.
    Camera::GetMain()->GetTransform().SetPosition({100, 0});
    Play(0.1f);
    EXPECT_EQ(count(), 0);
}

TEST_F(Plants, AreAsTheyWereAfterAKill) {
    const auto startAnew = [&] {
        Engine::Pause();
        Start();
    };
    Pour(1.2f);
    startAnew();
    Play(4);  // what was half grown grows on
    startAnew();
    EXPECT_EQ(Fruits(), (Places{0, 2}));
    EXPECT_EQ(Picture().sprite->GetName(), "tree");
    Press({2, 1});
    LetGo(0.1f);
    startAnew();
    // Either a missing sprite or an inactive object will do, since both leave nothing to see.
    EXPECT_FALSE(Picture().sprite && Picture().GetGameObject().IsActive());

    ASSERT_TRUE(
        FindComponent<Socket>(rooms->GetCurrentRoom()->GetSaveScene())->TryToReceive(&Pot().GetGameObject()));
    Play(1);
    startAnew();
    EXPECT_FALSE(Pot().IsEnabled());
    // A direct call goes round the bag and its conditions, so the refusal has to come from the
    // plant itself.
    Pot().StartGrowing();
    EXPECT_FALSE(Pot().growStarted);  // not in the bin
}
