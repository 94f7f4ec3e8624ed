#pragma once
#include "framework/core/Draggable.h"

// What somebody makes and nobody ever touched. However often a child wants more, it doesn't fill the room.
class Heap {
public:
    void Add(Draggable& thing);

private:
    std::vector<Ref<Draggable>> untouched;  // since this visit began, the oldest first
};
