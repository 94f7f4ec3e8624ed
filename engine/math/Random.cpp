#include "engine/math/Random.h"

#include <random>

#include "engine/math/Vectors.h"

namespace {
std::mt19937 source{std::random_device{}()};
}

void Random::Seed(std::uint32_t seed) { source.seed(seed); }

float Random::Range(float min, float max) {
    return Lerp(min, max, static_cast<float>(source() >> 8) / 0xFFFFFF);
}

int Random::Range(int min, int max) {
    if (max <= min) return min;
    auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(max) - min);
    return static_cast<int>(min + static_cast<std::int64_t>(source() * count >> 32));
}
