/*
 * Shuffles lists, and in sorted ones copies or removes elements from the run that compares equal
 * to a given one.
 */
#pragma once
#include <algorithm>
#include <random>

#include "engine/math/Random.h"

inline void Shuffle(auto& list, std::uint32_t seed) {
    std::ranges::shuffle(list, std::mt19937(seed));  // one seed, one order
}
inline void Shuffle(auto& list) { std::ranges::shuffle(list, Random()); }

// Both for lists that are sorted by the same comparer.
template <class List>
List BinarySearchRange(const List& list, const typename List::value_type& element, auto comparer) {
    auto equal = std::ranges::equal_range(list, element, comparer);
    return List(equal.begin(), equal.end());
}
template <class List>
void BinarySearchRemove(List& list, const typename List::value_type& element, auto comparer,
                        auto shouldRemove, bool breakAtFirst) {
    auto [first, last] = std::ranges::equal_range(list, element, comparer);
    // Without a match this is `last`, and both branches then leave the list as it is.
    auto end = std::find_if(first, last, shouldRemove);
    if (!breakAtFirst) {
        // remove_if moves the kept elements of the run forward, and erase cuts off what remains
        // behind them.
        list.erase(std::remove_if(end, last, shouldRemove), last);
    } else if (end != last) {
        list.erase(end);
    }
}
