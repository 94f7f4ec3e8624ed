/*
 * Writes a local time as a date and a clock, by splitting it into whole days and the rest.
 */
#pragma once
#include <array>
#include <cstdio>

#include "engine/device/Machine.h"

// "12/18/2024 15:45:12", whatever the device's own way of writing it.
inline std::string ToText(std::chrono::local_seconds time) {
    // Rounds down even before 1970, so the rest is never negative.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::hh_mm_ss clock(time - day);
    std::array<char, 16> text;
    std::snprintf(text.data(), text.size(), " %02d:%02d:%02d", static_cast<int>(clock.hours().count()),
                  static_cast<int>(clock.minutes().count()), static_cast<int>(clock.seconds().count()));
    return ToText(day) + text.data();
}
