/*
 * Keeps Draggables as children of a surface and gives them their sorting order. HoldMe and the
 * frame and child events lead to UpdateOrder, which goes through the direct children one by one. A
 * solid surface orders them by their place among the children, a trigger surface by the height of
 * their supports.
 */
#include "framework/core/PlacementCollider.h"

#include "engine/drawing/SortingGroup.h"
#include "engine/objects/Transform.h"
#include "engine/physics/Collider2D.h"
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"
#include "framework/utility/SortingGroupExtensions.h"

constexpr float BesideSeat = 0.9f;
constexpr int BehindSitters = -100;

void PlacementCollider::Describe(Description<PlacementCollider>& type) {
    type.Extends<Component, IHoldGameObject>();
}

bool PlacementCollider::CanHold(GameObject& object) {
    // An object can't be put on a surface that is part of itself, which would make the transforms
    // a loop.
    return object.GetComponent<Draggable>() && !GetTransform().IsChildOf(object.GetTransform());
}

bool PlacementCollider::IsHoldingMe(GameObject& object) {
    return object.GetTransform().GetParent() == &GetTransform();
}

void PlacementCollider::HoldMe(GameObject& object) {
    object.GetTransform().SetParent(&GetTransform());
    UpdateOrder();
}

Collider2D* PlacementCollider::GetEventCollider() {
    if (!eventCollider) eventCollider = GetComponent<Collider2D>();
    return eventCollider;
}

std::vector<Draggable*> PlacementCollider::GetChildDraggables() const {
    std::vector<Draggable*> draggables;
    for (Transform* child : GetTransform().GetChildren())
        if (auto* draggable = child->GetComponent<Draggable>()) draggables.push_back(draggable);
    return draggables;
}

void PlacementCollider::UpdateOrder() {
    for (Draggable* draggable : GetChildDraggables()) UpdateOrder(*draggable);
}

// Between the seats of a bench, it would hide what those who sit there have in their hands.
static bool IsBesideSeats(const Transform& thing) {
    bool hasSeat = false;
    for (const Transform* neighbour : thing.GetParent()->GetChildren()) {
        const auto* seat = neighbour->GetComponent<Socket>();
        if (!seat || !seat->IsSeat()) continue;
        // With seats at x 0 and 2, a thing at 1 is a full unit from both and counts as beside
        // them; at 0.5 it is too near to the first, and one near seat is enough to say no.
        if (std::abs(neighbour->GetLocalPosition().x - thing.GetLocalPosition().x) < BesideSeat) return false;
        hasSeat = true;
    }
    return hasSeat;
}

void PlacementCollider::UpdateOrder(Draggable& draggable) {
    Transform& transform = draggable.GetTransform();
    Collider2D* surface = GetEventCollider();
    // Things without a sorting group, or that have left this surface, keep the order they have.
    if (!surface || !draggable.sortingGroup || !transform.IsChildOf(GetTransform())) return;
    if (!surface->IsTrigger()) {
        draggable.sortingGroup->sortingOrder =
            transform.GetSiblingIndex() + (IsBesideSeats(transform) ? BehindSitters : 0);
    } else if (draggable.supportCollider) {  // what stands lower on the screen is nearer
        draggable.sortingGroup->sortingOrder = GetOrderByY(draggable.supportCollider->GetBounds().y);
    }
}
