#include "engine/device/Machine.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/SeedBag.h"
#include "framework/items/SeedPlant.h"
#include "framework/utility/ComponentExtensions.h"
#include "tests/assets/BigRoom.h"

namespace {

constexpr Vector2 OverBin{15.9f, 4}, Bin{15.9f, 2.8f}, OverCompost{25.3f, 4};
constexpr float GrowthTime = 5, FruitTime = 6;

// What grows, is laid, watered and thrown away behind the house.
class GardenGrowth : public BigRoom {
protected:
    GardenGrowth() : BigRoom("garden") {}

    void ComeBack() {
        GoTo("playroom");
        GoTo("garden");
    }
    void ComeBackTomorrow() {
        Engine::Pause();
        Start();
        GoTo("garden");
    }

    static std::vector<GameObject*> All(std::string_view name) {
        std::vector<GameObject*> found;
        for (GameObject* object : GetObjects(Scene::Find("garden")))
            if (object->GetName() == name && object->IsActiveInHierarchy()) found.push_back(object);
        return found;
    }
    static std::size_t Count(const std::string& made) { return All(made + "(Clone)").size(); }
    static void PutOne(const std::string& made, Vector2 to) {
        Hold(All(made + "(Clone)").at(0)->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
             to);
        LetGo();
    }

    static const SeedPlant& Plant(int pot) { return *All("plant-pot").at(pot)->GetComponent<SeedPlant>(); }
    static Vector2 PotAt(int pot) { return PositionOf(Plant(pot).GetGameObject()) + Vector2{0, 0.5f}; }
    static void Sow(const std::string& kind, int pot) {
        const Vector2 place = MiddleOf("seeds-" + kind);
        Hold("seeds-" + kind, PotAt(pot) + Vector2{0.3f, 1});
        Play(1.8f);
        LetGo();
        Put("seeds-" + kind, place);
    }
};

}  // namespace

TEST_F(GardenGrowth, EachPotBearsTheFruitThatIsOnTheBag) {
    const std::string kinds[] = {"strawberry", "lemon", "grapes"};
    for (int pot = 0; pot < 3; ++pot) Sow(kinds[pot], pot);
    Play(GrowthTime);
    for (int day = 0; day < 2; ++day, ComeBackTomorrow()) {
        for (const std::string& kind : kinds) {
            SCOPED_TRACE(kind);
            ASSERT_EQ(Count(kind), 3);
            PutOne(kind, {23, 0.9f});
            EXPECT_EQ(Count(kind), 3);
            Play(FruitTime);
            EXPECT_EQ(Count(kind), 4);
        }
    }
    Tap(PotAt(0));
    EXPECT_EQ(Count("strawberry"), 0);
    Sow("lemon", 0);
    Play(GrowthTime);
    EXPECT_EQ(Count("lemon"), 6);
}

TEST_F(GardenGrowth, WhatWasInterruptedIsSownAgain) {
    Hold("seeds-grapes", PotAt(0) + Vector2{0.3f, 1});
    Play(0.8f);
    ComeBackTomorrow();  // in the middle of it
    EXPECT_FALSE(Plant(0).growStarted);
    const Transform& picture = *Find("seeds-grapes").GetTransform().Find("Look");
    EXPECT_NEAR(Vector2(picture.GetLocalPosition()).Length(), 0, 0.01f);
    Sow("grapes", 0);
    ComeBackTomorrow();  // half grown
    Sow("grapes", 0);
    Play(GrowthTime);
    EXPECT_TRUE(Plant(0).grown);
    EXPECT_EQ(Count("grapes"), 3);
}

TEST_F(GardenGrowth, AnEmptyBagComesBackFullFromTheBin) {
    const Vector2 place = MiddleOf("seeds-lemon");
    const int seeds = Find("seeds-lemon").GetComponent<SeedBag>()->seedsCount;
    for (int seed = 0; seed < seeds; ++seed) Sow("lemon", 0);
    Tap(PotAt(0));
    Sow("lemon", 0);
    EXPECT_FALSE(Plant(0).growStarted);
    Put("seeds-lemon", OverBin);
    ComeBackTomorrow();
    Play(30);
    EXPECT_LT((MiddleOf("seeds-lemon") - place).Length(), 0.1f);
    Sow("lemon", 0);
    EXPECT_TRUE(Plant(0).growStarted);
}

TEST_F(GardenGrowth, TheBinGivesTheLastThingBackToTheFinger) {
    Put("seeds-strawberry", OverBin);
    Put("seeds-lemon", OverBin);
    for (const char* thing : {"seeds-lemon", "seeds-strawberry"}) {
        const Vector2 there{18, 1.5f};
        Tap(Bin);  // opens the lid
        Hold(Bin, there);
        LetGo();
        EXPECT_NEAR(MiddleOf(thing).x, there.x, 1) << thing;
        EXPECT_EQ(Find(thing).GetTransform().GetLocalScale().x, 1);
        Play(2);  // the lid closes
    }
}

TEST_F(GardenGrowth, WhatFallsOnTheCompostIsBackInItsPlaceLater) {
    const Vector2 place = MiddleOf("seeds-grapes");
    Put("seeds-grapes", OverCompost);
    EXPECT_FALSE(IsThere("seeds-grapes"));
    ComeBack();
    Play(30);
    EXPECT_TRUE(IsThere("seeds-grapes"));
    EXPECT_LT((MiddleOf("seeds-grapes") - place).Length(), 0.1f);
}

TEST_F(GardenGrowth, ApplesAndEggsNeitherRunOutNorPileUp) {
    const std::size_t apples = Count("tree-apple");
    for (int picked = 1; picked <= 3; ++picked) {
        PutOne("tree-apple", {-6.f - picked, 0.9f});
        EXPECT_EQ(Count("tree-apple"), apples + picked);
    }
    for (int visit = 0; visit < 4; ++visit) {
        ComeBack();
        Play(60);
        EXPECT_LE(Count("tree-apple"), apples + 3);
        EXPECT_EQ(Count("egg"), 3);  // one for each nest
    }
    EXPECT_EQ(Count("tree-apple"), apples);
    PutOne("egg", {26, 0.9f});
    Play(20);
    EXPECT_EQ(Count("egg"), 4);
}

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

TEST_F(GardenGrowth, HillsSlideWhenTheDeviceIsTilted) {
    const auto place = [](const char* layer) { return Find(layer).GetTransform().GetLocalPosition().x; };
    Machine::SetAcceleration(Vector3{0.5f, -0.8f, 0});
    Play(2);
    EXPECT_EQ(place("Lawn"), 0);
    EXPECT_NEAR(place("Near Hills"), 0.4f, 0.01f);
    EXPECT_NEAR(place("Clouds"), 0.8f, 0.01f);
    Machine::SetAcceleration({});
}
