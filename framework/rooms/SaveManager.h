#pragma once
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

    int GetOrder() const override { return ManagerOrder::SAVE_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;

    bool HaveAccessToSavePath() const { return haveAccessToSavePath; }
    std::string GetSharingDirectory() const;  // where all saves lie
    std::string GetRoomsPath() const { return GetSharingDirectory() + "/Rooms"; }
    std::string GetSharablesPath() const { return GetSharingDirectory() + "/SharableObjects"; }
    std::string GetAudioClipsFolder() const { return GetSharingDirectory() + "/AudioClips"; }
    std::string GetTexturesFolder() const { return GetSharingDirectory() + "/Textures"; }
    std::string GetGamePath() const { return GetSharingDirectory() + "/" + GameName; }
    std::string GetRoomFilePath(int roomIdentifier) const;
    std::string GetInitialIdentifiersFilePath(int roomIdentifier) const;

    // The common save names the version that it is of, and counts how often an app of the group came or went.
    // One that comes back so learns that another may have saved, also when that one was killed.
    void UpdateSaveIndex();
    bool SaveFilesModified();  // by another app, since this one last counted
    std::string GetSaveVersion();
    void SetSaveVersion(std::string version);
    void LoadJsonFiles();

    // What others keep as JSON, each under its key. An error's message, or nothing when all went well.
    std::string SaveCustom(std::string_view key, std::string_view json) const;
    std::string LoadCustom(std::string_view key, std::string& json) const;

    void SaveIdentifierManager(const ObjectIdentifierManager& identifiers, FileSandbox& sandbox) const;
    ObjectIdentifierManager LoadIdentifierManager() const;

    void DeleteSaveFiles();

    Text UniqueSaveFileName = "GameData.json", GameName = "TempName", GameGroup = "TempGroup";
    bool saveEnabled = false;
    bool cleanSave = false;  // begins without saves, each time

private:
    void LoadCommon();
    void SaveCommon() const;
    std::string GetCustomPath(std::string_view key) const {
        return GetGamePath() + std::string(key) + ".json";
    }

    struct {
        std::int64_t SaveIndex = 0;
        std::string JsonSaveVersion = "0.0.0";
    } Common;
    std::string sharingPath;
    bool haveAccessToSavePath = true;
    std::int64_t currentSaveIndex = 0;  // as this app last wrote it
    bool createdJsonFile = false;
};
