#pragma once
#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "serializer/containers/Comparers.h"
#include "serializer/containers/PrimeHelpers.h"

// Differs in each run, so that no file can choose keys that all share a bucket.
std::uint32_t ChooseBucketOrder();
inline const std::uint32_t BucketOrder = ChooseBucketOrder();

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

    std::int32_t FindEntry(const Key& key) const;  // its slot, or -1
    std::int32_t AddEntry(const Key& key);         // its slot, whether it was there or not
    template <class Item>
    auto List(Item item) const;

    std::vector<Slot> slots;

private:
    static std::int32_t HashOf(const Key& key) {
        return static_cast<std::int32_t>(Comparer::GetHashCode(key) & 0x7FFFFFFF);
    }
    std::size_t BucketOf(std::int32_t hash) const {
        return (static_cast<std::uint32_t>(hash) ^ BucketOrder) % static_cast<std::uint32_t>(buckets.size());
    }
    void Resize(std::int32_t newSize);
    void Link(std::int32_t index) {
        std::int32_t& first = buckets[BucketOf(slots[index].hash)];
        slots[index].next = std::exchange(first, index);
    }

    std::vector<std::int32_t> buckets;  // the first slot of each, -1 for none
    std::int32_t freeList = -1;
    std::int32_t freeCount = 0;
};

template <class Key, class Value, class Comparer>
std::int32_t SlotTable<Key, Value, Comparer>::FindEntry(const Key& key) const {
    std::int32_t hash = HashOf(key);
    std::int32_t index = buckets.empty() ? -1 : buckets[BucketOf(hash)];
    while (index >= 0 && !(slots[index].hash == hash && Comparer::Equals(slots[index].key, key)))
        index = slots[index].next;
    return index;
}

template <class Key, class Value, class Comparer>
std::int32_t SlotTable<Key, Value, Comparer>::AddEntry(const Key& key) {
    std::int32_t index = FindEntry(key);
    if (index >= 0) return index;
    if (freeCount > 0) {
        index = std::exchange(freeList, slots[freeList].next);
        --freeCount;
    } else {
        index = static_cast<std::int32_t>(slots.size());
        if (slots.size() == buckets.size()) Resize(PrimeHelpers::ExpandPrime(index));
        slots.emplace_back();
    }
    slots[index].hash = HashOf(key);
    slots[index].key = key;
    Link(index);
    return index;
}

template <class Key, class Value, class Comparer>
bool SlotTable<Key, Value, Comparer>::Remove(const Key& key) {
    std::int32_t index = FindEntry(key);
    if (index < 0) return false;
    std::int32_t* link = &buckets[BucketOf(slots[index].hash)];
    while (*link != index) link = &slots[*link].next;
    *link = slots[index].next;
    slots[index] = {-1, freeList, {}, {}};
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
    const auto size = static_cast<std::int64_t>(buckets.size());
    if (needed <= size) return;
    needed = std::max(needed, size + size / 2);  // or many small reserves copied the whole each time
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
