#pragma once
#include "engine/drawing/Sprite.h"
#include "engine/ui/Graphic.h"

class Image : public Graphic {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Image"};
    static void Describe(Description<Image>& type);
    Rect GetRect() const override;
    void Draw(Brush& brush) const override;

    Ref<Sprite> sprite;  // none: nothing but the colour
    Vector2 size;        // the sprite's own where it is 0; without a sprite, that of the whole screen
};
