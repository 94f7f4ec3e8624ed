#include "engine/device/Machine.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/SeedBag.h"
#include "framework/items/SeedPlant.h"
#include "framework/utility/ComponentExtensions.h"
#include "tests/assets/RealHouse.h"

// What grows, is laid, watered and thrown away behind the house.
class GardenGrowth : public RealHouse {
protected:
    GardenGrowth() { GoTo("garden"); }
    ~GardenGrowth() override {
        for (const LogLine& line : log.lines) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
    }

    static void LookAt(float x) {
        ManagerRunner::Find<RoomManager>()->MoveCamera(x, true, false);
        Play(0.7f);
    }
    void ComeBack() {
        GoTo("playroom");
        GoTo("garden");
    }
    void ComeBackTomorrow() {
        Engine::Pause();
        Start();
        GoTo("garden");
    }

    // What can be touched.
    static std::vector<GameObject*> All(std::string_view name) {
        std::vector<GameObject*> found;
        for (const Scene* scene : Scene::GetOpen())
            for (GameObject* object : GetObjects(scene))
                if (object->GetName() == name && object->IsActiveInHierarchy()) found.push_back(object);
        return found;
    }
    static Vector2 Middle(const GameObject& toy) {
        return toy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    }
    // Its base comes to the place, and stays there in the finger.
    static void Hold(const GameObject& toy, Vector2 at, float seconds = 0) {
        const Vector2 from = Middle(toy), to = from + at - PositionOf(toy);
        Input::Down(0, OnScreen(from));
        for (int step = 1; step <= 20; ++step) {
            Play(1 / 60.f);
            Input::Move(0, OnScreen(Lerp(from, to, static_cast<float>(step) / 20)));
        }
        Play(0.3f + seconds);
    }
    static void LetGo(float seconds = 1) {
        Input::Up(0);
        Play(seconds);
    }
    static void Carry(const GameObject& toy, Vector2 to) {
        Hold(toy, to);
        LetGo();
    }
    static void Sow(const std::string& kind, const GameObject& pot) {
        const GameObject& bag = Find("seeds-" + kind);
        const Vector2 place = PositionOf(bag);
        Hold(bag, PositionOf(pot) + Vector2{0.3f, 1}, 1.6f);
        LetGo(0.1f);
        Carry(bag, place);
    }
    static const SeedPlant& PlantIn(const GameObject& pot) { return *pot.GetComponent<SeedPlant>(); }

    static constexpr float GrowthTime = 5;
};

TEST_F(GardenGrowth, EachPotBearsTheFruitThatIsOnTheBag) {
    LookAt(20);
    const std::string kinds[] = {"strawberry", "lemon", "grapes"};
    for (int pot = 0; pot < 3; ++pot) Sow(kinds[pot], *All("plant-pot")[pot]);
    Play(GrowthTime);
    for (int day = 0; day < 2; ++day, ComeBackTomorrow()) {
        LookAt(20);
        for (const std::string& kind : kinds) {
            SCOPED_TRACE(kind);
            ASSERT_EQ(All(kind + "(Clone)").size(), 3);
            Carry(*All(kind + "(Clone)")[0], {24, 0.8f});
            Play(6);
            EXPECT_EQ(All(kind + "(Clone)").size(), 4);
        }
    }
    LookAt(20);
    const GameObject& pot = *All("plant-pot")[0];
    RealHouse::Tap(PositionOf(pot) + Vector2{0, 0.5f});
    EXPECT_EQ(All("strawberry(Clone)").size(), 0);
    Sow("lemon", pot);
    Play(GrowthTime);
    EXPECT_EQ(All("lemon(Clone)").size(), 6);
}

TEST_F(GardenGrowth, WhatWasInterruptedIsSownAgain) {
    LookAt(20);
    Hold(Find("seeds-grapes"), PositionOf(Find("plant-pot")) + Vector2{0.3f, 1}, 0.5f);
    ComeBackTomorrow();  // in the middle of it
    LookAt(20);
    EXPECT_FALSE(PlantIn(Find("plant-pot")).growStarted);
    const Transform& picture = *Find("seeds-grapes").GetTransform().Find("Look");
    EXPECT_NEAR(Vector2(picture.GetLocalPosition()).Length(), 0, 0.01f);
    Sow("grapes", Find("plant-pot"));
    ComeBackTomorrow();  // half grown
    LookAt(20);
    Sow("grapes", Find("plant-pot"));
    Play(GrowthTime);
    EXPECT_TRUE(PlantIn(Find("plant-pot")).grown);
    EXPECT_EQ(All("grapes(Clone)").size(), 3);
}

TEST_F(GardenGrowth, AnEmptyBagComesBackFullFromTheBin) {
    LookAt(20);
    const GameObject& bag = Find("seeds-lemon");
    const GameObject& pot = Find("plant-pot");
    for (int seed = 0; seed < 5; ++seed) Sow("lemon", pot);
    EXPECT_EQ(bag.GetComponent<SeedBag>()->usedCount, 5);
    RealHouse::Tap(PositionOf(pot) + Vector2{0, 0.5f});
    Sow("lemon", pot);
    EXPECT_FALSE(PlantIn(pot).growStarted);
    Carry(bag, PositionOf(Find("bin")) + Vector2{0, 1.4f});
    ComeBackTomorrow();
    Play(30);
    LookAt(20);
    EXPECT_LT(PositionOf(Find("seeds-lemon")).y, 1.5f);
    Sow("lemon", Find("plant-pot"));
    EXPECT_TRUE(PlantIn(Find("plant-pot")).growStarted);
}

TEST_F(GardenGrowth, TheBinGivesTheLastThingBackToTheFinger) {
    LookAt(18);
    const Vector2 bin = PositionOf(Find("bin"));
    Carry(Find("seeds-strawberry"), bin + Vector2{0, 1.4f});
    Carry(Find("seeds-lemon"), bin + Vector2{0, 1.4f});
    for (const char* thing : {"seeds-lemon", "seeds-strawberry"}) {
        RealHouse::Tap(bin + Vector2{0, 0.8f});  // opens the lid
        Input::Down(0, OnScreen(bin + Vector2{0, 0.8f}));
        Play(0.1f);
        Input::Move(0, OnScreen({18, 1.2f}));
        Play(0.5f);
        LetGo();
        EXPECT_NEAR(PositionOf(Find(thing)).x, 18, 1) << thing;
        EXPECT_EQ(Find(thing).GetTransform().GetLocalScale().x, 1);
        Play(2);  // the lid closes
    }
}

TEST_F(GardenGrowth, WhatFallsOnTheCompostIsBackInItsPlaceLater) {
    LookAt(22);
    const Vector2 place = PositionOf(Find("seeds-grapes"));
    Carry(Find("seeds-grapes"), PositionOf(Find("compost")) + Vector2{0, 1.5f});
    Play(1);
    EXPECT_FALSE(Find("seeds-grapes").IsActiveInHierarchy());
    ComeBack();
    Play(30);
    EXPECT_LT((PositionOf(Find("seeds-grapes")) - place).Length(), 0.1f);
}

TEST_F(GardenGrowth, ApplesAndEggsNeitherRunOutNorPileUp) {
    LookAt(-10);
    const std::size_t apples = All("tree-apple(Clone)").size();
    for (int picked = 1; picked <= 3; ++picked) {
        Carry(*All("tree-apple(Clone)")[0], {-6.f - picked, 0.8f});
        EXPECT_EQ(All("tree-apple(Clone)").size(), apples + picked);
    }
    for (int visit = 0; visit < 4; ++visit) {
        ComeBack();
        Play(60);
        EXPECT_LE(All("tree-apple(Clone)").size(), apples + 3);
        EXPECT_EQ(All("egg(Clone)").size(), 3);  // one for each nest
    }
    EXPECT_EQ(All("tree-apple(Clone)").size(), apples);
    LookAt(27);
    Carry(*All("egg(Clone)")[0], {26, 0.8f});
    Play(20);
    EXPECT_EQ(All("egg(Clone)").size(), 4);
}

TEST_F(GardenGrowth, TheCanSprinklesOverAPotAndStopsWithTheFinger) {
    GameObject& can = Find("watering-can");
    const Transform& look = *can.GetTransform().Find("Look");
    auto& water = *look.Find("Picture/Water")->GetComponent<ParticleSystemEntity>();
    LookAt(20);
    can.GetTransform().SetPosition({24, 0.8f, 0});
    Play(0.1f);
    for (int time = 0; time < 2; ++time) {
        Hold(can, PositionOf(*All("plant-pot")[1]) + Vector2{0.5f, 1}, 1);
        EXPECT_TRUE(water.IsEmitting());
        EXPECT_NEAR(look.GetLocalAngle(), 40, 0.1f);
        LetGo();
        EXPECT_FALSE(water.IsEmitting());
        EXPECT_NEAR(look.GetLocalAngle(), 0, 0.1f);
        EXPECT_NEAR(Vector2(look.GetLocalPosition()).Length(), 0, 0.01f);
    }
}

TEST_F(GardenGrowth, HillsSlideWhenTheDeviceIsTilted) {
    const auto place = [](const char* layer) { return Find(layer).GetTransform().GetLocalPosition().x; };
    Machine::SetAcceleration(Vector3{0.5f, -0.8f, 0});
    Play(2);
    EXPECT_EQ(place("Lawn"), 0);
    EXPECT_NEAR(place("Near Hills"), 0.4f, 0.01f);
    EXPECT_NEAR(place("Clouds"), 0.8f, 0.01f);
    Machine::SetAcceleration({});
}
