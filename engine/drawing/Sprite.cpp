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

void Sprite::SetOutline(std::vector<Vector2> texels, std::vector<std::uint16_t> newTriangles) {
    vertices = std::move(texels);
    triangles = std::move(newTriangles);
    Vector2 min = vertices.empty() ? Vector2{} : vertices[0], max = min;
    for (Vector2& vertex : vertices) {
        vertex = (vertex - GetPivot()) / pixelsPerUnit;
        min = {std::min(min.x, vertex.x), std::min(min.y, vertex.y)};
        max = {std::max(max.x, vertex.x), std::max(max.y, vertex.y)};
    }
    bounds = Rect::Between(min, max);
}
