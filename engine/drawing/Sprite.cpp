/*
 * Builds sprites and their meshes. Make and loading meet in OnAfterDeserialize, which fits the
 * rectangle into the texture and then has SetOutline work out vertices, UVs and bounds. These are
 * derived from rectangle, pivot and scale, so whoever changes one of those has to build the mesh
 * again.
 */
#include "engine/drawing/Sprite.h"

#include "engine/drawing/Texture2D.h"

void Sprite::Describe(Description<Sprite>& type) {
    type.Extends<Object>()
        .SceneOnly("texture", &Sprite::texture)
        .SceneOnly("rectangle", &Sprite::rectangle)
        .SceneOnly("pivot", &Sprite::pivot)
        .SceneOnly("pixelsPerUnit", &Sprite::pixelsPerUnit)
        .SceneOnly("border", &Sprite::border);
}

void Sprite::OnAfterDeserialize() {
    // A damaged save may ask for more than the texture has.
    auto within = [](float at, float end) { return std::max(0.f, std::min(end, at)); };
    float width = texture ? static_cast<float>(texture->GetWidth()) : 0;
    float height = texture ? static_cast<float>(texture->GetHeight()) : 0;
    // An empty rectangle stands for the whole texture; the short Make relies on that.
    if (rectangle == Rect{}) rectangle = {0, 0, width, height};
    // The corner comes before the size, which gets what room is left: in a texture 64 wide, x = 50
    // and a width of 30 give 14. The order of arguments in within also turns a NaN into the end.
    rectangle.x = within(rectangle.x, width);
    rectangle.y = within(rectangle.y, height);
    rectangle.width = within(rectangle.width, width - rectangle.x);
    rectangle.height = within(rectangle.height, height - rectangle.y);

    Vector2 size = rectangle.Size();
    // Two triangles over the four corners, in texels from the rectangle's corner.
    SetOutline({{0, 0}, {size.x, 0}, {size.x, size.y}, {0, size.y}}, {0, 1, 2, 0, 2, 3});
}

Sprite* Sprite::Make(Texture2D& texture) { return Make(texture, {}); }

Sprite* Sprite::Make(Texture2D& texture, Rect rectangle, Vector2 pivot, float pixelsPerUnit, Vector4 border) {
    Sprite* sprite = New<Sprite>();
    sprite->texture = &texture;
    sprite->rectangle = rectangle;
    sprite->pivot = pivot;
    sprite->pixelsPerUnit = pixelsPerUnit;
    sprite->border = border;
    // Last, for it reads the fields set above.
    sprite->OnAfterDeserialize();
    return sprite;
}

Texture2D* Sprite::GetTexture() const { return texture; }

Vector2 Sprite::ToUV(Vector2 texel) const {
    if (!texture) return {};
    // Clamped, so an outline that reaches past the texture repeats its rim's coordinates.
    auto share = [](float at, int of) { return std::clamp(at / static_cast<float>(of), 0.f, 1.f); };
    return {share(rectangle.x + texel.x, texture->GetWidth()),
            share(rectangle.y + texel.y, texture->GetHeight())};
}

void Sprite::SetOutline(std::vector<Vector2> texels, std::vector<std::uint16_t> newTriangles) {
    triangles = std::move(newTriangles);
    vertices.clear();
    uvs.clear();
    for (Vector2 texel : texels) {
        // With a width of 200, the pivot in the middle and 100 pixels per unit, x runs from -1 to
        // 1.
        vertices.push_back((texel - GetPivot()) / pixelsPerUnit);
        uvs.push_back(ToUV(texel));
    }
    // Emptied first, so that an outline without points leaves no old bounds behind.
    bounds = {};
    if (vertices.empty()) return;
    auto x = std::ranges::minmax(vertices, {}, &Vector2::x),
         y = std::ranges::minmax(vertices, {}, &Vector2::y);
    bounds = Rect::Between({x.min.x, y.min.y}, {x.max.x, y.max.y});
}
