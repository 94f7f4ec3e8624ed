/*
 * Searches text without regard to case by lowering copies of both sides, byte by byte.
 */
#include "framework/utility/Names.h"

#include <cctype>

std::string Lowered(std::string_view text) {
    std::string lowered(text);
    // std::tolower is undefined for negative values, hence the cast to unsigned char.
    for (char& c : lowered) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return lowered;
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    return Lowered(text).find(Lowered(part)) != std::string::npos;
}
