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
    virtual int GetOrder() const = 0;  // lower ones are asked first
    // Whether it takes the object.
    virtual bool HandleUnlinked(GameObject* object, std::uint32_t id, bool fromThisGame) = 0;
    virtual void RoomManager_OnRoomLoaded(Room* room) = 0;

    Ref<RoomManager> roomManager;

private:
    void RoomManager_OnRoomInitialized();
};

// Puts what was carried through a door at its spawn point.
class RoomNavigationHandler : public RoomUnlinkedHandler {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomNavigationHandler"};
    static void Describe(Description<RoomNavigationHandler>& type) { type.Extends<RoomUnlinkedHandler>(); }

private:
    int GetOrder() const override { return 0; }
    bool HandleUnlinked(GameObject* object, std::uint32_t id, bool fromThisGame) override;
    void RoomManager_OnRoomLoaded(Room* room) override;
};

// Sends the room's own strays back to their holders.
class RoomRespawnHandler : public RoomUnlinkedHandler {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomRespawnHandler"};
    static void Describe(Description<RoomRespawnHandler>& type) { type.Extends<RoomUnlinkedHandler>(); }

private:
    int GetOrder() const override { return 1; }
    bool HandleUnlinked(GameObject* object, std::uint32_t id, bool fromThisGame) override;
    void RoomManager_OnRoomLoaded(Room* room) override;
};
