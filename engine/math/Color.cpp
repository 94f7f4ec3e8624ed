/*
 * Reads colors from hex text and converts between RGB and HSV, with the hue counted in sixths of
 * the circle on the way.
 */
#include "engine/math/Color.h"

#include <charconv>
#include <cmath>

std::optional<Color32> Color32::FromHex(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    std::uint32_t code = 0;
    const char* end = text.data() + text.size();
    // Stopping before the end means a character that is no hex digit.
    if (std::from_chars(text.data() + 1, end, code, 16).ptr != end) return {};
    if (text.size() == 7) code = code << 8 | 0xFF;
    auto part = [code](int shift) { return static_cast<std::uint8_t>(code >> shift); };
    return Color32(part(24), part(16), part(8), part(0));
}

HSV HSV::Of(Color c) {
    const float highest = std::max({c.r, c.g, c.b}), range = highest - std::min({c.r, c.g, c.b});
    if (range <= 0) return {0, 0, highest};
    // The greatest part picks the sector: red 1, green 0.5, blue 0 gives 0.5 sixths.
    const float sixths = highest == c.r   ? (c.g - c.b) / range
                         : highest == c.g ? (c.b - c.r) / range + 2
                                          : (c.r - c.g) / range + 4;
    // Negative when red leads and blue exceeds green.
    return {(sixths < 0 ? sixths + 6 : sixths) / 6, range / highest, highest};
}

Color HSV::ToColor() const {
    // Each part falls by the saturation as the hue moves away from it.
    auto part = [this](float sixths) {
        // For that orange the distances are 5.5, 3.5 and 1.5, which give back 1, 0.5 and 0.
        const float distance = std::fmod(sixths + h * 6, 6.f);
        return v - v * s * std::clamp(std::min(distance, 4 - distance), 0.f, 1.f);
    };
    return {part(5), part(3), part(1), 1};
}
