#include "services/start/ServicesManager.h"

#include <filesystem>

#include "engine/device/Application.h"
#include "framework/rooms/SaveManager.h"
#include "serializer/WithoutSavedForm.h"
#include "services/device/Ports.h"
#include "services/reports/AnalyticsManager.h"
#include "services/reports/NotificationManager.h"
#include "services/start/GameInformations.h"
#include "services/web/AppsflyerManager.h"
#include "services/web/AuthenticationManager.h"
#include "services/web/CrossPromoManager.h"
#include "services/web/DatabaseManager.h"
#include "services/web/Http.h"
#include "services/web/StorageManager.h"

namespace files = std::filesystem;

namespace {

// One that fails costs nobody but itself. Nor does one that isn't there.
template <class Service>
void Start(void (Service::*step)()) {
    if (Service* service = Service::Instance) Guarded(service, [&] { (service->*step)(); });
}

}  // namespace

void ServicesManager::Describe(Description<ServicesManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void ServicesManager::Initialize() {
    BaseManager::Initialize();
    localDataPath = MakeLocalFolder(CrossPromoFolder);
    Http::SetFilesFolder(localDataPath);
    Start(&AppsflyerManager::Initialize);
    Start(&StorageManager::Initialize);
    Start(&DatabaseManager::Initialize);
    Start(&CrossPromoManager::Initialize);
    Start(&AuthenticationManager::Initialize);
    ContinueRunning();
    Port<AppServices>::Get().Check({this, &ServicesManager::ServicesChecked});
    IsInitialized = true;
}

// The catalogue listens for what becomes of the user. A second run would tell everything twice.
void ServicesManager::ContinueRunning() {
    const AuthenticationManager* users = AuthenticationManager::Instance;
    const DatabaseManager* catalogue = DatabaseManager::Instance;
    if ((users && users->IsRunning()) || (catalogue && catalogue->IsRunning())) return;
    Start(&DatabaseManager::StartUp);
    Start(&AuthenticationManager::StartUp);
}

void ServicesManager::ServicesChecked(int status) {
    if (status != AppServices::Available)
        return Log::Info(
            Tag + "Not all dependencies of the app services could be resolved: " + std::to_string(status));
    Log::Info(Tag + "The dependencies of the app services are checked");
    Start(&AnalyticsManager::Initialize);
    Start(&NotificationManager::Initialize);
    Log::Info(Tag + "They are all there");
}

std::string ServicesManager::NameFolder(std::string_view key) {
    std::uint32_t hashes[] = {5381, 5381};
    for (std::size_t i = 0; i < key.size(); ++i)
        hashes[i % 2] = hashes[i % 2] * 33 ^ static_cast<unsigned char>(key[i]);
    return std::to_string(static_cast<std::int32_t>(hashes[0] + hashes[1] * 1566083941));
}

std::string ServicesManager::MakeLocalFolder(std::string_view key) {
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
    const std::string folder = parent + "/" + NameFolder(key);
    files::create_directories(folder, error);
    if (error) Log::Warning("Could not create folder with name " + std::string(key) + "\n" + error.message());
    return folder + "/";
}
