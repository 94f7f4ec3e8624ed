#pragma once
#include <cstdint>
#include <string_view>

// The hash that names are stored under in save files: start at 23, then times 31 plus each UTF-16 code unit.
template <class Unsigned>
constexpr Unsigned HashText(std::string_view utf8, Unsigned hash = 23) {
    for (std::size_t i = 0; i < utf8.size();) {
        auto lead = static_cast<unsigned char>(utf8[i++]);
        int more = lead < 0xC0 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
        char32_t point = more == 0 ? lead : lead & (0x3F >> more);
        for (; more > 0 && i < utf8.size(); --more) point = point << 6 | (utf8[i++] & 0x3F);
        if (point >= 0x10000) {
            hash = hash * 31 + (0xD7C0 + (point >> 10));
            point = 0xDC00 | (point & 0x3FF);
        }
        hash = hash * 31 + point;
    }
    return hash;
}

constexpr std::int32_t GetInt32Hash(std::string_view text) {
    return static_cast<std::int32_t>(HashText<std::uint32_t>(text));
}
constexpr std::int64_t GetInt64Hash(std::string_view text) {
    return static_cast<std::int64_t>(HashText<std::uint64_t>(text));
}
