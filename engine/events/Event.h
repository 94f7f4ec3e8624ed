#pragma once
#include <algorithm>
#include <memory>

#include "engine/events/Callback.h"

// A code event. Raising it calls those who listened when the raise began, in the order in which they came,
// whatever they subscribe, unsubscribe or destroy meanwhile: the event's owner included.
template <class... Arguments>
class Event {
public:
    using Handler = Callback<void(Arguments...)>;

    Event() = default;
    Event(const Event&) {}  // a copied object has no listeners yet
    Event& operator=(const Event&) { return *this; }

    void operator+=(Handler handler) {
        Writable().push_back(handler);  // twice, when subscribed twice
    }
    void operator-=(const Handler& handler) {
        if (!handlers) return;
        std::vector<Handler>& list = Writable();
        if (auto found = std::ranges::find(list, handler); found != list.end()) list.erase(found);
    }

    void operator()(Arguments... arguments) const {
        auto standing = handlers;
        if (!standing) return;
        for (const Handler& handler : *standing)
            if (handler.IsAlive()) handler(arguments...);
    }
    explicit operator bool() const { return handlers && std::ranges::any_of(*handlers, &Handler::IsAlive); }

private:
    // A raise under way holds the list as it stood; changes then go to a copy.
    std::vector<Handler>& Writable() {
        if (!handlers) handlers = std::make_shared<std::vector<Handler>>();
        if (handlers.use_count() > 1) handlers = std::make_shared<std::vector<Handler>>(*handlers);
        std::erase_if(*handlers, [](const Handler& handler) { return !handler.IsAlive(); });
        return *handlers;
    }

    std::shared_ptr<std::vector<Handler>> handlers;
};
