#pragma once
#include <vector>

#include "engine/objects/Ref.h"

// What is known of objects, by their place in the table of the living. Whoever took the place of one that was
// destroyed is not confused with it.
template <class T>
class ObjectTable {
public:
    T& operator[](ObjectHandle object) {  // a fresh one where nothing is known yet
        if (object.slot >= entries.size()) entries.resize(2 * object.slot);
        Entry& entry = entries[object.slot];
        if (entry.generation != object.generation) entry = {object.generation, {}};
        return entry.value;
    }
    void Clear() { entries.clear(); }

private:
    struct Entry {
        std::uint32_t generation = 0;  // nobody's
        T value{};
    };
    std::vector<Entry> entries;
};
