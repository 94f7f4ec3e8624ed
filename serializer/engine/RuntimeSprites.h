#pragma once
#include <optional>
#include <unordered_map>

#include "serializer/engine/AtlassBuilder.h"

// Where a sprite lies on which texture, as saves tell it.
struct OriginalSprite {
    std::uint32_t textureIdentifier = 0;
    Text name;
    bool isBig = false;
    float pixelsPerUnit = 0;
    Vector4 border;
    Rect rect;      // in texels of the texture
    Vector2 pivot;  // from the rectangle's corner, as a share of the whole texture
};

// What is kept of the sprites that came from saves.
struct RuntimeSprites {
    // Small ones from the disk are packed into it. There is one while a room is loaded.
    std::optional<AtlassBuilder> atlassBuilder;
    std::unordered_map<int, OriginalSprite> originals;  // by instance number
};
