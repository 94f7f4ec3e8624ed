/*
 * Checks numbers against a range with either end included or not, and lists its numbers.
 */
#include "services/screens/NumberRange.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

NumberRange::NumberRange(int min, int max, std::string name)
    : _nrMin(min),
      _nrMax(max),
      _name(std::move(name)) {
    // Two different ends mean that GetArray gives at least two numbers.
    if (min == max) throw std::invalid_argument("Minimum and maximum cannot be equal!");
}

bool NumberRange::Verify(int nr, ComparisonMethod method) const {
    // For 1 to 4, EqMinOnly accepts 1 but not 4, and EqMaxOnly 4 but not 1. A value outside the
    // enum falls through to the exception.
    switch (method) {
        case ComparisonMethod::EqMinOnly:
            return _nrMin <= nr && nr < _nrMax;
        case ComparisonMethod::EqMaxOnly:
            return _nrMin < nr && nr <= _nrMax;
        case ComparisonMethod::EqNone:
            return _nrMin < nr && nr < _nrMax;
        case ComparisonMethod::Eq:
            return _nrMin <= nr && nr <= _nrMax;
    }
    throw std::invalid_argument("Bad comparison method!");
}

std::vector<int> NumberRange::GetArray() const {
    const auto [low, high] = std::minmax(_nrMin, _nrMax);
    // Counted in 64 bits, as the width of a very large range overflows an int. Ends 5 and 2 give 5
    // - 2 + 1 = 4 numbers: 2, 3, 4, 5.
    std::vector<int> numbers(static_cast<std::size_t>(static_cast<std::int64_t>(high) - low + 1));
    std::iota(numbers.begin(), numbers.end(), low);
    return numbers;
}

std::string NumberRange::ToString() const {
    return "[" + std::to_string(_nrMin) + "-" + std::to_string(_nrMax) + "]";
}
