#include "content/second-world/VelmoraSecondSkullIslandTraver.h"

#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view SocketName = "SittingSocket_FindThis";
constexpr float PassengerWidth = 1.6f;

void VelmoraSecondSkullIslandTraver::Describe(Description<VelmoraSecondSkullIslandTraver>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void VelmoraSecondSkullIslandTraver::OnCreated() {
    using Self = VelmoraSecondSkullIslandTraver;
    Need<RoomSpawnPoint>().OnItemSpawned += {this, &Self::RSP_OnItemSpawned};
    if (auto* rooms = ManagerRunner::Find<RoomManager>())
        rooms->OnRoomBeforeSave += {this, &Self::RoomManager_OnRoomBeforeSave};
}

void VelmoraSecondSkullIslandTraver::RSP_OnItemSpawned(Draggable* draggable) {
    if (!socket) socket = FindNamed<Socket>(Scene::GetOpen(), SocketName);
    auto* handler = draggable->GetComponent<SocketHandlerBase>();
    if (!handler) return;
    socket->GetGameObject().GetParent()->SetActive(true);
    handler->SetCurrentSocket(nullptr);
    // All come from the same point, and sit down beside each other.
    const Vector3 aside{PassengerWidth * static_cast<float>(socket->Count()), 0, 0};
    draggable->GetTransform().SetPosition(GetTransform().GetPosition() + aside);
    socket->TryToReceive(*handler);
}

// At the first save only: later ones find the seat as the child left it.
void VelmoraSecondSkullIslandTraver::RoomManager_OnRoomBeforeSave(Room*) {
    ManagerRunner::Find<RoomManager>()->OnRoomBeforeSave -=
        {this, &VelmoraSecondSkullIslandTraver::RoomManager_OnRoomBeforeSave};
    if (!socket) socket = FindNamed<Socket>(Scene::GetOpen(), SocketName, false);
    if (!socket) return;
    socket->TryToRemoveAll(true, false);
    socket->GetGameObject().GetParent()->SetActive(false);
}
