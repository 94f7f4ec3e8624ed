#pragma once
#include "engine/events/Callback.h"

// Calls of methods at a later time, at the earliest in the next frame. They also come on disabled components
// and inactive objects, and die with their target.
class Calls {
public:
    static void Add(Callback<void()> call, float first, float every);
    static void Cancel(const Callback<void()>& call);
    static void Cancel(const Object* target);
    static bool IsPending(const Callback<void()>& call);

    static void Run();
    static void Clear();
};

template <class Target, class Method>
void CallLater(Target* target, Method method, float seconds) {
    Calls::Add({target, method}, seconds, 0);
}
template <class Target, class Method>
void CallRepeatedly(Target* target, Method method, float first, float every) {
    Calls::Add({target, method}, first, every);
}
// However often it is pending.
template <class Target, class Method>
void CancelCalls(Target* target, Method method) {
    Calls::Cancel({target, method});
}
inline void CancelCalls(const Object* target) { Calls::Cancel(target); }
template <class Target, class Method>
bool IsCallPending(Target* target, Method method) {
    return Calls::IsPending({target, method});
}
