/*
 * Takes the catalogue that DatabaseManager delivers, or the copy saved on the disk when no games
 * came, and divides it into games the player has and games to promote. A routine then saves a new
 * catalogue, one file for each app, requests the banners, and raises OnFinnished when they are
 * there. Initialize has to come before the first delivery, as it sets the folder for loading and
 * saving. Each delivery stops the routine of the one before.
 */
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
#include "services/web/LocalData.h"

namespace {

constexpr std::string_view Extension = ".cpid";
// 65536 bytes.
constexpr std::uintmax_t MostBytes = 1 << 16;  // of an entry's file, which other apps write too

// Empty when there is none, or none of ours.
std::string ReadEntry(const std::string& path) {
    std::error_code error;
    // For a missing file file_size gives the largest number there is, which is above the limit, so
    // that case needs no check of its own.
    return std::filesystem::file_size(path, error) <= MostBytes ? Files::ReadText(path) : "";
}

}  // namespace

void CrossPromoManager::Describe(Description<CrossPromoManager>& type) {
    type.Extends<Component, WithoutSavedForm>().Raises("OnFinnished", &CrossPromoManager::OnFinnished);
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
    _dataFolder = LocalData::GetPath() + LocalData::NameFolder("Data");
    IsInitialized = true;
}

const FirebaseUser::InstalledGames& CrossPromoManager::GetThisGame() {
    const Text now = ToText(Machine::GetTime());
    // Made at the first call and then kept: later calls return the same source and times, also
    // when the media source becomes known afterwards.
    if (!_thisGame) _thisGame = {GameId, {AppsflyerManager::Instance->GetMediaSource(), now, now}};
    return *_thisGame;
}

void CrossPromoManager::DatabaseManager_OnCrossPromoDataRetreived(const CrossPromoItems& items,
                                                                  ResponseCodes code) {
    if (code == ResponseCodes::NoGameFound) {
        Log::Info(Tag +
                  "(OnCrossPromoDataRetreived): No games found...Trying to load from saved data if exists.");
        Load();
    } else {
        Log::Info(Tag + "(OnCrossPromoDataRetreived): Games found: " + std::to_string(items.size()) + ".");
        AllGames = items;
    }
    SetupLists();
    // The routine of an earlier catalogue would otherwise go on and raise OnFinnished for lists
    // that have been replaced.
    finish.Stop();
    // Only a catalogue fresh from the server is written to the disk; one that was just loaded from
    // there needn't be.
    finish = StartRoutine(*this, Finish(code == ResponseCodes::Ok));
}

void CrossPromoManager::Load() {
    std::error_code error;
    std::vector<std::string> paths;
    for (const auto& file : std::filesystem::directory_iterator(_dataFolder, error))
        if (file.path().extension() == Extension) paths.push_back(file.path());
    // Returns before the clear below, so without files AllGames keeps what it had.
    if (paths.empty()) return Log::Info("No data found for cross promo");
    // A directory is listed in no particular order. As SetupLists promotes the first games that
    // fit, sorting keeps the choice the same from start to start.
    std::ranges::sort(paths);
    AllGames.clear();
    for (const std::string& path : paths) {
        try {
            AllGames.push_back(CrossPromoItem::CreateFromJson(JsonRecord::Parse(ReadEntry(path))));
        } catch (const std::exception& error) {
            // A file that can't be read costs only its own entry.
            Log::Warning(Tag + path + " is left out: " + error.what());
        }
    }
}

void CrossPromoManager::SetupLists() {
    PromoGames.clear();
    AlreadyBoughtGames.clear();
    const std::vector<std::int64_t> bought = AuthenticationManager::Instance->CurrentUser.GetGameIds();
    for (const std::shared_ptr<CrossPromoItem>& item : AllGames) {
        if (!CrossPromoGeneralData::CanShowGame(item->CrossPromoData)) continue;
        // Owned games come first and have no limit. Of the others, this app itself is dropped, and
        // so is each one after PromoGamesCount is reached: with 3, a fourth candidate is in
        // neither list.
        if (std::ranges::count(bought, item->BasicData.id)) {
            AlreadyBoughtGames.push_back(item);
        } else if (item->BasicData.id != GameId &&
                   PromoGames.size() < static_cast<std::size_t>(PromoGamesCount)) {
            PromoGames.push_back(item);
        }
    }
}

std::string CrossPromoManager::GetPath(const std::string& bundle) const {
    return _dataFolder + "/" + bundle + std::string(Extension);
}

// Disks are slow, so each file has a frame of its own.
Routine CrossPromoManager::Finish(bool isNew) {
    // Copies, because the routine waits between frames and the members may change meanwhile. The
    // shared pointers in them keep the items alive.
    const CrossPromoItems catalogue = AllGames, promoted = PromoGames;
    if (isNew) {
        for (const std::shared_ptr<CrossPromoItem>& item : catalogue) {
            const std::string path = GetPath(item->BasicData.bundle);
            const std::string text = JsonRecord::ToText(JsonRecord::Write(*item));
            // An unchanged file is neither written nor given a frame; only a replaced one is
            // followed by a wait.
            if (ReadEntry(path) == text) continue;
            Files::ReplaceText(path, text);
            co_await NextFrame();
        }
        for (const std::shared_ptr<CrossPromoItem>& item : promoted) item->DownloadBanner();
    }
    if (!GetPromoGame()) {
        Log::Info("Promo game is null");
        co_return;
    }
    // A banner on the disk needs no wait. For the others the mark is asked, which spares the disk
    // a look in each frame.
    for (const std::shared_ptr<CrossPromoItem>& item : promoted)
        if (item->GetBannerUrl().empty()) co_await Until([&item] { return item->GetIsDoneBanner(); });
    co_await NextFrame();
    OnFinnished();
}

std::shared_ptr<CrossPromoItem> CrossPromoManager::GetPromoGame() {
    if (PromoGames.empty()) return nullptr;
    // Starting from -1, three games give 0, 1, 2 and then 0 again. The remainder also brings the
    // index back into range when the list has become shorter. Finish calls this once itself, which
    // moves the index on too.
    _promoIndex = (_promoIndex + 1) % static_cast<int>(PromoGames.size());
    return PromoGames[static_cast<std::size_t>(_promoIndex)];
}
