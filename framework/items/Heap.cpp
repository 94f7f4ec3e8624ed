/*
 * Destroys the oldest thing once more than fifteen are held; those gone, dragged or put in a
 * socket are dropped first.
 */
#include "framework/items/Heap.h"

#include "framework/core/Holding.h"

constexpr std::size_t Largest = 15;

void Heap::Add(Draggable& thing) {
    std::erase_if(untouched, [](const Ref<Draggable>& each) {
        return !each || each->WasDragged() || GetSocketOf(*each);
    });
    untouched.emplace_back(&thing);
    if (untouched.size() > Largest) untouched.front()->DestroyMe(true, true, true);
}
