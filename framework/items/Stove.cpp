/*
 * Cooks the food in whatever pan stands in the stove's socket. The pan's own socket is listened to
 * while that pan is there, and inPan mirrors the food in it, with foodItem as its last entry.
 * Switching the stove, and every arrival or removal, works on that list, and isOn decides whether
 * a change of food also starts or stops cooking.
 */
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
    ListFood();  // since a save
    if (auto* top = GetComponent<PlacementCollider>()) top->canHoldCollider += {this, &Stove::CanHold};
}

void Stove::ListenToPan(bool listens) {
    if (!fryingPanSocket) return;
    fryingPanSocket->onReceivedHandlerBase.Toggle({this, &Stove::PanReceived}, listens);
    fryingPanSocket->onRemovedHandlerBase.Toggle({this, &Stove::PanRemoved}, listens);
}

void Stove::StoveReceived(Socket*, SocketHandlerBase* pan) {
    // Let go of the former pan before the pointer changes, since its handlers can't be reached
    // afterwards. A pan already known from a save would otherwise be listened to twice.
    ListenToPan(false);
    fryingPanSocket = pan->GetGameObject().GetComponentInChildren<Socket>(true);  // also below a lid
    if (!fryingPanSocket) return Log::Warning(GetTypeName() + " The Frying Pan doesn't have a socket", this);
    ListenToPan(true);
    ListFood();
    if (isOn && foodItem) StartCooking();
}

void Stove::StoveRemoved(Socket*, SocketHandlerBase*) {
    ListenToPan(false);
    fryingPanSocket = nullptr;
    // Needs the old list: with the pan's socket cleared, ListFood finds nothing, so the food must
    // be stopped first.
    if (isOn && foodItem) StopCooking();
    ListFood();
}

void Stove::ListFood() {
    const auto found = fryingPanSocket
                           ? fryingPanSocket->GetGameObject().GetComponentsInChildren<FoodItem>(true)
                           : std::vector<FoodItem*>();
    inPan.assign(found.begin(), found.end());
    foodItem = found.empty() ? nullptr : found.back();
}

void Stove::PanReceived(Socket*, SocketHandlerBase* food) {
    auto* newcomer = food->GetComponent<FoodItem>();
    if (!newcomer) return;
    foodItem = newcomer;
    inPan.emplace_back(newcomer);
    if (!isOn) return;
    newcomer->StartCooking();
    BeginCook();
    OnBeginCook();
}

// What is still in there fries on.
void Stove::PanRemoved(Socket*, SocketHandlerBase* food) {
    const Ref<FoodItem> taken = food ? food->GetComponent<FoodItem>() : nullptr;
    // Entries whose food is gone count as removed. With A and B in the pan, taking B stops B alone
    // and leaves A as foodItem; taking A then finds no other, so StopCooking also raises the end
    // events.
    const bool isLast = std::ranges::all_of(inPan, [&](const auto& each) { return !each || each == taken; });
    if (isOn && isLast && foodItem) {
        StopCooking();
    } else if (isOn && taken) {
        taken->StopCooking();
    }
    std::erase_if(inPan, [&](const auto& each) { return !each || each == taken; });
    foodItem = inPan.empty() ? nullptr : inPan.back();
}

void Stove::StartStove() {
    // Set first, because CanHold below reads it.
    isOn = true;
    if (foodItem) StartCooking();
    const auto* top = GetComponent<PlacementCollider>();
    for (Draggable* thing : top ? top->GetChildDraggables() : std::vector<Draggable*>())
        if (!CanHold(thing->supportCollider)) thing->Arrive();  // before it
}

// A thing without a socket handler is accepted. A pan is refused whether the stove is on or off, a
// character only while it is on.
bool Stove::CanHold(Collider2D* thing) {
    const auto* handler = thing ? thing->GetComponent<DraggableSocketHandler>() : nullptr;
    if (!handler) return true;
    const bool isPan = stoveSocket && handler->HasTag(stoveSocket->tags);  // beside the fire, food stays raw
    return !isPan && !(isOn && handler->HasTag("area_character", false));
}

void Stove::StopStove() {
    // foodItem and inPan stay as they are, so StartStove can go on with the same food.
    isOn = false;
    if (foodItem) StopCooking();
}

void Stove::StartCooking() {
    // Goes over a copy, so that a change to inPan while a food starts can't disturb the loop.
    for (const Ref<FoodItem>& food : std::vector(inPan))
        if (food) food->StartCooking();
    BeginCook();
    OnBeginCook();
}

void Stove::StopCooking() {
    for (const Ref<FoodItem>& food : std::vector(inPan))
        if (food) food->StopCooking();
    EndCook();
    OnEndCook();
}
