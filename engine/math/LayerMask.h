#pragma once
#include "engine/types/Description.h"

// A set of physics layers, one bit each.
struct LayerMask {
    static void Describe(Description<LayerMask>& type) { type.Saved({"value", 1}, &LayerMask::value); }
    static void FromShort(WrittenValue& written);  // a list of names

    constexpr LayerMask(int value = 0) : value(value) {}
    constexpr bool Contains(int layer) const { return value >> layer & 1; }
    friend constexpr bool operator==(LayerMask, LayerMask) = default;

    int value;
};
inline constexpr LayerMask AllLayers = -1;
