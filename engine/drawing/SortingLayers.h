#pragma once
#include <array>
#include <string_view>

#include "engine/types/None.h"
#include "engine/types/TextHash.h"

// The coarsest order of drawing: all of one layer lies behind all of the next.
class SortingLayers {
public:
    static constexpr std::array<std::string_view, 4> BackToFront{"Default", "S_INTERACTIVE", "S_DRAGGABLE",
                                                                 "S_OVERLAY"};
    static constexpr int GetID(std::string_view name) { return GetInt32Hash(name); }  // saves depend on it
    static int GetRank(int id);  // its place in the list; 0 for a layer that does not exist
    static std::string_view GetName(int id) { return BackToFront[GetRank(id)]; }
};

// Where something is drawn: by layer, then by order, then by depth.
class Sorted {
public:
    int GetSortingLayerID() const { return sortingLayerID; }
    const Text& GetSortingLayerName() const { return sortingLayerName; }
    void SetSortingLayerID(int id);
    void SetSortingLayerName(std::string_view name);
    void OnAfterDeserialize() { sortingLayerID = SortingLayers::GetID(sortingLayerName); }

    int sortingOrder = 0;

protected:
    int sortingLayerID = SortingLayers::GetID("Default");
    Text sortingLayerName = "Default";
};
