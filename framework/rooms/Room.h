#pragma once
#include <map>
#include <memory>
#include <optional>

#include "engine/assets/DataAsset.h"
#include "engine/events/Event.h"
#include "engine/time/Routine.h"
#include "framework/rooms/RuntimeSceneReference.h"
#include "framework/utility/ObjectPath.h"

class RoomManager;
class RoomSaver;
class SavedWorld;

enum class MenuPreset { GamePlay, ResetOnly, OptionsOnly, Disabled };
enum class EnvironmentType { Indoors, Outdoors, None };

// One room of the play world: how far it reaches, and the two scenes that it is made of. One holds whatever
// the child can change, and is found as it was left; the other is scenery.
class Room : public DataAsset {
public:
    enum class RoomTypes { Default, MainMenu, Entrance, MiniGame };

    static constexpr TypeName Stored{"Core", "Framework.Core.Room"};
    static void Describe(Description<Room>& type);
    Room();
    ~Room() override;

    void InitializeRoom(RoomManager& manager, SavedWorld& saved);  // once in a run of the game
    void Load();                                                   // announced by OnRoomLoaded
    void Unload(bool save);
    void Save();
    void ResetRoom();  // everything as it was authored

    // The object goes home when this room unloads.
    void AddToDestroyList(std::uint32_t runtimeId, GameObject* object);
    void RemoveFromDestroyList(std::uint32_t runtimeId) { itemsToRestore.erase(runtimeId); }

    bool IsInitialized() const { return roomSaver != nullptr; }
    bool IsLoaded() const { return isLoaded; }
    bool IsLoading() const { return isLoading; }
    int GetRoomIdentifier() const;  // its files are named by it
    Vector2 GetViewLimits() const { return viewLimits.value_or(Vector2{LeftLimit, RightLimit}); }
    RoomSaver& GetRoomSaver() const { return *roomSaver; }
    Scene* GetSaveScene() const { return saveScene; }

    Event<Room*> OnRoomLoaded, OnBeforeSave, OnRoomUnloaded;

    // World units within which the camera's view must stay.
    float LeftLimit = 0, RightLimit = 0, LowerLimit = 0, UpperLimit = 7.65f;
    std::optional<Vector2> viewLimits;  // left and right, while a game shows another stretch than toys lie on
    float CameraPositionInRoom = 0.5f;  // at first, as a share of the room's width
    MenuPreset menuPreset = MenuPreset::GamePlay;
    RoomTypes RoomType = RoomTypes::Default;
    EnvironmentType environmentType = EnvironmentType::Indoors;
    bool disableSlide = false, enableVerticalSlide = false;
    bool hasSkins = false;
    Array<float> xCameraSlidePositions;
    RuntimeSceneReference SaveHierarchy, StaticHierarchy;
    ObjectPath ContainerNoRef;

private:
    Routine LoadScenes();
    void LoadSaveScene();
    void WriteFirstSave();
    void SaveBeforeUnload();
    void CloseSaveScene();

    Ref<RoomManager> roomManager;
    SavedWorld* world = nullptr;
    std::unique_ptr<RoomSaver> roomSaver;
    Ref<Scene> saveScene;
    bool isLoaded = false, isLoading = false;
    std::map<std::uint32_t, Ref<GameObject>> itemsToRestore;
};

// The middle of a view that stays within the limits. What is narrower than the view is seen in its middle.
float KeepViewInside(float middle, float viewSize, float lowerLimit, float upperLimit);

template <>
inline constexpr auto EnumerationOf<MenuPreset> =
    Enumeration({"Core", "Framework.Core.MenuPreset"},
                {{"GamePlay", 0}, {"ResetOnly", 1}, {"OptionsOnly", 2}, {"Disabled", 3}});
template <>
inline constexpr auto EnumerationOf<EnvironmentType> =
    Enumeration({"Core", "Framework.Core.EnvironmentType"}, {{"Indoors", 0}, {"Outdoors", 1}, {"None", 2}});
template <>
inline constexpr auto EnumerationOf<Room::RoomTypes> =
    Enumeration({"Core", "Framework.Core.Room+RoomTypes"},
                {{"Default", 0}, {"MainMenu", 1}, {"Entrance", 2}, {"MiniGame", 3}});
