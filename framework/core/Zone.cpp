/*
 * Passes on what a draggable does over an area. Unless the zone is disabled, each report goes
 * first to the event that carries both data and then to the saved event without arguments. Enter
 * and exit send the draggable's transform ahead of these. CompareTo ranks zones by their sorting
 * groups.
 */
#include "framework/core/Zone.h"

#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Collider2D.h"
#include "engine/time/Time.h"
#include "framework/core/Draggable.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/SortingGroupExtensions.h"

float ZoneEventData::GetStayTime() const { return Time::Now() - EnterTime; }

bool ZoneEventData::IsTouched(const Collider2D* collider) const {
    // A null collider counts as untouched, whatever the list holds.
    auto isIt = [&](Collider2D* touched) { return touched == collider; };
    return collider && std::ranges::any_of(OverlapingColliders, isIt);
}

void Zone::Describe(Description<Zone>& type) {
    type.Extends<Component, IBlocker>()
        .Saved("draggableEnter", &Zone::draggableEnter)
        .Saved("draggableExit", &Zone::draggableExit)
        .Saved("draggableDrag", &Zone::draggableDrag)
        .Saved("draggableStay", &Zone::draggableStay)
        .Saved("draggableDrop", &Zone::draggableDrop)
        .Saved("SendEnterExitTarget", &Zone::SendEnterExitTarget)
        .Saved("isBlocker", &Zone::isBlocker)
        .Saved("sortingGroup", &Zone::sortingGroup)
        .Saved("zoneCollider", &Zone::zoneCollider)
        .Designers("SetCollider", &Zone::SetCollider)
        .Designers("SwapCollider", &Zone::SwapCollider)
        .Raises("onDraggableEnter", &Zone::onDraggableEnter)
        .Raises("onDraggableExit", &Zone::onDraggableExit)
        .Raises("onDraggableDrag", &Zone::onDraggableDrag)
        .Raises("onDraggableStay", &Zone::onDraggableStay)
        .Raises("onDraggableDrop", &Zone::onDraggableDrop);
}

void Zone::OnCreated() {
    if (!sortingGroup) sortingGroup = GetComponent<SortingGroup>();
    // A collider that is already set wins over the search. Otherwise the loop runs to its end, so
    // among several triggers the last one is taken; colliders that aren't triggers are passed
    // over.
    if (zoneCollider) return;
    for (auto* collider : GetGameObject().GetComponents<Collider2D>())
        if (collider->IsTrigger()) zoneCollider = collider;
}

SortingGroup* Zone::GetSortingGroup() const { return sortingGroup; }

// Negative means that this zone is in front. One with a sorting group comes before one without: -1
// from its side, 1 from the other.
int Zone::CompareTo(const Zone& other) const {
    const bool isInFront =
        sortingGroup && (!other.sortingGroup || IsInFront(*sortingGroup, *other.sortingGroup));
    return isInFront ? -1 : 1;
}

// The draggable is dereferenced before listeners hear of it, so it must not be null.
void Zone::OnDraggableEnter(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    SendEnterExitTarget(&drag.draggable->GetTransform());
    onDraggableEnter(stay, drag);
    draggableEnter();
}

void Zone::OnDraggableStay(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    onDraggableStay(stay, drag);
    draggableStay();
}

void Zone::OnDraggableDrag(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    onDraggableDrag(stay, drag);
    draggableDrag();
}

// The check covers exits too: a zone switched off while something hovers over it stays silent when
// that leaves.
void Zone::OnDraggableExit(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    SendEnterExitTarget(&drag.draggable->GetTransform());
    onDraggableExit(stay, drag);
    draggableExit();
}

// Sends no transform, unlike enter and exit; listeners find the draggable in the drag data.
void Zone::OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    onDraggableDrop(stay, drag);
    draggableDrop();
}
