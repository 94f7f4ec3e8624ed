/*
 * Chooses the folder that a group of apps shares for its saves, keeps the small JSON files and the
 * object numbers in it, and empties it on a reset. HandleAwake picks the folder first, since the
 * other paths depend on it, then deletes if cleanSave asks for it, and only then loads. Common
 * mirrors CommonSave.json and is read again before it is judged, because another app may have
 * written it meanwhile. A reset moves things into a side folder step by step, so that one that was
 * broken off can be recognised and continued.
 */
#include "framework/rooms/SaveManager.h"

#include <array>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"

namespace files = std::filesystem;

constexpr const char *CommonSaveFileName = "/CommonSave.json",
                     *IdentifiersFileName = "/IdentifierManager.bin";
// Stands in the save folder while DeleteSaveFiles is at work. If GetSaveVersion finds it, a reset
// was broken off.
constexpr const char* HalfReset = "/Reset.unfinished";

static bool Exists(const std::string& path) {
    std::error_code ignored;  // what can't be asked for isn't there
    return files::exists(path, ignored);
}

void SaveManager::Describe(Description<SaveManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("UniqueSaveFileName", &SaveManager::UniqueSaveFileName)
        .SceneOnly("GameName", &SaveManager::GameName)
        .SceneOnly("GameGroup", &SaveManager::GameGroup)
        .SceneOnly("saveEnabled", &SaveManager::saveEnabled)
        .SceneOnly("cleanSave", &SaveManager::cleanSave);
}

const std::string& FrameworkDirectories::GetSharingPath(std::string_view groupName) {
    // The first call settles the path for good; a later one with another group gets the same path
    // and a warning.
    if (!path.empty()) {
        if (!path.ends_with("/" + std::string(groupName)))
            Log::Warning("## The saves of the group " + std::string(groupName) + " lie in " + path +
                         ": GameInformations.json and managers/saves.json name different groups");
        return path;
    }
    const std::string own = Application::GetPersistentDataPath(), name = "/data";
    // The last "/data/" counts: "/x/data/app/files" with group "g" gives "/x/data/g". Without such
    // a folder, "/x/app" gives "/x/app/g".
    const std::size_t data = own.rfind(name + "/");
    path = (data == std::string::npos ? own : own.substr(0, data) + name) + "/" + std::string(groupName);
    return path;
}

void SaveManager::HandleAwake(ManagerRunner& runner) {
    ChooseFolder();
    if (cleanSave) DeleteSaveFiles();
    LoadJsonFiles();
    ManagerBase::HandleAwake(runner);
    auto text = [](bool flag) { return flag ? "True" : "False"; };
    Log::Info("##" + GetTypeName() + " HandleAwake. Save enabled: " + text(saveEnabled) +
              " . Reset save on close: " + text(cleanSave));
}

void SaveManager::ChooseFolder() {
    sharingPath = FrameworkDirectories::GetSharingPath(GameGroup);
    const std::string problem = Files::FindProblem(sharingPath);
    haveAccessToSavePath = problem.empty();
    if (!haveAccessToSavePath) Log::Info(GetTypeName() + " Cannot create sharing directory. " + problem);
}

// All changes hold together, so one folder that refuses keeps everything from being saved.
std::string SaveManager::FindProblem() {
    // Chosen anew, as access may have changed since the start. The first folder that refuses is
    // named, and an empty answer means none did.
    ChooseFolder();
    for (const std::string& folder : {GetRoomsPath(), GetSharablesPath(), GetGamePath()})
        if (const std::string problem = Files::FindProblem(folder); !problem.empty())
            return folder + " can't be written (" + problem + ")";
    return "";
}

std::string SaveManager::GetSharingDirectory() const {
    return haveAccessToSavePath ? sharingPath : Application::GetPersistentDataPath();
}

// Small JSON files

void SaveManager::LoadJsonFiles() {
    if (!Exists(GetRecordPath())) Files::ReplaceText(GetRecordPath(), "{}");
    LoadCommon();
}

// One that is empty or can't be read counts as missing.
void SaveManager::LoadCommon() {
    // With exceptions switched off, bad JSON gives a value that is no object, and the file is then
    // written afresh from Common.
    auto json =
        nlohmann::json::parse(Files::ReadText(GetSharingDirectory() + CommonSaveFileName), nullptr, false);
    if (!json.is_object()) return SaveCommon();
    // Asking for a missing key yields null, which fails the type test, so the field keeps the
    // value it has in memory.
    if (json["SaveIndex"].is_number_integer()) Common.SaveIndex = json["SaveIndex"];
    if (json["JsonSaveVersion"].is_string()) Common.JsonSaveVersion = json["JsonSaveVersion"];
}

void SaveManager::SaveCommon() const {
    nlohmann::ordered_json json{{"SaveIndex", Common.SaveIndex}, {"JsonSaveVersion", Common.JsonSaveVersion}};
    Files::ReplaceText(GetSharingDirectory() + CommonSaveFileName, json.dump());
}

void SaveManager::UpdateSaveIndex() {
    ++Common.SaveIndex;
    SaveCommon();
    // If 7 is on file and writing 8 fails, this brings Common back to 7, and currentSaveIndex
    // follows the file instead of the attempt.
    LoadCommon();  // a full disk keeps the old one
    currentSaveIndex = Common.SaveIndex;
}

bool SaveManager::SaveFilesModified() {
    LoadCommon();
    return Common.SaveIndex != currentSaveIndex;
}

std::string SaveManager::GetSaveVersion() {
    if (Exists(GetSharingDirectory() + HalfReset)) return "half deleted";  // the next start does the rest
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
    // Unlike LoadCommon, this throws on malformed JSON, so callers must expect an exception for a
    // broken file as well as for a missing one.
    json = nlohmann::json::parse(*content);
}

void SaveManager::SetAsideCustom(std::string_view key) const {
    if (Exists(GetCustomPath(key))) Files::SetAside(GetCustomPath(key));
}

// The numbers of saved objects. Without them no save finds the game's assets, so they are written twice.

static std::array<std::string, 2> GetIdentifierPaths(const SaveManager& saves) {
    return {saves.GetSharingDirectory() + IdentifiersFileName, saves.GetRoomsPath() + IdentifiersFileName};
}

void SaveManager::SaveIdentifierManager(const ObjectIdentifierManager& identifiers,
                                        FileSandbox& sandbox) const {
    if (!identifiers.RequiresSave()) return;
    std::ostringstream stream;
    identifiers.Save(stream);
    const std::string content = stream.str();
    for (const std::string& path : GetIdentifierPaths(*this))
        sandbox.Write(path, {content.begin(), content.end()});
}

ObjectIdentifierManager SaveManager::LoadIdentifierManager() const {
    // The first copy that exists and loads wins. A broken one is set aside and the next is tried;
    // only when neither serves does the numbering start empty.
    for (const std::string& path : GetIdentifierPaths(*this)) {
        std::istringstream stream(Files::ReadText(path));
        try {
            if (Exists(path)) return ObjectIdentifierManager::Load(stream);
        } catch (const std::exception&) {
            Files::SetAside(path);
        }
    }
    return ObjectIdentifierManager::Empty();
}

// Moving needs no more room than this folder. On a full disk it takes the place of what is missed least.
static std::error_code MakeFolder(const std::string& path, std::initializer_list<std::string> dispensable) {
    // A folder left by a broken-off reset is no error for create_directory. Otherwise each failure
    // costs one dispensable folder, in the order given, before the next try.
    std::error_code error;
    files::create_directory(path, error);
    for (const std::string& other : dispensable) {
        if (!error) break;
        files::remove_all(other, error);
        files::create_directory(path, error);
    }
    return error;
}

static std::error_code MoveInto(const files::path& folder, const std::string& path) {
    std::error_code error;
    // Only the last part of the path is kept, so the things moved need different names, or the
    // second would be taken for a leftover and removed.
    const files::path goal = folder / files::path(path).filename();
    if (files::exists(goal, error))
        files::remove_all(path, error);  // it was begun after a kill
    else if (files::exists(path, error))
        files::rename(path, goal, error);
    return error;
}

bool SaveManager::DeleteSaveFiles() {
    const std::string root = GetSharingDirectory();
    if (!Exists(root)) {
        Log::Info("##" + GetTypeName() + " Can not delete save. Directory doesn't exist: " + sharingPath);
        return true;
    }
    FileSandbox owner;
    if (!owner.Own(root)) {
        Log::Warning(GetTypeName() + "##Can not delete save folder: another app has it");
        return !owner.HasOtherOwner();
    }
    const std::string half = root + HalfReset, aside = root + Files::BeforeReset;
    const auto hasFailed = [this](std::error_code error) {
        if (error) Log::Warning(GetTypeName() + "##Can not delete save folder: " + error.message());
        return bool(error);
    };
    // Every app has the sounds itself.
    if (hasFailed(MakeFolder(half, {aside, GetAudioClipsFolder()}))) return false;
    // A failed move is logged and the rest still go. The numbers in the root come last, after the
    // saves that need them; their second copy goes with the rooms.
    for (const std::string& path : {GetAudioClipsFolder(), GetGamePath(), GetRoomsPath(), GetSharablesPath(),
                                    GetTexturesFolder(), root + IdentifiersFileName}) {
        hasFailed(MoveInto(half, path));
        if (FileSandbox::afterEachChange) FileSandbox::afterEachChange();
    }
    std::error_code error;
    files::remove(root + CommonSaveFileName, error);
    // Clears the place for the rename below. That comes last, because the reset counts as
    // unfinished for as long as the half folder keeps its name.
    files::remove_all(aside, error);
    Files::Move(half, aside);
    // With the common file gone, LoadCommon writes Common back, and this value makes
    // GetSaveVersion stamp the present version. SaveIndex isn't reset, so the count goes on from
    // where it was.
    Common.JsonSaveVersion = NeverStamped;
    return true;
}
