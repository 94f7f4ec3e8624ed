#include "engine/ui/Image.h"

#include "engine/drawing/Brush.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Canvas.h"

void Image::Describe(Description<Image>& type) {
    type.Extends<Graphic>().SceneOnly("sprite", &Image::sprite).SceneOnly("size", &Image::size);
}

Rect Image::GetRect() const {
    Rect own = sprite ? sprite->GetBounds() : Canvas::GetScreen();
    return Rect::Around(own.Center(), {size.x > 0 ? size.x : own.width, size.y > 0 ? size.y : own.height});
}

void Image::Draw(Brush& brush) const {
    const Rect rect = GetRect();
    const Flat place = brush.ToPicture(GetTransform().GetMatrix());
    const Vector2 texels = sprite ? sprite->GetRectangle().Size() : Vector2();
    std::span<Vertex> corners = brush.Add(sprite ? sprite->GetTexture() : nullptr, 4, Brush::Quad);
    for (int i = 0; i < 4; ++i) {
        const Vector2 share{i == 1 || i == 2 ? 1.f : 0.f, i > 1 ? 1.f : 0.f};
        corners[i] = {place * (rect.Min() + share * rect.Size()), color,
                      sprite ? sprite->ToUV(share * texels) : Vector2()};
    }
}
