#pragma once
#include "engine/events/Listeners.h"
#include "engine/events/Raise.h"

// How one component asks others for permission: those who want a say add a predicate, and the owner asks them
// all, in order, until one answer decides. Nobody needs to leave: a predicate ends with its target. One that
// fails has no say.
template <class... Values>
class Interogation {
public:
    using Predicate = Callback<bool(Values...)>;

    // Lower orders are asked first. A predicate that is there already stays as it is.
    void AddListener(const Predicate& predicate, int order) { predicates.AddOnce(predicate, order); }
    void operator+=(const Predicate& predicate) { predicates.AddOnce(predicate); }
    void operator-=(const Predicate& predicate) { predicates.Remove(predicate); }

    bool AllTrue(Values... values) const { return !Anyone(false, values...); }
    bool AllFalse(Values... values) const { return !Anyone(true, values...); }
    bool AnyTrue(Values... values) const { return Anyone(true, values...); }
    bool AnyFalse(Values... values) const { return Anyone(false, values...); }

private:
    bool Anyone(bool answer, Values... values) const {
        auto standing = predicates.Standing();
        if (!standing) return false;
        Raise raise(this);
        bool isFound = false;
        for (const Listeners::Entry& entry : *standing) {
            if (const Object* target = entry.callback.GetTarget())
                raise.Tell(target, [&] { isFound = Predicate::Invoke(entry.callback, values...) == answer; });
            if (isFound) break;
        }
        return isFound;
    }

    Listeners predicates;
};
