/*
 * Copies small textures into large shared ones and returns sprites that point at the copies.
 * CreateSprite offers a texture to the atlases in the order they were made and opens another when
 * none has room. Each atlas pairs its texture with a packer of the same size, so a cell from the
 * packer is a place in the pixels.
 */
#include "serializer/engine/AtlassBuilder.h"

#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture2D.h"

RuntimeAtlass::RuntimeAtlass(Texture2D& texture)
    : AtlasTexture(&texture),
      packer(texture.GetWidth(), texture.GetHeight()) {}

Sprite* RuntimeAtlass::TryAddToAtlass(const Texture2D& texture, const std::string& spriteName, Vector2 pivot,
                                      float pixelsPerUnit, Vector4 border) {
    int width = texture.GetWidth(), height = texture.GetHeight();
    // A 10 by 6 texture asks for a 14 by 10 cell. If that lands at (0, 0), its pixels start at (2,
    // 2).
    RectInt cell = packer.Insert(width + 2 * Padding, height + 2 * Padding,
                                 GuillotinePacker::FreeRectChoiceHeuristic::RectBestAreaFit,
                                 GuillotinePacker::GuillotineSplitHeuristic::SplitMinimizeArea);
    if (cell.height == 0) return nullptr;

    int left = cell.x + Padding, bottom = cell.y + Padding;
    std::vector<Color32> from = texture.ReadPixels();
    std::span<Color32> to = AtlasTexture->GetPixels();
    // Rows are copied singly because a row of the atlas is longer than one of the texture.
    for (int y = 0; y < height; ++y)
        std::copy_n(&from[y * width], width, &to[(bottom + y) * AtlasTexture->GetWidth() + left]);

    Rect rectangle(left, bottom, width, height);
    Sprite* sprite = Sprite::Make(*AtlasTexture, rectangle, pivot, pixelsPerUnit, border);
    sprite->SetName(spriteName);
    return sprite;
}

// What is larger than an atlas gets one of its own.
Sprite& AtlassBuilder::CreateSprite(const Texture2D& texture, const std::string& spriteName, Vector2 pivot,
                                    float pixelsPerUnit, Vector4 border) {
    for (RuntimeAtlass& atlass : atlasses)
        if (Sprite* sprite = atlass.TryAddToAtlass(texture, spriteName, pivot, pixelsPerUnit, border))
            return *sprite;
    int neededWidth = texture.GetWidth() + 2 * RuntimeAtlass::Padding,
        neededHeight = texture.GetHeight() + 2 * RuntimeAtlass::Padding;
    bool fits = neededWidth <= width && neededHeight <= height;
    Texture2D* made = Texture2D::Make(fits ? width : neededWidth, fits ? height : neededHeight);
    made->SetName("RuntimeGeneratedAtlass");
    // The result needs no null check: the new packer is empty and at least as large as the cell.
    return *atlasses.emplace_back(*made).TryAddToAtlass(texture, spriteName, pivot, pixelsPerUnit, border);
}
