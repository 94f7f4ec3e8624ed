#pragma once
#include <algorithm>

#include "engine/assets/WrittenValue.h"
#include "engine/math/Ease.h"
#include "engine/types/Description.h"

// A value at a moment, and how it is reached from the one before: [0.5, value] or [0.5, value, "OutQuad"].
template <class T>
struct AnimationKey {
    static constexpr TypeName Stored{};  // nobody looks for it by name
    static void Describe(Description<AnimationKey>& type) {
        type.SceneOnly("time", &AnimationKey::time)
            .SceneOnly("value", &AnimationKey::value)
            .SceneOnly("ease", &AnimationKey::ease);
    }
    static void FromShort(WrittenValue& written) { written.NameParts({"time", "value", "ease"}); }

    float time = 0;
    T value{};
    Ease ease = Ease::Linear;
};

template <class T>
concept Blends = requires(T value) {
    { Lerp(value, value, 0.f) } -> std::same_as<T>;
};

// Of keys in the order of time, at least one. What can't be blended jumps.
template <class T>
T ValueAt(const Array<AnimationKey<T>>& keys, float time) {
    auto next = std::ranges::upper_bound(keys, time, {}, &AnimationKey<T>::time);
    if (next == keys.begin()) return next->value;
    const AnimationKey<T>& last = next[-1];
    if constexpr (Blends<T>)
        if (next != keys.end())
            return Lerp(last.value, next->value,
                        Evaluate(next->ease, (time - last.time) / (next->time - last.time)));
    return last.value;
}
