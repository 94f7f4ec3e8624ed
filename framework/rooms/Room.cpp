/*
 * Loads a room's two scenes over several frames, and saves and closes them when the child leaves.
 * InitializeRoom has to come first, for it sets the world and the saver that the other steps use.
 * Load starts the routine LoadScenes, which ends in OnRoomLoaded; Unload and ResetRoom both pass
 * through CloseSaveScene, which ends in OnRoomUnloaded. isLoading and isLoaded keep these paths
 * apart: a room that is still loading can be neither unloaded nor reset.
 */
#include "framework/rooms/Room.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Log.h"
#include "engine/assets/SceneFile.h"
#include "engine/assets/SceneLoading.h"
#include "engine/types/TextHash.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSaver.h"

constexpr int AtlasSize = 2048;

// viewLimits isn't listed, so it is no part of the stored asset.
void Room::Describe(Description<Room>& type) {
    type.Extends<DataAsset>()
        .Saved("LeftLimit", &Room::LeftLimit)
        .Saved("RightLimit", &Room::RightLimit)
        .Saved("LowerLimit", &Room::LowerLimit)
        .Saved("UpperLimit", &Room::UpperLimit)
        .Saved("CameraPositionInRoom", &Room::CameraPositionInRoom)
        .Saved("menuPreset", &Room::menuPreset)
        .Saved("RoomType", &Room::RoomType)
        .Saved("environmentType", &Room::environmentType)
        .Saved("disableSlide", &Room::disableSlide)
        .Saved("enableVerticalSlide", &Room::enableVerticalSlide)
        .Saved("hasSkins", &Room::hasSkins)
        .Saved("xCameraSlidePositions", &Room::xCameraSlidePositions)
        .Saved("SaveHierarchy", &Room::SaveHierarchy)
        .Saved("StaticHierarchy", &Room::StaticHierarchy)
        .Saved("ContainerNoRef", &Room::ContainerNoRef)
        .Raises("OnRoomLoaded", &Room::OnRoomLoaded)
        .Raises("OnBeforeSave", &Room::OnBeforeSave)
        .Raises("OnRoomUnloaded", &Room::OnRoomUnloaded);
}

Room::Room() = default;
Room::~Room() = default;

// Derived from the name alone, so a renamed room looks for its files under another number.
int Room::GetRoomIdentifier() const { return GetInt32Hash(GetName()); }

void Room::InitializeRoom(RoomManager& manager, SavedWorld& saved) {
    isLoaded = isLoading = false;
    itemsToRestore.clear();
    // Dropped here and made last: if the check below throws, IsInitialized() stays false.
    roomSaver = nullptr;
    roomManager = &manager;
    world = &saved;
    if (!world->saves) throw std::logic_error("You cannot have a Room without a SaveManager!");
    if (std::abs(LeftLimit - RightLimit) < 0.001f) Log::Error("LeftLimit equals RightLimit", this);
    roomSaver = std::make_unique<RoomSaver>(saved, GetRoomIdentifier());
}

// Entering

void Room::Load() {
    if (isLoaded) return;
    if (isLoading) return Log::Error("Please wait for room to load before calling load again", this);
    isLoading = true;
    Guarded(this, [this] { world->saves->LoadJsonFiles(); });
    StartRoutine(*roomManager->GetManagerRunner(), LoadScenes());
}

void Room::LoadSaveScene() {
    const std::string& name = SaveHierarchy.GetSceneName();
    saveScene = world->IsKept() ? &roomSaver->Load(name) : &SceneFile::Load(name);
}

Routine Room::LoadScenes() {
    std::shared_ptr<SceneLoading> scenery;
    Guarded(this, [&] {
        // Scenery that is already open is left as it is, and there is nothing to wait for.
        if (StaticHierarchy.IsAssigned() && !StaticHierarchy.Find())
            scenery = SceneLoading::Begin(StaticHierarchy.GetSceneName());
    });
    if (scenery) co_await Until([&scenery] { return scenery->IsDone(); });
    // Lives until the reset below, so it is there while the saved scene loads and wakes.
    world->assets.sprites.atlassBuilder.emplace(AtlasSize, AtlasSize);
    if (SaveHierarchy.IsAssigned()) Guarded(this, [this] { LoadSaveScene(); });
    // What just woke finds its place in these two frames, and managers that start late can still subscribe.
    co_await NextFrame();
    co_await NextFrame();
    // Both change before the event, so that listeners find the room loaded and may unload it.
    isLoading = false;
    isLoaded = true;
    if (saveScene && world->IsKept()) Guarded(this, [this] { WriteFirstSave(); });
    world->assets.sprites.atlassBuilder.reset();
    OnRoomLoaded(this);
}

// What was sent here before the first visit joins the room, but doesn't belong to it.
void Room::WriteFirstSave() {
    // Asked before anything is written, since the steps below may change the answer.
    const bool isFirstVisit = !roomSaver->IsRoomSaved();
    if (isFirstVisit) {
        roomSaver->SaveInitialIdentifiers(*saveScene);
        roomSaver->CallBack(*saveScene);
    }
    roomSaver->LoadUnlinked(*saveScene);
    if (isFirstVisit) roomSaver->Save(*saveScene);
}

// Leaving

void Room::Save() {
    Objects::CarryOutDue();  // what ends with this frame would come back
    if (saveScene) roomSaver->Save(*saveScene);
}

// Only a saving unload sends things home; otherwise CloseSaveScene just forgets them.
void Room::Unload(bool save) {
    if (!isLoaded) return;
    if (saveScene && save) SaveBeforeUnload();
    CloseSaveScene();
    if (Scene* scenery = StaticHierarchy.IsAssigned() ? StaticHierarchy.Find() : nullptr)
        Scene::Close(*scenery);
}

// Things go home after the save, for the home of some is this very room.
void Room::SaveBeforeUnload() {
    // Listeners come first, so that what they change still gets into the save.
    Guarded(this, [this] { OnBeforeSave(this); });
    Guarded(this, [this] { Save(); });
    if (!itemsToRestore.empty())
        Log::Info("## Restore to initial room #:" + std::to_string(itemsToRestore.size()));
    // The loop runs over a list moved out of the member, so entries added or removed meanwhile
    // can't disturb it.
    for (auto& [identifier, item] : std::exchange(itemsToRestore, {}))
        if (item) Guarded(item, [&] { roomSaver->RestoreToInitialRoom(*item, identifier); });
}

void Room::CloseSaveScene() {
    roomSaver->EmptyShareablesDictionary();
    if (saveScene) Scene::Close(*saveScene);
    itemsToRestore.clear();
    world->assets.DestroyUnused();
    isLoaded = false;
    OnRoomUnloaded(this);
}

// Nothing is saved here, as that would keep what the reset is to undo. The scenery stays open, and
// LoadScenes finds it there.
void Room::ResetRoom() {
    if (!isLoaded) return;
    if (saveScene && world->IsKept()) Guarded(this, [this] { roomSaver->ResetRoomDatas(*saveScene); });
    CloseSaveScene();
    Load();
}

void Room::AddToDestroyList(std::uint32_t runtimeId, GameObject* object) {
    // If the number is already listed, emplace keeps the first object.
    itemsToRestore.emplace(runtimeId, object);
}

float KeepViewInside(float middle, float viewSize, float lowerLimit, float upperLimit) {
    float lowest = lowerLimit + viewSize / 2, highest = upperLimit - viewSize / 2;
    // With limits 0 and 10, a view of 4 may have its middle from 2 to 8, so 9 becomes 8. A view of
    // 12 would give 6 and 4, an order that std::clamp doesn't allow, so the result is 5.
    return lowest < highest ? std::clamp(middle, lowest, highest) : (lowerLimit + upperLimit) / 2;
}
