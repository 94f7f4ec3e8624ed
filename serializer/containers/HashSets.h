/*
 * Sets of keys built on SlotTable, whose entries carry an empty value here. The variants differ in
 * how keys are hashed and which keys or capacities they refuse.
 */
#pragma once
#include "serializer/containers/SlotTable.h"

struct NoValue {};

template <class Key, class Comparer>
class HashSet : public SlotTable<Key, NoValue, Comparer> {
    using Table = SlotTable<Key, NoValue, Comparer>;
    using typename Table::Slot;

public:
    explicit HashSet(std::int32_t capacity = 0) : Table(capacity) {}

    bool Contains(const Key& key) const { return Table::FindEntry(key) >= 0; }
    bool TryToInsert(const Key& key) {  // false when it is there already
        // AddEntry returns a slot for old and new keys alike, so only the count tells them apart.
        std::int32_t before = Table::Count();
        Table::AddEntry(key);
        return Table::Count() > before;
    }
    std::vector<Key> GetData() const { return Table::List(&Slot::key); }  // in slot order
};

using UIntHashSet = HashSet<std::uint32_t, IntegerComparer<std::uint32_t>>;

class IntHashSet : public HashSet<std::int32_t, IntegerComparer<std::int32_t>> {
public:
    // Zero and below become -1, which the table's constructor refuses with an exception.
    explicit IntHashSet(std::int32_t capacity)
        : HashSet(capacity > 0 ? capacity : -1) {}  // it can't start at 0
    void Insert(std::int32_t key) { TryToInsert(key); }
};

// For any other keys. A missing key is an error.
template <class Key, class Comparer = DefaultComparer<Key>>
class StrippedHashSet : public HashSet<Key, PresentKeys<Key, Comparer>> {
    using Base = HashSet<Key, PresentKeys<Key, Comparer>>;

public:
    using Base::Base;
    bool TryToInsert(const Key& key) {
        // Contains and Remove refuse a missing key too, but through the comparer and with its
        // message.
        RefuseMissing(key, "null key");
        return Base::TryToInsert(key);
    }
};
