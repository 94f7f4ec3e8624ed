#pragma once
#include "engine/events/Callback.h"
#include "engine/events/Listeners.h"

// How one component asks others for permission: those who want a say add a predicate, and the owner asks them
// all, in order, until one answer decides. Nobody needs to leave: a predicate ends with its target.
template <class... Values>
class Interogation {
public:
    using Predicate = Callback<bool(Values...)>;

    // Lower orders are asked first. A predicate that is there already stays as it is.
    void AddListener(Predicate predicate, int order) {
        std::vector<Entry>& list = entries.Writable();
        if (std::ranges::find(list, predicate, &Entry::predicate) != list.end()) return;
        list.insert(std::ranges::upper_bound(list, order, {}, &Entry::order), {predicate, order});
    }
    void operator+=(Predicate predicate) {
        AddListener(predicate, static_cast<int>(entries.Writable().size()));
    }
    void operator-=(const Predicate& predicate) {
        std::erase_if(entries.Writable(), [&](const Entry& entry) { return entry.predicate == predicate; });
    }

    bool AllTrue(Values... values) const { return !Anyone(false, values...); }
    bool AllFalse(Values... values) const { return !Anyone(true, values...); }
    bool AnyTrue(Values... values) const { return Anyone(true, values...); }
    bool AnyFalse(Values... values) const { return Anyone(false, values...); }

private:
    struct Entry {
        Predicate predicate;
        int order;
        bool IsAlive() const { return predicate.IsAlive(); }
    };

    bool Anyone(bool answer, Values... values) const {
        auto standing = entries.Standing();
        return standing && std::ranges::any_of(*standing, [&](const Entry& entry) {
                   return entry.IsAlive() && entry.predicate(values...) == answer;
               });
    }

    Listeners<Entry> entries;
};
