#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "serializer/containers/Comparers.h"
#include "serializer/containers/PrimeHelpers.h"

// The hash table under all dictionaries and sets. An entry keeps its slot for as long as it lives; a new one
// takes the slot that was freed last, else the next. Listings go from slot to slot, and saves are written in
// that order.
template <class Key, class Value, class Comparer>
class SlotTable {
public:
    explicit SlotTable(std::int32_t capacity) {
        if (capacity < 0) throw std::out_of_range("Negative capacity for dictionary!");
        ReserveMore(capacity);
    }

    std::int32_t Count() const { return static_cast<std::int32_t>(slots.size()) - freeCount; }
    void Clear();
    bool Remove(const Key& key);
    void ReserveMore(std::int32_t toReserve);

protected:
    struct Slot {
        std::int32_t hash;  // -1 when free
        std::int32_t next;  // in its bucket; of a free slot the one freed before; -1 for none
        Key key;
        [[no_unique_address]] Value value;
    };

    const Slot* Find(const Key& key) const;
    bool Add(const Key& key, Slot*& slot);  // whether it is new; its slot in either case
    template <class Item>
    auto List(Item item) const;

private:
    static std::int32_t HashOf(const Key& key) {
        return static_cast<std::int32_t>(Comparer::GetHashCode(key) & 0x7FFFFFFF);
    }
    std::size_t BucketOf(std::int32_t hash) const {
        return static_cast<std::uint32_t>(hash) % static_cast<std::uint32_t>(buckets.size());
    }
    void Resize(std::int32_t newSize);
    void Link(std::int32_t index) {
        std::int32_t& first = buckets[BucketOf(slots[index].hash)];
        slots[index].next = std::exchange(first, index);
    }

    std::vector<std::int32_t> buckets;  // the first slot of each, -1 for none
    std::vector<Slot> slots;
    std::int32_t freeList = -1;
    std::int32_t freeCount = 0;
};

template <class Key, class Value, class Comparer>
auto SlotTable<Key, Value, Comparer>::Find(const Key& key) const -> const Slot* {
    std::int32_t hash = HashOf(key);
    if (buckets.empty()) return nullptr;
    for (std::int32_t i = buckets[BucketOf(hash)]; i >= 0; i = slots[i].next)
        if (slots[i].hash == hash && Comparer::Equals(slots[i].key, key)) return &slots[i];
    return nullptr;
}

template <class Key, class Value, class Comparer>
bool SlotTable<Key, Value, Comparer>::Add(const Key& key, Slot*& slot) {
    slot = const_cast<Slot*>(Find(key));
    if (slot) return false;
    std::int32_t index = freeList;
    if (freeCount > 0) {
        freeList = slots[index].next;
        --freeCount;
    } else {
        index = static_cast<std::int32_t>(slots.size());
        if (slots.size() == buckets.size()) Resize(PrimeHelpers::ExpandPrime(index));
        slots.emplace_back();
    }
    slot = &slots[index];
    slot->hash = HashOf(key);
    slot->key = key;
    Link(index);
    return true;
}

template <class Key, class Value, class Comparer>
bool SlotTable<Key, Value, Comparer>::Remove(const Key& key) {
    auto* slot = const_cast<Slot*>(Find(key));
    if (!slot) return false;
    auto index = static_cast<std::int32_t>(slot - slots.data());
    std::int32_t* link = &buckets[BucketOf(slot->hash)];
    while (*link != index) link = &slots[*link].next;
    *link = slot->next;
    *slot = {-1, freeList, {}, {}};
    freeList = index;
    ++freeCount;
    return true;
}

template <class Key, class Value, class Comparer>
void SlotTable<Key, Value, Comparer>::Clear() {
    buckets.assign(buckets.size(), -1);
    slots.clear();
    freeList = -1;
    freeCount = 0;
}

template <class Key, class Value, class Comparer>
void SlotTable<Key, Value, Comparer>::ReserveMore(std::int32_t toReserve) {
    std::int64_t needed = std::int64_t{Count()} + toReserve;
    if (needed <= static_cast<std::int64_t>(buckets.size())) return;
    Resize(needed > PrimeHelpers::MaxPrimeArrayLength
               ? PrimeHelpers::MaxPrimeArrayLength
               : PrimeHelpers::GetPrime(static_cast<std::int32_t>(needed)));
}

template <class Key, class Value, class Comparer>
void SlotTable<Key, Value, Comparer>::Resize(std::int32_t newSize) {
    buckets.assign(newSize, -1);
    slots.reserve(newSize);
    for (std::size_t i = 0; i < slots.size(); ++i)
        if (slots[i].hash >= 0) Link(static_cast<std::int32_t>(i));
}

template <class Key, class Value, class Comparer>
template <class Item>
auto SlotTable<Key, Value, Comparer>::List(Item item) const {
    std::vector<std::remove_cvref_t<std::invoke_result_t<Item, const Slot&>>> items;
    items.reserve(Count());
    for (const Slot& slot : slots)
        if (slot.hash >= 0) items.push_back(std::invoke(item, slot));
    return items;
}
