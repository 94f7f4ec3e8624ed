#include "framework/core/FitToPicture.h"

#include "engine/physics/BoxCollider2D.h"
#include "framework/core/Draggable.h"

void FitToPicture::Describe(Description<FitToPicture>& type) {
    type.Extends<Component>()
        .Saved("picture", &FitToPicture::picture)
        .Saved("shadow", &FitToPicture::shadow)
        .CreationOrder(-4);  // the draggable knows its colliders, and nobody measured them yet
}

void FitToPicture::OnCreated() {
    const auto& toy = Need<Draggable>();
    if (!picture || !picture->sprite) return;
    const Rect look = picture->sprite->GetBounds();
    picture->GetTransform().SetLocalPosition({-look.Center().x, -look.y});
    if (auto* outline = As<BoxCollider2D>(toy.draggableCollider)) {
        outline->SetSize(look.Size());
        outline->SetOffset({0, look.height / 2});
    }
    if (!shadow || !shadow->sprite) return;
    const float scale = look.width / shadow->sprite->GetBounds().width;
    shadow->GetTransform().SetLocalScale({scale, scale, 1});
}
