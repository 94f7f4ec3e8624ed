#pragma once
#include "framework/core/ManagerBase.h"
#include "framework/rooms/Room.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

// Knows all rooms and which one the child is in.
class RoomManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.RoomManager"};
    static void Describe(Description<RoomManager>& type);

    int GetOrder() const override { return ManagerOrder::ROOM_MANAGER; }
    void HandleStart(ManagerRunner& runner) override;
    void HandleLateUpdate(ManagerRunner& runner) override;

    Room* GetCurrentRoom() const { return currentRoom; }
    ObjectIdentifierManager& GetIdentifierManager() { return identifierManager; }  // for saves
    RuntimeAssetDatabase& GetAssetDatabase() { return assetDatabase; }
    bool IsSwitching() const { return goToRoom; }
    void GoToRoom(Room* room);
    void GoToMainMenu();

    Ref<Room> StartRoom;
    Array<Ref<Room>> Rooms;

private:
    Ref<Room> currentRoom;
    Ref<Room> goToRoom;  // while a switch is under way
    ObjectIdentifierManager identifierManager = ObjectIdentifierManager::Empty();
    RuntimeAssetDatabase assetDatabase;
};
