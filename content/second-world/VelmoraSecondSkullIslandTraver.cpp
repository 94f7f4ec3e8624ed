#include "content/second-world/VelmoraSecondSkullIslandTraver.h"

#include <cmath>

#include "content/second-world/Passengers.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view SocketName = "SittingSocket_FindThis";
constexpr float BoatWidth = 5.2f, StepAside = 1.6f;

void VelmoraSecondSkullIslandTraver::Describe(Description<VelmoraSecondSkullIslandTraver>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void VelmoraSecondSkullIslandTraver::OnCreated() {
    using Self = VelmoraSecondSkullIslandTraver;
    Need<RoomSpawnPoint>().OnItemSpawned += {this, &Self::RSP_OnItemSpawned};
    if (auto* rooms = ManagerRunner::Find<RoomManager>()) {
        rooms->OnRoomLoaded += {this, &Self::RoomManager_OnRoomLoaded};
        rooms->OnRoomBeforeSave += {this, &Self::RoomManager_OnRoomBeforeSave};
    }
}

// Also when nobody else was in it.
void VelmoraSecondSkullIslandTraver::RoomManager_OnRoomLoaded(Room*) {
    if (!socket) socket = FindNamed<Socket>(Scene::GetOpen(), SocketName);
    const GameObject* boat = socket ? socket->GetGameObject().GetParent() : nullptr;
    if (auto* hull = boat ? boat->GetComponentInChildren<Clickable>(true) : nullptr)
        hull->onPointerTap += {this, &VelmoraSecondSkullIslandTraver::Hull_onPointerTap};
    const Room* ship = Need<RoomSpawnPoint>().originalRoom;
    if (ship && ManagerRunner::Find<RoomManager>()->GetLastRoom() == ship) ShowBoat(nullptr);
}

// Whoever stands where the boat lands would hide its passengers, and toys would seem to stick to it. What lies beside
// it goes a little aside. For the others there is room on the side of the island.
static void ClearTheBeach(const Transform& boat, const Draggable* passenger) {
    const float middle = boat.GetPosition().x;
    for (Draggable* draggable : FindComponents<Draggable>(boat.GetGameObject().GetScene(), false)) {
        const auto* handler = draggable->GetComponent<SocketHandlerBase>();
        if (draggable == passenger || !handler || handler->InSocket() || !draggable->IsInPlay()) continue;
        const float room = (BoatWidth + draggable->GetBodyBounds().width) / 2;
        Transform& body = draggable->GetTransform();
        const Vector3 start = body.GetPosition();
        const auto isInTheWay = [&] { return std::abs(body.GetPosition().x - middle) < room; };
        if (isInTheWay() && std::abs(start.x - middle) > BoatWidth / 2) {
            body.SetPosition({middle + std::copysign(room, start.x - middle), start.y, start.z});
            continue;
        }
        // Where it is crowded, some would go back to the free place before the boat.
        for (float aside = room; isInTheWay() && aside < 4 * room; aside += StepAside) {
            body.SetPosition({middle + aside, start.y, start.z});
            draggable->Arrive();
        }
    }
}

void VelmoraSecondSkullIslandTraver::ShowBoat(const Draggable* passenger) {
    if (!socket) socket = FindNamed<Socket>(Scene::GetOpen(), SocketName);
    GameObject* boat = socket ? socket->GetGameObject().GetParent() : nullptr;
    if (!boat || boat->IsActive()) return;
    ClearTheBeach(boat->GetTransform(), passenger);
    boat->SetActive(true);
}

// As at the ship, but not for those who still tap what brought them here.
void VelmoraSecondSkullIslandTraver::Hull_onPointerTap(const UpInputData&) {
    auto& rooms = *ManagerRunner::Find<RoomManager>();
    if (!rooms.AbsorbTap()) rooms.GoToRoom(Need<RoomSpawnPoint>().originalRoom);
}

void VelmoraSecondSkullIslandTraver::RSP_OnItemSpawned(Draggable* draggable) {
    ShowBoat(draggable);
    if (socket) TakeAboard(*socket, *draggable);
}

// The boat goes back to the ship, with all who sit in it, whichever way the child leaves.
void VelmoraSecondSkullIslandTraver::RoomManager_OnRoomBeforeSave(Room* island) {
    auto& rooms = *ManagerRunner::Find<RoomManager>();
    if (!rooms.IsSwitching()) return;  // a pause
    if (!socket) socket = FindNamed<Socket>(Scene::GetOpen(), SocketName, false);
    const Room* ship = Need<RoomSpawnPoint>().originalRoom;
    if (!socket || !ship || !rooms.GetSavedWorld().IsKept()) return;
    for (const Ref<Draggable>& passenger : ListPassengers(*socket))
        if (passenger) RoomNavigator::Send(*passenger, *island, *ship);  // one may take another along
    socket->GetGameObject().GetParent()->SetActive(false);
}
