#pragma once
#include "engine/drawing/PictureFile.h"

// Pictures that come from elsewhere: PNG or JPEG by what they hold, whatever they are called.
struct ForeignPicture {
    static constexpr std::size_t MostBytes = 8 << 20;
    static constexpr int LongestSide = 2048;  // in texels; more than a screen shows

    static Picture Decode(std::string_view bytes);  // throws when it can't or won't
};
