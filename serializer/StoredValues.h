#pragma once
#include <bit>
#include <cstring>
#include <stdexcept>

#include "engine/types/Description.h"

static_assert(std::endian::native == std::endian::little, "saves keep the lowest byte first");

using Bytes = std::vector<std::uint8_t>;

void PutFlags(std::uint8_t* to, const std::uint8_t* from, std::size_t size);
void GetFlags(std::uint8_t* to, const std::uint8_t* from, std::size_t size);
void PutColors(std::uint8_t* to, const std::uint8_t* from, std::size_t size);
void GetColors(std::uint8_t* to, const std::uint8_t* from, std::size_t size);
void CheckDecimals(const std::uint8_t* from, std::size_t size);
void CheckUtf8(std::string_view text);  // refuses what is not well-formed

// One value of a plain kind.
template <class T>
void PutValue(std::uint8_t* to, const T& value) {
    if constexpr (std::is_same_v<T, Color>) {
        float stored[]{value.a, value.r, value.g, value.b};
        std::memcpy(to, stored, sizeof stored);
    } else {
        std::memcpy(to, &value, sizeof value);
    }
}

template <class T>
void GetValue(T& value, const std::uint8_t* from) {
    if constexpr (std::is_same_v<T, Color>) {
        float stored[4];
        std::memcpy(stored, from, sizeof stored);
        value = {stored[1], stored[2], stored[3], stored[0]};
    } else if constexpr (std::is_same_v<T, bool>) {
        value = *from == 1;
    } else {
        if constexpr (std::is_same_v<T, Decimal>) CheckDecimals(from, sizeof value);
        std::memcpy(&value, from, sizeof value);
    }
}

// Any number of them lie in saves as they lie in memory, in one block of `size` bytes. The exceptions: a
// flag is 0 or 1 and only 1 is true, and a colour's alpha comes first.
inline void PutPlain(Kind kind, std::uint8_t* to, const void* from, std::size_t size) {
    auto* bytes = static_cast<const std::uint8_t*>(from);
    if (kind == Kind::Bool) return PutFlags(to, bytes, size);
    if (kind == Kind::Color) return PutColors(to, bytes, size);
    if (size > 0) std::memcpy(to, from, size);
}

inline void GetPlain(Kind kind, void* to, const std::uint8_t* from, std::size_t size) {
    auto* bytes = static_cast<std::uint8_t*>(to);
    if (kind == Kind::Bool) return GetFlags(bytes, from, size);
    if (kind == Kind::Color) return GetColors(bytes, from, size);
    if (kind == Kind::Decimal) CheckDecimals(from, size);
    if (size > 0) std::memcpy(to, from, size);
}

inline bool IsFixedSize(Kind kind) { return IsPlain(kind) || kind == Kind::Enumeration; }

// What a field holds by itself: plain values, texts, enumerations, and arrays and lists of these.
inline bool IsFieldValue(const Type& type) {
    bool isSequence = type.kind == Kind::Array || type.kind == Kind::List;
    return (isSequence ? type.element->kind : type.kind) < Kind::Reference;
}
