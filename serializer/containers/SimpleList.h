/*
 * Keeps items in a vector whose size is the capacity, with a separate count of those in use. Slots
 * from the count onwards are spare, and additions fill them before the vector grows. The
 * two-column form holds two such lists and makes each addition and removal in both, so that one
 * index finds both halves of a pair.
 */
#pragma once
#include <algorithm>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <vector>

template <class T, class... Second>
class SimpleList;

// A growing list that is walked by its buffer and its count.
template <class T>
class SimpleList<T> {
public:
    // The buffer never starts empty, because Add grows it by doubling and twice 0 would stay 0.
    explicit SimpleList(std::uint32_t capacity = 0) : instances(capacity > 0 ? capacity : 64) {}

    std::uint32_t GetCount() const { return count; }
    // Spans the spare slots too, 64 items for a new default list, so walkers must stop at
    // GetCount().
    std::span<const T> GetBuffer() const { return instances; }
    std::span<T> GetBuffer() { return instances; }  // with its spare slots; good until the list grows
    const T& GetAtIndex(std::uint32_t index) const { return instances[index]; }
    // The count stays as it is, so an item written past it is overwritten by a later Add.
    void SetAtIndex(std::uint32_t index, T data) { instances[index] = std::move(data); }

    // The item is taken by value, so one copied from this very list survives the resize.
    void Add(T data) {
        if (count == instances.size()) instances.resize(2 * instances.size());
        instances[count++] = std::move(data);
    }
    void AddArray(std::span<const T> array) {
        // May move the buffer, so the array must not be a view of this list's own items.
        Expand(array.size());
        std::ranges::copy(array, instances.begin() + count);
        count += static_cast<std::uint32_t>(array.size());
    }
    void AddArray(std::span<const T> array, std::uint32_t length) {
        // Unlike an empty span above, a length of 0 is an error here.
        if (length == 0 || length > array.size()) throw std::out_of_range("length");
        AddArray(array.first(length));
    }
    void AddList(const SimpleList& other) {
        std::uint32_t added = other.count;  // the other may be this list
        Expand(added);
        // The source iterator is taken after Expand, so it is valid even when the list is added to
        // itself.
        std::copy_n(other.instances.begin(), added, instances.begin() + count);
        count += added;
    }
    void ExpandCapacity(std::uint32_t capacity) {
        if (instances.size() < capacity) instances.resize(capacity);
    }

    void RemoveAt(std::uint32_t index) {
        if (index >= count) throw std::out_of_range("index");
        // Later items move down by one and keep their order.
        std::move(instances.begin() + index + 1, instances.begin() + count, instances.begin() + index);
        // The freed slot is reset, so it doesn't hold on to what the last item owned.
        instances[--count] = T();
    }
    void Clear() {
        // Spare slots are reset as well, and the capacity stays.
        for (T& item : instances) item = T();
        count = 0;
    }

private:
    void Expand(std::size_t more) {
        std::size_t needed = count + more;
        // Grows even on an exact fit: 60 items and 4 more give 128 slots. A large addition gets
        // just what it needs: 10 and 190 give 200.
        if (needed >= instances.size()) instances.resize(std::max(needed, 2 * instances.size()));
    }

    std::vector<T> instances;
    std::uint32_t count = 0;
};

// The same for pairs, kept in two columns.
template <class T, class T1>
class SimpleList<T, T1> {
public:
    explicit SimpleList(std::uint32_t capacity = 0) : firsts(capacity), seconds(capacity) {}

    std::uint32_t GetCount() const { return firsts.GetCount(); }
    const T& GetFirstAtIndex(std::uint32_t index) const { return firsts.GetAtIndex(Checked(index)); }
    const T1& GetSecondAtIndex(std::uint32_t index) const { return seconds.GetAtIndex(Checked(index)); }
    void SetFirstAtIndex(std::uint32_t index, T first) {
        firsts.SetAtIndex(Checked(index), std::move(first));
    }
    void SetSecondAtIndex(std::uint32_t index, T1 second) {
        seconds.SetAtIndex(Checked(index), std::move(second));
    }
    void SetAtIndex(std::uint32_t index, T first, T1 second) {
        SetFirstAtIndex(index, std::move(first));
        SetSecondAtIndex(index, std::move(second));
    }

    void Add(T first, T1 second) {
        firsts.Add(std::move(first));
        seconds.Add(std::move(second));
    }
    void AddArray(std::span<const T> array) {  // the second items stay at their default
        firsts.AddArray(array);
        // Fills up the second column, so that both counts stay equal.
        seconds.AddArray(std::vector<T1>(array.size()));
    }
    void AddArray(std::span<const T> array, std::uint32_t length) {
        // A bad length throws here, before either column has changed.
        firsts.AddArray(array, length);
        seconds.AddArray(std::vector<T1>(length));
    }
    void AddList(const SimpleList& other) {
        firsts.AddList(other.firsts);
        seconds.AddList(other.seconds);
    }
    void RemoveAt(std::uint32_t index) {
        firsts.RemoveAt(index);
        seconds.RemoveAt(index);
    }
    void Clear() {
        firsts.Clear();
        seconds.Clear();
    }

private:
    std::uint32_t Checked(std::uint32_t index) const {
        // The limit is the buffer and not the count: a new default list accepts 63 and refuses 64.
        // Both columns grow alike, so one check serves for both.
        if (index >= firsts.GetBuffer().size()) throw std::out_of_range("index");
        return index;
    }

    SimpleList<T> firsts;
    SimpleList<T1> seconds;
};
