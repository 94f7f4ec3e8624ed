/*
 * Runs the way from room to room as a chain of states, and hands the saves over when the app
 * pauses and resumes. BeginSwitch() notes the target and covers the screen; once the fade is over,
 * HandleUpdate() calls ChangeRoom(), which saves or drops the old room and loads the next. When
 * that and its pictures are ready, Arrive() presents it and lifts the cover. Dropping and
 * EnteringOld are the same steps after another app has changed the files: the room in memory is
 * then outdated, and gets read anew instead of saved.
 */
#include "framework/rooms/RoomManager.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "engine/device/StoredSettings.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/input/Input.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/Shareable.h"

constexpr float Patience = 2;  // with another app that has the saves
// For this long after an arrival AbsorbTap() swallows taps.
constexpr float ArrivalPause = 0.9f;

void RoomManager::Describe(Description<RoomManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("StartRoom", &RoomManager::StartRoom)
        .SceneOnly("Rooms", &RoomManager::Rooms)
        .Designers("GoToRoom",
                   static_cast<bool (RoomManager::*)(Room*, float, float)>(&RoomManager::GoToRoom))
        .Designers("GoToMainMenu", &RoomManager::GoToMainMenu)
        .Designers("GoToEntrance", &RoomManager::GoToEntrance)
        .Raises("OnRoomsInitialized", &RoomManager::OnRoomsInitialized)
        .Raises("OnRoomLoaded", &RoomManager::OnRoomLoaded)
        .Raises("OnRoomBeforeSave", &RoomManager::OnRoomBeforeSave)
        .Raises("OnRoomResumed", &RoomManager::OnRoomResumed)
        .Raises("OnAfterReset", &RoomManager::OnAfterReset)
        .Raises("CameraMoved", &RoomManager::CameraMoved);
}

// The start

void RoomManager::HandleAwake(ManagerRunner& runner) {
    ManagerBase::HandleAwake(runner);
    runner.FillManager(inputManager);
    runner.FillManager(world.saves);
    runner.OnFocus += {this, &RoomManager::Resume};
    runner.OnUnfocus += {this, &RoomManager::Pause};
}

void RoomManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    if (LoadingScreen) {
        cover.Use(*LoadingScreen);
    } else {
        Log::Warning(GetTypeName() + "LoadingScreen is not assinged.");
    }
    for (std::size_t i = 0; i < Rooms.size(); ++i) {
        if (Room* room = Rooms[i]) {
            Guarded(room, [&] { room->InitializeRoom(*this, world); });
        } else {
            Log::Error(GetTypeName() + " room at index " + std::to_string(i) + " is null!");
        }
    }
    OnRoomsInitialized();
    // Counted from here, so the time that the rooms took to initialize doesn't use it up.
    endOfPatience = Time::In(Patience);
}

void RoomManager::HandleUpdate(ManagerRunner& runner) {
    ManagerBase::HandleUpdate(runner);
    if (Input::WasBackPressed() && !IsSwitching()) GoToMainMenu();
    // During a switch this isn't needed: the camera is fitted again when the next room is
    // presented.
    if (!IsSwitching()) FollowWindow();
    // A child who goes on tapping while the screen lifts sees the next door only then.
    const bool isLifting = !Time::HasCome(settledTime) && LoadingScreen && LoadingScreen->IsActive();
    if (isLifting && !Input::GetTouches().empty()) settledTime = Time::In(ArrivalPause);
    // Pictures and sounds that a save mentions for the first time are copied for the other apps. That takes a
    // frame each: behind the screen nobody misses it. The next pause does the rest.
    if (state == State::Entering || state == State::EnteringOld) world.assets.SaveNextChange();
    // Each step below waits for the fade and the loading to end. Otherwise rooms would change in
    // plain sight, or a room be presented half loaded.
    if (cover.IsFading() || (currentRoom && currentRoom->IsLoading())) return;
    switch (state) {
        case State::Waiting:
            return Continue();
        case State::Leaving:
        case State::Dropping:
            return ChangeRoom();
        case State::Entering:
        case State::EnteringOld:
            if (Drawing::HasAllPictures()) Arrive();
            return;
        case State::Playing:
            return;
    }
}

// By now all managers have started.
void RoomManager::EnterFirstRoom() {
    if (world.IsKept()) world.Read();
    GoToStartRoom();
}

// From room to room

bool RoomManager::GoToRoom(Room* room, float startLocation, float) {
    // False means that no switch began. Null and rooms that were never initialized throw. All
    // checks come before startLocationPercentage is set, so a refused call can't shift the start
    // of a switch that is under way.
    if (!room) throw std::invalid_argument("null room");
    if (room == currentRoom) return false;
    if (IsSwitching()) {
        Log::Info("Nobody can go to " + room->GetName() + " on the way to another room");
        return false;
    }
    if (!room->IsInitialized()) throw std::invalid_argument(room->GetName() + " is none of the game's rooms");
    if (inputManager) inputManager->DropAllInputs();
    startLocationPercentage = startLocation;
    BeginSwitch(*room, State::Leaving);
    return true;
}

bool RoomManager::GoToRoom(const std::string& roomName, float startLocation, float delay) {
    for (Room* room : Rooms)
        if (room && room->GetName() == roomName) return GoToRoom(room, startLocation, delay);
    Log::Warning(GetTypeName() + " could not load room with name: " + roomName + ".");
    return false;
}

void RoomManager::GoToFirst(Room::RoomTypes type) {
    auto isWanted = [type](Room* room) { return room && room->IsInitialized() && room->RoomType == type; };
    // Without such a room nothing happens, and callers such as ResetAllRooms() see it by
    // IsSwitching().
    if (auto found = std::ranges::find_if(Rooms, isWanted); found != Rooms.end()) GoToRoom(*found);
}

void RoomManager::GoToStartRoom() {
    if (StartRoom && StartRoom->IsInitialized()) GoToRoom(StartRoom, StartRoom->CameraPositionInRoom);
    // If no switch began, Arrive() won't come to lift the cover, so it is done here.
    if (!IsSwitching()) cover.Hide();
}

void RoomManager::BeginSwitch(Room& room, State next) {
    // Unlike GoToRoom() this accepts the current room too, which is how a room is read anew.
    goToRoom = &room;
    state = next;
    // After a reset there is no current room, and ResetAllRooms() has already put up the cover.
    if (currentRoom) cover.Show();
}

void RoomManager::ChangeRoom() {
    // Where another app had the files until now, they count.
    const bool isOld = state == State::Dropping || (world.IsKept() && world.Claim());
    // Asked before the old room is saved, so that a reset doesn't first write into files of
    // another version.
    if (world.AreOfAnotherVersion()) return BeginAnew();
    // From here on the state no longer tells Dropping from Leaving, which is why isOld was worked
    // out first.
    state = State::Entering;
    if (inputManager) inputManager->LetGoOfEverything();
    Guarded(this, [&] { isOld ? DropCurrentRoom() : SaveCurrentRoom(); });
    Drawing::ReleasePictures();
    if (currentRoom != goToRoom) comesFrom = currentRoom;  // else it is only read anew
    currentRoom = goToRoom;
    // currentRoom is set before loading begins, because HandleUpdate() asks it whether it is still
    // loading.
    if (currentRoom) Guarded(currentRoom, [this] { currentRoom->Load(); });
}

void RoomManager::BeginAnew() {
    Log::Info("## Newer save file. Reset game!");
    // ResetAllRooms() puts itself off as long as a switch is under way, so this one has to end
    // first.
    state = State::Playing;  // the reset leads elsewhere
    ResetAllRooms();
    // Noted after the reset, which deletes the saves.
    world.saves->SetSaveVersion(Application::GetVersion());
}

void RoomManager::SaveCurrentRoom() {
    if (!currentRoom) return;
    world.Count();  // a full disk may have lost the last count
    // Listeners are told while the room's objects still exist; the next line unloads them.
    Guarded(this, [this] { OnRoomBeforeSave(currentRoom); });
    currentRoom->Unload(world.IsKept());
    if (!world.IsKept() || !world.SaveIdentifiers()) return;  // what a full disk lacks is only in memory
    // Once written, the numbers are taken back from the file, and the assets are told of the
    // identifiers now in use.
    world.identifiers = world.saves->LoadIdentifierManager();
    world.assets.UpdateObjectIdentifierManager(world.identifiers);
}

void RoomManager::DropCurrentRoom() {
    // The room is unloaded before the saves are read again, while the identifiers are still those
    // it was loaded with.
    LeaveUnsaved();
    world.sandbox.ResetList();
    world.Read();  // numbers may mean other assets now
}

void RoomManager::LeaveUnsaved() {
    if (!currentRoom) return;
    // Comes in place of OnRoomBeforeSave: nothing of this room will be kept.
    Guarded(this, [this] { OnRoomDropped(currentRoom); });
    currentRoom->Unload(false);
}

void RoomManager::Arrive() {
    if (currentRoom) Guarded(this, [this] { PresentRoom(); });
    // The old state is read and replaced in one step. A room that became outdated while loading
    // goes EnteringOld, Playing, Dropping, Entering and Playing again, and the cover is lifted
    // only at the last.
    const bool isOld = std::exchange(state, State::Playing) == State::EnteringOld;
    if (isOld && currentRoom) return BeginSwitch(*currentRoom, State::Dropping);
    settledTime = Time::In(ArrivalPause);
    cover.Hide();
}

bool RoomManager::AbsorbTap() {
    if (Time::HasCome(settledTime)) return false;
    // Each tap starts the pause again: after an arrival at 10.0 taps are swallowed until 10.9, and
    // one at 10.5 moves that to 11.4.
    settledTime = Time::In(ArrivalPause);
    return true;
}

void RoomManager::PresentRoom() {
    Guarded(this, [this] { OnRoomLoaded(currentRoom); });
    MoveCameraToInitialPosition();
    // Waits until the room is loaded, since the item moves into its scene.
    if (transferedGO) TakeTransferedItem();
}

// Holds a single item: a second one before the next arrival takes the place of the first.
void RoomManager::AddItemToTranferQueue(GameObject* item) { transferedGO = item; }

void RoomManager::TakeTransferedItem() {
    GameObject& item = *transferedGO;
    // Cleared before anything can return, so a refused item isn't tried again at the next arrival.
    transferedGO = nullptr;
    if (!world.IsKept()) return Log::Error("Save not enabled. Can not move " + item.GetName());
    if (Scene* scene = currentRoom->GetSaveScene()) scene->Take(item);
}

// Back to the beginning

void RoomManager::ResetAllRooms() {
    // Drops a call that is still waiting, so that several requests end in one reset.
    CancelCalls(this, &RoomManager::ResetAllRooms);
    // Tries again later until the switch or the loading is over.
    if (IsSwitching() || (currentRoom && currentRoom->IsLoading()))
        return CallLater(this, &RoomManager::ResetAllRooms, 0);
    cover.ShowAtOnce();
    if (inputManager) inputManager->LetGoOfEverything();
    Guarded(this, [this] { LeaveUnsaved(); });
    // Must follow LeaveUnsaved(), which needs the room, and precede GoToMainMenu(): GoToRoom()
    // refuses the room one is already in, and ChangeRoom() would save the old one.
    currentRoom = nullptr;
    loadedCharacters.clear();
    Guarded(this, [this] { DeleteSaves(); });
    Guarded(this, [this] { OnAfterReset(); });
    GoToMainMenu();
    // Where no way to the main menu began, the start room serves instead.
    if (!IsSwitching()) GoToStartRoom();
}

void RoomManager::DeleteSaves() {
    if (world.Delete()) StoredSettings::DeleteAll();  // they belong to what is in the rooms
    if (!world.IsKept()) return;
    world.Claim();
    world.Read();
}

void RoomManager::ResetRoom(Room* room) {
    if (IsSwitching()) return Log::Info("No room can be reset on the way to another");
    if (inputManager) inputManager->LetGoOfEverything();
    if (room) room->ResetRoom();
}

void RoomManager::AddCharacterToLoadedList(CharacterTag* tag) {
    // A tag is listed once, however often it is added, until a reset clears the list.
    if (!CharacterWasLoaded(tag)) loadedCharacters.emplace_back(tag);
}

bool RoomManager::CharacterWasLoaded(CharacterTag* tag) const {
    return std::ranges::find(loadedCharacters, Ref<CharacterTag>(tag)) != loadedCharacters.end();
}

// The app comes and goes

bool RoomManager::MayWriteRoom() const {
    // In these two states another app's files count, and writing the room would overwrite them.
    const bool isOld = state == State::Dropping || state == State::EnteringOld;
    return world.IsKept() && !isOld && currentRoom && currentRoom->IsLoaded();
}

void RoomManager::Pause() {
    if (MayWriteRoom()) {
        cover.ShowAtOnce();
        Guarded(this, [this] { OnRoomBeforeSave(currentRoom); });
        Guarded(this, [this] { currentRoom->Save(); });
        world.Count();
    }
    // Let go of only after the last write, and also when there was nothing to write.
    world.LetGo();
}

void RoomManager::Resume() {
    world.assets.LockData();
    endOfPatience = Time::In(Patience);
    // Only a room in play goes back to Waiting. A switch keeps its state and carries on from
    // there.
    if (state == State::Playing) state = State::Waiting;
    if (currentRoom) Continue();  // otherwise the next frame does, when all managers have started
}

void RoomManager::Continue() {
    // The same question as in Pause(), asked before the state changes, so that OnRoomResumed
    // answers an earlier OnRoomBeforeSave.
    const bool wasSaved = MayWriteRoom();  // nothing has moved since
    const bool isForeign = world.IsKept() && world.Claim();
    if (state == State::Waiting) {
        // While Waiting, HandleUpdate() comes back here until the other owner is gone or Patience
        // has run out.
        if (world.sandbox.HasOtherOwner() && !Time::HasCome(endOfPatience)) return;
        state = State::Playing;
        // EnterFirstRoom() reads the saves itself, so it makes no difference here whether they are
        // foreign.
        if (!currentRoom) return EnterFirstRoom();
    }
    if (isForeign) return TakeInForeignSaves();
    if (wasSaved) OnRoomResumed(currentRoom);
    if (!IsSwitching()) cover.Hide();
}

// All is read anew as soon as the child is out of the room. One that is being loaded for the first time is
// saved before that, with numbers that nobody else has.
void RoomManager::TakeInForeignSaves() {
    world.ForgetChanges();
    // ChangeRoom() will then drop the old room instead of saving it.
    if (state == State::Leaving) state = State::Dropping;
    if (state == State::Entering) state = State::EnteringOld;
    // A switch that is under way deals with it through the states set above. Only a room in play
    // needs a switch of its own.
    if (IsSwitching() || !currentRoom) return;
    // Taken while the camera still stands in the room, so that after the new reading it opens at
    // the same spot and not at its usual start.
    startLocationPercentage = GetCameraLocation(*currentRoom);
    BeginSwitch(*currentRoom, State::Dropping);
}
