#include "engine/time/Tween.h"

#include <algorithm>
#include <deque>
#include <functional>

#include "engine/Log.h"
#include "engine/math/AnimationCurve.h"
#include "engine/time/Time.h"

namespace {

struct RunningTween {
    unsigned id;
    Ref<Object> target;
    const TweenedValue* value;
    TweenedValue::Numbers from, to;
    float seconds;
    unsigned axes;
    double start;
    std::function<float(float)> ease{};
    std::function<void()> then{};
    bool hasBegun = false, isOver = false;
};

std::deque<RunningTween> tweens;  // by id: the oldest first. None moves while the list grows
unsigned lastID = 0;

bool IsLive(const RunningTween& tween) { return !tween.isOver && tween.target; }

RunningTween* Find(unsigned id) {
    auto found = std::ranges::lower_bound(tweens, id, {}, &RunningTween::id);
    return found != tweens.end() && found->id == id && IsLive(*found) ? &*found : nullptr;
}

const TweenedValue* Origin(const TweenedValue* value) { return value->alias ? value->alias : value; }

void Begin(RunningTween& tween) {
    tween.hasBegun = true;
    if (tween.value->read) tween.from = tween.value->read(*tween.target);
    if (tween.value->isAngle) tween.from[0] = tween.to[0] - DeltaAngle(tween.from[0], tween.to[0]);
    for (RunningTween& other : tweens)
        if (&other != &tween && other.hasBegun && other.target == tween.target &&
            Origin(other.value) == Origin(tween.value))
            other.axes &= ~tween.axes;
}

void Write(RunningTween& tween, float progress) {
    if (!tween.axes) return;
    auto numbers = tween.value->read ? tween.value->read(*tween.target) : tween.to;
    for (std::size_t i = 0; i < numbers.size(); ++i)
        if (tween.axes >> i & 1)
            numbers[i] = progress == 1 ? tween.to[i] : Lerp(tween.from[i], tween.to[i], progress);
    tween.value->write(*tween.target, numbers);
}

void Play(RunningTween& tween, float time) {
    if (!tween.hasBegun) Begin(tween);
    Write(tween, tween.ease(time));
    if (time < 1 || !IsLive(tween)) return;  // what it wrote may have ended it
    tween.isOver = true;
    if (tween.then) tween.then();
}

void PlayGuarded(RunningTween& tween, float time) {
    if (!Guarded(tween.target, [&] { Play(tween, time); })) tween.isOver = true;
}

enum Axis : unsigned { X = 1, Y = 2 };

constexpr TweenedValue LocalPosition =
    TweenedValueOf<Transform, &Transform::GetLocalPosition, &Transform::SetLocalPosition>;
constexpr TweenedValue LocalScale =
    TweenedValueOf<Transform, &Transform::GetLocalScale, &Transform::SetLocalScale>;

constexpr TweenedValue With(TweenedValue value, const TweenedValue* alias, bool isAngle) {
    value.alias = alias;
    value.isAngle = isAngle;
    return value;
}
constexpr TweenedValue Position =
    With(TweenedValueOf<Transform, &Transform::GetPosition, &Transform::SetPosition>, &LocalPosition, false);
constexpr TweenedValue LocalAngle =
    With(TweenedValueOf<Transform, &Transform::GetLocalAngle, &Transform::SetLocalAngle>, nullptr, true);
constexpr TweenedValue Angle =
    With(TweenedValueOf<Transform, &Transform::GetAngle, &Transform::SetAngle>, &LocalAngle, true);

}  // namespace

Tween Tween::After(float seconds) const {
    if (RunningTween* tween = Find(id)) tween->start = Time::In(seconds);
    return *this;
}

Tween Tween::With(Ease ease) const {
    if (RunningTween* tween = Find(id)) tween->ease = [ease](float time) { return Evaluate(ease, time); };
    return *this;
}

Tween Tween::With(const AnimationCurve& curve) const {
    if (RunningTween* tween = Find(id)) tween->ease = [curve](float time) { return curve.Evaluate(time); };
    return *this;
}

Tween Tween::Then(std::function<void()> call) const {
    if (RunningTween* tween = Find(id)) tween->then = std::move(call);
    return *this;
}

Tween Tween::ThenWhile(Object* owner, std::function<void()> call) const {
    return Then([owner = Ref<Object>(owner), call = std::move(call)] {
        if (owner) call();
    });
}

void Tween::Kill() const {
    if (RunningTween* tween = Find(id)) tween->isOver = true;
}

void Tween::Complete() const {
    if (RunningTween* tween = Find(id)) PlayGuarded(*tween, 1);
}

bool Tween::IsRunning() const { return Find(id); }

void KillTweens(const Object& target) {
    for (RunningTween& tween : tweens)
        if (tween.target == &target) tween.isOver = true;
}

Tween Tweens::Start(Object& target, const TweenedValue& value, TweenedValue::Numbers to, float seconds,
                    unsigned axes, TweenedValue::Numbers from) {
    tweens.push_back({.id = ++lastID,
                      .target = &target,
                      .value = &value,
                      .from = from,
                      .to = to,
                      .seconds = seconds,
                      .axes = axes,
                      .start = Time::In(0)});
    Tween tween;
    tween.id = lastID;
    return tween.With(Ease::OutQuad);
}

void Tweens::Run() {
    for (std::size_t i = 0, count = tweens.size(); i < count; ++i) {  // an end may start others
        RunningTween& tween = tweens[i];
        if (!IsLive(tween) || !Time::HasCome(tween.start)) continue;
        bool ends = Time::HasCome(tween.start + tween.seconds);
        PlayGuarded(tween, ends ? 1 : std::max(0.f, Time::Since(tween.start)) / tween.seconds);
    }
    std::erase_if(tweens, [](const RunningTween& tween) { return !IsLive(tween); });
}

void Tweens::Clear() { tweens.clear(); }

Tween TweenPosition(Transform& target, Vector3 to, float seconds) {
    return Tweens::Start(target, Position, {to.x, to.y, to.z}, seconds);
}
Tween TweenPositionX(Transform& target, float to, float seconds) {
    return Tweens::Start(target, Position, {to}, seconds, X);
}
Tween TweenPositionY(Transform& target, float to, float seconds) {
    return Tweens::Start(target, Position, {0, to}, seconds, Y);
}
Tween TweenLocalPosition(Transform& target, Vector3 to, float seconds) {
    return Tweens::Start(target, LocalPosition, {to.x, to.y, to.z}, seconds);
}
Tween TweenLocalPositionX(Transform& target, float to, float seconds) {
    return Tweens::Start(target, LocalPosition, {to}, seconds, X);
}
Tween TweenLocalPositionY(Transform& target, float to, float seconds) {
    return Tweens::Start(target, LocalPosition, {0, to}, seconds, Y);
}
Tween TweenAngle(Transform& target, float to, float seconds) {
    return Tweens::Start(target, Angle, {to}, seconds);
}
Tween TweenLocalAngle(Transform& target, float to, float seconds) {
    return Tweens::Start(target, LocalAngle, {to}, seconds);
}
Tween TweenLocalScale(Transform& target, Vector3 to, float seconds) {
    return Tweens::Start(target, LocalScale, {to.x, to.y, to.z}, seconds);
}
Tween TweenLocalScaleX(Transform& target, float to, float seconds) {
    return Tweens::Start(target, LocalScale, {to}, seconds, X);
}
Tween TweenLocalScaleY(Transform& target, float to, float seconds) {
    return Tweens::Start(target, LocalScale, {0, to}, seconds, Y);
}
