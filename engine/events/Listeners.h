#pragma once
#include <algorithm>
#include <memory>
#include <vector>

// A list that may change while it is walked. A walk holds it as it stood when it began; changes then go to a
// copy. Entries whose target was destroyed leave it by themselves.
template <class Entry>
class Listeners {
public:
    Listeners() = default;
    Listeners(const Listeners&) {}  // a copied object has no listeners yet
    Listeners& operator=(const Listeners&) { return *this; }

    std::shared_ptr<const std::vector<Entry>> Standing() const { return entries; }  // none when never filled
    bool IsEmpty() const { return !entries || std::ranges::none_of(*entries, &Entry::IsAlive); }

    std::vector<Entry>& Writable() {
        if (!entries) entries = std::make_shared<std::vector<Entry>>();
        if (entries.use_count() > 1) entries = std::make_shared<std::vector<Entry>>(*entries);
        std::erase_if(*entries, [](const Entry& entry) { return !entry.IsAlive(); });
        return *entries;
    }

private:
    std::shared_ptr<std::vector<Entry>> entries;
};
