/*
 * Draws one sprite out of a list on the SpriteRenderer of the target. Init looks for that renderer
 * and starts the base only if there is one, and Show puts up the picture, by index or by chance.
 */
#include "framework/actions/ActionSpriteAnimator.h"

#include <utility>

#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/math/Random.h"

void ActionSpriteAnimator::Describe(Description<ActionSpriteAnimator>& type) {
    type.Extends<ActionBaseAnimator>().Saved("sprites", &ActionSpriteAnimator::sprites);
}

void ActionSpriteAnimator::Init() {
    const std::string place = "on <b>" + GetName() + "</b>";
    if (!target)
        return Log::Error(GetTypeName() + " target is null, make sure animator has target " + place, this);
    targetSprite = target->GetComponent<SpriteRenderer>();
    if (targetSprite) return ActionBaseAnimator::Init();
    Log::Error(
        GetTypeName() + " SpriteRenderer is null, make sure Target has a SpriteRenderer component " + place,
        this);
}

void ActionSpriteAnimator::Display(int newIndex, int newDirection) {
    // With random off while the base runs, a Show from there takes currentIndex and leaves nothing
    // to chance.
    const bool wasRandom = std::exchange(random, false);
    ActionBaseAnimator::Display(newIndex, newDirection);
    random = wasRandom;
}

void ActionSpriteAnimator::Show() {
    const int count = AnimationStatesCount();
    // An empty list draws no number, and the check below then stops any index, since 0 >= 0 holds.
    const int index = random && count > 0 ? Random::Range(0, count) : currentIndex;
    if (index < 0 || index >= count)
        return Log::Error("Incorrect Sprite index given to Display for ActionSpriteAnimator on " + GetName(),
                          this);
    if (!targetSprite && target) targetSprite = target->GetComponent<SpriteRenderer>();
    if (targetSprite) targetSprite->sprite = sprites[index];
}
