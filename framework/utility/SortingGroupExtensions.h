#pragma once
#include <algorithm>

class SortingGroup;

// Whether a is drawn in front of b. Sorting layers don't count.
bool IsInFront(const SortingGroup& a, const SortingGroup& b);

// The frontmost comes first. Groups can beat each other in a ring, so library sorts might never end or leave
// the list; this one puts each item before the first that it beats.
void SortFrontToBack(auto& list, auto groupOf) {
    for (auto item = list.begin(); item != list.end(); ++item) {
        auto isBeaten = [&](auto& placed) { return IsInFront(groupOf(*item), groupOf(placed)); };
        std::rotate(std::find_if(list.begin(), item, isBeaten), item, item + 1);
    }
}

int GetOrderByY(float y);  // what stands lower in the room is drawn in front
