/*
 * Runs the game for a benchmark, with its saves in a folder named after the process. Both
 * constructors point the game to that folder, set the first room, load a scene and fetch the room
 * manager; from then on GoTo and Play move it along. The engine and the directories belong to the
 * whole process, so only one house may stand at a time.
 */
#pragma once
#include <unistd.h>

#include <filesystem>
#include <functional>

#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/assets/SceneFile.h"
#include "engine/device/Application.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"

// The game as children get it, with saves of its own.
class House {
public:
    explicit House(const std::string& startRoom = "menu") {
        Enter(startRoom, "house");
        rooms = ManagerRunner::Find<RoomManager>();
        Play();
    }
    // Through the loader, like players. It plays frames with this until the first room is open.
    explicit House(const std::function<void()>& frame) {
        Enter("menu", "loader");
        // A frame comes before the first look, and the manager is looked up again after each, as
        // it may not exist yet.
        do {
            frame();
            rooms = ManagerRunner::Find<RoomManager>();
        } while (!rooms || rooms->IsSwitching());
    }
    ~House() {
        Engine::Reset();
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath("");
        // Last, when the engine and the paths have let go of the folder.
        std::filesystem::remove_all(folder);
    }

    void GoTo(const std::string& room) {
        rooms->GoToRoom(room, 0.5f, 0);
        Play();
    }
    static void Play(int frames = 60) {
        while (frames-- > 0) Engine::Step(1 / 30.f);
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("bench-house" + std::to_string(getpid()));
    RoomManager* rooms = nullptr;

private:
    void Enter(const std::string& startRoom, const std::string& scene) {
        Application::SetPersistentDataPath(folder / "data/app/files");
        FrameworkDirectories::Reset();
        Assets::Load("settings.json");
        Assets::Load<RoomManager>("managers/rooms.json")->StartRoom =
            Assets::Load<Room>("rooms/" + startRoom + ".json");
        SceneFile::Load(scene);
    }
};
