#pragma once
#include <bit>
#include <cstring>
#include <stdexcept>

#include "engine/types/Description.h"

static_assert(std::endian::native == std::endian::little, "saves keep the lowest byte first");

using Bytes = std::vector<std::uint8_t>;

// Values of a fixed size lie in saves as they lie in memory, in one block of `size` bytes. The exceptions: a
// flag is 0 or 1 and only 1 is true, and a colour's alpha comes first.

inline void PutPlain(Kind kind, std::uint8_t* to, const void* from, std::size_t size) {
    auto* bytes = static_cast<const std::uint8_t*>(from);
    if (kind == Kind::Bool) {
        for (std::size_t i = 0; i < size; ++i) to[i] = bytes[i] != 0;
    } else if (kind == Kind::Color) {
        for (std::size_t i = 0; i < size; i += 16) {
            std::memcpy(to + i, bytes + i + 12, 4);
            std::memcpy(to + i + 4, bytes + i, 12);
        }
    } else if (size > 0) {
        std::memcpy(to, from, size);
    }
}

inline void GetPlain(Kind kind, void* to, const std::uint8_t* from, std::size_t size) {
    auto* bytes = static_cast<std::uint8_t*>(to);
    if (kind == Kind::Bool) {
        for (std::size_t i = 0; i < size; ++i) bytes[i] = from[i] == 1;
    } else if (kind == Kind::Color) {
        for (std::size_t i = 0; i < size; i += 16) {
            std::memcpy(bytes + i, from + i + 4, 12);
            std::memcpy(bytes + i + 12, from + i, 4);
        }
    } else if (size > 0) {
        std::memcpy(to, from, size);
    }
    if (kind == Kind::Decimal)
        // The last word may hold the power of ten that divides the number, in bits 16 to 23, and its sign.
        for (std::size_t i = 0; i < size; i += 16)
            if (from[i + 12] || from[i + 13] || from[i + 14] > 28 || (from[i + 15] & 0x7F))
                throw std::invalid_argument("A decimal number has impossible flags");
}

void CheckUtf8(std::string_view text);  // refuses what is not well-formed

inline bool IsFixedSize(Kind kind) { return IsPlain(kind) || kind == Kind::Enumeration; }

// What a field holds by itself: plain values, texts, enumerations, and arrays and lists of these.
inline bool IsFieldValue(const Type& type) {
    bool isSequence = type.kind == Kind::Array || type.kind == Kind::List;
    return (isSequence ? type.element->kind : type.kind) < Kind::Reference;
}
