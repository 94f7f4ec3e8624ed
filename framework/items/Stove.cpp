#include "framework/items/Stove.h"

#include "engine/Log.h"
#include "engine/physics/Collider2D.h"
#include "framework/core/PlacementCollider.h"

void Stove::Describe(Description<Stove>& type) {
    type.Extends<Component>()
        .Saved("stoveSocket", &Stove::stoveSocket)
        .Saved("BeginCook", &Stove::BeginCook)
        .Saved("EndCook", &Stove::EndCook)
        .Saved("isOn", &Stove::isOn)
        .Saved("fryingPanSocket", &Stove::fryingPanSocket)
        .Saved("foodItem", &Stove::foodItem)
        .Designers("StartStove", &Stove::StartStove)
        .Designers("StopStove", &Stove::StopStove)
        .Raises("OnBeginCook", &Stove::OnBeginCook)
        .Raises("OnEndCook", &Stove::OnEndCook);
}

void Stove::OnCreated() {
    if (stoveSocket) {
        stoveSocket->onReceivedHandlerBase += {this, &Stove::StoveReceived};
        stoveSocket->onRemovedHandlerBase += {this, &Stove::StoveRemoved};
    } else {
        Log::Warning(GetTypeName() + " without a socket the stove will not work", this);
    }
    ListenToPan(true);
    if (auto* top = GetComponent<PlacementCollider>()) top->canHoldCollider += {this, &Stove::CanHold};
}

void Stove::ListenToPan(bool listens) {
    if (!fryingPanSocket) return;
    fryingPanSocket->onReceivedHandlerBase.Toggle({this, &Stove::PanReceived}, listens);
    fryingPanSocket->onRemovedHandlerBase.Toggle({this, &Stove::PanRemoved}, listens);
}

void Stove::StoveReceived(Socket*, SocketHandlerBase* pan) {
    ListenToPan(false);
    fryingPanSocket = pan->GetGameObject().GetComponentInChildren<Socket>();
    if (!fryingPanSocket) return Log::Warning(GetTypeName() + " The Frying Pan doesn't have a socket", this);
    ListenToPan(true);
    TakeFood(fryingPanSocket->GetGameObject().GetComponentInChildren<FoodItem>());
}

void Stove::StoveRemoved(Socket*, SocketHandlerBase*) {
    ListenToPan(false);
    fryingPanSocket = nullptr;
    LoseFood();
}

void Stove::PanReceived(Socket*, SocketHandlerBase* food) { TakeFood(food->GetComponent<FoodItem>()); }

void Stove::TakeFood(FoodItem* food) {
    foodItem = food;
    if (isOn && foodItem) StartCooking();
}

void Stove::LoseFood() {
    if (isOn && foodItem) StopCooking();
    foodItem = nullptr;
}

void Stove::StartStove() {
    isOn = true;
    if (foodItem) StartCooking();
    const auto* top = GetComponent<PlacementCollider>();
    for (Draggable* thing : top ? top->GetChildDraggables() : std::vector<Draggable*>())
        if (!CanHold(thing->supportCollider)) thing->Arrive();  // before it
}

bool Stove::CanHold(Collider2D* thing) {
    const auto* handler = thing ? thing->GetComponent<DraggableSocketHandler>() : nullptr;
    return !isOn || !handler || !handler->HasTag("area_character", false);
}

void Stove::StopStove() {
    isOn = false;
    if (foodItem) StopCooking();
}

void Stove::StartCooking() {
    foodItem->StartCooking();
    BeginCook();
    OnBeginCook();
}

void Stove::StopCooking() {
    foodItem->StopCooking();
    EndCook();
    OnEndCook();
}
