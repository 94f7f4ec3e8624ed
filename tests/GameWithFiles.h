/*
 * Gives each test process an assets folder of its own in the temporary directory, which is filled
 * by Write and removed at the end. Engine and tests share the folder setting, so the destructor
 * puts the usual one back.
 */
#pragma once
#include <filesystem>
#include <fstream>

#include "engine/assets/Assets.h"
#include "engine/assets/SceneFile.h"
#include "tests/Game.h"

// A game whose assets are what the test writes.
class GameWithFiles : public Game {
protected:
    GameWithFiles() { Assets::SetFolder(folder); }
    ~GameWithFiles() override {
        Assets::SetFolder("assets");
        std::filesystem::remove_all(folder);
    }
    void Write(const std::string& path, const std::string& text) const {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << text;
    }
    // Takes the JSON objects as they stand between the brackets, separated by commas.
    Scene& LoadScene(const std::string& objects) const {
        Write("scenes/room.json", "{\"objects\": [" + objects + "]}");
        return SceneFile::Load("room");
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("play-world-" + std::to_string(getpid()));
};
