#include "content/second-world/VelmoraSecondPirateShipBoat.h"

#include <algorithm>

#include "engine/Log.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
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

void VelmoraSecondPirateShipBoat::Begin() {
    if (!ManagerRunner::Find<RoomManager>())
        return Log::Error(GetTypeName() + "could not find room manager on this scene");
    sock = &Need<Socket>();
    TakeBackPassengers();
    boatMovingDown->module.position.OnExecuteEnd +=
        {this, &VelmoraSecondPirateShipBoat::boatMovingDown_OnExecuteEnd};
}

// Who was in it when a trip ended before its room change sits without being held.
void VelmoraSecondPirateShipBoat::TakeBackPassengers() const {
    for (Transform* child : std::vector(GetTransform().GetChildren()))
        if (auto* passenger = child->GetComponent<SocketHandlerBase>(); passenger && !passenger->InSocket())
            sock->TryToReceive(*passenger, nullptr, nullptr, {.disableTweens = true, .isMuted = true});
}

void VelmoraSecondPirateShipBoat::Rest() {
    boatMovingDown->Halt(false);
    boatMovingDown->GetTarget()->SetLocalPosition(boatMovingDown->module.position.origin);
}

void VelmoraSecondPirateShipBoat::boatMovingDown_OnExecuteEnd() {
    if (!boatNavigator) boatNavigator = FindNamed<RoomNavigator>(Scene::GetOpen(), RoomNavigatorName);
    std::vector<Draggable*> passengers;
    for (const SocketHandlerBase* passenger : sock->elements)
        if (auto* draggable = passenger ? passenger->GetComponent<Draggable>() : nullptr)
            passengers.push_back(draggable);
    const auto seatOf = [](const Draggable* passenger) { return passenger->GetTransform().GetPosition().x; };
    std::ranges::stable_sort(passengers, {}, seatOf);  // so they will sit on their arrival, too
    for (Draggable* passenger : passengers) boatNavigator->AddToTransferList(passenger);
    sock->TryToRemoveAll(false, false);
    boatNavigator->LoadRoom();
}
