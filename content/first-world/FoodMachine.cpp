#include "content/first-world/FoodMachine.h"

#include "engine/objects/Copy.h"
#include "framework/core/Holding.h"
#include "framework/wiring/EventDelayer.h"

constexpr float Freshness = 900;  // seconds that food lies about

void FoodMachine::LockShelf(const Transform& sockets) {
    scrollable = GetGameObject().GetComponentInChildren<Scrollable>(true);
    for (Socket* socket : sockets.GetGameObject().GetComponentsInChildren<Socket>(true))
        socket->onReceivedHandlerBase += {this, &FoodMachine::Shelf_OnReceived};
    for (const Draggable* food : sockets.GetGameObject().GetComponentsInChildren<Draggable>(true))
        LetBeTaken(*food, false);
}

// In houses where the machine gave away what it showed, that comes back when it is eaten.
void FoodMachine::Shelf_OnReceived(Socket*, SocketHandlerBase* food) {
    LetBeTaken(*food, false);
    SetWithinReach(*food, false);
}

void FoodMachine::LetBeTaken(const Component& food, bool can) {
    auto* draggable = food.GetComponent<Draggable>();
    if (draggable && draggable->draggableCollider) draggable->draggableCollider->SetEnabled(can);
}

// None from an empty place. What is shown stays, also when the child carries off all that was served.
DraggableSocketHandler* FoodMachine::MakeShownFood() const {
    const int shown = scrollable ? scrollable->current : -1;
    if (shown < 0 || shown >= static_cast<int>(scrollable->modules.size())) return nullptr;
    const Transform* page = scrollable->modules[shown].item;
    auto* original = page ? page->GetGameObject().GetComponentInChildren<DraggableSocketHandler>() : nullptr;
    if (!original) return nullptr;
    auto& food = Copy(*original);
    MakeSpare(food.Need<Draggable>());
    EventDelayer::EndAfter(food.GetGameObject(), Freshness);
    LetBeTaken(food, true);
    return &food;
}
