#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"

// Shows the next of its pictures at each tap.
class VelmoraFirstOnClickChangeSprite : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstOnClickChangeSprite"};
    static void Describe(Description<VelmoraFirstOnClickChangeSprite>& type);

    void ChangeSprite();

    Event<> OnSpriteChanged;

    List<Ref<Sprite>> sprites;
    int spriteState = 0;       // which of them is shown
    Ref<Clickable> clickable;  // without one, nobody but its owner changes it

protected:
    void Begin() override;
    void Rest() override;

private:
    void Clickable_OnPointerTap(const UpInputData&) { ChangeSprite(); }
};
