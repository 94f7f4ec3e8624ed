#include "services/web/CrossPromoManager.h"

#include <filesystem>

#include "engine/device/Files.h"
#include "engine/device/Machine.h"
#include "serializer/WithoutSavedForm.h"
#include "services/device/TimeText.h"
#include "services/start/GameInformations.h"
#include "services/web/AppsflyerManager.h"
#include "services/web/AuthenticationManager.h"
#include "services/web/DatabaseManager.h"

namespace {

constexpr std::string_view Extension = ".cpid";
constexpr std::uintmax_t MostBytes = 1 << 16;  // of an entry's file, which other apps write too

// Empty when there is none, or none of ours.
std::string ReadEntry(const std::string& path) {
    std::error_code error;
    return std::filesystem::file_size(path, error) <= MostBytes ? Files::ReadText(path) : "";
}

}  // namespace

void CrossPromoManager::Describe(Description<CrossPromoManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void CrossPromoManager::OnCreated() {
    BaseManager::OnCreated();
    if (const GameInformations* game = GameInformations::GetInstance()) GameId = game->GameId;
    CrossPromoGeneralData::Store = ApplicationStore::PlayStore;  // whatever the app's own
}

void CrossPromoManager::OnFirstFrame() {
    DatabaseManager::Instance->OnCrossPromoDataRetreived +=
        {this, &CrossPromoManager::DatabaseManager_OnCrossPromoDataRetreived};
}

void CrossPromoManager::Initialize() {
    BaseManager::Initialize();
    _dataFolder = ServicesManager::GetLocalDataPath() + ServicesManager::NameFolder("Data");
    IsInitialized = true;
}

const FirebaseUser::InstalledGames& CrossPromoManager::GetThisGame() {
    const Text now = ToText(Machine::GetTime());
    if (!_thisGame) _thisGame = {GameId, {AppsflyerManager::Instance->GetMediaSource(), now, now}};
    return *_thisGame;
}

void CrossPromoManager::DatabaseManager_OnCrossPromoDataRetreived(const CrossPromoItems& items,
                                                                  ResponseCodes code) {
    if (code == ResponseCodes::NoGameFound) {
        Log::Info(Tag +
                  "(OnCrossPromoDataRetreived): No games found...Trying to load from saved data if exists.");
        Load();
        SetupLists();
    } else {
        Log::Info(Tag + "(OnCrossPromoDataRetreived): Games found: " + std::to_string(items.size()) + ".");
        AllGames = items;
        SetupLists();
        Save();
    }
    wait.Stop();
    wait = StartRoutine(*this, WaitForBanners());
}

void CrossPromoManager::Load() {
    std::error_code error;
    std::vector<std::string> paths;
    for (const auto& file : std::filesystem::directory_iterator(_dataFolder, error))
        if (file.path().extension() == Extension) paths.push_back(file.path());
    if (paths.empty()) return Log::Info("No data found for cross promo");
    std::ranges::sort(paths);
    AllGames.clear();
    for (const std::string& path : paths) {
        try {
            AllGames.push_back(CrossPromoItem::CreateFromJson(JsonRecord::Parse(ReadEntry(path))));
        } catch (const std::exception& error) {
            Log::Warning(Tag + path + " is left out: " + error.what());
        }
    }
}

void CrossPromoManager::SetupLists() {
    PromoGames.clear();
    AlreadyBoughtGames.clear();
    const std::vector<int> bought = AuthenticationManager::Instance->CurrentUser.GetGameIds();
    for (const std::shared_ptr<CrossPromoItem>& item : AllGames) {
        if (!CrossPromoGeneralData::CanShowGame(item->CrossPromoData)) continue;
        if (std::ranges::count(bought, item->BasicData.id)) {
            AlreadyBoughtGames.push_back(item);
        } else if (item->BasicData.id != GameId &&
                   PromoGames.size() < static_cast<std::size_t>(PromoGamesCount)) {
            PromoGames.push_back(item);
        }
    }
}

void CrossPromoManager::Save() {
    for (const std::shared_ptr<CrossPromoItem>& item : AllGames) {
        const std::string path = GetPath(item->BasicData.bundle);
        const std::string text = JsonRecord::ToText(JsonRecord::Write(*item));
        if (ReadEntry(path) != text) Files::ReplaceText(path, text);
    }
    for (const std::shared_ptr<CrossPromoItem>& item : PromoGames) item->DownloadBanner();
}

std::string CrossPromoManager::GetPath(const std::string& bundle) const {
    return _dataFolder + "/" + bundle + std::string(Extension);
}

Routine CrossPromoManager::WaitForBanners() {
    if (!GetPromoGame()) {
        Log::Info("Promo game is null");
        co_return;
    }
    const CrossPromoItems games = PromoGames;
    for (const std::shared_ptr<CrossPromoItem>& item : games)
        if (item->GetBannerUrl().empty()) co_await Until([&item] { return item->GetIsDoneBanner(); });
    co_await NextFrame();
    OnFinnished();
}

std::shared_ptr<CrossPromoItem> CrossPromoManager::GetPromoGame() {
    if (PromoGames.empty()) return nullptr;
    _promoIndex = (_promoIndex + 1) % static_cast<int>(PromoGames.size());
    return PromoGames[static_cast<std::size_t>(_promoIndex)];
}
