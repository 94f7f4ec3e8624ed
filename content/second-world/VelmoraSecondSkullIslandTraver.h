#pragma once
#include "framework/core/IInput.h"

class Draggable;
class Room;
class Socket;

// Whoever comes from the ship finds the boat that brought them, and those who arrive at the spawn point sit
// in it. A tap on its hull sends it back. It takes those along who are in it when the child leaves.
class VelmoraSecondSkullIslandTraver : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondSkullIslandTraver"};
    static void Describe(Description<VelmoraSecondSkullIslandTraver>& type);
    void OnCreated() override;

private:
    void ShowBoat(const Draggable* passenger);
    void RoomManager_OnRoomLoaded(Room*);
    void Hull_onPointerTap(const UpInputData&);
    void RSP_OnItemSpawned(Draggable* draggable);
    void RoomManager_OnRoomBeforeSave(Room*);

    Ref<Socket> socket;
};
