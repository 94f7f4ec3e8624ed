#pragma once
#include "framework/core/ManagerBase.h"
#include "framework/rooms/Room.h"
#include "framework/rooms/SavedWorld.h"
#include "framework/rooms/ScreenCover.h"

class CharacterTag;
class Draggable;
class InputManager;

// Leads the child from room to room, behind a screen that covers the work, and decides when rooms are saved.
// How it moves the camera is told in RoomCamera.cpp.
class RoomManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.RoomManager"};
    static void Describe(Description<RoomManager>& type);

    int GetOrder() const override { return ManagerOrder::ROOM_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;
    void HandleStart(ManagerRunner& runner) override;
    void HandleUpdate(ManagerRunner& runner) override;

    Room* GetCurrentRoom() const { return currentRoom; }
    Room* GetLastRoom() const { return comesFrom; }  // none at the start
    SavedWorld& GetSavedWorld() { return world; }

    // There is one switch at a time: false when another is under way, or the child is there already. The
    // start is a share of the room's width. Below 0 the view begins where things from the last room arrive,
    // or at the room's own start. The delay has no effect.
    bool GoToRoom(Room* room, float startLocationPercentage = -1, float delay = 0);
    bool GoToRoom(const std::string& roomName, float startLocation, float delay);
    void GoToMainMenu() { GoToFirst(Room::RoomTypes::MainMenu); }
    void GoToEntrance() { GoToFirst(Room::RoomTypes::Entrance); }
    bool IsSwitching() const { return state != State::Playing; }
    // All that leads away asks it. A tap right after the last one was still for the last door, and ends here.
    bool AbsorbTap();

    void ResetAllRooms();  // deletes all saves of the group; after the switch that may be under way
    void ResetRoom(Room* room);
    void AddItemToTranferQueue(GameObject* item);  // one, into the next room
    void AddCharacterToLoadedList(CharacterTag* tag);
    bool CharacterWasLoaded(CharacterTag* tag) const;

    // Moves keep the view within the room, unless they are told to ignore its limits.
    float GetCameraSize() const;  // the width that it sees
    void MoveCamera(float worldXTarget, bool sendEvents, bool ignoreRoomLimits);
    void MoveCamera(float worldXTarget, float worldYTarget, bool sendEvents, bool ignoreRoomLimits);
    Tween TweenCamera(float worldXTarget, bool sendEvents, float duration, bool ignoreRoomLimits);
    Tween TweenCamera(float worldXTarget, float worldYTarget, bool sendEvents, float duration,
                      bool ignoreRoomLimits);
    void FreeMoveCamera(float worldXTarget, float worldYTarget);
    Tween FreeTweenCamera(float worldXTarget, float worldYTarget, float duration);
    void MoveCameraToInitialPosition();               // where the child comes in, with whom they bring
    void RecalculateAspectForRoom(const Room& room);  // a room that is narrower than the screen

    Event<> OnRoomsInitialized;  // before the first room is entered
    Event<Room*> OnRoomLoaded, OnRoomBeforeSave;
    Event<Room*> OnRoomDropped;  // the child leaves it, and nothing of it is saved
    Event<Room*> OnRoomResumed;  // the app goes on after a pause for which the room was saved
    Event<> OnAfterReset;
    Event<float> CameraMoved;

    std::map<std::uint32_t, int> carriers;  // the fingers of those who go through a door, by their numbers
    std::map<int, Ref<Draggable>> waiting;  // who came in by a finger that has rested since

    Ref<Room> StartRoom;
    Array<Ref<Room>> Rooms;
    Ref<GameObject> LoadingScreen;  // whoever owns the menus gives it before the start

private:
    // Every step leads on to the next, whatever fails in it, so the screen always lifts in the end.
    enum class State {
        Waiting,  // at the start and after a pause: the app that the child left may still be saving
        Playing,
        Leaving,      // the screen covers the room, which is then saved
        Dropping,     // the same, but another app has saved meanwhile: what is in memory must not be written
        Entering,     // the next room is being loaded
        EnteringOld,  // the same, from files that another app has changed since: it is then dropped
    };

    void EnterFirstRoom();
    void GoToFirst(Room::RoomTypes type);
    void GoToStartRoom();
    void BeginSwitch(Room& room, State next);
    void ChangeRoom();
    void BeginAnew();
    void SaveCurrentRoom();
    void DropCurrentRoom();
    void LeaveUnsaved();
    void Arrive();
    void PresentRoom();
    void TakeTransferedItem();
    void DeleteSaves();

    bool MayWriteRoom() const;

    void Pause();
    void Resume();
    void Continue();
    void TakeInForeignSaves();

    Vector2 GetCameraPlace() const;
    float GetCameraLocation(const Room& room) const;
    bool SlidesUpAndDown() const;
    float KeepToSides(float x, bool ignoreRoomLimits) const;
    float KeepToHeights(float y, bool ignoreRoomLimits) const;
    void FollowWindow();

    Vector2Int fittedScreen;  // that the camera knows
    Ref<InputManager> inputManager;
    SavedWorld world;

    State state = State::Waiting;
    double endOfPatience = 0;
    Ref<Room> currentRoom;
    Ref<Room> goToRoom;  // while a switch is under way
    Ref<Room> comesFrom;
    float startLocationPercentage = -1;
    double settledTime = 0;  // when the finger has rested since the arrival
    Ref<GameObject> transferedGO;
    std::vector<Ref<CharacterTag>> loadedCharacters;

    ScreenCover cover;
};
