/*
 * Yields the colour at a place along a list of keys, which written data may give bare.
 */
#pragma once
#include "engine/math/AnimationKey.h"

// Colours along a way from 0 to 1: [[0, "#FFFFFF"], [1, "#2B3A55"]]
class Gradient {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Gradient"};
    static void Describe(Description<Gradient>& type) { type.SceneOnly("keys", &Gradient::keys); }
    static void FromShort(WrittenValue& written) {
        if (written.Is(WrittenValue::Kind::List)) written = WrittenValue::Record({{"keys", written}});
    }

    // ValueAt gets no empty list from here: that gives white.
    Color At(float place) const { return keys.empty() ? Color::White() : ValueAt(keys, place); }

    Array<AnimationKey<Color>> keys;
};
