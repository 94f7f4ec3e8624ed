#pragma once
#include <cstdint>
#include <limits>

// The one source of chance in the game. Every run differs, unless it is seeded. It also serves algorithms
// that want a generator: std::ranges::shuffle(list, Random()).
class Random {
public:
    static void Seed(std::uint32_t seed);
    static float Value() { return Range(0.f, 1.f); }
    static float Range(float min, float max);  // both included
    static int Range(int min, int max);        // the upper one excluded

    // Any of so many, but not the last one again, unless there is no other. Below 0 when there is none at
    // all.
    static int Another(int last, int count);

    // Any of a list; an empty value when there is none.
    template <class List>
    static typename List::value_type Pick(const List& list) {
        if (list.empty()) return {};
        return list[Range(0, static_cast<int>(list.size()))];
    }
    // The same, and takes it out of the list.
    template <class List>
    static typename List::value_type Draw(List& list) {
        if (list.empty()) return {};
        const auto drawn = list.begin() + Range(0, static_cast<int>(list.size()));
        typename List::value_type value = *drawn;
        list.erase(drawn);
        return value;
    }

    using result_type = std::uint32_t;
    static constexpr result_type min() { return 0; }
    static constexpr result_type max() { return std::numeric_limits<result_type>::max(); }
    result_type operator()() const;
};
