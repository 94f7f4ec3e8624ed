#include "engine/drawing/SpriteRenderer.h"

#include "engine/objects/Transform.h"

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
Rect SpriteRenderer::GetBounds() const { return {}; }
void SpriteRenderer::Draw(Brush&) const {}
