/*
 * Keeps callbacks in a shared list, so that a raise can walk the one it got from Standing while
 * others change theirs. Changes go through Writable, which also drops the entries that are over.
 */
#include "engine/events/Listeners.h"

#include <algorithm>

bool Listeners::IsEmpty() const { return !entries || std::ranges::all_of(*entries, &Entry::IsOver); }

bool Listeners::Has(const AnyCallback& callback) const {
    return entries && std::ranges::find(*entries, callback, &Entry::callback) != entries->end();
}

void Listeners::Add(const AnyCallback& callback) { Writable().push_back({callback, 0}); }

void Listeners::AddOnce(const AnyCallback& callback) {
    AddOnce(callback, static_cast<int>(Writable().size()));
}

void Listeners::AddOnce(const AnyCallback& callback, int order) {
    List& list = Writable();
    if (std::ranges::find(list, callback, &Entry::callback) != list.end()) return;
    // Equal orders keep the order of arrival: 1 added to 0, 1, 2 goes before the 2.
    list.insert(std::ranges::upper_bound(list, order, {}, &Entry::order), {callback, order});
}

void Listeners::AddForOnce(const AnyCallback& callback) {
    Writable().push_back({callback, 0, std::make_shared<bool>(false)});
}

void Listeners::Remove(const AnyCallback& callback) {
    if (!entries) return;
    List& list = Writable();
    if (auto found = std::ranges::find(list, callback, &Entry::callback); found != list.end())
        list.erase(found);
}

Listeners::List& Listeners::Writable() {
    if (!entries) entries = std::make_shared<List>();
    // Someone else holding the list means a walk may be under way. Copying comes before erasing,
    // or entries would vanish under that walk.
    if (entries.use_count() > 1) entries = std::make_shared<List>(*entries);
    std::erase_if(*entries, &Entry::IsOver);
    return *entries;
}
