#pragma once
#include "engine/events/Listeners.h"
#include "engine/events/Raise.h"

class AnyEvent {
public:
    explicit operator bool() const { return !handlers.IsEmpty(); }

protected:
    friend struct EventEntry;
    Listeners handlers;
};

// A code event. Raising it calls those who listened when the raise began, in the order in which they came,
// whatever they subscribe, unsubscribe or destroy meanwhile: the event's owner included. One that fails is
// logged.
template <class... Arguments>
class Event : public AnyEvent {
public:
    using Handler = Callback<void(Arguments...)>;

    void operator+=(const Handler& handler) { handlers.Add(handler); }
    void Once(const Handler& handler) { handlers.AddForOnce(handler); }  // it hears a single raise
    void operator-=(const Handler& handler) { handlers.Remove(handler); }
    // Once, however often this is said.
    void Toggle(const Handler& handler, bool listens) {
        if (!listens) return handlers.Remove(handler);
        if (!handlers.Has(handler)) handlers.Add(handler);
    }

    void operator()(Arguments... arguments) const {
        auto standing = handlers.Standing();
        if (!standing) return;
        Raise raise(this);
        for (const Listeners::Entry& entry : *standing)
            if (const Object* listener = entry.callback.GetTarget(); listener && entry.MayCall())
                raise.Tell(listener, [&] { Handler::Invoke(entry.callback, arguments...); });
    }
};
