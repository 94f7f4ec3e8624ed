#pragma once
#include "engine/Log.h"

// One raise of an event while it lasts. Who fails is logged, and costs nobody but itself.
class Raise {
public:
    explicit Raise(const void* event)
        : event(event),
          outer(innermost),
          depth(outer ? outer->depth + 1 : 1),
          isOver(outer && outer->isOver) {
        innermost = this;
        if (depth > MostNested && !isOver) GiveUp();
    }
    ~Raise() { innermost = outer; }
    Raise(const Raise&) = delete;

    // Tells whether all went well.
    template <class Call>
    bool Tell(const Object* to, Call&& call) {
        if (isOver) return false;
        listener = to;
        try {
            call();
            return true;
        } catch (...) {
            LogFailure();
            return false;
        }
    }

private:
    static constexpr int MostNested = 50;  // more than play needs, less than the stack of a phone holds

    void GiveUp();
    void LogFailure() const;
    const Object* FindOwner() const;

    static inline Raise* innermost = nullptr;

    const void* event;
    const Object* listener = nullptr;  // who is told now
    Raise* outer;
    int depth;
    bool isOver;
};
