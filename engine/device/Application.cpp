#include "engine/device/Application.h"

#include <SDL.h>

const std::string& Application::GetPersistentDataPath() {
    if (!persistentDataPath.empty()) return persistentDataPath;
    // Apps of one group are siblings below a folder named "data", on phones as on a desktop.
    if (char* path = SDL_GetPrefPath("PlayWorld", "data")) {
        persistentDataPath = std::string(path) + "playworld/files";
        SDL_free(path);
    }
    return persistentDataPath;
}
