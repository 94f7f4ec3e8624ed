#include "framework/core/GroundShadow.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider2D.h"
#include "framework/core/Draggable.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/items/DraggableStackable.h"

constexpr float Overhang = 1.2f;  // as wide as a shadow may be on something of width 1

void GroundShadow::Describe(Description<GroundShadow>& type) {
    type.Extends<Component>().Saved("shadow", &GroundShadow::shadow);
}

// Beside a narrow seat it would hang in the air.
static bool HasRoom(const SpriteRenderer* shadow, PlacementCollider& surface) {
    const Collider2D* ground = surface.GetEventCollider();
    return !shadow || !ground || shadow->GetBounds().width <= Overhang * ground->GetBounds().width;
}

static bool Stands(const Draggable& thing, const GameObject& shadow) {
    const GameObject* holder = thing.GetGameObject().GetParent();
    if (!holder || thing.IsFalling()) return false;
    if (const auto* socket = holder->GetComponentInParent<Socket>(true)) return socket->IsStand();
    const bool isOnPile = holder->GetComponentInParent<DraggableStackable>(true);  // not on a plant
    auto* surface = holder->GetComponent<PlacementCollider>();
    return isOnPile || (surface && HasRoom(shadow.GetComponent<SpriteRenderer>(), *surface));
}

// At once, too: whoever is photographed for the menu of people was never out.
void GroundShadow::OnEnabled() { OnLateUpdate(); }

void GroundShadow::OnLateUpdate() {
    if (shadow) shadow->SetActive(Stands(Need<Draggable>(), *shadow));
}
