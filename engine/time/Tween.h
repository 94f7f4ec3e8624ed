#pragma once
#include <array>
#include <functional>

#include "engine/math/Ease.h"
#include "engine/objects/Transform.h"

class AnimationCurve;

// A change that takes time. It starts from the value that it finds in its first frame, and ends exactly at
// its goal, in the next frame at the earliest. A tween whose target is gone ends in silence. Where two change
// the same thing, the one that began last has its way; the other still ends and calls back in its own time.
class Tween {
public:
    Tween After(float seconds) const;
    Tween With(Ease ease) const;  // OutQuad where nothing is said
    Tween With(const AnimationCurve& curve) const;

    // What to call at the end, unless the tween is killed. With an owner, only while that one lives too.
    Tween Then(std::function<void()> call) const;
    template <class Owner, class Call>
    Tween Then(Owner* owner, Call call) const {
        return ThenWhile(owner, [owner, call] {
            if constexpr (std::is_invocable_v<Call, Owner*>) {
                std::invoke(call, owner);
            } else {
                call();
            }
        });
    }

    void Kill() const;
    void Complete() const;  // at once, also while it still waits to start
    bool IsRunning() const;

private:
    friend class Tweens;
    Tween ThenWhile(Object* owner, std::function<void()> call) const;

    unsigned id = 0;
};

Tween TweenPosition(Transform& target, Vector3 to, float seconds);
Tween TweenPositionX(Transform& target, float to, float seconds);
Tween TweenPositionY(Transform& target, float to, float seconds);
Tween TweenLocalPosition(Transform& target, Vector3 to, float seconds);
Tween TweenLocalPositionX(Transform& target, float to, float seconds);
Tween TweenLocalPositionY(Transform& target, float to, float seconds);
Tween TweenAngle(Transform& target, float to, float seconds);  // about z, the short way round
Tween TweenLocalAngle(Transform& target, float to, float seconds);
Tween TweenLocalScale(Transform& target, Vector3 to, float seconds);
Tween TweenLocalScaleX(Transform& target, float to, float seconds);
Tween TweenLocalScaleY(Transform& target, float to, float seconds);

void KillTweens(const Object& target);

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

// Whatever has a getter and a setter, or is a plain field: TweenValue<&AudioSource::volume>(source, 0, 0.5f)
template <auto Get, auto Set = Get, class Target>
Tween TweenValue(Target& target, std::remove_cvref_t<std::invoke_result_t<decltype(Get), Target&>> to,
                 float seconds) {
    return Tweens::Start(target, TweenedValueOf<Target, Get, Set>, TweenedValue::Pack(to), seconds);
}

// A number that runs, handed to a method: TweenNumber<&Lamp::Flicker>(*this, 0, 1, 0.5f)
template <auto Method, class Target>
Tween TweenNumber(Target& target, float from, float to, float seconds) {
    static constexpr TweenedValue value{.write = [](Object& object, const TweenedValue::Numbers& numbers) {
        std::invoke(Method, static_cast<Target&>(object), numbers[0]);
    }};
    return Tweens::Start(target, value, {to}, seconds, Tweens::AllAxes, {from});
}
