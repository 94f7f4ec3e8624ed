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
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/world/DailyGiftManager.h"
#include "tests/Game.h"

// The game as children get it, with saves of its own.
class RealHouse : public Game {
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
    // Goes on until the app is killed.
    static void Play(float seconds, float frame = 1 / 60.f) {
        Game::Play(std::min(seconds, timeToLive), frame);
        if ((timeToLive -= seconds) < 0) throw Killed();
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
    static Vector2 PositionOf(const GameObject& object) { return object.GetTransform().GetPosition(); }
    static Vector2 OnScreen(Vector2 at) { return Camera::GetMain()->WorldToScreen(at); }
    static void LookAt(float x) { Camera::GetMain()->GetTransform().SetPosition({x, 3.84f, -10}); }
    static void Tap(Vector2 at) {
        Input::Down(0, OnScreen(at));
        Play(0.05f);
        Input::Up(0);
        Play(1);
    }
    static void Carry(Vector2 from, Vector2 to) {
        Hold(from, to);
        LetGo();
    }
    static void Hold(Vector2 from, Vector2 to) {  // and keep it in the hand
        Input::Down(0, OnScreen(from));
        for (int step = 1; step <= 20; ++step) {
            Play(1 / 60.f);
            Input::Move(0, OnScreen(Lerp(from, to, static_cast<float>(step) / 20)));
        }
        Play(0.5f);
    }
    static void Hold(const GameObject& toy, Vector2 to) {  // by its middle, with its base there
        const Vector2 from = toy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        Hold(from, from + to - PositionOf(toy));
    }
    static void LetGo() {
        Input::Up(0);
        Play(2);
    }

    // The app is put aside and killed, and started again.
    void StartAnew() {
        const std::string room = WhereAmI();
        Engine::Pause();
        Start();
        GoTo(room);
        Play(1);
    }
    // Does something, but only up to a certain moment.
    template <class Use>
    static void CutShort(float seconds, const Use& use) {
        timeToLive = seconds;
        try {
            use();
        } catch (const Killed&) {
        }
        timeToLive = std::numeric_limits<float>::infinity();
    }
    // The child leaves and comes back, or the app is put aside, and perhaps killed.
    void Disturb() {
        const int way = Random::Range(0, 3);
        if (way == 0) return StartAnew();
        if (way == 1) {
            Input::Up(0);
            const std::string room = WhereAmI();
            GoTo(room == "kitchen" ? "garden" : "kitchen");
            GoTo(room);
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
            timeToLive = Long;
            use();
            const float duration = Long - timeToLive;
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

private:
    struct Killed {};
    static inline float timeToLive = std::numeric_limits<float>::infinity();
};
