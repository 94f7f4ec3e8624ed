/*
 * Settles which folder the apps of a group use to tell each other things. MakeFolder prefers the
 * group's shared folder, falls back to the app's own persistent data path, and adds a subfolder
 * named by a hash. GetPath gives an empty text until MakeFolder has run.
 */
#include "services/web/LocalData.h"

#include <filesystem>

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "framework/rooms/SaveManager.h"
#include "services/start/GameInformations.h"

namespace files = std::filesystem;

constexpr std::string_view Key = "CrossPromoData";

void LocalData::MakeFolder() {
    const GameInformations* game = GameInformations::GetInstance();
    std::string parent = Application::GetPersistentDataPath();
    std::error_code error;
    if (game && !game->AppGroup.empty()) {
        const std::string& shared = FrameworkDirectories::GetSharingPath(game->AppGroup);
        files::create_directories(shared, error);
        if (error) {
            Log::Info("Using persistent data path for cross promo " + error.message());
        } else {
            parent = shared;
        }
    }
    path = parent + "/" + NameFolder(Key) + "/";
    files::create_directories(path, error);
    if (error) Log::Warning("Could not create folder with name " + std::string(Key) + "\n" + error.message());
}

std::string LocalData::NameFolder(std::string_view key) {
    std::uint32_t hashes[] = {5381, 5381};
    // Characters at even places go into the first hash, those at odd places into the second. For
    // "C" alone the first becomes 5381 * 33 ^ 67 = 177638.
    for (std::size_t i = 0; i < key.size(); ++i)
        hashes[i % 2] = hashes[i % 2] * 33 ^ static_cast<unsigned char>(key[i]);
    return std::to_string(static_cast<std::int32_t>(hashes[0] + hashes[1] * 1566083941));
}
