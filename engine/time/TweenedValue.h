#pragma once
#include <array>
#include <cstring>
#include <functional>

#include "engine/math/Color.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Object.h"

class Tween;

// A number, vector or colour of any object, as a tween reaches it.
struct TweenedValue {
    using Numbers = std::array<float, 4>;

    Numbers (*read)(Object& target) = nullptr;
    void (*write)(Object& target, const Numbers& numbers) = nullptr;
    const TweenedValue* alias = nullptr;  // another way to the same thing
    bool isAngle = false;

    template <class Value>
    static Numbers Pack(const Value& value) {
        static_assert(std::is_same_v<Value, float> || std::is_same_v<Value, Vector2> ||
                      std::is_same_v<Value, Vector3> || std::is_same_v<Value, Color>);
        Numbers numbers{};
        std::memcpy(numbers.data(), &value, sizeof value);
        return numbers;
    }
    template <class Value>
    static Value Unpack(const Numbers& numbers) {
        Value value;
        std::memcpy(static_cast<void*>(&value), numbers.data(), sizeof value);
        return value;
    }
};

class Tweens {
public:
    static constexpr unsigned AllAxes = 15;

    static Tween Start(Object& target, const TweenedValue& value, TweenedValue::Numbers to, float seconds,
                       unsigned axes = AllAxes, TweenedValue::Numbers from = {});
    static void Run();
    static void Clear();
};

template <class Target, auto Get, auto Set>
inline constexpr TweenedValue TweenedValueOf{
    .read = [](Object& target) { return TweenedValue::Pack(std::invoke(Get, static_cast<Target&>(target))); },
    .write =
        [](Object& target, const TweenedValue::Numbers& numbers) {
            using Value = std::remove_cvref_t<std::invoke_result_t<decltype(Get), Target&>>;
            auto value = TweenedValue::Unpack<Value>(numbers);
            if constexpr (std::is_member_object_pointer_v<decltype(Set)>) {
                static_cast<Target&>(target).*Set = value;
            } else {
                std::invoke(Set, static_cast<Target&>(target), value);
            }
        },
};
