#include "framework/rooms/RoomManager.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <utility>

#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/time/Calls.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomFiles.h"
#include "framework/rooms/SaveManager.h"
#include "framework/rooms/Shareable.h"
#include "serializer/engine/AudioClipAssetProvider.h"
#include "serializer/engine/TextureAssetProvider.h"

void RoomManager::Describe(Description<RoomManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("StartRoom", &RoomManager::StartRoom)
        .SceneOnly("Rooms", &RoomManager::Rooms)
        .SceneOnly("LoadingScreen", &RoomManager::LoadingScreen)
        .Designers("GoToMainMenu", &RoomManager::GoToMainMenu)
        .Designers("GoToEntrance", &RoomManager::GoToEntrance)
        .Designers("ResetAllRooms", &RoomManager::ResetAllRooms);
}

// The start

void RoomManager::HandleAwake(ManagerRunner& runner) {
    ManagerBase::HandleAwake(runner);
    runner.FillManager(inputManager);
    runner.FillManager(saveManager);
    runner.OnFocus += {this, &RoomManager::Resume};
    runner.OnUnfocus += {this, &RoomManager::Pause};
}

void RoomManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    if (LoadingScreen) {
        LoadingScreen = &cover.Use(*LoadingScreen);
    } else {
        Log::Warning(GetTypeName() + "LoadingScreen is not assinged.");
    }
    if (IsSaving()) {
        saveManager->UpdateSaveIndex();  // before anything is written
        OpenAssetDatabase();
        ReadIdentifiers();
    }
    for (std::size_t i = 0; i < Rooms.size(); ++i) {
        if (Room* room = Rooms[i]) {
            Guarded(room, [&] { room->InitializeRoom(*this, fileSandbox); });
        } else {
            Log::Error(GetTypeName() + " room at index " + std::to_string(i) + " is null!");
        }
    }
    OnRoomsInitialized();
    if (StartRoom) GoToRoom(StartRoom, StartRoom->CameraPositionInRoom);
}

// Pictures and sounds that a save mentions for the first time are copied for the other apps, one in a frame.
void RoomManager::HandleUpdate(ManagerRunner& runner) {
    ManagerBase::HandleUpdate(runner);
    if (!IsSwitching()) assetDatabase.SaveNextChange();
}

bool RoomManager::IsSaving() const { return saveManager && saveManager->saveEnabled; }

template <class Store>
static void AddStore(RuntimeAssetDatabase::Providers& stores, const std::string& folder) {
    std::error_code error;  // the store complains
    std::filesystem::create_directories(folder, error);
    Guarded(nullptr, [&] { stores.push_back(std::make_unique<Store>(folder)); });
}

// Where the disk refuses, the game goes on without.
void RoomManager::OpenAssetDatabase() {
    RuntimeAssetDatabase::Providers stores;
    AddStore<AudioClipAssetProvider>(stores, saveManager->GetAudioClipsFolder());
    AddStore<TextureAssetProvider>(stores, saveManager->GetTexturesFolder());
    assetDatabase = RuntimeAssetDatabase(std::move(stores));
    assetDatabase.LockData();
}

// As this run finds them: at the start, and after another app of the group has played.
void RoomManager::ReadIdentifiers() {
    identifierManager = saveManager->LoadIdentifierManager();
    identifierManager.RaiseCounter(RoomFiles::Settle(*saveManager, fileSandbox));
    assetDatabase.AddContainerData(Assets::List(), identifierManager);
    SaveIdentifiers();
}

bool RoomManager::SaveIdentifiers() {
    saveManager->SaveIdentifierManager(identifierManager, fileSandbox);
    return fileSandbox.MoveFiles();
}

// From room to room

bool RoomManager::GoToRoom(Room* room, float startLocation, float) {
    if (!room) throw std::invalid_argument("null room");
    if (room == currentRoom) return false;
    if (IsSwitching()) {
        Log::Info("On the way to " + goToRoom->GetName() + " nobody can go to " + room->GetName());
        return false;
    }
    if (!room->IsInitialized()) throw std::invalid_argument(room->GetName() + " is none of the game's rooms");
    if (inputManager) inputManager->DropAllInputs();
    startLocationPercentage = startLocation;
    BeginSwitch(*room);
    return true;
}

bool RoomManager::GoToRoom(const std::string& roomName, float startLocation, float delay) {
    for (Room* room : Rooms)
        if (room && room->GetName() == roomName) return GoToRoom(room, startLocation, delay);
    Log::Warning(GetTypeName() + " could not load room with name: " + roomName + ".");
    return false;
}

void RoomManager::GoToFirst(Room::RoomTypes type) {
    for (Room* room : Rooms)
        if (room && room->RoomType == type) {
            GoToRoom(room);
            return;
        }
}

void RoomManager::BeginSwitch(Room& room) {
    goToRoom = &room;
    StartRoutine(*managerRunner, ChangeRoom());
}

Routine RoomManager::ChangeRoom() {
    if (currentRoom) cover.Show();
    auto isReady = [this] { return !cover.IsFading() && !(currentRoom && currentRoom->IsLoading()); };
    if (!isReady()) co_await Until(isReady);
    if (currentRoom) LeaveCurrentRoom();
    currentRoom = goToRoom;
    currentRoom->OnRoomLoaded += {this, &RoomManager::OnRoomLoadedHandler};
    currentRoom->Load();
}

void RoomManager::LeaveCurrentRoom() {
    if (inputManager) inputManager->LetGoOfEverything();
    if (std::exchange(areSavesForeign, false)) {
        currentRoom->Unload(false);
        fileSandbox.ResetList();
        return ReadIdentifiers();
    }
    Guarded(this, [this] { OnRoomBeforeSave(currentRoom); });
    currentRoom->Unload(IsSaving());
    if (!IsSaving() || !SaveIdentifiers()) return;  // what a full disk lacks is only in memory
    identifierManager = saveManager->LoadIdentifierManager();
    assetDatabase.UpdateObjectIdentifierManager(identifierManager);
}

void RoomManager::OnRoomLoadedHandler(Room* room) {
    room->OnRoomLoaded -= {this, &RoomManager::OnRoomLoadedHandler};
    Guarded(this, [&] { OnRoomLoaded(room); });
    cameraTween.Kill();
    MoveCameraToInitialPosition(*room);
    if (transferedGO) TakeTransferedItem(*room);
    goToRoom = nullptr;

    if (areSavesForeign) return BeginSwitch(*room);
    if (std::exchange(firstRoom, false) && AreSavesOfAnotherVersion()) {
        Log::Info("## Newer save file. Reset game!");
        ResetAllRooms();
        saveManager->SetSaveVersion(Application::GetVersion());
    } else {
        cover.Hide();
    }
}

void RoomManager::AddItemToTranferQueue(GameObject* item) { transferedGO = item; }

void RoomManager::TakeTransferedItem(Room& room) {
    GameObject& item = *transferedGO;
    transferedGO = nullptr;
    if (!IsSaving()) return Log::Error("Save not enabled. Can not move " + item.GetName());
    if (Scene* scene = room.GetSaveScene()) scene->Take(item);
}

// Back to the beginning

bool RoomManager::AreSavesOfAnotherVersion() const {
    return IsSaving() && saveManager->GetSaveVersion() != Application::GetVersion();
}

void RoomManager::ResetAllRooms() {
    CancelCalls(this, &RoomManager::ResetAllRooms);
    if (IsSwitching() || (currentRoom && currentRoom->IsLoading()))
        return CallLater(this, &RoomManager::ResetAllRooms, 0);
    cover.ShowAtOnce();
    if (inputManager) inputManager->LetGoOfEverything();
    if (currentRoom) currentRoom->Unload(false);
    currentRoom = nullptr;
    loadedCharacters.clear();
    fileSandbox.ResetList();
    assetDatabase.UnlockData();
    if (saveManager) saveManager->DeleteSaveFiles();
    if (IsSaving()) {
        OpenAssetDatabase();
        ReadIdentifiers();
    }
    Guarded(this, [this] { OnAfterReset(); });
    GoToMainMenu();
    if (!IsSwitching() && StartRoom) GoToRoom(StartRoom, StartRoom->CameraPositionInRoom);
    if (!IsSwitching()) cover.Hide();
}

void RoomManager::ResetRoom(Room* room) {
    if (IsSwitching()) return Log::Info("No room can be reset on the way to " + goToRoom->GetName());
    if (inputManager) inputManager->LetGoOfEverything();
    if (room) room->ResetRoom();
}

void RoomManager::AddCharacterToLoadedList(CharacterTag* tag) {
    if (!CharacterWasLoaded(tag)) loadedCharacters.emplace_back(tag);
}

bool RoomManager::CharacterWasLoaded(CharacterTag* tag) const {
    return std::ranges::find(loadedCharacters, Ref<CharacterTag>(tag)) != loadedCharacters.end();
}

// The app comes and goes

void RoomManager::Pause() {
    wasSavedForPause = IsSaving() && !areSavesForeign && currentRoom && currentRoom->IsLoaded();
    if (wasSavedForPause) {
        cover.ShowAtOnce();
        Guarded(this, [this] { OnRoomBeforeSave(currentRoom); });
        Guarded(this, [this] { currentRoom->Save(); });
        saveManager->UpdateSaveIndex();
    }
    assetDatabase.SaveChanges();
    assetDatabase.UnlockData();
}

void RoomManager::Resume() {
    assetDatabase.LockData();
    if (!IsSaving() || !currentRoom) return;
    areSavesForeign = saveManager->SaveFilesModified() || areSavesForeign;
    saveManager->UpdateSaveIndex();
    // A room that is being loaded for the first time is saved before all is read anew.
    if (areSavesForeign) identifierManager.Merge(saveManager->LoadIdentifierManager());
    if (areSavesForeign && !IsSwitching()) {
        startLocationPercentage = GetCameraLocation(*currentRoom);
        return BeginSwitch(*currentRoom);
    }
    if (wasSavedForPause && !areSavesForeign) OnRoomResumed(currentRoom);
    if (!IsSwitching()) cover.Hide();
}
