#include "engine/device/Application.h"

#include <SDL.h>
#include <stdlib.h>

const std::string& Application::GetPersistentDataPath() {
    if (!persistentDataPath.empty()) return persistentDataPath;
    // SDL takes an empty name for the root of the disk.
    for (const char* home : {"XDG_DATA_HOME", "HOME"})
        if (const char* folder = getenv(home); folder && !*folder) unsetenv(home);
    // Apps of one group are siblings below a folder named "data", on phones as on a desktop.
    if (char* path = SDL_GetPrefPath("PlayWorld", "data")) {
        persistentDataPath = std::string(path) + "playworld/files";
        SDL_free(path);
    }
    return persistentDataPath;
}
