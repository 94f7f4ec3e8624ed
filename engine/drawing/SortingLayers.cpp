/*
 * Finds a layer's rank, and sets ID and name of a Sorted together before telling DrawOrder.
 */
#include "engine/drawing/SortingLayers.h"

#include "engine/drawing/DrawOrder.h"

int SortingLayers::GetRank(int id) {
    for (std::size_t rank = 0; rank < BackToFront.size(); ++rank)
        if (GetID(BackToFront[rank]) == id) return static_cast<int>(rank);
    return 0;
}

void Sorted::SetSortingLayerID(int id) {
    sortingLayerID = id;
    // An unknown ID is kept, but the name becomes that of rank 0, "Default".
    sortingLayerName = std::string(SortingLayers::GetName(id));
    DrawOrder::Changed();
}

void Sorted::SetSortingLayerName(std::string_view name) {
    sortingLayerID = SortingLayers::GetID(name);
    sortingLayerName = std::string(name);
    DrawOrder::Changed();
}
