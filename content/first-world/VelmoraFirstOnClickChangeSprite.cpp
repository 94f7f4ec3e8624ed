/*
 * Steps an index through a list of sprites, wrapping at the end, and raises OnSpriteChanged after
 * each step.
 */
#include "content/first-world/VelmoraFirstOnClickChangeSprite.h"

#include "content/Frames.h"
#include "engine/drawing/Sprite.h"

void VelmoraFirstOnClickChangeSprite::Describe(Description<VelmoraFirstOnClickChangeSprite>& type) {
    using Self = VelmoraFirstOnClickChangeSprite;
    type.Extends<Component>()
        .Saved("sprites", &Self::sprites)
        .Saved("spriteState", &Self::spriteState)
        .Saved("clickable", &Self::clickable)
        .Designers("ChangeSprite", &Self::ChangeSprite)
        .Raises("OnSpriteChanged", &Self::OnSpriteChanged);
}

void VelmoraFirstOnClickChangeSprite::Begin() {
    if (clickable)
        clickable->onPointerTap += {this, &VelmoraFirstOnClickChangeSprite::Clickable_OnPointerTap};
}

void VelmoraFirstOnClickChangeSprite::Rest() {
    // A saved index may lie outside the list. With 3 sprites a 7 becomes 2, and an empty list
    // gives 0, as the inner max keeps the upper bound from being -1.
    spriteState = std::clamp(spriteState, 0, std::max(static_cast<int>(sprites.size()) - 1, 0));
    ShowFrame(GetComponent<SpriteRenderer>(), sprites, spriteState);
}

void VelmoraFirstOnClickChangeSprite::ChangeSprite() {
    if (sprites.empty()) return;
    // With 3 sprites, 2 goes back to 0. The size can't be 0 here, which the modulo needs.
    spriteState = (spriteState + 1) % static_cast<int>(sprites.size());
    ShowFrame(GetComponent<SpriteRenderer>(), sprites, spriteState);
    OnSpriteChanged();
}
