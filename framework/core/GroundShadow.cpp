#include "framework/core/GroundShadow.h"

#include "framework/core/Draggable.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/items/DraggableStackable.h"

void GroundShadow::Describe(Description<GroundShadow>& type) {
    type.Extends<Component>().Saved("shadow", &GroundShadow::shadow);
}

static bool Stands(const Draggable& thing) {
    const GameObject* holder = thing.GetGameObject().GetParent();
    if (!holder || thing.IsFalling()) return false;
    if (const auto* socket = holder->GetComponentInParent<Socket>(true)) return socket->IsStand();
    const bool isOnPile = holder->GetComponentInParent<DraggableStackable>(true);  // not on a plant
    return isOnPile || holder->GetComponent<PlacementCollider>();
}

// At once, too: whoever is photographed for the menu of people was never out.
void GroundShadow::OnEnabled() { OnLateUpdate(); }

void GroundShadow::OnLateUpdate() {
    if (shadow) shadow->SetActive(Stands(Need<Draggable>()));
}
