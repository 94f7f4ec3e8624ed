/*
 * Tints sprites with one tween per renderer. IsReady collects the renderers, Change picks the
 * colour of the way, and Tint replaces the old tweens; the first renderer's tween ends the command
 * for them all.
 */
#include "framework/actions/modules/ActionModuleSpriteTint.h"

#include "engine/Log.h"

void ActionModuleSpriteTint::Describe(Description<ActionModuleSpriteTint>& type) {
    type.Extends<ActionModule>()
        .Saved("mode", &ActionModuleSpriteTint::mode)
        .Saved("executeValue", &ActionModuleSpriteTint::executeValue)
        .Saved("revertValue", &ActionModuleSpriteTint::revertValue)
        .Saved("recursive", &ActionModuleSpriteTint::recursive);
}

bool ActionModuleSpriteTint::IsReady(Transform& newTarget) {
    // Give has not stored the new target yet, so this compares with the previous command's. For
    // the same target, sprites added later are not picked up.
    if (target == &newTarget && !renderers.empty()) return true;
    const auto found = newTarget.GetGameObject().GetComponentsInChildren<SpriteRenderer>(true);
    // Adds 1 when something was found and 0 otherwise, so an empty result is not overrun.
    renderers.assign(found.begin(), recursive ? found.end() : found.begin() + !found.empty());
    return true;
}

void ActionModuleSpriteTint::Change(Transform&, ActionWay way) {
    const bool executes = way == ActionWay::Execute;
    Tint(executes ? executeValue : revertValue, GetTiming().duration, GetTiming().GetDelay(way));
    // With a first renderer present, the front tween is its own. The others share its duration and
    // delay.
    if (!renderers.empty() && renderers[0]) return EndWith(tweens.front());
    Log::Error("Something went wrong with ActionModuleSpriteTint " +
                   std::string(executes ? "Execute" : "Revert") + " on " +
                   (debugGO ? debugGO->GetName() : ""),
               debugGO);
    End();
}

void ActionModuleSpriteTint::Tint(Color color, float duration, float delay) {
    for (const Tween& tween : std::exchange(tweens, {})) tween.Kill();
    for (SpriteRenderer* renderer : renderers) {
        if (!renderer) continue;
        const Color own = renderer->color;
        // ColorOnly with {0, 1, 0, 1} on a sprite of alpha 0.5 aims at {0, 1, 0, 0.5}.
        const Color goal = mode == Mode::ColorOnly   ? Color{color.r, color.g, color.b, own.a}
                           : mode == Mode::AlphaOnly ? Color{own.r, own.g, own.b, color.a}
                                                     : color;
        tweens.push_back(TweenColor(*renderer, goal, duration).After(delay));
    }
}

void ActionModuleSpriteTint::HaltTweens(bool finish) {
    // Walks over a copy, because completing a tween can end the command and a listener may then
    // refill the list.
    for (const Tween& tween : std::vector(tweens)) finish ? tween.Complete() : tween.Kill();
}
