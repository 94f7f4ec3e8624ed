/*
 * Checks that spawners hand out copies at the right time and place, and that those copies last
 * exactly as long as they should. Make sets up a spawner before its hooks run, MakeBranch gives
 * the common case of one that refills itself, and Count finds the copies by their name. Time that
 * has run out shows only when the camera looks elsewhere, so LookAway comes before such checks. A
 * tilting background is tested beside them, and the last test takes two spawners through doors,
 * where supplies must neither double nor get lost.
 */
#include "engine/device/Machine.h"
#include "engine/drawing/Camera.h"
#include "framework/effects/Paralax.h"
#include "framework/items/SimpleSpawner.h"
#include "framework/wiring/EventDelayer.h"
#include "tests/framework/Diary.h"
#include "tests/framework/House.h"
#include "tests/framework/Playroom.h"

namespace {

constexpr Vector2 Branch{3, 5};

// Eggs are copies of one that lies aside.
class Supply : public Playroom {
protected:
    Supply() {
        // The pattern lies far to the left, out of the way of the places that the tests touch. Its
        // copies get "(Clone)" added to the name, so it is not counted itself.
        egg = &MakeToy({-9, 1.5f}).GetGameObject();
        egg->SetName("egg");
        egg->GetComponent<Draggable>()->SetOriginalParent(floor);
    }

    template <class Spawner>
    Spawner& Make(const std::function<void(Spawner&)>& set) {
        HooksHeld held;
        auto& spawner = GameObject::Make("spawner").AddComponent<Spawner>();
        // Set before the caller's function runs, so a test can replace this limit with its own.
        spawner.spawnTimeLimit = 1;
        set(spawner);
        return spawner;
    }
    // Where apples grow.
    ConstantSimpleSpawner& MakeBranch() {
        return Make<ConstantSimpleSpawner>([&](auto& spawner) {
            spawner.GetTransform().SetPosition(Branch);
            spawner.item = egg;
            spawner.spawnTransform = &spawner.GetTransform();
            spawner.beginFallAfter = false;
            // No wait between two apples: as soon as one is taken, the next may come.
            spawner.spawnTimeLimit = 0;
            spawner.destroyAfterSeconds = 5;
        });
    }
    static int Count() {
        auto eggs = FindComponents<Draggable>(Scene::GetOpen().front(), true);
        return static_cast<int>(std::ranges::count(eggs, "egg(Clone)", &Draggable::GetName));
    }
    static void LookAway() {
        // Expired things stay while they are in view, so the camera has to move and a moment has
        // to pass before they can go.
        Camera::GetMain()->GetTransform().SetPosition({100, 0});
        Play(0.1f);
    }

    GameObject* egg;
};

}  // namespace

TEST_F(Supply, ComesAtIntervalsIntoFreePlaces) {
    auto& nests = Make<SimpleSpawner>([&](auto& spawner) {
        spawner.items = {egg};
        for (float x : {0.f, 2.f}) {
            spawner.spawnTransforms.push_back(&GameObject::Make("nest").GetTransform());
            spawner.spawnTransforms.back()->SetPosition({x, 5});
        }
        spawner.beginFallAfter = false;
        spawner.destroyAfterSeconds = -1;
    });
    Play(0.1f);
    nests.SpawnItem();
    // Comes within the spawnTimeLimit of 1 second and is refused, so one egg is there and not two.
    nests.SpawnItem();
    EXPECT_EQ(Count(), 1);
    Play(1.1f);
    // The sound of the first one still follows the nest.
    GameObject::Make("sound", *nests.spawnTransforms[0]).AddComponent<AudioController>();
    GameObject::Make("sound", *nests.spawnTransforms[1]).AddComponent<AudioController>();
    // Waiting 1.1 seconds removes the time limit as a reason to refuse. Six chances for two nests
    // still give two eggs: an egg blocks its nest, a sound under the nest does not.
    for (int tries = 0; tries < 5; ++tries) nests.SpawnItem(), Play(1.1f);
    EXPECT_EQ(Count(), 2);
    EXPECT_EQ(nests.GetLastSpawned()->GetTransform().GetPosition().y, 5);  // hangs there
}

TEST_F(Supply, NeedsSomethingToMakeAndAPlaceForIt) {
    auto& nothing = Make<SimpleSpawner>([](auto&) {});
    // Has something to copy but no place for it, which yields nothing. Only the lack of an item is
    // expected to be logged below.
    auto& nowhere = Make<SimpleSpawner>([&](auto& spawner) { spawner.item = egg; });
    Play(0.1f);
    nowhere.SpawnItem();
    EXPECT_EQ(Count(), 0);
    nothing.SpawnItem();
    EXPECT_NE(log.lines.back().text.find("missing required item(s) for spawn!"), std::string::npos);
    // Tells the fixture that the logged error belongs to this test.
    errorsExpected = true;
}

TEST_F(Supply, ComesRightUnderTheFinger) {
    auto& carton = Make<SimpleSpawner>([&](auto& spawner) {
        GameObject& object = spawner.GetGameObject();
        object.GetTransform().SetPosition(Branch);
        object.template AddComponent<BoxCollider2D>().SetTrigger(true);
        object.template AddComponent<Clickable>();
        spawner.item = egg;
        spawner.generateInPointer = true;
    });
    carton.GetComponent<Clickable>()->pointerDown.listeners.emplace_back(&carton, "SpawnItem",
                                                                         std::vector<Value>{});
    // Makes another scene the active one, where new objects could easily land. The egg has to join
    // the scene of its carton all the same.
    Scene::SetActive(Scene::Open("managers"));
    Play(0.1f);
    Press(Branch);
    ASSERT_TRUE(carton.GetLastSpawned());
    auto* given = carton.GetLastSpawned()->GetComponent<Draggable>();
    // The press that creates the egg also picks it up, so the same finger can drag it on without
    // letting go.
    EXPECT_TRUE(given->IsInHand());
    EXPECT_EQ(given->GetGameObject().GetScene(), carton.GetGameObject().GetScene());
    Drag(Branch, {0, 5});
    EXPECT_NEAR(given->GetTransform().GetPosition().x, 0, 0.01f);
    Release();
    Play(2);
    EXPECT_NEAR(given->GetLowestPoint(), 1, 0.02f);
    given->DestroyMe(false, true, true);  // eaten: no home waits for it
    Play(0.1f);
    EXPECT_EQ(Count(), 0);
}

TEST_F(Supply, NeverEndsOnABranch) {
    ConstantSimpleSpawner& branch = MakeBranch();
    Play(0.1f);
    ASSERT_EQ(Count(), 1);
    Ref<GameObject> first = branch.GetLastSpawned();
    Press(Branch);
    Drag(Branch, {0, 5});
    Release();
    // The next apple is there at once after the first is taken, without any time being played in
    // between.
    EXPECT_EQ(Count(), 2);
    EXPECT_NE(branch.GetLastSpawned(), first);
    Play(2);
    EXPECT_LT(first->GetTransform().GetPosition().y, 2);

    Ref<GameObject> second = branch.GetLastSpawned();
    Press(Branch);  // a mere tap
    Release();
    // A tap is enough to make the apple fall, and the branch fills up again behind it.
    Play(2);
    EXPECT_LT(second->GetTransform().GetPosition().y, 2);
    EXPECT_EQ(branch.GetLastSpawned()->GetTransform().GetPosition(), Vector3(Branch));
    // With a limit of 1 second, the tap 0.3 seconds after the first finds the branch not yet
    // ready. The branch must catch up later instead of staying bare.
    branch.spawnTimeLimit = 1;
    for (int time = 0; time < 2; ++time) {  // the second one too soon
        Press(Branch);
        Release();
        Play(0.3f);
    }
    Play(1);
    EXPECT_TRUE(branch.GetLastSpawned());
    // Longer than the destroyAfterSeconds of 5, so the fallen apples have expired. The one still
    // on the branch has hung just as long and must stay, which leaves a count of 1.
    Play(12.5f);  // nobody picks any more, and their time is up
    LookAway();
    EXPECT_TRUE(branch.GetLastSpawned());
    EXPECT_EQ(Count(), 1);
}

TEST_F(Supply, LastsWhileSomebodyHasIt) {
    SocketTag* tag = New<SocketTag>();
    // Replaces the common egg by one that fits the pan, and has to happen before MakeBranch, which
    // takes over the egg of that moment.
    egg = &MakeToy({-9, 1.5f}, tag).GetGameObject();
    egg->SetName("egg");
    Socket& pan = MakeSocket({-3, 3}, tag);
    ConstantSimpleSpawner& branch = MakeBranch();
    Play(4);
    // A Ref turns false when its object is destroyed, so the checks below can ask whether the egg
    // still exists.
    Ref<GameObject> picked = branch.GetLastSpawned();
    Press(Branch);
    Drag(Branch, {0, 5});
    // Six seconds in the hand, and later six in the pan, each exceed the lifetime of 5. Neither
    // may count while somebody or something holds the egg.
    Play(6);
    ASSERT_TRUE(picked);  // in the finger
    Drag({0, 5}, {-3, 3});
    Release();
    Play(6);
    ASSERT_EQ(pan.Count(), 1);
    Carry({-3, 3}, {3, 1.5f}, 0.5f);
    // With the half second of the carry this makes 3.5 seconds lying free, still below 5. The 2
    // seconds after it pass the limit, and only the view keeps the egg then.
    Play(3);
    EXPECT_TRUE(picked);
    Play(2);
    EXPECT_TRUE(picked) << "not before the child's eyes";
    LookAway();
    EXPECT_FALSE(picked);
}

TEST_F(Supply, SlidesWhatIsFarWhenTheDeviceIsTilted) {
    auto& view = GameObject::Make("view").AddComponent<Paralax>();
    for (int layer = 0; layer < 3; ++layer) view.layers.push_back(&GameObject::Make("layer"));
    view.layers[2]->GetTransform().SetLocalPosition({0, 3});
    const auto settle = [&](float tilt) {
        Machine::SetAcceleration(Vector3{tilt, -1});
        Play(3);
        std::vector<float> places;
        for (GameObject* layer : view.layers)
            places.push_back(std::round(layer->GetTransform().GetLocalPosition().x * 100) / 100);
        return places;
    };
    // Layer 0 stays and layer 2 moves twice as far as layer 1. The shift is not simply
    // proportional to the tilt: 0.2 moves layer 1 by 0.1, but 0.7 moves it by 0.2 and not by 0.35.
    EXPECT_EQ(settle(0.7f), (std::vector<float>{0, 0.2f, 0.4f}));
    EXPECT_EQ(settle(-0.2f), (std::vector<float>{0, -0.1f, -0.2f}));
    EXPECT_EQ(settle(0), (std::vector<float>{0, 0, 0}));
    EXPECT_EQ(view.layers[2]->GetTransform().GetLocalPosition().y, 3);
    // The acceleration is set for the whole machine and not for this scene, so it is put back for
    // the tests that follow.
    Machine::SetAcceleration({});
}

// An apple hangs on a tree, and eggs lie in a nest.
TEST_F(House, ASupplyGoesOnAfterTheDoor) {
    Write("things/apple.json", MakeToy("apple", 0));
    Write("things/egg.json", MakeToy("egg", 0));
    WriteScene("kitchen", FloorWith("") + R"(, {"name": "tree", "position": [0, 5], "ConstantSimpleSpawner": {
        "item": "things/apple.json", "spawnTransform": "#Transform", "spawnTimeLimit": 0, "beginFallAfter": false}},
        {"name": "nest", "position": [-5, 5], "ConstantSimpleSpawner": {
        "spawnOptions": "AutoSpawn", "items": ["things/egg.json"], "spawnTransforms": ["#Transform"],
        "spawnTimeLimit": 3, "beginFallAfter": false}})");
    Start();
    // Long enough for the nest's interval of 3 seconds to pass several times; an occupied place
    // must still not get a second egg.
    Play(10);
    for (int visit = 0; visit < 3; ++visit) {
        EXPECT_EQ(Toys(), "apple(Clone) egg(Clone) ");
        // Counts every toy in the room's save scene, so a duplicate would show up here after any
        // of the visits.
        EXPECT_EQ(FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene(), true).size(), 2);
        GoTo("garden");
        GoTo("kitchen");
        Play(5);
    }
    // A finger takes both, and they fall.
    for (const char* name : {"apple(Clone)", "egg(Clone)"}) {
        SCOPED_TRACE(name);
        Ref<Draggable> thing = FindToy(name);
        // Aims half a unit above the toy's own position, to touch its body.
        const Vector2 at = thing->GetTransform().GetPosition() + Vector3{0, 0.5f};
        Press(at);
        Drag(at, at + Vector2{2, 0});
        Input::Up(0);
        Play(2);
        EXPECT_LT(thing->GetTransform().GetPosition().y, 2);
        GoTo("garden");  // eaten after another door, it is gone for good
        GoTo("kitchen");
        Draggable* there = nullptr;
        // A new toy of the same name may hang in the old place by now. The height tells them
        // apart: what was taken lies below 2, while the spawners are at 5.
        for (Draggable* toy : FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene(), true))
            if (toy->GetName() == name && toy->GetTransform().GetPosition().y < 2) there = toy;
        ASSERT_TRUE(there);
        Ref<Draggable> eaten = there;
        there->DestroyMe(false, true, true);
        Play(0.1f);
        // Destroyed for good: having been through a door must not have given it a home to return
        // to.
        EXPECT_FALSE(eaten);
    }
}
