/*
 * Changes values of objects step by step until they reach a goal. Start puts a tween at the end of
 * a list and returns a handle with its id, so calls on one that has ended do nothing. Once its
 * start has come, Run lets it begin, which reads the value to start from and takes the same axes
 * from others, then writes a value in between, or the goal followed by the callbacks. Ended tweens
 * are only marked, and leave the list at the end of Run, so that references hold while callbacks
 * start others.
 */
#include "engine/time/Tween.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/Log.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Ease.h"
#include "engine/math/Random.h"
#include "engine/time/Time.h"

namespace {

struct RunningTween {
    unsigned id;
    Ref<Object> target;
    const TweenedValue* value;
    TweenCourse course;
    Pace pace;
    double start;
    int rounds = 1;
    std::function<float(float)> ease{};
    std::vector<std::function<void()>> then{};
    bool hasBegun = false, isOver = false;
};

std::deque<RunningTween> tweens;  // by id: the oldest first. None moves while the list grows
unsigned lastID = 0;

bool IsLive(const RunningTween& tween) { return !tween.isOver && tween.target; }

RunningTween* Find(unsigned id) {
    // Works because ids rise and erasing keeps the order. An id of 0, from an empty handle, finds
    // nothing, as the first one given is 1.
    auto found = std::ranges::lower_bound(tweens, id, {}, &RunningTween::id);
    return found != tweens.end() && found->id == id && IsLive(*found) ? &*found : nullptr;
}

// Values are compared by address. Position and LocalPosition count as one, so that a tween of
// either takes over from the other.
const TweenedValue* Origin(const TweenedValue* value) { return value->alias ? value->alias : value; }

bool Changes(const TweenCourse& course, std::size_t axis) { return course.axes >> axis & 1; }

float Distance(const TweenCourse& course) {
    float squares = 0;
    for (std::size_t i = 0; i < course.to.size(); ++i)
        if (Changes(course, i)) squares += (course.to[i] - course.from[i]) * (course.to[i] - course.from[i]);
    return std::sqrt(squares);
}

void Begin(RunningTween& tween) {
    // Once only, and as late as its first step, so that a delayed tween starts from the value of
    // that moment.
    if (std::exchange(tween.hasBegun, true)) return;
    auto& [to, from, axes, isAdded, isShortestTurn, away] = tween.course;
    if (tween.value->read) from = tween.value->read(*tween.target);
    // The start is shifted by whole turns, not the goal: from 350 to 10 starts at -10, and the
    // goal written is still 10.
    if (isShortestTurn) from[0] = to[0] - DeltaAngle(from[0], to[0]);
    if (isAdded) std::ranges::transform(to, from, to.begin(), std::plus());
    // Start and goal must be settled by now: a distance of 5 at a speed of 2 takes 2.5 seconds.
    if (tween.pace.speed > 0) tween.pace = Distance(tween.course) / tween.pace.speed;
    // One that hasn't begun keeps its axes, and takes them from this one when its turn comes. Axes
    // 3 against a new 1 leave 2, so y goes on.
    for (RunningTween& other : tweens)
        if (&other != &tween && other.hasBegun && other.target == tween.target &&
            Origin(other.value) == Origin(tween.value))
            other.course.axes &= ~axes;
}

// How much of the current round is over.
float Progress(RunningTween& tween) {
    const float seconds = tween.pace.seconds;
    if (Time::HasCome(tween.start + static_cast<double>(seconds) * tween.rounds)) return 1;
    // A start may count as come a hair too early; without the max, floor would then give -1.
    const float passed = std::max(0.f, Time::Since(tween.start)) / seconds, whole = std::floor(passed);
    // Finished rounds are taken off: of 3 rounds of 2 seconds, after 5 seconds, passed is 2.5; the
    // start moves by 4 seconds, 1 round is left and 0.5 is returned.
    tween.start += whole * seconds;
    tween.rounds -= static_cast<int>(whole);
    return passed - whole;
}

void Write(RunningTween& tween, float time) {
    const TweenCourse& course = tween.course;
    if (!course.axes) return;
    const float progress = tween.ease(time);
    // An ease may overshoot, but away is made for 0 to 1: ShakePosition picks a direction by it.
    const auto away = course.away ? course.away(std::clamp(progress, 0.f, 1.f)) : TweenedValue::Numbers{};
    // Read anew, so that axes which this tween doesn't change keep what others gave them.
    auto numbers = tween.value->read ? tween.value->read(*tween.target) : course.to;
    // At 1 the goal is taken as it is, without the rounding of Lerp or a leftover of away.
    for (std::size_t i = 0; i < numbers.size(); ++i)
        if (Changes(course, i))
            numbers[i] =
                progress == 1 ? course.to[i] : Lerp(course.from[i], course.to[i], progress) + away[i];
    tween.value->write(*tween.target, numbers);
}

void End(RunningTween& tween) {
    // Complete may come before the first step.
    Begin(tween);
    Write(tween, 1);
    if (!IsLive(tween)) return;  // what it wrote may have ended it
    // Before the callbacks, so that completing this tween from one of them doesn't call them
    // again, and Then can't lengthen the list under the loop.
    tween.isOver = true;
    for (const auto& call : tween.then) Guarded(tween.target, call);
}

void Play(RunningTween& tween) {
    Begin(tween);
    const float time = Progress(tween);
    time < 1 ? Write(tween, time) : End(tween);
}

void Guard(void (*step)(RunningTween&), RunningTween& tween) {
    if (!Guarded(tween.target, [&] { step(tween); })) tween.isOver = true;
}

enum Axis : unsigned { X = 1, Y = 2 };

constexpr TweenedValue WithAlias(TweenedValue value, const TweenedValue& alias) {
    value.alias = &alias;
    return value;
}
constexpr TweenedValue LocalPosition =
    TweenedValueOf<&Transform::GetLocalPosition, &Transform::SetLocalPosition>;
constexpr TweenedValue Position =
    WithAlias(TweenedValueOf<&Transform::GetPosition, &Transform::SetPosition>, LocalPosition);
constexpr TweenedValue LocalScale = TweenedValueOf<&Transform::GetLocalScale, &Transform::SetLocalScale>;
constexpr TweenedValue LocalAngle = TweenedValueOf<&Transform::GetLocalAngle, &Transform::SetLocalAngle>;
constexpr TweenedValue Angle =
    WithAlias(TweenedValueOf<&Transform::GetAngle, &Transform::SetAngle>, LocalAngle);

TweenCourse TurnTo(float angle, Turn turn) {
    // Relies on the order in Turn: the two added kinds come after Full.
    return {.to = {angle}, .isAdded = turn > Turn::Full, .isShortestTurn = turn == Turn::Shortest};
}

// Out, over to the other side and home, so many times, ever less.
float Swing(float progress, int swings) {
    // With 1 swing: 0.94 at a quarter, 0 at half, -0.44 at three quarters and 0 at the end.
    return (1 - progress * progress) * std::sin(2 * Pi * static_cast<float>(swings) * progress);
}

}  // namespace

Tween Tween::After(float seconds) const {
    if (RunningTween* tween = Find(id)) tween->start = Time::In(seconds);
    return *this;
}

Tween Tween::With(Ease ease, float amplitude) const {
    if (RunningTween* tween = Find(id))
        tween->ease = [=](float time) { return Evaluate(ease, time, amplitude); };
    return *this;
}

Tween Tween::With(const AnimationCurve& curve) const {
    if (RunningTween* tween = Find(id)) tween->ease = [curve](float time) { return curve.Evaluate(time); };
    return *this;
}

Tween Tween::Repeat(int rounds) const {
    if (RunningTween* tween = Find(id)) tween->rounds = rounds;
    return *this;
}

Tween Tween::Then(std::function<void()> call) const {
    if (RunningTween* tween = Find(id)) tween->then.push_back(std::move(call));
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
    if (RunningTween* tween = Find(id)) Guard(End, *tween);
}

bool Tween::IsRunning() const { return Find(id); }

float Tween::GetElapsed() const {
    const RunningTween* tween = Find(id);
    return tween ? std::max(0.f, Time::Since(tween->start)) : 0;
}

Tween Tween::GoOnFrom(float elapsed) const {
    if (RunningTween* tween = Find(id)) {
        tween->start = Time::In(-elapsed);
        // An elapsed time past the end writes the goal, but the callbacks wait for the next Run.
        Guard([](RunningTween& tween) { Begin(tween), Write(tween, Progress(tween)); }, *tween);
    }
    return *this;
}

void KillTweens(const Object& target) {
    for (RunningTween& tween : tweens)
        if (tween.target == &target) tween.isOver = true;
}

void CompleteTweens(const Object& target) {
    // An index, because push_back makes the iterators of a deque invalid, though not its
    // references.
    for (std::size_t i = 0, count = tweens.size(); i < count; ++i)  // an end may start others
        if (IsLive(tweens[i]) && tweens[i].target == &target) Guard(End, tweens[i]);
}

// Keeps the address of the value, which has to outlive the tween.
Tween Tweens::Start(Object& target, const TweenedValue& value, TweenCourse course, Pace pace) {
    tweens.push_back({.id = ++lastID,
                      .target = &target,
                      .value = &value,
                      .course = std::move(course),
                      .pace = pace,
                      .start = Time::In(0)});
    Tween tween;
    tween.id = lastID;
    return tween.With(Ease::OutQuad);
}

void Tweens::Run() {
    for (std::size_t i = 0, count = tweens.size(); i < count; ++i)  // an end may start others
        if (IsLive(tweens[i]) && Time::HasCome(tweens[i].start)) Guard(Play, tweens[i]);
    std::erase_if(tweens, [](const RunningTween& tween) { return !IsLive(tween); });
}

void Tweens::Clear() { tweens.clear(); }

Tween TweenPosition(Transform& target, Vector3 to, Pace pace) {
    return Tweens::Start(target, Position, {.to = {to.x, to.y, to.z}}, pace);
}
Tween TweenPositionX(Transform& target, float to, Pace pace) {
    return Tweens::Start(target, Position, {.to = {to}, .axes = X}, pace);
}
Tween TweenPositionY(Transform& target, float to, Pace pace) {
    // The goal stands in the place of its axis; the 0 before it has no effect, as axes leaves x
    // out.
    return Tweens::Start(target, Position, {.to = {0, to}, .axes = Y}, pace);
}
Tween TweenLocalPosition(Transform& target, Vector3 to, Pace pace) {
    return Tweens::Start(target, LocalPosition, {.to = {to.x, to.y, to.z}}, pace);
}
Tween TweenLocalPositionX(Transform& target, float to, Pace pace) {
    return Tweens::Start(target, LocalPosition, {.to = {to}, .axes = X}, pace);
}
Tween TweenLocalPositionY(Transform& target, float to, Pace pace) {
    return Tweens::Start(target, LocalPosition, {.to = {0, to}, .axes = Y}, pace);
}
Tween TweenLocalScale(Transform& target, Vector3 to, Pace pace) {
    return Tweens::Start(target, LocalScale, {.to = {to.x, to.y, to.z}}, pace);
}
Tween TweenLocalScaleX(Transform& target, float to, Pace pace) {
    return Tweens::Start(target, LocalScale, {.to = {to}, .axes = X}, pace);
}
Tween TweenLocalScaleY(Transform& target, float to, Pace pace) {
    return Tweens::Start(target, LocalScale, {.to = {0, to}, .axes = Y}, pace);
}
Tween TweenAngle(Transform& target, float to, Pace pace, Turn turn) {
    return Tweens::Start(target, Angle, TurnTo(to, turn), pace);
}
Tween TweenLocalAngle(Transform& target, float to, Pace pace, Turn turn) {
    return Tweens::Start(target, LocalAngle, TurnTo(to, turn), pace);
}

Tween PunchLocalScale(Transform& target, Vector3 by, float seconds, int swings, float elasticity) {
    auto away = [=](float progress) {
        const float swing = Swing(progress, swings);
        return TweenedValue::Pack(by * (swing < 0 ? swing * elasticity : swing));
    };
    return Tweens::Start(target, LocalScale, {.isAdded = true, .away = away}, seconds);
}

Tween ShakePosition(Transform& target, float strength, float seconds, int swings, float randomness) {
    std::vector<Vector3> directions;  // one for each side of each swing
    const float angle = Random::Range(0.f, 360.f);
    // One more than there are sides, for a progress of exactly 1. With 3 swings, a progress of 0.4
    // picks direction 2. Directions change where Swing is 0, so nothing leaps.
    for (int i = 0; i <= 2 * swings; ++i)
        directions.push_back(Quaternion::AboutZ(angle + Random::Range(-randomness, randomness)) *
                             Vector3(1, 0));
    auto away = [=](float progress) {
        const auto side = static_cast<std::size_t>(progress * static_cast<float>(2 * swings));
        return TweenedValue::Pack(directions[side] * strength * Swing(progress, swings));
    };
    return Tweens::Start(target, Position, {.isAdded = true, .away = away}, seconds);
}

Tween JumpLocally(Transform& target, Vector3 to, float height, int jumps, float seconds) {
    auto away = [=](float progress) {
        const float jump = progress * static_cast<float>(jumps), time = jump - std::floor(jump);
        // With 2 jumps, a progress of 0.25 is halfway through the first, so time is 0.5 and the
        // height is full; at 0.5 it has landed again.
        return TweenedValue::Numbers{0, 4 * height * time * (1 - time)};
    };
    // Linear, so that the jumps take equally long.
    return Tweens::Start(target, LocalPosition, {.to = {to.x, to.y, to.z}, .away = away}, seconds)
        .With(Ease::Linear);
}
