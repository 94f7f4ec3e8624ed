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

// How long a tween takes, or how far it gets in a second: TweenPosition(hook, goal, AtSpeed(7))
struct Pace {
    constexpr Pace(float seconds, float speed = 0) : seconds(seconds), speed(speed) {}
    float seconds, speed;
};
constexpr Pace AtSpeed(float unitsPerSecond) { return {0, unitsPerSecond}; }

// Where a tween leads its numbers.
struct TweenCourse {
    using Numbers = TweenedValue::Numbers;

    Numbers to{}, from{};         // it starts from what it finds, if there is something to read
    unsigned axes = 15;           // one bit for each number that it changes
    bool isAdded = false;         // the goal counts from the start
    bool isShortestTurn = false;  // between angles
    std::function<Numbers(float progress)> away{};  // what it adds on its way, and has taken back at the end
};

class Tweens {
public:
    static Tween Start(Object& target, const TweenedValue& value, TweenCourse course, Pace pace);
    static void Run();
    static void Clear();
};

// Told by the class that has the member, so that tweens of the same thing know each other.
template <auto Get, auto Set>
inline constexpr TweenedValue TweenedValueOf = []<class Member, class Owner>(Member Owner::*) {
    return TweenedValue{
        .read =
            [](Object& target) { return TweenedValue::Pack(std::invoke(Get, static_cast<Owner&>(target))); },
        .write =
            [](Object& target, const TweenedValue::Numbers& numbers) {
                using Value = std::remove_cvref_t<std::invoke_result_t<decltype(Get), Owner&>>;
                auto value = TweenedValue::Unpack<Value>(numbers);
                if constexpr (std::is_member_object_pointer_v<decltype(Set)>) {
                    static_cast<Owner&>(target).*Set = value;
                } else {
                    std::invoke(Set, static_cast<Owner&>(target), value);
                }
            },
    };
}(Get);
