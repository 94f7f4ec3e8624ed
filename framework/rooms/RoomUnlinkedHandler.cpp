#include "framework/rooms/RoomUnlinkedHandler.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/time/Calls.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float Stride = 1;                    // of a finger that doesn't merely tremble
constexpr float Rim = 0.5f, LastStep = 0.25f;  // of the screen, where there is no room for a stride

void RoomUnlinkedHandler::Describe(Description<RoomUnlinkedHandler>& type) {
    type.Extends<Component>().Saved("managerRunner", &RoomUnlinkedHandler::managerRunner);
}
void RoomUnlinkedHandler::OnCreated() {
    if (!managerRunner || !managerRunner->FillManager(roomManager)) return;
    roomManager->OnRoomsInitialized += {this, &RoomUnlinkedHandler::RoomManager_OnRoomInitialized};
    roomManager->OnRoomLoaded += {this, &RoomUnlinkedHandler::RoomManager_OnRoomLoaded};
}

void RoomUnlinkedHandler::RoomManager_OnRoomInitialized() {
    for (Room* room : roomManager->Rooms)
        if (room && room->IsInitialized())
            room->GetRoomSaver().handledUnlinked.AddListener({this, &RoomUnlinkedHandler::HandleUnlinked},
                                                             GetOrder());
}

// Arrivals

static bool IsInWayBack(Vector2 finger, const Room* from) {
    return std::ranges::any_of(Physics2D::OverlapPoint(finger), [from](const Collider2D* found) {
        const auto* door = found->GetComponent<RoomNavigator>();
        return door && door->goToRoom == from;
    });
}

static bool GoesOn(Vector2 rest, Vector2 now) {  // seen from the middle of the view
    const float outwards = std::abs(now.x) - std::abs(rest.x);
    const bool isAtRim = std::abs(now.x) > Camera::GetMain()->GetView().width / 2 - Rim;
    return (now - rest).Length() > Stride || (isAtRim && outwards > LastStep);
}

// The finger that carried somebody here may still be down. They stand where they arrived while it rests, and
// are in its hand again when it goes on, or when another finger does with whom it brought.
static Routine AwaitCarrier(Ref<Draggable> arrival, int finger, Ref<Room> from, Ref<RoomManager> rooms) {
    auto* input = ManagerRunner::Find<InputManager>();
    std::optional<Vector2> rest, at;
    rooms->waiting[finger] = arrival;
    co_await Until([&] {
        const bool isTaken = arrival->IsInHand();  // by another finger
        at = isTaken ? std::nullopt : input->FindEmptyHanded(finger);
        if (!at || rooms->IsSwitching()) return !at;
        if (!rest) rest = InputManager::InView(*at);
        const bool isLed = !input->GetInputs().empty();
        return (isLed || GoesOn(*rest, InputManager::InView(*at))) && !IsInWayBack(*at, from);
    });
    rooms->waiting.erase(finger);
    const Collider2D* outline = arrival->draggableCollider;
    if (!at || !outline || !arrival->IsInPlay()) co_return;
    Transform& body = arrival->GetTransform();
    if (!GetSocketOf(*arrival)) body.SetParent(nullptr);  // or it would hang in the air after a tap
    body.SetPosition(body.GetPosition() + Vector3(*at - outline->GetBounds().Center()));
    input->AddExplicitInput(arrival, *at, finger, 0);
}

bool RoomNavigationHandler::HandleUnlinked(GameObject* object, std::uint32_t id, bool) {
    auto* arrival = object->GetComponent<GoToSpawnPoint>();
    if (!arrival) return false;
    if (auto* body = object->GetComponent<Rigidbody2D>()) body->SetBodyType(BodyType::Dynamic);
    roomManager->MoveCameraToInitialPosition();  // or they could arrive beside the picture
    if (!RoomSpawnPoint::TryToSpawn(*arrival)) {
        Log::Error(GetTypeName() + "## No spawn point for " + object->GetName());
        return false;
    }
    Room* from = arrival->spawnFromRoom;
    Destroy(arrival);
    auto* item = object->GetComponent<Draggable>();
    if (const auto carrier = roomManager->carriers.find(id); item && carrier != roomManager->carriers.end())
        StartRoutine(*item, AwaitCarrier(item, carrier->second, from, roomManager));
    return true;
}

// Nobody is on the way any more.
void RoomNavigationHandler::RoomManager_OnRoomLoaded(Room* room) {
    roomManager->carriers.clear();
    if (!room->GetSaveScene()) return;
    for (GoToSpawnPoint* mark : FindComponents<GoToSpawnPoint>(room->GetSaveScene(), true)) Destroy(mark);
}

// Strays

static Routine RespawnAtEndOfFrame(Ref<Draggable> stray) {
    co_await EndOfFrame();
    if (stray) stray->TryToRespawn();
}

bool RoomRespawnHandler::HandleUnlinked(GameObject* object, std::uint32_t, bool fromThisGame) {
    if (auto* stray = object->GetComponent<Draggable>())
        StartRoutine(*managerRunner, RespawnAtEndOfFrame(stray));
    return fromThisGame;
}

// Who comes back for a moment finds again what was used up here. What was thrown away waits in its bin.
void RoomRespawnHandler::RoomManager_OnRoomLoaded(Room* room) {
    if (!room->GetSaveScene()) return;
    for (Draggable* draggable : FindComponents<Draggable>(room->GetSaveScene(), true)) {
        if (!draggable->IsRespawning() || draggable->GetGameObject().IsActive()) continue;
        const Component* home = draggable->originalParent.GetStoredComponent();
        const Socket* place = GetSocketOf(*draggable);
        const bool isInBin = place && place != home;
        if (home && !isInBin)
            CallLater(draggable, &Draggable::TryToRespawn, 0);
        else
            draggable->CheckIfShouldRespawn();
    }
}
