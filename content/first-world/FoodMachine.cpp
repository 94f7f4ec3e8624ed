#include "content/first-world/FoodMachine.h"

#include "engine/objects/Scene.h"
#include "framework/core/PlacementCollider.h"

void FoodMachine::LockShelf(const Transform& sockets) {
    scrollable = GetGameObject().GetComponentInChildren<Scrollable>(true);
    for (Socket* socket : sockets.GetGameObject().GetComponentsInChildren<Socket>(true)) {
        socket->onReceivedHandlerBase += {this, &FoodMachine::Shelf_OnReceived};
        shelf.push_back(socket);
    }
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

void FoodMachine::FetchIfEmpty() {
    if (std::ranges::any_of(shelf, [](const Socket* place) { return place && place->Count() > 0; })) return;
    Draggable* food = FindLeftFood();
    if (!food) return;
    food->DestroyMe(false, true, true);
    food->TryToRespawn();
    if (scrollable) scrollable->Init();
}

// On a floor or a table, but in no hand and on no plate.
Draggable* FoodMachine::FindLeftFood() const {
    for (const GameObject* root : GetGameObject().GetScene()->GetRoots())
        for (auto* food : root->GetComponentsInChildren<Draggable>()) {
            const Transform* ground = food->GetTransform().GetParent();
            const bool isLeft = ground && ground->GetComponent<PlacementCollider>() && food->IsInPlay() &&
                                !food->IsInHand() && !food->IsFalling();
            if (isLeft && std::ranges::count(shelf, food->originalParent.GetStoredComponent())) return food;
        }
    return nullptr;
}
