#pragma once
#include "engine/math/Random.h"

// Any of so many, but not the one that was drawn last, unless there is no other. Below 0 when there is none
// at all.
inline int DrawAnother(int last, int count) {
    if (count <= 1 || last < 0 || last >= count) return count < 1 ? -1 : Random::Range(0, count);
    const int drawn = Random::Range(0, count - 1);
    return drawn < last ? drawn : drawn + 1;
}
