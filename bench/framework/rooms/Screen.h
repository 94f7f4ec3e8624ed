#pragma once
#include <malloc.h>

#include "engine/drawing/Drawing.h"

// The processor stands in for the graphics device. What that has of its own must not count: time for each
// pixel of the screen, and memory that is at hand.
struct Screen {
    Screen() {
        mallopt(M_MMAP_THRESHOLD, 1 << 30);
        mallopt(M_TRIM_THRESHOLD, 1 << 30);
        Drawing::Open({.place = Drawing::Place::Memory, .width = 160, .height = 90});
    }
    ~Screen() { Drawing::Close(); }
};
