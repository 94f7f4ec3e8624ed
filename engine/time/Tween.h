#pragma once
#include <functional>

#include "engine/math/Ease.h"
#include "engine/objects/Transform.h"
#include "engine/time/TweenedValue.h"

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
