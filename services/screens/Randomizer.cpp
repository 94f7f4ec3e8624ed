/*
 * Draws until it meets a number not yet in the set of those given, so late draws may take several
 * tries.
 */
#include "services/screens/Randomizer.h"

#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/math/Random.h"

int Randomizer::GetRandom() {
    // From 1 to 8 the difference is 7, so the ninth call throws. Without this check the loop below
    // would never end.
    if (std::cmp_greater(asked.size(), std::abs(_maximum - _minimum)))
        throw std::out_of_range(
            "You have generated all numbers between min and max, call reset if you want to begin again.(" +
            std::to_string(_minimum) + "," + std::to_string(_maximum) + ")");
    const auto low = static_cast<float>(_minimum), length = static_cast<float>(_maximum - _minimum);
    for (;;)
        if (auto [number, isNew] =
                asked.insert(static_cast<int>(std::nearbyint(low + length * Random::Value())));
            isNew)
            return *number;
}
