#pragma once
#include <set>

#include "services/screens/NumberRange.h"

// Gives each number of a range once, in an order of chance. The ends of the range tend to come later.
class Randomizer {
public:
    Randomizer(int min, int max) : _minimum(min), _maximum(max) {}
    explicit Randomizer(const NumberRange& range) : Randomizer(range.GetMinimum(), range.GetMaximum()) {}

    int GetRandom();  // throws when there is none left
    void Reset() { asked.clear(); }

private:
    int _minimum, _maximum;
    std::set<int> asked;
};
