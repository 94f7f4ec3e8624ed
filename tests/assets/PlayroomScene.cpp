#include <unistd.h>

#include <filesystem>

#include "engine/Application.h"
#include "engine/assets/Assets.h"
#include "engine/assets/SceneFile.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "tests/Game.h"

class PlayroomScene : public Game {
protected:
    PlayroomScene() {
        Drawing::SetScreenSize({1366, 768});
        Application::SetPersistentDataPath(saves / "data/app/files");
        Assets::Load("settings.json");
        SceneFile::Load("house");
        Play(2);
        ManagerRunner::Find<RoomManager>()->GoToRoom("playroom", 0.5f, 0);
        Play(2);
        scene = Scene::Find("playroom");
    }
    ~PlayroomScene() override {
        std::filesystem::remove_all(saves);
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath("");
    }

    GameObject& Find(std::string_view name) const {
        for (GameObject* root : scene->GetRoots())
            for (GameObject* object : root->GetHierarchy())
                if (object->GetName() == name) return *object;
        throw std::invalid_argument(std::string(name));
    }
    static Vector2 PositionOf(const GameObject& object) { return object.GetTransform().GetPosition(); }
    static std::string FurnitureUnder(const GameObject& toy) {
        const GameObject* object = &toy;
        while (object->GetParent()) object = object->GetParent();
        return object->GetName();
    }
    static Vector2 OnScreen(Vector2 at) { return Camera::GetMain()->WorldToScreen(at); }
    static void LookAt(float x) { Camera::GetMain()->GetTransform().SetPosition({x, 3.84f, -10}); }

    static void Tap(Vector2 at) {
        Input::Down(0, OnScreen(at));
        Play(0.05f);
        Input::Up(0);
        Play(1);
    }
    // By its middle; lets go when its base is there.
    void Carry(const std::string& toy, Vector2 to) {
        GameObject& object = Find(toy);
        Vector2 from = object.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        Vector2 way = to - PositionOf(object);
        Input::Down(0, OnScreen(from));
        for (int step = 1; step <= 20; ++step) {
            Play(1 / 60.f);
            Input::Move(0, OnScreen(from + way * (static_cast<float>(step) / 20)));
        }
        Play(0.5f);
        Input::Up(0);
        Play(2);
    }

    const std::filesystem::path saves =
        std::filesystem::temp_directory_path() / ("playroom-" + std::to_string(getpid()));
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
