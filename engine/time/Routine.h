#pragma once
#include <coroutine>
#include <functional>
#include <memory>
#include <utility>

#include "engine/objects/Component.h"

// What a routine waits for with co_await: the end of this frame, or something in a later one.
struct Wait {
    std::function<bool()> isOver;
    bool endOfFrame = false;
};
inline Wait NextFrame() { return {}; }
inline Wait EndOfFrame() { return {nullptr, true}; }  // after drawing
// A lambda that stands in the co_await itself captures by reference: GCC 12 would destroy copies twice.
inline Wait Until(std::function<bool()> condition) { return {std::move(condition)}; }
Wait Seconds(float seconds);

// A method that takes its time: it waits in between and goes on in a later frame. Don't write one as a lambda
// with captures, for those are gone after its first wait.
class Routine {
public:
    struct promise_type {
        Routine get_return_object() { return Routine(Steps::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { throw; }  // to the engine, which logs it; the routine has ended
        std::suspend_always await_transform(Wait next) {
            wait = std::move(next);
            return {};
        }
        Wait wait;
    };

    Routine(Routine&& other) noexcept : steps(std::exchange(other.steps, nullptr)) {}
    ~Routine() {
        if (steps) steps.destroy();
    }

private:
    friend struct RunningRoutine;
    using Steps = std::coroutine_handle<promise_type>;
    explicit Routine(Steps steps) : steps(steps) {}

    Steps steps;
};

class RoutineHandle {
public:
    void Stop();  // frees its variables at once; only one that stops itself finishes its current step first
    bool IsRunning() const;

private:
    friend RoutineHandle StartRoutine(Component& owner, Routine routine);
    std::weak_ptr<struct RunningRoutine> routine;
};

// Runs at once up to the first wait. Ends early when the owner is destroyed or its object deactivated.
RoutineHandle StartRoutine(Component& owner, Routine routine);
void StopRoutines(const Component& owner);

class Routines {
public:
    static void Run();
    static void RunEndOfFrame();
    static void EndOrphans();  // those whose owners are gone or out of play
    static void Clear();
};
