#include "engine/drawing/SpriteRenderer.h"

#include "engine/drawing/Brush.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/objects/Transform.h"

namespace {

// A piece of a side, and the texels that fill it.
struct Span {
    float at[2], texel[2];
};

// The borders keep their size as long as there is room; what lies between is stretched or repeated.
std::vector<Span> Cut(float length, float texels, float low, float high, float unit, bool isTiled) {
    float shrink = std::min(1.f, length / std::max((low + high) * unit, 1e-6f));
    float from = low * unit * shrink, to = length - high * unit * shrink, middle = texels - low - high;
    std::vector<Span> spans;
    if (low > 0) spans.push_back({{0, from}, {0, low}});
    if (middle > 0) {
        constexpr int MostTiles = 500;
        float tile = isTiled ? std::max(middle * unit, (to - from) / MostTiles) : to - from;
        for (int i = 0; i < MostTiles && from + i * tile < to; ++i) {
            float at = from + i * tile, part = std::min(1.f, (to - at) / tile);
            spans.push_back({{at, at + tile * part}, {low, low + middle * part}});
        }
    }
    if (high > 0) spans.push_back({{to, length}, {texels - high, texels}});
    return spans;
}

}  // namespace

void SpriteRenderer::Describe(Description<SpriteRenderer>& type) {
    type.Extends<Renderer>()
        .Saved({"color", 1}, &SpriteRenderer::color)
        .Saved({"flipX", 2}, &SpriteRenderer::flipX)
        .Saved({"flipY", 3}, &SpriteRenderer::flipY)
        .Saved({"sharedMaterial", 4}, &SpriteRenderer::sharedMaterial)
        .Saved({"drawMode", 5}, &SpriteRenderer::drawMode)
        .Saved({"sortingLayerName", 6}, &SpriteRenderer::sortingLayerName)
        .Saved({"sortingOrder", 7}, &SpriteRenderer::sortingOrder)
        .Saved({"maskInteraction", 8}, &SpriteRenderer::maskInteraction)
        .Saved({"enabled", 9}, &SpriteRenderer::enabled)
        .Saved({"sprite", 10}, &SpriteRenderer::sprite)
        .SceneOnly("size", &SpriteRenderer::size);
}

Vector2 SpriteRenderer::GetSize() const {
    Vector2 own = sprite->GetRectangle().Size() / sprite->GetPixelsPerUnit();
    if (drawMode == SpriteDrawMode::Simple) return own;
    return {size.x > 0 ? size.x : own.x, size.y > 0 ? size.y : own.y};
}

Rect SpriteRenderer::GetBounds() const {
    if (!sprite) return ToWorld({});
    Rect local = sprite->GetBounds();
    if (drawMode != SpriteDrawMode::Simple) {
        Vector2 pivot = sprite->GetPivot() / sprite->GetRectangle().Size();
        local = {-pivot.x * GetSize().x, -pivot.y * GetSize().y, GetSize().x, GetSize().y};
    }
    if (flipX) local.x = -local.x - local.width;
    if (flipY) local.y = -local.y - local.height;
    return ToWorld(local);
}

void SpriteRenderer::Draw(Brush& brush) const {
    if (!sprite || !sprite->GetTexture()) return;
    Flat place = brush.ToPicture(GetTransform().GetMatrix());
    if (flipX) place.x = -place.x;
    if (flipY) place.y = -place.y;
    Color32 tint = color * Material::TintOf(sharedMaterial);
    if (drawMode != SpriteDrawMode::Simple || maskInteraction != SpriteMaskInteraction::None)
        return DrawQuads(brush, place, tint);

    const std::vector<Vector2>&points = sprite->GetVertices(), &uvs = sprite->GetUVs();
    Vertex* vertex = brush.Add(sprite->GetTexture(), points.size(), sprite->GetTriangles()).data();
    for (std::size_t i = 0; i < points.size(); ++i) vertex[i] = {place * points[i], tint, uvs[i]};
}

void SpriteRenderer::DrawQuads(Brush& brush, const Flat& place, Color32 tint) const {
    Vector2 size = GetSize(), texels = sprite->GetRectangle().Size(), pivot = sprite->GetPivot() / texels;
    Vector4 border = drawMode == SpriteDrawMode::Simple ? Vector4{} : sprite->GetBorder();
    bool isTiled = drawMode == SpriteDrawMode::Tiled;
    float unit = 1 / sprite->GetPixelsPerUnit();
    std::vector<Outline> masks;
    if (maskInteraction != SpriteMaskInteraction::None) masks = SpriteMask::GetOutlines(*this, brush);

    std::vector<Span> rows = Cut(size.y, texels.y, border.y, border.w, unit, isTiled);
    for (const Span& column : Cut(size.x, texels.x, border.x, border.z, unit, isTiled))
        for (const Span& row : rows) {
            std::array<Vertex, 4> corners;
            for (int i = 0; i < 4; ++i) {
                int x = i == 1 || i == 2, y = i > 1;
                corners[i] = {place * (Vector2{column.at[x], row.at[y]} - pivot * size), tint,
                              sprite->ToUV({column.texel[x], row.texel[y]})};
            }
            if (maskInteraction == SpriteMaskInteraction::None) {
                std::ranges::copy(corners, brush.Add(sprite->GetTexture(), 4, Brush::Quad).begin());
            } else {
                AddMasked(brush, sprite->GetTexture(), corners, masks,
                          maskInteraction == SpriteMaskInteraction::VisibleInsideMask);
            }
        }
}
