#pragma once
#include <cstdint>
#include <functional>
#include <vector>

// Saves lie where other apps can write them, so their readers must stand whatever they find. This gives
// `read` damaged copies of the files, some thousand or for DAMAGE_SECONDS. It may throw, but not crash or
// hang. Whoever does is told which copy it was, and can start there again with DAMAGE_FROM.
void ReadDamaged(const std::vector<std::vector<std::uint8_t>>& files,
                 const std::function<void(std::vector<std::uint8_t>& damaged)>& read);
