#pragma once
#include "services/device/Ports.h"
#include "services/start/BaseManager.h"

class Room;
class RoomManager;

// Messages that are sent to the app while nobody plays. The system asks the player whether they may come.
class NotificationManager : public BaseManager<NotificationManager> {
public:
    static constexpr TypeName Stored{"Services", "Services.NotificationManager"};
    static void Describe(Description<NotificationManager>& type);
    void OnFirstFrame() override;

    void Initialize() override;
    void RequestPermission() const;

private:
    void WaitForRoom(RoomManager& rooms);
    void HandleRoomLoaded(Room* room);
    void OnTokenReceived();
    void OnMessageReceived(const PushMessages::Message& message);
};
