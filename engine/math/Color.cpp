#include "engine/math/Color.h"

#include <charconv>

std::optional<Color32> Color32::FromHex(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    std::uint32_t code = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data() + 1, end, code, 16).ptr != end) return {};
    if (text.size() == 7) code = code << 8 | 0xFF;
    auto part = [code](int shift) { return static_cast<std::uint8_t>(code >> shift); };
    return Color32(part(24), part(16), part(8), part(0));
}
