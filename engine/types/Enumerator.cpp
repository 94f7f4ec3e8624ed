/*
 * Turns enumeration values into text and back by the member list in the type's description. ToText
 * tries a single member, then a sum of flags, then the plain number, and Parse reads all three
 * forms.
 */
#include "engine/types/Enumerator.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace {

std::uint32_t Bits(const EnumMember& member) { return static_cast<std::uint32_t>(member.value); }

std::int32_t ParseMember(const Type& enumeration, std::string_view text) {
    for (const EnumMember& member : enumeration.Details().members)
        if (member.name == text) return member.value;
    std::int32_t number = 0;
    auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    // The whole text must be a decimal number that fits 32 bits: "12x" and an empty text throw,
    // "-1" passes even if no member has it.
    if (text.empty() || error != std::errc() || end != text.end())
        throw std::invalid_argument(std::string(enumeration.name.full) + " has no " + std::string(text));
    return number;
}

}  // namespace

std::string Enumerator::ToText() const {
    std::vector<EnumMember> members = enumeration->Details().members;
    for (const EnumMember& member : members)
        if (member.value == number) return std::string(member.name);

    // A sum of flags: the largest are taken out first, and named last.
    std::ranges::stable_sort(members, std::ranges::greater(), Bits);
    std::string names;
    auto rest = static_cast<std::uint32_t>(number);
    for (const EnumMember& member : members) {
        // With Red 1, Green 2 and Blue 4, the number 5 gives up Blue, skips Green and ends with
        // Red: "Red, Blue". A zero member would match any rest.
        if (member.value == 0 || (rest & Bits(member)) != Bits(member)) continue;
        rest -= Bits(member);
        names = std::string(member.name) + (names.empty() ? "" : ", ") + names;
    }
    // For 9 a rest of 8 stays, so the text is "9".
    return rest == 0 && !names.empty() ? names : std::to_string(number);
}

Enumerator Enumerator::Parse(const Type& enumeration, std::string_view text) {
    std::int32_t number = 0;
    while (true) {
        std::size_t comma = std::min(text.find(','), text.size());
        number |= ParseMember(enumeration, text.substr(0, comma));
        if (comma == text.size()) return {&enumeration, number};
        // After a trailing comma the text is empty, and the next ParseMember throws.
        text.remove_prefix(std::min(text.find_first_not_of(" ", comma + 1), text.size()));
    }
}
