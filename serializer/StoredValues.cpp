#include "serializer/StoredValues.h"

#include <utf8.h>

void PutFlags(std::uint8_t* to, const std::uint8_t* from, std::size_t size) {
    for (std::size_t i = 0; i < size; ++i) to[i] = from[i] != 0;
}

void GetFlags(std::uint8_t* to, const std::uint8_t* from, std::size_t size) {
    for (std::size_t i = 0; i < size; ++i) to[i] = from[i] == 1;
}

namespace {

using Parts = std::array<std::uint32_t, 4>;

template <class Reorder>
void ForEachColor(std::uint8_t* to, const std::uint8_t* from, std::size_t size, Reorder reorder) {
    for (std::size_t i = 0; i < size; i += sizeof(Parts)) {
        Parts parts;
        std::memcpy(&parts, from + i, sizeof parts);
        parts = reorder(parts);
        std::memcpy(to + i, &parts, sizeof parts);
    }
}

}  // namespace

void PutColors(std::uint8_t* to, const std::uint8_t* from, std::size_t size) {
    ForEachColor(to, from, size, [](Parts p) { return Parts{p[3], p[0], p[1], p[2]}; });
}

void GetColors(std::uint8_t* to, const std::uint8_t* from, std::size_t size) {
    ForEachColor(to, from, size, [](Parts p) { return Parts{p[1], p[2], p[3], p[0]}; });
}

// The last word may hold the power of ten that divides the number, in bits 16 to 23, and its sign.
void CheckDecimals(const std::uint8_t* from, std::size_t size) {
    for (std::size_t i = 0; i < size; i += 16)
        if (from[i + 12] || from[i + 13] || from[i + 14] > 28 || (from[i + 15] & 0x7F))
            throw std::invalid_argument("A decimal number has impossible flags");
}

void CheckUtf8(std::string_view text) {
    signed char anyByte = 0;
    for (char c : text) anyByte |= c;
    if (anyByte >= 0) return;  // nearly every text is ASCII alone, which this finds many bytes at a time
    if (utf8::find_invalid(text) != std::string_view::npos)
        throw std::invalid_argument("A text is not well-formed UTF-8");
}
