#pragma once
#include <algorithm>

#include "engine/types/None.h"

// A map that saves keep as two lists: each key has its value at the same place. Lists of unequal length came
// from a damaged save; only whole pairs count.

template <class Key, class Value, class Wanted>
const Value* FindPaired(const Array<Key>& keys, const Array<Value>& values, const Wanted& wanted) {
    for (std::size_t i = 0; i < std::min(keys.size(), values.size()); ++i)
        if (keys[i] == wanted) return &values[i];
    return nullptr;
}

template <class Key, class Value>
void SetPaired(Array<Key>& keys, Array<Value>& values, const Key& key, const Value& value) {
    const std::size_t whole = std::min(keys.size(), values.size());
    keys.resize(whole);
    values.resize(whole);
    const auto at = std::find(keys.begin(), keys.end(), key) - keys.begin();
    if (at == static_cast<std::ptrdiff_t>(whole)) {
        keys.push_back(key);
        values.push_back(value);
    } else {
        values[at] = value;
    }
}
