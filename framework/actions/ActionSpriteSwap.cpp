/*
 * Switches a renderer between two sprites and notes in isOn which command came last. The renderer
 * is looked up on the first frame, and without it Execute and Revert do nothing.
 */
#include "framework/actions/ActionSpriteSwap.h"

#include "engine/Log.h"
#include "engine/drawing/Sprite.h"

void ActionSpriteSwap::Describe(Description<ActionSpriteSwap>& type) {
    type.Extends<ActionBase>()
        .Saved("original", &ActionSpriteSwap::original)
        .Saved("swap", &ActionSpriteSwap::swap)
        .Designers("Toggle", &ActionSpriteSwap::Toggle);
}

void ActionSpriteSwap::OnFirstFrame() {
    spriteRenderer = target->GetComponent<SpriteRenderer>();
    if (spriteRenderer) {
        // An action that starts with isOn set must show swap at once, without an Execute.
        spriteRenderer->sprite = isOn ? swap : original;
    } else {
        Log::Warning(GetTypeName() + " does not have a <b>SpriteRenderer</b> to swap sprites for <b>" +
                         GetName() + "</b>",
                     this);
    }
}

void ActionSpriteSwap::Execute() {
    if (!enabled || !spriteRenderer) return;
    spriteRenderer->sprite = swap;
    isOn = true;
}

void ActionSpriteSwap::Revert() {
    if (!enabled || !spriteRenderer) return;
    if (auto* renderer = target->GetComponent<SpriteRenderer>()) renderer->sprite = original;
    isOn = false;
}
