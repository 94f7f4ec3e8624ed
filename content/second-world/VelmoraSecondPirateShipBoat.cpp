/*
 * Takes whoever sits in the boat to another room when its lowering has ended, and seats those who
 * come from there. The way in is hooked up in OnCreated and the way out in Begin, and both work
 * through the boat's socket. Rest brings the boat back to where its lowering starts.
 */
#include "content/second-world/VelmoraSecondPirateShipBoat.h"

#include "content/second-world/Passengers.h"
#include "engine/Log.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view RoomNavigatorName = "BoatNavigator_FindThis";

void VelmoraSecondPirateShipBoat::Describe(Description<VelmoraSecondPirateShipBoat>& type) {
    using Self = VelmoraSecondPirateShipBoat;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("sendCharacters", &Self::sendCharacters)
        .SceneOnly("boatMovingDown", &Self::boatMovingDown)
        .Designers("ChangeSendCharactersToTrue", &Self::ChangeSendCharactersToTrue)
        .Designers("ChangeSendCharactersToFalse", &Self::ChangeSendCharactersToFalse);
}

// Who arrives now comes before the first frame.
void VelmoraSecondPirateShipBoat::OnCreated() {
    boatNavigator = FindNamed<RoomNavigator>(Scene::GetOpen(), RoomNavigatorName);
    // Arrivals are met at the spawn point of the same room that the boat goes to.
    RoomSpawnPoint* arrivals = boatNavigator ? RoomSpawnPoint::FindFor(boatNavigator->goToRoom) : nullptr;
    if (arrivals) arrivals->OnItemSpawned += {this, &VelmoraSecondPirateShipBoat::Arrivals_OnItemSpawned};
}

void VelmoraSecondPirateShipBoat::Begin() {
    // Without a room manager the end of the lowering is not listened to, so no trip starts.
    if (!ManagerRunner::Find<RoomManager>())
        return Log::Error(GetTypeName() + "could not find room manager on this scene");
    sock = &Need<Socket>();
    TakeBackPassengers();
    boatMovingDown->module.position.OnExecuteEnd +=
        {this, &VelmoraSecondPirateShipBoat::boatMovingDown_OnExecuteEnd};
}

// Who was in it when a trip ended before its room change sits without being held.
void VelmoraSecondPirateShipBoat::TakeBackPassengers() const {
    // The loop runs over a copy, because seating a passenger may change the list of children.
    for (Transform* child : std::vector(GetTransform().GetChildren()))
        if (auto* passenger = child->GetComponent<SocketHandlerBase>(); passenger && !passenger->InSocket())
            sock->TryToReceive(*passenger, nullptr, nullptr, {.disableTweens = true, .isMuted = true});
}

void VelmoraSecondPirateShipBoat::Arrivals_OnItemSpawned(Draggable* passenger) {
    // This can run before Begin has filled sock, so the socket is looked up here.
    TakeAboard(Need<Socket>(), *passenger);
}

void VelmoraSecondPirateShipBoat::Rest() {
    // A lowering that still runs would move the boat away again, so it is stopped first.
    boatMovingDown->Halt(false);
    boatMovingDown->GetTarget()->SetLocalPosition(boatMovingDown->module.position.origin);
}

void VelmoraSecondPirateShipBoat::boatMovingDown_OnExecuteEnd() {
    // The passengers are listed before the socket is emptied, as afterwards it would have none to
    // name. The room is loaded last, when all of them are on the transfer list.
    for (Draggable* passenger : ListPassengers(*sock)) boatNavigator->AddToTransferList(passenger);
    sock->TryToRemoveAll(false, false);
    boatNavigator->LoadRoom();
}
