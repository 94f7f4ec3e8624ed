#pragma once

class SortingGroup;

// Whether a is drawn in front of b. Sorting layers don't count. It is no ordering: several groups can beat
// each other in a ring, so never hand it to a library sort; insert into a short list instead.
bool IsInFront(const SortingGroup& a, const SortingGroup& b);

// What stands lower in the room is drawn in front.
int GetOrderByY(float y);
