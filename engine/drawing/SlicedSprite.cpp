/*
 * Cuts both sides of the area into spans on their own and pairs each column with each row. With a
 * border all round and a stretched middle that makes nine pieces.
 */
#include "engine/drawing/SlicedSprite.h"

namespace {

// A piece of a side, and the texels that fill it.
struct Span {
    float at, length, texel, texels;
};

std::vector<Span> Cut(float length, float texels, float low, float high, float unit, bool isTiled) {
    // Borders that don't fit shrink alike: two of 0.1 in a length of 0.1 get 0.05 each, and no
    // middle is left. The tiny minimum avoids dividing by 0 without borders.
    float shrink = std::min(1.f, length / std::max((low + high) * unit, 1e-6f));
    float from = low * unit * shrink, to = length - high * unit * shrink, middle = texels - low - high;
    std::vector<Span> spans;
    if (low > 0) spans.push_back({0, from, 0, low});
    if (middle > 0) {
        constexpr int MostTiles = 500;
        // A tile is at least a 500th of the room, so that MostTiles can fill it.
        float tile = isTiled ? std::max(middle * unit, (to - from) / MostTiles) : to - from;
        for (int i = 0; i < MostTiles && from + i * tile < to; ++i) {
            // The last tile is cut, not squeezed: tiles of 1 in a room of 2.5 end with half the
            // middle's texels.
            float at = from + i * tile, part = std::min(1.f, (to - at) / tile);
            float end = part < 1 ? to : from + (i + 1) * tile;  // exactly where the next begins: no gap shows
            spans.push_back({at, end - at, low, middle * part});
        }
    }
    if (high > 0) spans.push_back({to, length - to, texels - high, high});
    return spans;
}

}  // namespace

std::vector<SpritePiece> SliceSprite(Vector2 size, Vector2 texels, Vector4 border, float texelSize,
                                     bool isTiled) {
    std::vector<SpritePiece> pieces;
    const std::vector<Span> rows = Cut(size.y, texels.y, border.y, border.w, texelSize, isTiled);
    for (const Span& column : Cut(size.x, texels.x, border.x, border.z, texelSize, isTiled))
        for (const Span& row : rows)
            pieces.push_back({{column.at, row.at, column.length, row.length},
                              {column.texel, row.texel, column.texels, row.texels}});
    return pieces;
}
