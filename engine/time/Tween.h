#pragma once
#include <functional>
#include <limits>

#include "engine/objects/Transform.h"
#include "engine/time/TweenedValue.h"

class AnimationCurve;
enum class Ease;

// A change that takes time. It starts from the value that it finds in its first frame, and ends exactly at
// its goal, in the next frame at the earliest. A tween whose target is gone ends in silence. Where two change
// the same thing, the one that began last has its way; the other still ends and calls back in its own time.
class Tween {
public:
    static constexpr int Endless = std::numeric_limits<int>::max();

    Tween After(float seconds) const;
    Tween With(Ease ease, float amplitude = 1) const;  // OutQuad where nothing is said
    Tween With(const AnimationCurve& curve) const;
    Tween Repeat(int rounds = Endless) const;  // each from the first one's start

    // What to call at the end, after what was given before, unless the tween is killed. With an owner, only
    // while that one lives too.
    Tween Then(std::function<void()> call) const;
    template <class Owner, class Call>
    Tween Then(Owner* owner, Call call) const {
        return ThenWhile(owner, [=] {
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

    float GetElapsed() const;             // seconds of this round; 0 while it waits and when it is over
    Tween GoOnFrom(float elapsed) const;  // at once, without the rest of its delay

private:
    friend class Tweens;
    Tween ThenWhile(Object* owner, std::function<void()> call) const;

    unsigned id = 0;
};

void KillTweens(const Object& target);
void CompleteTweens(const Object& target);

Tween TweenPosition(Transform& target, Vector3 to, Pace pace);
Tween TweenPositionX(Transform& target, float to, Pace pace);
Tween TweenPositionY(Transform& target, float to, Pace pace);
Tween TweenLocalPosition(Transform& target, Vector3 to, Pace pace);
Tween TweenLocalPositionX(Transform& target, float to, Pace pace);
Tween TweenLocalPositionY(Transform& target, float to, Pace pace);
Tween TweenLocalScale(Transform& target, Vector3 to, Pace pace);
Tween TweenLocalScaleX(Transform& target, float to, Pace pace);
Tween TweenLocalScaleY(Transform& target, float to, Pace pace);

// Angles are about z. The full way counts from an angle of 0 up to 360, and may be more than one round.
enum class Turn { Shortest, Full, AddedInWorld, AddedLocally };
Tween TweenAngle(Transform& target, float to, Pace pace, Turn turn = Turn::Shortest);
Tween TweenLocalAngle(Transform& target, float to, Pace pace, Turn turn = Turn::Shortest);

// These end where they began. A punch swings out and back, ever less; elasticity is how much of a swing goes
// to the other side. A shake is a punch into directions of chance, up to so many degrees from each other.
Tween PunchLocalScale(Transform& target, Vector3 by, float seconds, int swings, float elasticity = 1);
Tween ShakePosition(Transform& target, float strength, float seconds, int swings, float randomness);

Tween JumpLocally(Transform& target, Vector3 to, float height, int jumps, float seconds);

// Whatever has a getter and a setter, or is a plain field: TweenValue<&AudioSource::volume>(source, 0, 0.5f)
template <auto Get, auto Set = Get, class Target>
Tween TweenValue(Target& target, std::remove_cvref_t<std::invoke_result_t<decltype(Get), Target&>> to,
                 Pace pace) {
    return Tweens::Start(target, TweenedValueOf<Get, Set>, {.to = TweenedValue::Pack(to)}, pace);
}

// Of sprites, texts and images.
template <class Target>
Tween TweenColor(Target& target, Color to, Pace pace) {
    return TweenValue<&Target::color>(target, to, pace);
}
template <class Target>
Tween TweenAlpha(Target& target, float to, Pace pace) {
    constexpr unsigned Alpha = 8;
    return Tweens::Start(target, TweenedValueOf<&Target::color, &Target::color>,
                         {.to = {0, 0, 0, to}, .axes = Alpha}, pace);
}

// A number that runs, handed to a method: TweenNumber<&Lamp::Flicker>(*this, 0, 1, 0.5f)
template <auto Method, class Target>
Tween TweenNumber(Target& target, float from, float to, Pace pace) {
    static constexpr TweenedValue value{.write = [](Object& object, const TweenedValue::Numbers& numbers) {
        std::invoke(Method, static_cast<Target&>(object), numbers[0]);
    }};
    return Tweens::Start(target, value, {.to = {to}, .from = {from}}, pace);
}

template <>
inline constexpr auto EnumerationOf<Turn> = Enumeration(
    {"Engine", "Engine.Turn"}, {{"Shortest", 0}, {"Full", 1}, {"AddedInWorld", 2}, {"AddedLocally", 3}});
