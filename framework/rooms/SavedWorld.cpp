/*
 * Takes the group's save folder for this app, reads identifiers and assets from it, and hands
 * changes to the sandbox. Once Claim has the folder, Read loads the identifiers and opens the
 * asset stores, and LetGo gives the folder up again. The save manager supplies the paths and the
 * shared save index, so saves must be set before Claim.
 */
#include "framework/rooms/SavedWorld.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "framework/rooms/RoomFiles.h"
#include "serializer/engine/AudioClipAssetProvider.h"
#include "serializer/engine/TextureAssetProvider.h"

// The others learn of this app before it writes anything.
bool SavedWorld::Claim() {
    if (sandbox.IsOwner() || !sandbox.Own(saves->GetSharingDirectory())) return false;
    // Asked before the count goes up: UpdateSaveIndex records this app's own count, and after that
    // another app's save would no longer show.
    const bool isForeign = saves->SaveFilesModified();
    saves->UpdateSaveIndex();
    return isForeign;
}

void SavedWorld::Count() {
    if (sandbox.IsOwner()) saves->UpdateSaveIndex();
}

void SavedWorld::LetGo() {
    assets.SaveChanges();
    assets.UnlockData();
    sandbox.LetGo();
}

// That may be long after its start.
bool SavedWorld::AreOfAnotherVersion() {
    // Ownership is tested first, so a call without the files doesn't use up the one answer.
    if (!sandbox.IsOwner() || std::exchange(knowsVersion, true)) return false;
    return saves->GetSaveVersion() != Application::GetVersion();
}

void SavedWorld::Read() {
    OpenAssets();
    identifiers = saves->LoadIdentifierManager();
    RoomFiles::Numbers numbers = RoomFiles::Survey(*saves, sandbox);
    // New numbers must start above those found in the room files, or two objects could share one.
    identifiers.RaiseCounter(numbers.highest);
    clashingIdentifiers = std::move(numbers.clashing);
    assets.AddContainerData(Assets::List(), identifiers);
    SaveIdentifiers();
}

template <class Store>
static void AddStore(RuntimeAssetDatabase::Providers& stores, const std::string& folder) {
    std::error_code error;  // the store complains
    std::filesystem::create_directories(folder, error);
    Guarded(nullptr, [&] { stores.push_back(std::make_unique<Store>(folder)); });
}

// Where the disk refuses, the game goes on without.
void SavedWorld::OpenAssets() {
    RuntimeAssetDatabase::Providers stores;
    AddStore<AudioClipAssetProvider>(stores, saves->GetAudioClipsFolder());
    AddStore<TextureAssetProvider>(stores, saves->GetTexturesFolder());
    assets.BeginAnew(std::move(stores));
    assets.LockData();
}

bool SavedWorld::SaveIdentifiers() {
    saves->SaveIdentifierManager(identifiers, sandbox);
    return sandbox.MoveFiles();
}

static nlohmann::json Parse(const std::optional<Bytes>& content) {
    // With exceptions off, a missing or broken file gives a discarded value, which is_object()
    // tells apart.
    return nlohmann::json::parse(content.value_or(Bytes()), nullptr, false);
}

nlohmann::json SavedWorld::GetRecord() const {
    nlohmann::json record = Parse(sandbox.Read(saves->GetRecordPath()));
    return record.is_object() ? record : nlohmann::json::object();
}

void SavedWorld::AddToRecord(const nlohmann::json& facts) {
    const std::string path = saves->GetRecordPath();
    // Parsed apart from GetRecord, which turns unreadable content into {} and so would hide that
    // the file has to be set aside.
    const nlohmann::json before = Parse(sandbox.Read(path));
    nlohmann::json record = GetRecord();
    // Equal keys are replaced and the rest stay: {"a":1,"b":2} with {"b":3} becomes {"a":1,"b":3}.
    record.update(facts);
    if (record == before) return;
    if (!before.is_object()) sandbox.SetAside(path);
    const std::string text = record.dump();
    sandbox.Write(path, {text.begin(), text.end()});
}

void SavedWorld::ForgetChanges() {
    sandbox.ResetList();
    identifiers.Merge(saves->LoadIdentifierManager());
}

bool SavedWorld::Delete() {
    sandbox.ResetList();
    sandbox.LetGo();
    assets.UnlockData();
    return !saves || saves->DeleteSaveFiles();
}
