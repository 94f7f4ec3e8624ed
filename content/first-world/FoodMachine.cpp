#include "content/first-world/FoodMachine.h"

void FoodMachine::LockShelf(const Transform& sockets) {
    scrollable = GetGameObject().GetComponentInChildren<Scrollable>(true);
    for (Socket* socket : sockets.GetGameObject().GetComponentsInChildren<Socket>(true))
        socket->onReceivedHandlerBase += {this, &FoodMachine::Shelf_OnReceived};
    for (const Draggable* food : sockets.GetGameObject().GetComponentsInChildren<Draggable>(true))
        LetBeTaken(*food, false);
}

// Eaten food comes back there.
void FoodMachine::Shelf_OnReceived(Socket*, SocketHandlerBase* food) {
    LetBeTaken(*food, false);
    SetWithinReach(*food, false);
}

void FoodMachine::LetBeTaken(const Component& food, bool can) {
    auto* draggable = food.GetComponent<Draggable>();
    if (draggable && draggable->draggableCollider) draggable->draggableCollider->SetEnabled(can);
}

// None from an empty place.
DraggableSocketHandler* FoodMachine::TakeShownFood() const {
    const int shown = scrollable ? scrollable->current : -1;
    if (shown < 0 || shown >= static_cast<int>(scrollable->modules.size())) return nullptr;
    const Transform* page = scrollable->modules[shown].item;
    auto* shelf = page ? page->GetComponent<Socket>() : nullptr;
    auto* food = shelf ? shelf->GetGameObject().GetComponentInChildren<DraggableSocketHandler>() : nullptr;
    if (!food || !shelf->TryToRemove(*food, false, true)) return nullptr;
    LetBeTaken(*food, true);
    return food;
}
