#pragma once
#include <algorithm>

#include "engine/types/Description.h"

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

// A record that is such a map.
template <class Key, class Value>
struct PairedMap {
    template <class Self>
    static void Describe(Description<Self>& type) {
        type.Saved("m_keys", &Self::keys).Saved("m_values", &Self::values);
    }
    void OnBeforeSerialize() {
        if (keys.IsNone()) keys = Array<Key>();
        if (values.IsNone()) values = Array<Value>();
    }
    // Of a key that stands there twice, the last value counts. A key whose object is gone has none.
    void OnAfterDeserialize() {
        const PairedMap read = std::exchange(*this, {});
        if (read.keys.size() != read.values.size()) return;
        for (std::size_t i = 0; i < read.keys.size(); ++i) {
            if constexpr (IsRef<Key>)
                if (!read.keys[i]) continue;
            SetPaired(keys, values, read.keys[i], read.values[i]);
        }
    }

    Array<Key> keys = None;
    Array<Value> values = None;
};
