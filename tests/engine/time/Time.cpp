/*
 * Drives calls, routines and tweens through the engine's frames and checks what has happened after
 * a given number of them. A Diary component is the witness: its methods and coroutines append
 * words to its lines, and the tests compare these, or the state of a transform, with what is due.
 * The fixture makes a diary for each test, and Frames advances time by 0.1 s a step, so a test can
 * name the very frame in which something must end.
 */
#include "engine/math/AnimationCurve.h"
#include "engine/math/Ease.h"
#include "engine/time/Calls.h"
#include "engine/time/Routine.h"
#include "engine/time/Tween.h"
#include "tests/Game.h"

namespace {

// Writes down what happens to it, and when.
struct Diary : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Diary"};
    static void Describe(Description<Diary>& type) { type.Extends<Component>(); }
    void OnUpdate() override {
        if (notesFrames) Note("update");
    }
    void OnLateUpdate() override {
        if (notesFrames) Note("late update");
    }

    void Note(const std::string& what) { lines.push_back(what); }
    void Ring() { Note("ring"); }
    // Cancels itself from inside its own call, so that even a repeating call rings a single time.
    void RingOnce() {
        CancelCalls(this, &Diary::RingOnce);
        Note("ring once");
    }
    void Fail() { throw std::runtime_error("broken toy"); }

    Routine Day() {
        Note("begun");
        co_await NextFrame();
        Note("next frame");
        co_await Seconds(0.3f);
        Note("0.3 s later");
        co_await Until([this] { return isHungry; });
        Note("hungry");
        co_await EndOfFrame();
        Note("end of frame");
    }
    Routine Tick() {
        while (true) {
            Note("tick");
            // A wait of zero still lasts until the next frame, or this loop would never give
            // control back. One tick comes at the start and one more in each frame.
            co_await Seconds(0);
        }
    }
    Routine StopItself() {
        co_await NextFrame();
        // Does not cut the routine off here: it runs on to its next wait and ends there, so the
        // last note is not reached.
        StopRoutines(*this);
        Note("still finishes");
        co_await NextFrame();
        Note("never");
    }
    // Has a hand on the other until it is gone.
    struct Hand {
        explicit Hand(Diary& held) : held(held) { held.Note("held"); }
        // Runs when the routine's local variables are destroyed, so "free" proves that the
        // coroutine is torn down and not just left waiting. The held diary must outlive the
        // routine.
        ~Hand() { held.Note("free"); }
        Diary& held;
    };
    Routine Hold(Diary& other) {
        Hand hand(other);
        co_await Until([] { return false; });
    }
    Routine HoldWhileStopping(Diary& other) {
        Hand hand(other);
        StopRoutines(*this);
        other.Note("still finishes");
        co_await NextFrame();
    }
    // Its last words come when the routine is gone.
    Routine HaveLastWords() {
        struct Words {
            ~Words() {
                // Starts ten routines while the old one is being destroyed, so new ones arrive in
                // the middle of a removal.
                for (int i = 0; i < 10; ++i) StartRoutine(diary, diary.Day());
            }
            Diary& diary;
        } words{*this};
        co_await Until([] { return false; });
    }
    Routine Break() {
        co_await NextFrame();
        Fail();
    }

    std::vector<std::string> lines;
    bool notesFrames = false, isHungry = false;
    float volume = 1, shown = 0;
    void Show(float number) { shown = number; }
};

using Lines = std::vector<std::string>;

class Time_ : public Game {
protected:
    static Diary& MakeDiary() { return GameObject::Make("diary").AddComponent<Diary>(); }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) Engine::Step(0.1f);
    }

    // Must stay above transform: members are initialised in the order of their declaration, and
    // transform is taken from diary.
    Diary& diary = MakeDiary();
    Transform& transform = diary.GetTransform();
};

}  // namespace

TEST_F(Time_, AFrameHasItsOrder) {
    diary.notesFrames = true;
    // With no duration and no delay, tween and call are both due in the first frame, so only the
    // order within the frame decides who writes first. Day is by then waiting for its 0.3 s.
    TweenNumber<&Diary::Show>(diary, 0, 1, 0).Then([this] { diary.Note("tween"); });
    CallLater(&diary, &Diary::Ring, 0);
    StartRoutine(diary, diary.Day());
    Frames(1);
    EXPECT_EQ(diary.lines, (Lines{"begun", "update", "next frame", "ring", "tween", "late update"}));
}

TEST_F(Time_, ARoutineWaits) {
    RoutineHandle day = StartRoutine(diary, diary.Day());
    EXPECT_EQ(diary.lines, (Lines{"begun"}));
    // Frame 1 ends the first wait and begins the 0.3 s. Frames 2 and 3 bring 0.2 s of it, and the
    // frame after them the rest.
    Frames(3);
    EXPECT_EQ(diary.lines.size(), 2u);
    Frames(1);
    EXPECT_EQ(diary.lines.back(), "0.3 s later");
    Frames(2);
    EXPECT_EQ(diary.lines.size(), 3u);
    diary.isHungry = true;
    EXPECT_TRUE(day.IsRunning());
    Frames(1);
    EXPECT_EQ(diary.lines.size(), 5u);
    EXPECT_EQ(diary.lines.back(), "end of frame");
    EXPECT_FALSE(day.IsRunning());
}

TEST_F(Time_, WhatARoutineLeavesBehindMayStartOthers) {
    // Each Stop destroys a waiting routine whose last words start ten others, which makes 3 x 10 =
    // 30 times "begun".
    for (int i = 0; i < 3; ++i) StartRoutine(diary, diary.HaveLastWords()).Stop();
    RoutineHandle tick = StartRoutine(diary, diary.Tick());
    Frames(1);
    EXPECT_EQ(std::ranges::count(diary.lines, "begun"), 30);
    EXPECT_EQ(std::ranges::count(diary.lines, "tick"), 2);
    Frames(1);
    EXPECT_EQ(std::ranges::count(diary.lines, "next frame"), 30);
    EXPECT_TRUE(tick.IsRunning());
}

TEST_F(Time_, AStoppedRoutineFreesItsVariablesAtOnce) {
    Diary &other = MakeDiary(), &destroyed = MakeDiary(), &inactive = MakeDiary();
    RoutineHandle held = StartRoutine(diary, diary.Hold(other));
    EXPECT_EQ(other.lines, (Lines{"held"}));
    held.Stop();
    EXPECT_EQ(other.lines, (Lines{"held", "free"}));
    StartRoutine(diary, diary.Hold(other));
    StopRoutines(diary);
    StartRoutine(destroyed, destroyed.Hold(other));
    DestroyNow(&destroyed);
    StartRoutine(inactive, inactive.Hold(other));
    inactive.GetGameObject().SetActive(false);
    // One each for the handle's Stop, StopRoutines, DestroyNow and SetActive(false). No frame has
    // passed, so the variables went within those calls.
    EXPECT_EQ(std::ranges::count(other.lines, "free"), 4);

    other.lines.clear();
    StartRoutine(diary, diary.HoldWhileStopping(other));
    EXPECT_EQ(other.lines, (Lines{"held", "still finishes", "free"}));
}

TEST_F(Time_, RoutinesEndWithTheirOwner) {
    Diary &disabled = MakeDiary(), &inactive = MakeDiary(), &destroyed = MakeDiary(), &stopped = MakeDiary();
    std::vector<RoutineHandle> ticks;
    for (Diary* owner : {&disabled, &inactive, &destroyed, &stopped})
        ticks.push_back(StartRoutine(*owner, owner->Tick()));
    StartRoutine(diary, diary.StopItself());
    // Disabling the component does not end its routine, unlike deactivating its object: one tick
    // at the start and two in the frames make three.
    disabled.SetEnabled(false);
    inactive.GetGameObject().SetActive(false);
    inactive.GetGameObject().SetActive(true);
    Destroy(&destroyed);
    ticks[3].Stop();
    Frames(2);
    EXPECT_EQ(disabled.lines.size(), 3u);
    EXPECT_EQ(inactive.lines.size(), 1u);
    EXPECT_EQ(stopped.lines.size(), 1u);
    EXPECT_EQ(diary.lines, (Lines{"still finishes"}));
    for (std::size_t i = 0; i < ticks.size(); ++i) EXPECT_EQ(ticks[i].IsRunning(), i == 0);

    inactive.GetGameObject().SetActive(false);
    // An inactive owner gets no routine, and the body of Tick is not even entered, so no line is
    // added.
    EXPECT_FALSE(StartRoutine(inactive, inactive.Tick()).IsRunning());
    EXPECT_EQ(inactive.lines.size(), 1u);
}

TEST_F(Time_, AnErrorEndsOnlyWhatCausedIt) {
    errorsExpected = true;
    RoutineHandle broken = StartRoutine(diary, diary.Break());
    CallLater(&diary, &Diary::Fail, 0.1f);
    TweenLocalPosition(transform, {1, 0}, 0.1f).Then(&diary, &Diary::Fail);
    StartRoutine(diary, diary.Tick());
    // Three errors come, from the routine, the call and the end of the tween. Tick goes on beside
    // them and writes 1 + 3 = 4 lines.
    Frames(3);
    EXPECT_EQ(log.Count(LogLevel::Error), 3);
    EXPECT_TRUE(log.Has(LogLevel::Error, "broken toy [diary ("));
    EXPECT_FALSE(broken.IsRunning());
    EXPECT_EQ(diary.lines.size(), 4u);
}

TEST_F(Time_, CallsComeLater) {
    diary.GetGameObject().SetActive(false);  // a toy put out of play still schedules its return
    CallLater(&diary, &Diary::Ring, 0.1f);
    CallLater(&diary, &Diary::Ring, 0.3f);
    // Due first after 0.2 s, then every 0.1 s. It therefore falls between the two rings at 0.1 s
    // and 0.3 s.
    CallRepeatedly(&diary, &Diary::RingOnce, 0.2f, 0.1f);
    EXPECT_TRUE(IsCallPending(&diary, &Diary::RingOnce));
    Frames(1);
    EXPECT_EQ(diary.lines, (Lines{"ring"}));
    Frames(4);
    EXPECT_EQ(diary.lines, (Lines{"ring", "ring once", "ring"}));
    EXPECT_FALSE(IsCallPending(&diary, &Diary::RingOnce));

    Diary& gone = MakeDiary();
    // Rings in frames 1, 3 and 5, which takes the count from 3 to 6. The call to the destroyed
    // diary has to vanish with it.
    CallRepeatedly(&diary, &Diary::Ring, 0, 0.2f);
    CallLater(&gone, &Diary::Ring, 0);
    DestroyNow(&gone);
    Frames(5);
    EXPECT_EQ(diary.lines.size(), 6u);
    CallLater(&diary, &Diary::Ring, 0);
    // Takes away the repeating call from above as well as the new one. The form without a method
    // then removes RingOnce too.
    CancelCalls(&diary, &Diary::Ring);
    CallLater(&diary, &Diary::RingOnce, 0);
    CancelCalls(&diary);
    Frames(5);
    EXPECT_EQ(diary.lines.size(), 6u);
}

TEST_F(Time_, ADelayThatIsNoNumberHoldsUpNobody) {
    // NaN compares false with every number, which can upset an order by due time. The count of
    // three shows that this call rings as well as its neighbours.
    for (float seconds : {0.2f, std::numeric_limits<float>::quiet_NaN(), 0.3f})
        CallLater(&diary, &Diary::Ring, seconds);
    Frames(5);
    EXPECT_EQ(diary.lines.size(), 3u);
}

TEST_F(Time_, ATweenStartsWhereItFindsItsTarget) {
    int ends = 0;
    Tween tween = TweenLocalPosition(transform, {3, 0.1f, 0}, 0.2f).After(0.1f).With(Ease::Linear).Then([&] {
        ++ends;
    });
    // Moved after the tween was made but before its delay is over. The start is read only when the
    // movement begins, so halfway x is (1 + 3) / 2 = 2.
    transform.SetLocalPosition({1, 0, 5});
    Frames(1);
    EXPECT_EQ(transform.GetLocalPosition(), Vector3(1, 0, 5));
    Frames(1);
    EXPECT_NEAR(transform.GetLocalPosition().x, 2, 1e-4);
    EXPECT_TRUE(tween.IsRunning());
    Frames(1);
    EXPECT_EQ(transform.GetLocalPosition(), Vector3(3, 0.1f, 0));
    EXPECT_FALSE(tween.IsRunning());
    EXPECT_EQ(ends, 1);

    transform.SetAngle(350);
    // The shorter way leads from 350 up through 0 to 20, which is 30 degrees. Half of it ends at
    // 365, the same as 5.
    TweenAngle(transform, 20, 0.2f).With(Ease::Linear);
    // The curve ends at 0.5 instead of 1, so the volume covers half its way from 1 to 0: 1 - 0.25
    // = 0.75 halfway, then 1 - 0.5 = 0.5.
    TweenValue<&Diary::volume>(diary, 0, 0.2f).With(AnimationCurve::Linear(0, 0, 1, 0.5f));
    TweenLocalScale(transform, {2, 2, 2}, 0);
    EXPECT_EQ(transform.GetLocalScale().x, 1);
    Frames(1);
    EXPECT_NEAR(transform.GetAngle(), 5, 1e-3);
    EXPECT_NEAR(diary.volume, 0.75f, 1e-4);
    EXPECT_EQ(transform.GetLocalScale().x, 2);
    Frames(1);
    EXPECT_NEAR(diary.volume, 0.5f, 1e-4) << "a curve may lead somewhere else than to the goal";
}

TEST_F(Time_, TweensEndEarly) {
    int ends = 0;
    auto count = [&] { ++ends; };
    Diary& gone = MakeDiary();
    TweenLocalPosition(transform, {1, 0}, 1).Then(count).Kill();
    TweenLocalPosition(gone.GetTransform(), {1, 0}, 0.1f).Then(count);
    // The target lives on and only the one to be told is destroyed: the scale still reaches 2, but
    // count is not called.
    TweenLocalScale(transform, {2, 2}, 0.1f).Then(&gone, count);
    TweenAngle(transform, 90, 1).Then(count);
    DestroyNow(&gone.GetGameObject());
    Frames(2);
    KillTweens(transform);
    Frames(10);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(transform.GetLocalPosition().x, 0);
    EXPECT_EQ(transform.GetLocalScale().x, 2);

    Tween completed = TweenLocalPosition(transform, {1, 0}, 1).After(1).Then(count);
    // Skips what is left of the delay too, lands on the goal and calls back. The second call finds
    // nothing left to end.
    completed.Complete();
    completed.Complete();
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(transform.GetLocalPosition().x, 1);
}

TEST_F(Time_, TheTweenThatBeganLastHasItsWay) {
    int ends = 0;
    TweenLocalPosition(transform, {10, 10, 0}, 0.4f).Then([&] { ++ends; });
    Frames(1);
    // Takes x away from the older tween for good. This one ends after a single frame, and the
    // older one runs two frames more, yet x stays at -1 while y goes on to 10.
    TweenPositionX(transform, -1, 0.1f);
    Frames(5);
    EXPECT_EQ(transform.GetLocalPosition(), Vector3(-1, 10, 0));
    EXPECT_EQ(ends, 1);
}

TEST_F(Time_, AllWhoWaitForATweenHearOfItsEnd) {
    errorsExpected = true;
    Tween tween = TweenLocalPosition(transform, {1, 0}, 0.2f).Then(&diary, &Diary::Ring);
    tween.Then(&diary, &Diary::Fail);
    Frames(1);
    tween.Then([this] { diary.Note("later"); });
    Frames(1);
    EXPECT_EQ(diary.lines, (Lines{"ring", "later"}));
}

TEST_F(Time_, ATweenRepeatsFromItsFirstStart) {
    int ends = 0;
    transform.SetLocalPosition({1, 0});
    TweenLocalPositionX(transform, 2, 0.4f).With(Ease::Linear).Repeat(2).Then([&] { ++ends; });
    Tween swing = PunchLocalScale(transform, {1, 0}, 0.4f, 1).Repeat();
    // The first run took 0.4 s, so the second is a quarter through and starts from 1 again: 1 +
    // 0.25 x (2 - 1) = 1.25.
    Frames(5);
    EXPECT_NEAR(transform.GetLocalPosition().x, 1.25f, 1e-4);
    EXPECT_EQ(ends, 0);
    Frames(3);
    EXPECT_EQ(transform.GetLocalPosition().x, 2);
    EXPECT_EQ(ends, 1);
    // Makes 1009 frames in all: 252 whole runs of four and one frame more, a quarter into a punch,
    // where the scale is well above 1.
    Frames(1001);
    EXPECT_GT(transform.GetLocalScale().x, 1.1f);
    EXPECT_TRUE(swing.IsRunning());
}

TEST_F(Time_, ATurnMayBeMoreThanHalfACircle) {
    // Shortest passes 5 on its way from 350 to 20, while Full takes the numbers as they are and
    // goes down through 185. The added turns read the number as a distance: from 90, half of -360
    // gives -90, which is 270, and the whole gives -270, which is 90.
    struct {
        float from, to;
        Turn turn;
        float halfway, end;
    } cases[] = {
        {350, 20, Turn::Shortest, 5, 20},        {0, 360, Turn::Full, 180, 0},
        {350, 20, Turn::Full, 185, 20},          {0, 720, Turn::Full, 0, 0},
        {90, -360, Turn::AddedLocally, 270, 90}, {10, 20, Turn::AddedInWorld, 20, 30},
    };
    for (auto [from, to, turn, halfway, end] : cases) {
        transform.SetLocalAngle(from);
        TweenLocalAngle(transform, to, 0.2f, turn).With(Ease::Linear);
        for (float angle : {halfway, end}) {
            Frames(1);
            EXPECT_NEAR(DeltaAngle(transform.GetLocalAngle(), angle), 0, 1e-2) << from << " to " << to;
        }
    }
}

TEST_F(Time_, ATweenMayKeepASpeed) {
    // The way is 5 long, so a speed of 10 takes 0.5 s, or six frames with the delay. After two
    // frames one unit is covered, and x is 3 / 5 = 0.6.
    Tween tween = TweenPosition(transform, {3, 4}, AtSpeed(10)).With(Ease::Linear).After(0.1f);
    Frames(2);
    EXPECT_NEAR(transform.GetPosition().x, 0.6f, 1e-4);
    Frames(3);
    EXPECT_TRUE(tween.IsRunning());
    Frames(1);
    EXPECT_FALSE(tween.IsRunning());
    EXPECT_EQ(transform.GetPosition(), Vector3(3, 4));
}

TEST_F(Time_, ATweenGoesOnWhereAnotherStood) {
    Tween waiting = TweenLocalPositionX(transform, 1, 2).After(0.1f).With(Ease::Linear);
    EXPECT_EQ(waiting.GetElapsed(), 0);
    Frames(9);
    EXPECT_NEAR(waiting.GetElapsed(), 0.8f, 1e-4);
    waiting.Kill();
    EXPECT_EQ(waiting.GetElapsed(), 0);

    transform.SetLocalPosition({});
    // Skips the delay of 5 s and puts x at 0.8 / 2 = 0.4. The remaining 1.2 s take twelve frames.
    Tween next = TweenLocalPositionX(transform, 1, 2).After(5).With(Ease::Linear).GoOnFrom(0.8f);
    EXPECT_NEAR(transform.GetLocalPosition().x, 0.4f, 1e-4) << "at once";
    Frames(11);
    EXPECT_TRUE(next.IsRunning());
    Frames(1);
    EXPECT_FALSE(next.IsRunning());
}

TEST_F(Time_, PunchesShakesAndJumpsComeHome) {
    transform.SetLocalPosition({1, 1});
    transform.SetLocalScale({2, 2, 1});
    PunchLocalScale(transform, {1, -0.5f}, 1, 2, 0.5f);
    Tween jumps = JumpLocally(transform, {2, 1}, 0.2f, 2, 1);
    Vector2 widest, narrowest{9, 9}, highest;
    // One step short of the full second, so that the last one can be checked for landing exactly.
    for (int i = 0; i < 99; ++i) {
        Engine::Step(0.01f);
        Vector2 scale = transform.GetLocalScale(), position = transform.GetLocalPosition();
        widest = {std::max(widest.x, scale.x), std::max(widest.y, scale.y)};
        narrowest = {std::min(narrowest.x, scale.x), std::min(narrowest.y, scale.y)};
        if (position.y > highest.y) highest = position;
        EXPECT_GE(position.y, 1);
    }
    EXPECT_NEAR(widest.x, 3, 0.1f);
    EXPECT_NEAR(narrowest.x, 1.6f, 0.1f);
    EXPECT_NEAR(narrowest.y, 1.5f, 0.1f);
    EXPECT_NEAR(highest.y, 1.2f, 1e-3);
    // Two jumps share the way from 1 to 2, so the first top lies a quarter along it.
    EXPECT_NEAR(highest.x, 1.25f, 1e-2);
    EXPECT_TRUE(jumps.IsRunning());
    Engine::Step(0.01f);
    EXPECT_EQ(transform.GetLocalScale(), Vector3(2, 2, 1));
    EXPECT_EQ(transform.GetLocalPosition(), Vector3(2, 1));

    ShakePosition(transform, 0.05f, 0.3f, 10, 20);
    float farthest = 0;
    for (int i = 0; i < 30; ++i) {
        Engine::Step(0.01f);
        farthest = std::max(farthest, (transform.GetPosition() - Vector3(2, 1)).Length());
    }
    EXPECT_GT(farthest, 0.03f);
    EXPECT_LE(farthest, 0.05f);
    EXPECT_EQ(transform.GetPosition(), Vector3(2, 1));
}

TEST_F(Time_, AllTweensOfATargetEndAtOnce) {
    TweenLocalPositionX(transform, 3, 1).Then(&diary, &Diary::Ring);
    // Its end starts a new tween on the same target, which must be left running: completed as
    // well, it would put x at 9.
    TweenLocalAngle(transform, 90, 1).After(1).Then([this] { TweenLocalPositionX(transform, 9, 1); });
    CompleteTweens(transform);
    EXPECT_EQ(transform.GetLocalPosition().x, 3);
    EXPECT_NEAR(transform.GetLocalAngle(), 90, 1e-3);
    EXPECT_EQ(diary.lines, (Lines{"ring"}));
}

TEST_F(Time_, StandsStillWhilePaused) {
    CallLater(&diary, &Diary::Ring, 0.1f);
    Engine::Pause();
    Frames(5);
    EXPECT_TRUE(diary.lines.empty());
    Engine::Resume();
    Frames(1);
    EXPECT_EQ(diary.lines.size(), 1u);
    Time::SetScale(0.5f);
    CallLater(&diary, &Diary::Ring, 0.1f);
    // At half speed a step of 0.1 s counts as 0.05 s, so the call needs two of them.
    Frames(1);
    EXPECT_EQ(diary.lines.size(), 1u);
    Frames(1);
    EXPECT_EQ(diary.lines.size(), 2u);
}
