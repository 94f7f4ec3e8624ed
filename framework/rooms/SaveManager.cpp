#include "framework/rooms/SaveManager.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"

namespace files = std::filesystem;

void SaveManager::Describe(Description<SaveManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("UniqueSaveFileName", &SaveManager::UniqueSaveFileName)
        .SceneOnly("GameName", &SaveManager::GameName)
        .SceneOnly("GameGroup", &SaveManager::GameGroup)
        .SceneOnly("saveEnabled", &SaveManager::saveEnabled)
        .SceneOnly("cleanSave", &SaveManager::cleanSave);
}

const std::string& FrameworkDirectories::GetSharingPath(std::string_view groupName) {
    if (!path.empty()) {
        if (!path.ends_with("/" + std::string(groupName)))
            Log::Warning("## The saves of the group " + std::string(groupName) + " lie in " + path +
                         ": GameInformations.json and managers/saves.json name different groups");
        return path;
    }
    std::string own = Application::GetPersistentDataPath();
    std::size_t data = own.find("data/");
    path = (data == std::string::npos ? own : own.substr(0, data + 4)) + "/" + std::string(groupName);
    return path;
}

// One that is full is still the right one.
static std::string TryToWriteIn(const std::string& folder) {
    std::error_code error;
    files::create_directories(folder, error);
    const std::string probe = folder + "/" + std::to_string(getpid()) + ".probe";
    const int file = error ? -1 : open(probe.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0666);
    if (file < 0 && !error && errno != ENOSPC) error.assign(errno, std::generic_category());
    if (file >= 0) close(file), unlink(probe.c_str());
    return error ? error.message() : "";
}

void SaveManager::HandleAwake(ManagerRunner& runner) {
    sharingPath = FrameworkDirectories::GetSharingPath(GameGroup);
    const std::string problem = TryToWriteIn(sharingPath);
    haveAccessToSavePath = problem.empty();
    if (!haveAccessToSavePath) Log::Info(GetTypeName() + " Cannot create sharing directory. " + problem);
    if (cleanSave) DeleteSaveFiles();
    LoadJsonFiles();
    ManagerBase::HandleAwake(runner);
    auto text = [](bool flag) { return flag ? "True" : "False"; };
    Log::Info("##" + GetTypeName() + " HandleAwake. Save enabled: " + text(saveEnabled) +
              " . Reset save on close: " + text(cleanSave));
}

std::string SaveManager::GetSharingDirectory() const {
    return haveAccessToSavePath ? sharingPath : Application::GetPersistentDataPath();
}

std::string SaveManager::GetRoomFilePath(int roomIdentifier) const {
    return GetRoomsPath() + "/" + std::to_string(roomIdentifier) + ".room";
}

std::string SaveManager::GetInitialIdentifiersFilePath(int roomIdentifier) const {
    return GetRoomsPath() + "/" + std::to_string(roomIdentifier) + ".ids";
}

// Small JSON files

void SaveManager::LoadJsonFiles() {
    if (!files::exists(GetRecordPath())) Files::ReplaceText(GetRecordPath(), "{}");
    LoadCommon();
}

// One that is empty or can't be read counts as missing.
void SaveManager::LoadCommon() {
    auto json =
        nlohmann::json::parse(Files::ReadText(GetSharingDirectory() + "/CommonSave.json"), nullptr, false);
    if (!json.is_object()) return SaveCommon();
    if (json["SaveIndex"].is_number_integer()) Common.SaveIndex = json["SaveIndex"];
    if (json["JsonSaveVersion"].is_string()) Common.JsonSaveVersion = json["JsonSaveVersion"];
}

void SaveManager::SaveCommon() const {
    nlohmann::ordered_json json{{"SaveIndex", Common.SaveIndex}, {"JsonSaveVersion", Common.JsonSaveVersion}};
    Files::ReplaceText(GetSharingDirectory() + "/CommonSave.json", json.dump());
}

void SaveManager::UpdateSaveIndex() {
    ++Common.SaveIndex;
    SaveCommon();
    LoadCommon();  // a full disk keeps the old one
    currentSaveIndex = Common.SaveIndex;
}

bool SaveManager::SaveFilesModified() {
    LoadCommon();
    return Common.SaveIndex != currentSaveIndex;
}

std::string SaveManager::GetSaveVersion() {
    LoadCommon();
    if (Common.JsonSaveVersion == NeverStamped) SetSaveVersion(Application::GetVersion());
    return Common.JsonSaveVersion;
}

void SaveManager::SetSaveVersion(std::string version) {
    Common.JsonSaveVersion = std::move(version);
    SaveCommon();
}

void SaveManager::WriteCustom(std::string_view key, const nlohmann::json& json) const {
    if (!Files::ReplaceText(GetCustomPath(key), json.dump()))
        throw std::runtime_error("Could not write " + GetCustomPath(key));
}

void SaveManager::ReadCustom(std::string_view key, nlohmann::json& json) const {
    const auto content = Files::Read(GetCustomPath(key));
    if (!content) throw std::runtime_error("Could not find file " + GetCustomPath(key));
    json = nlohmann::json::parse(*content);
}

void SaveManager::SetAsideCustom(std::string_view key) const {
    const std::string path = GetCustomPath(key);
    if (files::exists(path) && Files::Move(path, path + ".damaged"))
        Log::Warning("## " + path + " is damaged: it is set aside");
}

// The numbers of saved objects

void SaveManager::SaveIdentifierManager(const ObjectIdentifierManager& identifiers,
                                        FileSandbox& sandbox) const {
    if (!identifiers.RequiresSave()) return;
    std::ostringstream stream;
    identifiers.Save(stream);
    const std::string content = stream.str();
    sandbox.Write(GetSharingDirectory() + "/IdentifierManager.bin", {content.begin(), content.end()});
}

ObjectIdentifierManager SaveManager::LoadIdentifierManager() const {
    const std::string path = GetSharingDirectory() + "/IdentifierManager.bin";
    std::istringstream stream(Files::ReadText(path));
    try {
        if (files::exists(path)) return ObjectIdentifierManager::Load(stream);
    } catch (const std::exception& error) {
        Log::Warning("## " + path + ": " + error.what());
    }
    return ObjectIdentifierManager::Empty();
}

void SaveManager::DeleteSaveFiles() {
    const std::string root = GetSharingDirectory();
    if (!files::exists(root))
        return Log::Info("##" + GetTypeName() +
                         " Can not delete save. Directory doesn't exist: " + sharingPath);
    FileSandbox owner;
    if (!owner.Own(root))
        return Log::Warning(GetTypeName() + "##Can not delete save folder: another app has it");
    SetSaveVersion("deleted");  // after a kill in the middle, the next start does the rest
    for (const std::string& path :
         {GetAudioClipsFolder(), GetGamePath(), GetRoomsPath(), GetSharablesPath(), GetTexturesFolder(),
          root + "/CommonSave.json", root + "/IdentifierManager.bin"}) {
        std::error_code error;
        files::remove_all(path, error);
        if (error) Log::Warning(GetTypeName() + "##Can not delete save folder: " + error.message());
        if (FileSandbox::afterEachChange) FileSandbox::afterEachChange();
    }
    Common.JsonSaveVersion = NeverStamped;
}
