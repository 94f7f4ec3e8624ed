#pragma once
#include <string_view>

#include "engine/objects/Scene.h"

// Scenes as people write them; docs/scenes.md tells the form.
class SceneFile {
public:
    // Opens assets/scenes/NAME.json beside the scenes that are open. Its objects wake when all is read. The game
    // stops meanwhile; see SceneLoading.
    static Scene& Load(std::string_view name);
    static bool Exists(std::string_view name);
    static std::string GetPath(std::string_view name);  // among the assets
    static Scene& Read(std::string_view name);  // the same, but not open yet
};
