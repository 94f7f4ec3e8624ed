#include "engine/drawing/SortingGroup.h"

#include "engine/drawing/DrawOrder.h"

void SortingGroup::Describe(Description<SortingGroup>& type) {
    type.Extends<Component>()
        .Saved({"sortingLayerID", 1}, &SortingGroup::sortingLayerID)
        .Saved({"sortingLayerName", 2}, &SortingGroup::sortingLayerName)
        .Saved({"sortingOrder", 3}, &SortingGroup::sortingOrder)
        .Saved({"enabled", 4}, &SortingGroup::enabled);
}

SortingGroup::~SortingGroup() { DrawOrder::Changed(); }
void SortingGroup::OnEnabled() { DrawOrder::Changed(); }
void SortingGroup::OnDisabled() { DrawOrder::Changed(); }
