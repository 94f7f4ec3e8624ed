#include "engine/drawing/Sprite.h"

void Sprite::Describe(Description<Sprite>& type) {
    type.Extends<Object>()
        .SceneOnly("texture", &Sprite::texture)
        .SceneOnly("rectangle", &Sprite::rectangle)
        .SceneOnly("pivot", &Sprite::pivot)
        .SceneOnly("pixelsPerUnit", &Sprite::pixelsPerUnit)
        .SceneOnly("border", &Sprite::border);
}

void Sprite::OnAfterDeserialize() {
    if (rectangle == Rect{} && texture)
        rectangle = {0, 0, static_cast<float>(texture->GetWidth()), static_cast<float>(texture->GetHeight())};
    Vector2 size = rectangle.Size();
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
    sprite->OnAfterDeserialize();
    return sprite;
}

Vector2 Sprite::ToUV(Vector2 texel) const {
    if (!texture) return {};
    auto share = [](float at, int of) { return std::clamp(at / static_cast<float>(of), 0.f, 1.f); };
    return {share(rectangle.x + texel.x, texture->GetWidth()),
            share(rectangle.y + texel.y, texture->GetHeight())};
}

void Sprite::SetOutline(std::vector<Vector2> texels, std::vector<std::uint16_t> newTriangles) {
    triangles = std::move(newTriangles);
    vertices.clear();
    uvs.clear();
    for (Vector2 texel : texels) {
        vertices.push_back((texel - GetPivot()) / pixelsPerUnit);
        uvs.push_back(ToUV(texel));
    }
    bounds = {};
    if (vertices.empty()) return;
    auto x = std::ranges::minmax(vertices, {}, &Vector2::x),
         y = std::ranges::minmax(vertices, {}, &Vector2::y);
    bounds = Rect::Between({x.min.x, y.min.y}, {x.max.x, y.max.y});
}
