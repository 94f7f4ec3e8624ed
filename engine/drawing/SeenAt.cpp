/*
 * Finds out whether a point in the world hits a visible texel of a sprite. IsSeenAt rules out the
 * cheap cases first, then carries the point into the sprite's texels and asks IsSeen. For textures
 * from files the answers stay in the map shapes, which has no lock.
 */
#include "engine/drawing/SeenAt.h"

#include <unordered_map>

#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Texture2D.h"
#include "engine/objects/Transform.h"

constexpr int Unseen = 20;  // of 255: less can't be told from nothing

namespace {

// What a file holds, in far less memory than its pixels take.
struct Shape {
    Ref<Texture2D> texture;
    std::vector<bool> seen;
};
std::unordered_map<const Texture2D*, Shape> shapes;

const std::vector<bool>& GetShape(Texture2D& texture) {
    const auto size = static_cast<std::size_t>(texture.GetWidth()) * texture.GetHeight();
    const auto known = shapes.find(&texture);
    // A new texture may get the address of one that is gone, so an entry counts only while its Ref
    // holds and its size fits.
    if (known != shapes.end() && known->second.texture && known->second.seen.size() == size)
        return known->second.seen;
    std::erase_if(shapes, [](const auto& entry) { return !entry.second.texture; });
    Shape shape{&texture, {}};
    for (Color32 pixel : texture.ReadPixels()) shape.seen.push_back(pixel.a > Unseen);
    return shapes.insert_or_assign(&texture, std::move(shape)).first->second.seen;
}

bool IsSeen(Texture2D& texture, int x, int y) {
    if (!texture.IsFromFile()) return std::as_const(texture).GetPixel(x, y).a > Unseen;  // it may change
    return GetShape(texture)[static_cast<std::size_t>(y) * texture.GetWidth() + x];
}

}  // namespace

bool IsSeenAt(const SpriteRenderer& picture, Vector2 at) {
    const Sprite* sprite = picture.sprite;
    if (!sprite || !sprite->GetTexture() || picture.color.a <= 0 || !picture.GetBounds().Contains(at))
        return false;
    // Sliced and tiled sprites count as solid throughout their bounds.
    if (picture.drawMode != SpriteDrawMode::Simple) return true;
    const Transform& transform = picture.GetTransform();
    Vector2 place = transform.InverseTransformPoint({at, transform.GetPosition().z});
    // The place is measured from the pivot, so a flip is just a change of sign.
    if (picture.flipX) place.x = -place.x;
    if (picture.flipY) place.y = -place.y;
    const Rect part = sprite->GetRectangle();
    // With the pivot at texel 32 and 100 texels per unit, a place of 0.1 is texel 42 of the part.
    const Vector2 texel = part.Min() + sprite->GetPivot() + place * sprite->GetPixelsPerUnit();
    return part.Contains(texel) &&
           IsSeen(*sprite->GetTexture(), static_cast<int>(texel.x), static_cast<int>(texel.y));
}
