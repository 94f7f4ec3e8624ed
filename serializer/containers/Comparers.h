/*
 * Supplies the hashing and equality that the hash tables take as a template argument. PresentKeys
 * wraps another comparer and refuses missing keys before they are hashed.
 */
#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string_view>
#include <type_traits>

// How hash tables tell keys apart.

template <class Key>
struct IntegerComparer {
    static std::uint32_t GetHashCode(Key key) {
        // Folds the upper half in, or keys that differ only there would collide: 0x100000002 gives
        // 2 ^ 1 = 3.
        if constexpr (sizeof(Key) == 8) return static_cast<std::uint32_t>(key ^ (key >> 32));
        return static_cast<std::uint32_t>(key);
    }
    static bool Equals(Key one, Key other) { return one == other; }
};

template <class Key>
struct DefaultComparer {
    static std::size_t GetHashCode(const Key& key) {
        if constexpr (std::is_convertible_v<Key, std::string_view>) {
            return std::hash<std::string_view>()(key);
        } else {
            return std::hash<Key>()(key);
        }
    }
    static bool Equals(const Key& one, const Key& other) { return one == other; }
};

template <class Key>
void RefuseMissing(const Key& key, const char* why) {
    bool isMissing = false;
    // Keys that are neither pointers nor have IsNone() pass unchecked.
    if constexpr (std::is_pointer_v<Key>) isMissing = !key;
    if constexpr (requires { key.IsNone(); }) isMissing = key.IsNone();
    if (isMissing) throw std::invalid_argument(why);
}

template <class Key, class Comparer>
struct PresentKeys : Comparer {
    static std::size_t GetHashCode(const Key& key) {
        // Every search hashes its key first, so even a lookup in an empty table throws here.
        RefuseMissing(key, "Null key");
        return Comparer::GetHashCode(key);
    }
};
