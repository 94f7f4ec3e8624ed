/*
 * Keeps four whole distances and describes each for saving, under a name and a number that no
 * other field here has.
 */
#pragma once
#include "engine/types/Description.h"

// Distances from the sides of a rectangle.
class RectOffset {
public:
    static void Describe(Description<RectOffset>& type) {
        type.Saved({"left", 1}, &RectOffset::left)
            .Saved({"right", 2}, &RectOffset::right)
            .Saved({"top", 3}, &RectOffset::top)
            .Saved({"bottom", 4}, &RectOffset::bottom);
    }

    int left = 0, right = 0, top = 0, bottom = 0;
};
