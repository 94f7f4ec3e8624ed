#pragma once

class SortingGroup;
class Transform;

// Whether a is drawn in front of b. Of sorting layers only the last counts, which lies over the room. It is
// no ordering: groups can beat each other in a ring, so never hand it to a library sort; insert into a short
// list.
bool IsInFront(const SortingGroup& a, const SortingGroup& b);
bool IsDrawnLater(const Transform& a, const Transform& b);  // over the other, where nothing else decides

int GetOrderByY(float y);  // what stands lower in the room is drawn in front
