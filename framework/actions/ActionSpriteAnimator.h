#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/ActionBaseAnimator.h"

// Shows one sprite after the other on its target.
class ActionSpriteAnimator : public ActionBaseAnimator {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionSpriteAnimator"};
    static void Describe(Description<ActionSpriteAnimator>& type);

    int AnimationStatesCount() const override { return static_cast<int>(sprites.size()); }
    void Display(int newIndex, int newDirection) override;  // chance only decides about steps

    Array<Ref<Sprite>> sprites;

protected:
    void Init() override;
    void Show() override;

private:
    Ref<SpriteRenderer> targetSprite;
};
