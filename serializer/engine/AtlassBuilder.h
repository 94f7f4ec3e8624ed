#pragma once
#include "engine/drawing/GuillotinePacker.h"
#include "engine/math/Rect.h"
#include "engine/objects/Object.h"

class Sprite;
class Texture2D;

// One large texture that holds many small ones, with a transparent margin around each.
class RuntimeAtlass {
public:
    static constexpr int Padding = 2;

    explicit RuntimeAtlass(Texture2D& texture);

    // A sprite that shows the whole texture; none when there is no room for it.
    Sprite* TryAddToAtlass(const Texture2D& texture, const std::string& spriteName, Vector2 pivot,
                           float pixelsPerUnit, Vector4 border);

    Ref<Texture2D> AtlasTexture;

private:
    GuillotinePacker packer;
};

// Packs the small sprites of a room into atlases while the room is loaded.
class AtlassBuilder {
public:
    AtlassBuilder(int width, int height) : width(width), height(height) {}

    Sprite& CreateSprite(const Texture2D& texture, const std::string& spriteName, Vector2 pivot,
                         float pixelsPerUnit, Vector4 border);

private:
    int width, height;
    std::vector<RuntimeAtlass> atlasses;
};
