#pragma once
#include <string>

#include "engine/types/Type.h"

// A value of an enumeration that is known by its description alone.
// All enumerations count as derived from it.
struct Enumerator {
    const Type* enumeration = nullptr;
    std::int32_t number = 0;

    // "Red"; "Red, Blue" for a sum of flags; the number where no member has it.
    std::string ToText() const;
    static Enumerator Parse(const Type& enumeration, std::string_view text);  // throws std::invalid_argument

    friend bool operator==(Enumerator, Enumerator) = default;
};
