#pragma once
#include <nlohmann/json_fwd.hpp>

#include "framework/core/ManagerBase.h"
#include "framework/rooms/FileSandbox.h"
#include "serializer/ObjectIdentifierManager.h"

// The folder that all apps of a group save in. The first to ask fixes it for the run.
class FrameworkDirectories {
public:
    static const std::string& GetSharingPath(std::string_view groupName);
    static void Reset() { path.clear(); }  // for tests

private:
    static inline std::string path;
};

// Knows where saves lie, and keeps what the apps of the group share beside the rooms themselves.
class SaveManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SaveManager"};
    static void Describe(Description<SaveManager>& type);

    static constexpr std::string_view RoomExtension = ".room", InitialIdentifiersExtension = ".ids",
                                      AuthoredValuesExtension = ".authored",
                                      RoomAppendedObjectsExtension = ".append", SharablesExtension = ".share";

    int GetOrder() const override { return ManagerOrder::SAVE_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;

    std::string FindProblem();  // what keeps this app from saving, or nothing; also before the start
    bool HaveAccessToSavePath() const { return haveAccessToSavePath; }
    std::string GetSharingDirectory() const;  // where all saves lie
    std::string GetRoomsPath() const { return GetSharingDirectory() + "/Rooms"; }
    std::string GetSharablesPath() const { return GetSharingDirectory() + "/SharableObjects"; }
    std::string GetAudioClipsFolder() const { return GetSharingDirectory() + "/AudioClips"; }
    std::string GetTexturesFolder() const { return GetSharingDirectory() + "/Textures"; }
    std::string GetGamePath() const { return GetSharingDirectory() + "/" + GameName; }
    std::string GetRecordPath() const { return GetGamePath() + "/" + UniqueSaveFileName; }
    std::string GetRoomFilePath(int roomIdentifier) const {
        return NameRoomFile(roomIdentifier, RoomExtension);
    }
    std::string GetInitialIdentifiersFilePath(int roomIdentifier) const {
        return NameRoomFile(roomIdentifier, InitialIdentifiersExtension);
    }
    std::string GetAuthoredValuesFilePath(int roomIdentifier) const {
        return NameRoomFile(roomIdentifier, AuthoredValuesExtension);
    }
    std::string GetShareableFilePath(std::uint32_t rootIdentifier) const {
        return GetSharablesPath() + "/" + std::to_string(rootIdentifier) + std::string(SharablesExtension);
    }

    // The common save names its version, and counts whenever an app of the group comes, saves or goes.
    // One that comes back so learns that another may have saved, also when that one was killed.
    void UpdateSaveIndex();
    bool SaveFilesModified();  // by another app, since this one last counted
    std::string GetSaveVersion();
    void SetSaveVersion(std::string version);
    void LoadJsonFiles();

    // Records that others keep, each under its key: whatever can be turned into JSON and back. They return an
    // error's message, or nothing when all went well. What can't be loaded leaves the record as it was, and
    // its file is set aside.
    template <class Record, class Json = nlohmann::json>
    std::string SaveCustom(std::string_view key, const Record& record) const {
        return TryCustom([&] { WriteCustom(key, Json(record)); });
    }
    template <class Record, class Json = nlohmann::json>
    std::string LoadCustom(std::string_view key, Record& record) const {
        std::string error = TryCustom([&] {
            Json json;
            ReadCustom(key, json);
            record = json.template get<Record>();
        });
        if (!error.empty()) SetAsideCustom(key);
        return error;
    }

    void SaveIdentifierManager(const ObjectIdentifierManager& identifiers, FileSandbox& sandbox) const;
    ObjectIdentifierManager LoadIdentifierManager() const;

    bool DeleteSaveFiles();  // false when they stay, as while another app has them

    Text UniqueSaveFileName = "GameData.json", GameName = "TempName", GameGroup = "TempGroup";
    bool saveEnabled = false;
    bool cleanSave = false;  // begins without saves, each time

private:
    static constexpr const char* NeverStamped = "0.0.0";

    std::string NameRoomFile(int roomIdentifier, std::string_view extension) const {
        return GetRoomsPath() + "/" + std::to_string(roomIdentifier) + std::string(extension);
    }
    void ChooseFolder();
    void LoadCommon();
    void SaveCommon() const;
    std::string GetCustomPath(std::string_view key) const {
        return GetGamePath() + std::string(key) + ".json";
    }
    void WriteCustom(std::string_view key, const nlohmann::json& json) const;
    void ReadCustom(std::string_view key, nlohmann::json& json) const;
    void SetAsideCustom(std::string_view key) const;
    static std::string TryCustom(auto&& work) {
        try {
            work();
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }

    struct {
        std::int64_t SaveIndex = 0;
        std::string JsonSaveVersion = NeverStamped;
    } Common;
    std::string sharingPath;
    bool haveAccessToSavePath = true;
    std::int64_t currentSaveIndex = 0;  // as this app last wrote it
};
