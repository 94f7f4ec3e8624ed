/*
 * Draws everything from one shared generator, so each draw moves the sequence on for all callers.
 */
#include "engine/math/Random.h"

#include <random>

#include "engine/math/Vectors.h"

namespace {
std::mt19937 source{std::random_device{}()};
}

void Random::Seed(std::uint32_t seed) { source.seed(seed); }

Random::result_type Random::operator()() const { return source(); }

float Random::Range(float min, float max) {
    return Lerp(min, max, static_cast<float>(source() >> 8) / 0xFFFFFF);
}

int Random::Range(int min, int max) {
    if (max <= min) return min;
    auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(max) - min);
    // The upper half of the 64-bit product is always below count.
    return static_cast<int>(min + static_cast<std::int64_t>(source() * count >> 32));
}

int Random::Another(int last, int count) {
    if (count <= 1 || last < 0 || last >= count) return count < 1 ? -1 : Range(0, count);
    // One fewer to draw from, then a step over last: of 4 with last 1, the draws 0, 1, 2 give 0,
    // 2, 3.
    const int drawn = Range(0, count - 1);
    return drawn < last ? drawn : drawn + 1;
}
