#pragma once
#include <algorithm>
#include <cstdint>
#include <iterator>

#include "engine/math/Color.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"
#include "engine/math/Vectors.h"

struct Decimal {
    std::uint32_t low = 0, middle = 0, high = 0, flags = 0;
    friend constexpr bool operator==(Decimal, Decimal) = default;
};

// Values of a fixed size: the name that operations use, the C++ type, and the word that enters stored ids.
#define FOR_EACH_PLAIN_KIND(KIND)              \
    KIND(Bool, bool, "Boolean")                \
    KIND(Byte, std::uint8_t, "Byte")           \
    KIND(SByte, std::int8_t, "SByte")          \
    KIND(Char, char16_t, "Char")               \
    KIND(Short, std::int16_t, "Int16")         \
    KIND(UShort, std::uint16_t, "UInt16")      \
    KIND(Int, std::int32_t, "Int32")           \
    KIND(UInt, std::uint32_t, "UInt32")        \
    KIND(Long, std::int64_t, "Int64")          \
    KIND(ULong, std::uint64_t, "UInt64")       \
    KIND(Float, float, "Single")               \
    KIND(Double, double, "Double")             \
    KIND(Decimal, Decimal, "Decimal")          \
    KIND(Vector2, Vector2, "Vector2")          \
    KIND(Vector2Int, Vector2Int, "Vector2Int") \
    KIND(Vector3, Vector3, "Vector3")          \
    KIND(Vector3Int, Vector3Int, "Vector3Int") \
    KIND(Vector4, Vector4, "Vector4")          \
    KIND(Quaternion, Quaternion, "Quaternion") \
    KIND(Color, Color, "Color")                \
    KIND(Color32, Color32, "Color32")          \
    KIND(Rect, Rect, "Rect")                   \
    KIND(RectInt, RectInt, "RectInt")

// clang-format off
enum class Kind : std::uint8_t {
#define KIND(name, type, word) name,
    FOR_EACH_PLAIN_KIND(KIND)
#undef KIND
    Text,
    Enumeration,
    Reference,  // a Ref to an object
    Record,     // a plain class that is stored inside its owner
    Struct,     // the same, written a little differently
    Optional,   // a record that may be none
    Array,
    List,
    Object,     // a scene object, component or asset
    Other,      // known by name alone
};
// clang-format on

constexpr bool IsPlain(Kind kind) { return kind < Kind::Text; }

// Whether numbers of the one kind may stand where the other is wanted: whole ones for larger or real ones.
constexpr bool Widens(Kind from, Kind to) {
    struct Number {
        Kind kind;
        int bits;
        bool isSigned, isReal;
    };
    constexpr Number Numbers[] = {
        {Kind::Byte, 8, false, false},    {Kind::SByte, 8, true, false},   {Kind::Short, 16, true, false},
        {Kind::UShort, 16, false, false}, {Kind::Int, 32, true, false},    {Kind::UInt, 32, false, false},
        {Kind::Long, 64, true, false},    {Kind::ULong, 64, false, false}, {Kind::Float, 32, true, true},
        {Kind::Double, 64, true, true},
    };
    auto narrow = std::ranges::find(Numbers, from, &Number::kind);
    auto wide = std::ranges::find(Numbers, to, &Number::kind);
    if (narrow == std::end(Numbers) || wide == std::end(Numbers)) return false;
    if (wide->isReal && !narrow->isReal) return true;
    return narrow->isReal == wide->isReal && narrow->bits < wide->bits &&
           (wide->isSigned || !narrow->isSigned);
}
