#include "serializer/StoredValues.h"

#include <utf8.h>

void PutBlock(Kind kind, std::uint8_t* __restrict to, const void* __restrict values, std::size_t count) {
    WithTypeOf(kind, [&]<class T>(T*) {
        auto* value = static_cast<const T*>(values);
        for (std::size_t i = 0; i < count; ++i) PutValue(to + i * sizeof(T), value[i]);
    });
}

void GetBlock(Kind kind, void* __restrict values, const std::uint8_t* __restrict from, std::size_t count) {
    WithTypeOf(kind, [&]<class T>(T*) {
        auto* value = static_cast<T*>(values);
        for (std::size_t i = 0; i < count; ++i) GetValue(value[i], from + i * sizeof(T));
    });
}

// The last word may hold the power of ten that divides the number, in bits 16 to 23, and its sign.
void CheckDecimal(Decimal value) {
    if ((value.flags & 0x7F00FFFF) != 0 || (value.flags >> 16 & 0xFF) > 28)
        throw std::invalid_argument("A decimal number has impossible flags");
}

void CheckUtf8(std::string_view text) {
    signed char anyByte = 0;
    for (char c : text) anyByte |= c;
    if (anyByte >= 0) return;  // nearly every text is ASCII alone, which this finds many bytes at a time
    if (utf8::find_invalid(text) != std::string_view::npos)
        throw std::invalid_argument("A text is not well-formed UTF-8");
}
