#include "engine/drawing/SpriteRenderer.h"
#include "framework/utility/ComponentExtensions.h"
#include "tests/assets/RealHouse.h"

class PlayroomScene : public RealHouse {
protected:
    PlayroomScene() {
        GoTo("playroom");
        scene = Scene::Find("playroom");
    }

    GameObject& Find(std::string_view name) const {
        for (GameObject* root : scene->GetRoots())
            for (GameObject* object : root->GetHierarchy())
                if (object->GetName() == name) return *object;
        throw std::invalid_argument(std::string(name));
    }
    static std::string FurnitureUnder(const GameObject& toy) {
        const GameObject* object = &toy;
        while (object->GetParent()) object = object->GetParent();
        return object->GetName();
    }

    // By its middle; lets go when its base is there.
    void Carry(const std::string& toy, Vector2 to) {
        GameObject& object = Find(toy);
        Vector2 from = object.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        RealHouse::Carry(from, from + to - PositionOf(object));
    }

    Scene* scene;
};

TEST_F(PlayroomScene, EveryPlaceTakesOnlyWhatFits) {
    const struct {
        std::string toy;
        Vector2 to;
        std::string holder;
    } cases[] = {
        {"drum", {-4.2f, 5.5f}, "shelf"},  // small toys
        {"teddy", {-3.2f, 4.6f}, "floor"}, {"apple", {-5.6f, 5.4f}, "floor"},
        {"teddy", {0, 3.4f}, "toy-box"},                                       // big ones too
        {"apple", {-0.5f, 3.4f}, "floor"}, {"cupcake", {8, 3.8f}, "table"},    // anything
        {"car", {9.4f, 3.9f}, "table"},    {"banana", {9.3f, 3.9f}, "plate"},  // food
        {"umbrella", {-7.7f, 4}, "rack"},                                      // what hangs
        {"boat", {-7.7f, 4}, "floor"},
    };
    for (const auto& [toy, to, holder] : cases) {
        LookAt(std::clamp(to.x, -5.f, 5.f));
        Carry(toy, to);
        EXPECT_EQ(FurnitureUnder(Find(toy)), holder) << toy;
    }
    for (const LogLine& line : log.lines) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
}

// Nobody measures pictures by hand, so a toy that is drawn anew still fits.
TEST_F(PlayroomScene, EveryToyIsAsLargeAsItsPicture) {
    const std::vector<Draggable*> toys = FindComponents<Draggable>(scene);
    EXPECT_GT(toys.size(), 10);
    for (const Draggable* toy : toys) {
        SCOPED_TRACE(toy->GetName());
        const Rect outline = toy->draggableCollider->GetBounds();
        const Rect picture =
            toy->GetTransform().Find("Look/Picture")->GetComponent<SpriteRenderer>()->GetBounds();
        EXPECT_NEAR((outline.Min() - picture.Min()).Length(), 0, 0.02);
        EXPECT_NEAR((outline.Max() - picture.Max()).Length(), 0, 0.02);
        EXPECT_NEAR(outline.y, PositionOf(toy->GetGameObject()).y, 0.02);
    }
}

TEST_F(PlayroomScene, LampBellAndDrawerAnswerATap) {
    Tap(PositionOf(Find("lamp")));
    EXPECT_TRUE(Find("Light").IsActive());
    Tap(PositionOf(Find("lamp")));
    EXPECT_FALSE(Find("Light").IsActive());

    Tap(PositionOf(Find("Drawer")));
    EXPECT_TRUE(Find("Mouse").IsActive());
    Tap(PositionOf(Find("Drawer")));
    EXPECT_TRUE(Find("Closed").IsActive());

    Vector2 bell = PositionOf(Find("bell")) - Vector2{0, 0.5f};
    Input::Down(0, OnScreen(bell));
    Play(0.02f);
    EXPECT_TRUE(Find("Left").IsActive());
}

TEST_F(PlayroomScene, TheRoomFollowsAToyToItsEnd) {
    Camera& camera = *Camera::GetMain();
    Vector2 car = Find("car").GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    Input::Down(0, OnScreen(car));
    Play(0.02f);
    Input::Move(0, OnScreen(car + Vector2{0.03f, 0}));
    Play(0.02f);
    Input::Move(0, {1360, 300});
    Play(3);
    EXPECT_NEAR(camera.GetView().Max().x, 16, 0.01);
    Input::Move(0, {5, 300});
    Play(5);
    EXPECT_NEAR(camera.GetView().x, -16, 0.01);
}
