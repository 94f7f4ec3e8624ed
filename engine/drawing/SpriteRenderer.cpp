/*
 * Draws a sprite, tinted and perhaps flipped, and tells what room it takes in the world. Draw
 * sends a simple sprite without masks to the brush as its own triangles. What is sliced, tiled or
 * masked goes through DrawQuads, which cuts it into four-cornered pieces and passes these through
 * AddMasked where masks matter.
 */
#include "engine/drawing/SpriteRenderer.h"

#include "engine/drawing/Brush.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SlicedSprite.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/objects/Transform.h"

constexpr float SeenFromItsEdge = 0.001f;  // pixels for each unit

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

// Needs a sprite, so callers check for one first. Each axis falls back by itself: 64 by 32 texels
// at 32 for each unit are 2 by 1, and a size of (5, 0) then gives 5 by 1.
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
    // Mirrors about the pivot, which lies at 0: from -1 to 3 becomes from -3 to 1. Draw does the
    // same by turning the axis, and the two must agree.
    if (flipX) local.x = -local.x - local.width;
    if (flipY) local.y = -local.y - local.height;
    return ToWorld(local);
}

void SpriteRenderer::Draw(Brush& brush) const {
    if (!sprite || !sprite->GetTexture() || color.a <= 0) return;
    Flat place = brush.ToPicture(GetTransform().GetMatrix());
    if (std::min(place.x.Length(), place.y.Length()) < SeenFromItsEdge) return;
    if (flipX) place.x = -place.x;
    if (flipY) place.y = -place.y;
    Color32 tint = color * Material::TintOf(sharedMaterial);
    if (drawMode != SpriteDrawMode::Simple || maskInteraction != SpriteMaskInteraction::None)
        return DrawQuads(brush, place, tint);

    const std::vector<Vector2>&points = sprite->GetVertices(), &uvs = sprite->GetUVs();
    Vertex* vertex = brush.Add(sprite->GetTexture(), points.size(), sprite->GetTriangles()).data();
    // Points and uvs are read by the same index, so both lists must run in step.
    for (std::size_t i = 0; i < points.size(); ++i) vertex[i] = {place * points[i], tint, uvs[i]};
}

void SpriteRenderer::DrawQuads(Brush& brush, const Flat& place, Color32 tint) const {
    // The pivot becomes a share of the rectangle, so that it stays in the same relative place when
    // the size is stretched.
    Vector2 size = GetSize(), texels = sprite->GetRectangle().Size(), pivot = sprite->GetPivot() / texels;
    Vector4 border = drawMode == SpriteDrawMode::Simple ? Vector4{} : sprite->GetBorder();
    bool isTiled = drawMode == SpriteDrawMode::Tiled;
    float unit = 1 / sprite->GetPixelsPerUnit();
    std::vector<Outline> masks;
    if (maskInteraction != SpriteMaskInteraction::None) masks = SpriteMask::GetOutlines(*this, brush);

    for (const SpritePiece& piece : SliceSprite(size, texels, border, unit, isTiled)) {
        std::array<Vertex, 4> corners;
        for (int i = 0; i < 4; ++i)
            corners[i] = {place * (piece.area.Corner(i) - pivot * size), tint,
                          sprite->ToUV(piece.texels.Corner(i))};
        // Without masks everything is outside, so the piece goes in whole. For the inside,
        // AddMasked is still called and adds nothing, since no side of a mask is ever crossed.
        if (masks.empty() && maskInteraction != SpriteMaskInteraction::VisibleInsideMask) {
            std::ranges::copy(corners, brush.Add(sprite->GetTexture(), 4, Brush::Quad).begin());
        } else {
            AddMasked(brush, sprite->GetTexture(), corners, masks,
                      maskInteraction == SpriteMaskInteraction::VisibleInsideMask);
        }
    }
}
