/*
 * Maps keys to values on top of SlotTable, which finds, adds and frees the slots while the code
 * here fills in and reads their values. Integer keys get their aliases, and StrippedDictionary
 * adds the refusal of missing keys. Listings are copies in slot order, so later changes to the
 * table don't reach them.
 */
#pragma once
#include <algorithm>

#include "serializer/containers/SlotTable.h"

template <class Key, class Value, class Comparer>
class Dictionary : public SlotTable<Key, Value, Comparer> {
    using Table = SlotTable<Key, Value, Comparer>;
    using typename Table::Slot;

public:
    // With capacity 0 the buckets are first allocated by the first insertion; a negative capacity
    // throws.
    explicit Dictionary(std::int32_t capacity = 0) : Table(capacity) {}

    bool ContainsKey(const Key& key) const { return Table::FindEntry(key) >= 0; }
    bool ContainsValue(const Value& value) const {
        // Copies all values and compares them one by one, so the cost grows with the table.
        std::vector<Value> values = GetValues();
        return std::ranges::find(values, value) != values.end();
    }
    bool TryGetValue(const Key& key, Value& value) const {  // a default value where there is none
        std::int32_t index = Table::FindEntry(key);
        // The caller's value is overwritten even when the key is not found.
        value = index >= 0 ? Table::slots[index].value : Value();
        return index >= 0;
    }
    bool TryToInsert(const Key& key, Value value) {  // false when the key is there already
        // The count must be taken before AddEntry, as its growth is the sign that the key was new.
        // An existing key keeps its old value.
        std::int32_t count = Table::Count(), index = Table::AddEntry(key);
        if (Table::Count() == count) return false;
        Table::slots[index].value = std::move(value);
        return true;
    }
    void Insert(const Key& key, Value value) {  // in place of the one that is there
        // An existing key keeps its slot, and with it its place in the listings.
        Table::slots[Table::AddEntry(key)].value = std::move(value);
    }

    std::vector<std::pair<Key, Value>> GetData() const {
        return Table::List([](const Slot& slot) { return std::pair(slot.key, slot.value); });
    }
    std::vector<Value> GetValues() const { return Table::List(&Slot::value); }
    std::vector<Key> GetKeys() const { return Table::List(&Slot::key); }
};

template <class Value>
using IntDictionary = Dictionary<std::int32_t, Value, IntegerComparer<std::int32_t>>;
template <class Value>
using UIntDictionary = Dictionary<std::uint32_t, Value, IntegerComparer<std::uint32_t>>;
template <class Value>
using LongDictionary = Dictionary<std::int64_t, Value, IntegerComparer<std::int64_t>>;

// For any other keys, text above all. A missing key is an error.
template <class Key, class Value, class Comparer = DefaultComparer<Key>>
class StrippedDictionary : public Dictionary<Key, Value, PresentKeys<Key, Comparer>> {
    using Base = Dictionary<Key, Value, PresentKeys<Key, Comparer>>;

public:
    using Base::Base;

    Value operator[](const Key& key) const {  // a default value where there is none
        // May start uninitialised, since TryGetValue assigns it in either case. Reading never adds
        // an entry.
        Value value;
        Base::TryGetValue(key, value);
        return value;
    }
    void Insert(const Key& key, Value value) {
        // Checked ahead of the comparer, so this message is the one thrown.
        RefuseMissing(key, "null key");
        Base::Insert(key, std::move(value));
    }
    void Add(const Key& key, Value value) {
        RefuseMissing(key, "null key");
        // Throws before anything changes, so the old value stays.
        if (Base::ContainsKey(key)) throw std::invalid_argument("Argument_AddingDuplicate");
        Base::Insert(key, std::move(value));
    }
};
