#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "engine/events/Callback.h"

// A list of callbacks that may change while it is walked. A walk holds it as it stood when it began; changes
// then go to a copy. Callbacks whose target was destroyed leave it by themselves.
class Listeners {
public:
    struct Entry {
        AnyCallback callback;
        int order;                          // lower comes first
        std::shared_ptr<bool> wasCalled{};  // of one that hears only once

        bool IsOver() const { return !callback.IsAlive() || (wasCalled && *wasCalled); }
        bool MayCall() const { return !wasCalled || !std::exchange(*wasCalled, true); }  // from then on over
    };
    using List = std::vector<Entry>;

    Listeners() = default;
    Listeners(const Listeners&) {}  // a copied object has no listeners yet
    Listeners& operator=(const Listeners&) { return *this; }

    std::shared_ptr<const List> Standing() const { return entries; }  // none when never filled
    bool IsEmpty() const;
    bool Has(const AnyCallback& callback) const;

    void Add(const AnyCallback& callback);  // at the end; twice, when added twice
    void AddOnce(const AnyCallback& callback);
    void AddOnce(const AnyCallback& callback, int order);
    void AddForOnce(const AnyCallback& callback);
    void Remove(const AnyCallback& callback);  // the first such

private:
    List& Writable();

    std::shared_ptr<List> entries;
};
