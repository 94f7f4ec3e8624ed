#pragma once
#include "engine/drawing/PictureFile.h"

// Pictures that come from elsewhere: PNG or JPEG by what they hold, whatever they are called.
struct ForeignPicture {
    static constexpr std::size_t MostBytes = 8 << 20;
    static constexpr int LongestSide = 2048;  // in texels; more than a screen shows

    // It throws when it can't or won't. What is larger than it will be shown is made smaller.
    static Picture Decode(std::string_view bytes, std::optional<Vector2Int> shown = {});
};
