#pragma once
#include "framework/rooms/RoomSpawnPoint.h"

class ManagerRunner;

// Takes what comes into a room without belonging to anything there. It stands beside the managers, before
// any room is entered.
class RoomUnlinkedHandler : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomUnlinkedHandler"};
    static void Describe(Description<RoomUnlinkedHandler>& type);
    void OnCreated() override;

    Ref<ManagerRunner> managerRunner;

protected:
    virtual void RoomManager_OnRoomInitialized() = 0;
    virtual void RoomManager_OnRoomLoaded(Room* room) = 0;

    Ref<RoomManager> roomManager;
};

// Puts what was carried through a door at its spawn point.
class RoomNavigationHandler : public RoomUnlinkedHandler {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomNavigationHandler"};
    static void Describe(Description<RoomNavigationHandler>& type);

private:
    void RoomManager_OnRoomInitialized() override;
    void RoomManager_OnRoomLoaded(Room* room) override;
    bool HandleUnlinked(GameObject* object, std::uint32_t id, bool fromThisGame);
};

// Sends the room's own strays back to their holders.
class RoomRespawnHandler : public RoomUnlinkedHandler {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomRespawnHandler"};
    static void Describe(Description<RoomRespawnHandler>& type);

private:
    void RoomManager_OnRoomInitialized() override;
    void RoomManager_OnRoomLoaded(Room* room) override;
    bool HandleThisRoomUnlinkedObjects(GameObject* object, std::uint32_t id, bool fromThisGame);
};
