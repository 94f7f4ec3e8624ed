#pragma once
#include "engine/objects/Component.h"

class Draggable;
class Room;
class Socket;

// Lets those who arrive at its spawn point take a seat, which is gone when the child has been away.
class VelmoraSecondSkullIslandTraver : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondSkullIslandTraver"};
    static void Describe(Description<VelmoraSecondSkullIslandTraver>& type);
    void OnCreated() override;

private:
    void RSP_OnItemSpawned(Draggable* draggable);
    void RoomManager_OnRoomBeforeSave(Room*);

    Ref<Socket> socket;
};
