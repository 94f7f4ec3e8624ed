#pragma once
#include <cstdint>

// The one source of chance in the game. Every run differs, unless it is seeded.
class Random {
public:
    static void Seed(std::uint32_t seed);
    static float Value() { return Range(0.f, 1.f); }
    static float Range(float min, float max);  // both included
    static int Range(int min, int max);        // the upper one excluded
};
