#include "framework/rooms/SaveManager.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/Application.h"
#include "engine/Log.h"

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
    if (!path.empty()) return path;
    std::string own = Application::GetPersistentDataPath();
    std::size_t data = own.find("data/");
    path = (data == std::string::npos ? own : own.substr(0, data + 4)) + "/" + std::string(groupName);
    return path;
}

void SaveManager::HandleAwake(ManagerRunner& runner) {
    sharingPath = FrameworkDirectories::GetSharingPath(GameGroup);
    std::error_code error;
    files::create_directories(sharingPath, error);
    haveAccessToSavePath = !error;
    if (error) Log::Info(GetTypeName() + " Cannot create sharing directory. " + error.message());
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

static std::string ReadText(const std::string& path) {
    auto content = FileSandbox::ReadFile(path);
    return content ? std::string(content->begin(), content->end()) : std::string();
}

static bool WriteText(const std::string& path, std::string_view text) {
    bool isWritten =
        FileSandbox::Replace(path, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    if (!isWritten) Log::Warning("## Could not write " + path);
    return isWritten;
}

void SaveManager::LoadJsonFiles() {
    const std::string unique = GetGamePath() + "/" + UniqueSaveFileName;
    if (!files::exists(unique)) WriteText(unique, "{}");
    LoadCommon();
}

// One that is empty or can't be read counts as missing: it must not pass for one of another version.
void SaveManager::LoadCommon() {
    auto json = nlohmann::json::parse(ReadText(GetSharingDirectory() + "/CommonSave.json"), nullptr, false);
    if (!json.is_object()) {
        SaveCommon();
        createdJsonFile = true;
        return;
    }
    if (json["SaveIndex"].is_number_integer()) Common.SaveIndex = json["SaveIndex"];
    if (json["JsonSaveVersion"].is_string()) Common.JsonSaveVersion = json["JsonSaveVersion"];
}

void SaveManager::SaveCommon() const {
    nlohmann::ordered_json json{{"SaveIndex", Common.SaveIndex}, {"JsonSaveVersion", Common.JsonSaveVersion}};
    WriteText(GetSharingDirectory() + "/CommonSave.json", json.dump());
}

void SaveManager::UpdateSaveIndex() {
    ++Common.SaveIndex;
    SaveCommon();
    currentSaveIndex = Common.SaveIndex;
}

bool SaveManager::SaveFilesModified() {
    LoadCommon();
    return Common.SaveIndex != currentSaveIndex;
}

std::string SaveManager::GetSaveVersion() {
    if (createdJsonFile) SetSaveVersion(Application::GetVersion());
    LoadCommon();
    return Common.JsonSaveVersion;
}

void SaveManager::SetSaveVersion(std::string version) {
    Common.JsonSaveVersion = std::move(version);
    SaveCommon();
}

std::string SaveManager::SaveCustom(std::string_view key, std::string_view json) const {
    return WriteText(GetCustomPath(key), json) ? "" : "Could not write " + GetCustomPath(key);
}

std::string SaveManager::LoadCustom(std::string_view key, std::string& json) const {
    auto content = FileSandbox::ReadFile(GetCustomPath(key));
    if (!content) return "Could not find file " + GetCustomPath(key);
    json.assign(content->begin(), content->end());
    return "";
}

// The numbers of saved objects

void SaveManager::SaveIdentifierManager(const ObjectIdentifierManager& identifiers,
                                        FileSandbox& sandbox) const {
    if (!identifiers.RequiresSave()) return;
    std::ostringstream stream;
    identifiers.Save(stream);
    const std::string content = stream.str();
    sandbox.Write(GetSharingDirectory() + "/IdentifierManager.bin", {content.begin(), content.end()},
                  FileSandbox::Step::Identifiers);
}

ObjectIdentifierManager SaveManager::LoadIdentifierManager() const {
    const std::string path = GetSharingDirectory() + "/IdentifierManager.bin";
    std::istringstream stream(ReadText(path));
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
    for (const std::string& path :
         {GetAudioClipsFolder(), GetGamePath(), GetRoomsPath(), GetSharablesPath(), GetTexturesFolder(),
          root + "/CommonSave.json", root + "/IdentifierManager.bin"}) {
        std::error_code error;
        files::remove_all(path, error);
        if (error) Log::Warning(GetTypeName() + "##Can not delete save folder: " + error.message());
    }
}
