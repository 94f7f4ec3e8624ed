/*
 * Moves a picture, sizes a box collider and scales a shadow once, on creation, so that all three
 * fit the sprite. Without a sprite nothing changes.
 */
#include "framework/core/FitToPicture.h"

#include "engine/drawing/Sprite.h"
#include "engine/objects/Transform.h"
#include "engine/physics/BoxCollider2D.h"

void FitToPicture::Describe(Description<FitToPicture>& type) {
    type.Extends<Component>()
        .Saved("picture", &FitToPicture::picture)
        .Saved("shadow", &FitToPicture::shadow)
        .CreationOrder(-4);  // nobody measured its colliders yet
}

void FitToPicture::OnCreated() {
    if (!picture || !picture->sprite) return;
    const Rect look = picture->sprite->GetBounds();
    // A sprite from x -1 to 3 and y -0.5 to 1.5 moves by (-1, 0.5); its box is 4 by 2 with offset
    // (0, 1).
    picture->GetTransform().SetLocalPosition({-look.Center().x, -look.y});
    if (auto* outline = GetComponent<BoxCollider2D>()) {  // the first. Others belong to other looks
        outline->SetSize(look.Size());
        outline->SetOffset({0, look.height / 2});
    }
    if (!shadow || !shadow->sprite) return;
    const float scale = look.width / shadow->sprite->GetBounds().width;
    shadow->GetTransform().SetLocalScale({scale, scale, 1});
}
