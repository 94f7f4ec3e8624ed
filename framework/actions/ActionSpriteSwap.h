#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/ActionBase.h"

// Changes the picture of its target.
class ActionSpriteSwap : public ActionBase {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionSpriteSwap"};
    static void Describe(Description<ActionSpriteSwap>& type);
    void OnFirstFrame() override;

    void Execute() override;
    void Revert() override;  // on the present target, which may be another by now
    void Toggle() { ExecuteRevert(); }

    Ref<Sprite> original, swap;

private:
    Ref<SpriteRenderer> spriteRenderer;
};
