#pragma once
#include <bit>
#include <cstring>
#include <stdexcept>

#include "engine/types/Description.h"

static_assert(std::endian::native == std::endian::little, "saves keep the lowest byte first");

using Bytes = std::vector<std::uint8_t>;

void CheckDecimal(Decimal value);
void CheckUtf8(std::string_view text);  // refuses what is not well-formed

// Plain values lie in saves as they lie in memory. The exceptions: a flag is 0 or 1 and only 1 is true, and a
// colour's alpha comes first.
template <class T>
void PutValue(std::uint8_t* to, const T& value) {
    if constexpr (std::is_same_v<T, Color>) {
        float stored[]{value.a, value.r, value.g, value.b};
        std::memcpy(to, stored, sizeof stored);
    } else {
        std::memcpy(to, &value, sizeof value);
        if constexpr (std::is_same_v<T, bool>) *to = *to != 0;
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
        std::memcpy(&value, from, sizeof value);
        if constexpr (std::is_same_v<T, Decimal>) CheckDecimal(value);
    }
}

inline bool IsFixedSize(Kind kind) { return IsPlain(kind) || kind == Kind::Enumeration; }

// Calls `use` with a null pointer to the C++ type of values of a fixed size.
template <class Use>
[[gnu::always_inline]] inline void WithTypeOf(Kind kind, Use&& use) {
    switch (kind) {
#define KIND(NAME, TYPE, WORD) \
    case Kind::NAME:           \
        return use(static_cast<TYPE*>(nullptr));
        FOR_EACH_PLAIN_KIND(KIND)
#undef KIND
        default:
            return use(static_cast<std::int32_t*>(nullptr));  // an enumeration
    }
}

// The same for a value, or a whole block of them, whose kind is known only at run time.
inline void PutPlain(Kind kind, std::uint8_t* to, const void* value) {
    WithTypeOf(kind, [&]<class T>(T*) { PutValue(to, *static_cast<const T*>(value)); });
}
inline void GetPlain(Kind kind, void* value, const std::uint8_t* from) {
    WithTypeOf(kind, [&]<class T>(T*) { GetValue(*static_cast<T*>(value), from); });
}
void PutBlock(Kind kind, std::uint8_t* to, const void* values, std::size_t count);
void GetBlock(Kind kind, void* values, const std::uint8_t* from, std::size_t count);

// What a field holds by itself: plain values, texts, enumerations, and arrays and lists of these.
inline bool IsFieldValue(const Type& type) {
    bool isSequence = type.kind == Kind::Array || type.kind == Kind::List;
    return (isSequence ? type.element->kind : type.kind) < Kind::Reference;
}
