/*
 * Tells DrawOrder when something that is drawn as one is enabled, disabled or destroyed, and lists
 * under which names and numbers a SortingGroup saves its fields.
 */
#include "engine/drawing/SortingGroup.h"

#include "engine/drawing/DrawOrder.h"

DrawnAsOne::~DrawnAsOne() { DrawOrder::Changed(); }
void DrawnAsOne::OnEnabled() { DrawOrder::Changed(); }
void DrawnAsOne::OnDisabled() { DrawOrder::Changed(); }

void SortingGroup::Describe(Description<SortingGroup>& type) {
    type.Extends<DrawnAsOne>()
        .Saved({"sortingLayerID", 1}, &SortingGroup::sortingLayerID)
        .Saved({"sortingLayerName", 2}, &SortingGroup::sortingLayerName)
        .Saved({"sortingOrder", 3}, &SortingGroup::sortingOrder)
        .Saved({"enabled", 4}, &SortingGroup::enabled);
}
