#pragma once
#include <cstdint>

// The sizes of all hash tables.
class PrimeHelpers {
public:
    static constexpr std::int32_t MaxPrimeArrayLength = 2146435069;

    static bool IsPrime(std::int32_t candidate);
    static std::int32_t GetPrime(std::int32_t min);         // the next size that holds so many
    static std::int32_t ExpandPrime(std::int32_t oldSize);  // about twice the old size
};
