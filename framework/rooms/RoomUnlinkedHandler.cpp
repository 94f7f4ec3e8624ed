#include "framework/rooms/RoomUnlinkedHandler.h"

#include "engine/Log.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/utility/ComponentExtensions.h"

void RoomUnlinkedHandler::Describe(Description<RoomUnlinkedHandler>& type) {
    type.Extends<Component>().Saved("managerRunner", &RoomUnlinkedHandler::managerRunner);
}
void RoomNavigationHandler::Describe(Description<RoomNavigationHandler>& type) {
    type.Extends<RoomUnlinkedHandler>();
}
void RoomRespawnHandler::Describe(Description<RoomRespawnHandler>& type) {
    type.Extends<RoomUnlinkedHandler>();
}

void RoomUnlinkedHandler::OnCreated() {
    if (!managerRunner || !managerRunner->FillManager(roomManager)) return;
    roomManager->OnRoomsInitialized += {this, &RoomUnlinkedHandler::RoomManager_OnRoomInitialized};
    roomManager->OnRoomLoaded += {this, &RoomUnlinkedHandler::RoomManager_OnRoomLoaded};
}

// Arrivals

void RoomNavigationHandler::RoomManager_OnRoomInitialized() {
    for (Room* room : roomManager->Rooms)
        if (room && room->IsInitialized())
            room->GetRoomSaver().handledUnlinked.AddListener({this, &RoomNavigationHandler::HandleUnlinked},
                                                             0);
}

bool RoomNavigationHandler::HandleUnlinked(GameObject* object, std::uint32_t, bool) {
    auto* arrival = object->GetComponent<GoToSpawnPoint>();
    if (!arrival) return false;
    if (auto* body = object->GetComponent<Rigidbody2D>()) body->SetBodyType(BodyType::Dynamic);
    if (!RoomSpawnPoint::TryToSpawn(*arrival)) {
        Log::Error(std::string(GetType().name.full) + "## No spawn point for " + object->GetName());
        return false;
    }
    Destroy(arrival);
    return true;
}

// Nobody is on the way any more.
void RoomNavigationHandler::RoomManager_OnRoomLoaded(Room* room) {
    if (!room->GetSaveScene()) return;
    for (GoToSpawnPoint* mark : FindComponents<GoToSpawnPoint>(room->GetSaveScene(), true)) Destroy(mark);
}

// Strays

void RoomRespawnHandler::RoomManager_OnRoomInitialized() {
    for (Room* room : roomManager->Rooms)
        if (room && room->IsInitialized())
            room->GetRoomSaver().handledUnlinked.AddListener(
                {this, &RoomRespawnHandler::HandleThisRoomUnlinkedObjects}, 1);
}

static Routine RespawnAtEndOfFrame(Ref<Draggable> stray) {
    co_await EndOfFrame();
    if (stray) stray->TryToRespawn();
}

bool RoomRespawnHandler::HandleThisRoomUnlinkedObjects(GameObject* object, std::uint32_t, bool fromThisGame) {
    if (auto* stray = object->GetComponent<Draggable>())
        StartRoutine(*managerRunner, RespawnAtEndOfFrame(stray));
    return fromThisGame;
}

void RoomRespawnHandler::RoomManager_OnRoomLoaded(Room* room) {
    if (!room->GetSaveScene()) return;
    for (Draggable* draggable : FindComponents<Draggable>(room->GetSaveScene(), true))
        if (!draggable->GetGameObject().IsActive()) draggable->CheckIfShouldRespawn();
}
