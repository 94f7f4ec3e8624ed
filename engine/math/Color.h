/*
 * Holds colors as floats for calculation and as bytes for pixels, and converts implicitly both
 * ways. Going to bytes clamps to 0 to 1, so brighter values are lost there, while Color itself
 * keeps them.
 */
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>
#include <string_view>

struct Color {
    float r = 0, g = 0, b = 0, a = 0;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
    friend constexpr Color operator*(Color x, Color y) {
        return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
    }
    friend constexpr bool operator==(Color, Color) = default;
};

// Hue, saturation and value, each from 0 to 1; a value above 1 is kept.
struct HSV {
    float h = 0, s = 0, v = 0;

    static HSV Of(Color color);
    Color ToColor() const;  // opaque
};

struct Color32 {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;

    static std::optional<Color32> FromHex(std::string_view text);  // "#FF8000", or "#FF800080" with alpha

    constexpr Color32() = default;
    // Opaque unless told otherwise, whereas the default constructor gives transparent black.
    constexpr Color32(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255)
        : r(r),
          g(g),
          b(b),
          a(a) {}
    constexpr Color32(Color c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    constexpr operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
    friend constexpr bool operator==(Color32, Color32) = default;

private:
    static constexpr std::uint8_t Byte(float part) {
        // Adding a half rounds to the nearest byte: 0.5 becomes 127.5 + 0.5 = 128. Without the
        // clamp the cast could overflow.
        return static_cast<std::uint8_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f);
    }
};

// A t outside 0 to 1 goes beyond both colors.
constexpr Color Lerp(Color from, Color to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}
