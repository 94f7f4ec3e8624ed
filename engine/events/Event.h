#pragma once
#include "engine/events/Callback.h"
#include "engine/events/Listeners.h"

// A code event. Raising it calls those who listened when the raise began, in the order in which they came,
// whatever they subscribe, unsubscribe or destroy meanwhile: the event's owner included.
template <class... Arguments>
class Event {
public:
    using Handler = Callback<void(Arguments...)>;

    void operator+=(Handler handler) {
        handlers.Writable().push_back(handler);  // twice, when subscribed twice
    }
    void operator-=(const Handler& handler) {
        if (handlers.IsEmpty()) return;
        std::vector<Handler>& list = handlers.Writable();
        if (auto found = std::ranges::find(list, handler); found != list.end()) list.erase(found);
    }

    void operator()(Arguments... arguments) const {
        auto standing = handlers.Standing();
        if (!standing) return;
        for (const Handler& handler : *standing)
            if (handler.IsAlive()) handler(arguments...);
    }
    explicit operator bool() const { return !handlers.IsEmpty(); }

private:
    Listeners<Handler> handlers;
};
