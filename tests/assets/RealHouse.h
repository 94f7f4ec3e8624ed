#pragma once
#include <unistd.h>

#include <filesystem>
#include <functional>
#include <iostream>
#include <map>
#include <ranges>

#include "engine/assets/Assets.h"
#include "engine/assets/SceneFile.h"
#include "engine/device/Application.h"
#include "engine/device/StoredSettings.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/objects/Copy.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/world/DailyGiftManager.h"
#include "tests/Game.h"
#include "tests/Hand.h"

// The game as children get it, with saves of its own. It complains of nothing.
class RealHouse : public Game, protected Hand {
protected:
    RealHouse() {
        Drawing::SetScreenSize({1366, 768});
        Application::SetPersistentDataPath(saves / "data/app/files");
        FrameworkDirectories::Reset();  // whatever others left
        Start();
    }
    ~RealHouse() override {
        StoredSettings::DeleteAll();  // the next house would know them
        std::filesystem::remove_all(saves);
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath("");
        if (errorsExpected) return;
        for (const LogLine& line : log.lines) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
    }

    // Whatever was in memory is lost, as after a kill.
    void Start() {
        Engine::Reset();
        Assets::Load("settings.json");
        SceneFile::Load(entrance);
        for (int frame = 0; frame < 600 && !ManagerRunner::Find<RoomManager>(); ++frame)
            Engine::Step(1 / 60.f);
        rooms = ManagerRunner::Find<RoomManager>();
        ManagerRunner::Find<DailyGiftManager>()->enableDailyGifts = offersGifts;
        Play(1.5f);
    }
    void GoTo(const std::string& room) {
        rooms->GoToRoom(room, 0.5f, 0);
        Play(1.5f);
    }
    std::string WhereAmI() const { return rooms->GetCurrentRoom()->GetName(); }

    static GameObject& Find(std::string_view name) {  // in the room first, then on the menus
        for (const Scene* scene : Scene::GetOpen() | std::views::reverse)
            for (GameObject* object : GetObjects(scene))
                if (object->GetName() == name) return *object;
        throw std::invalid_argument(std::string(name));
    }
    static GameObject& Bring(const std::string& thing, Vector2 to) {  // another one, which falls from there
        GameObject& original = *Assets::Load<GameObject>(thing);
        GameObject& brought = ::Copy(original);
        ManagerRunner::Find<RoomManager>()->GetCurrentRoom()->GetSaveScene()->Take(brought);
        brought.SetName(original.GetName());
        brought.GetTransform().SetPosition(to);
        return brought;
    }
    static Vector2 PositionOf(const GameObject& object) { return object.GetTransform().GetPosition(); }
    static void LookAt(float x) { Camera::GetMain()->GetTransform().SetPosition({x, 3.84f, -10}); }
    void ComeBack() {  // after a look into another room
        const std::string room = WhereAmI();
        GoTo(room == "kitchen" ? "garden" : "kitchen");
        GoTo(room);
    }
    // The app is put aside and killed, and started again.
    void StartAnew() {
        const std::string room = WhereAmI();
        Engine::Pause();
        Start();
        GoTo(room);
        Play(1);
    }
    void OnEachVisit(const std::function<void()>& play) {
        play();
        ComeBack();
        play();
        StartAnew();
        play();
    }
    // The child leaves and comes back, or the app is put aside, and perhaps killed.
    void Disturb() {
        const int way = Random::Range(0, 3);
        if (way == 0) return StartAnew();
        if (way == 1) {
            Input::Up(0);
            ComeBack();
        } else {
            Engine::Pause();
            Engine::Resume();
        }
        Play(1);
    }
    // Each use is ended at a moment that chance decides, and then done again, to the end. Other moments with
    // --gtest_random_seed.
    void InterruptAndRepeat(const std::map<std::string, std::function<void()>>& uses) {
        constexpr float Long = 1000;
        const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
        std::cout << "Somebody leaves the " << WhereAmI() << ", seed " << seed << std::endl;
        Random::Seed(seed);
        for (const auto& [name, use] : uses) {
            SCOPED_TRACE(name);
            const float duration = CutShort(Long, use);
            for (int time = 0; time < 3; ++time) {
                const float moment = Random::Range(0.f, duration);
                SCOPED_TRACE("cut short after " + std::to_string(moment) + " s");
                CutShort(moment, use);
                Disturb();
                use();
            }
        }
    }

    bool offersGifts = false;        // the panel would lie over what other tests touch
    std::string entrance = "house";  // or the loader, which brings the services along
    const std::filesystem::path saves =
        std::filesystem::temp_directory_path() / ("house-" + std::to_string(getpid()));
    Ref<RoomManager> rooms;
};
