/*
 * Shows one entry of a list of figureheads and hides the others. ChangeFigurehead puts the old one
 * back into its first look, moves the index on and lets ShowCurrent fade; Rest uses the same
 * ShowCurrent with zero seconds to set the picture at once.
 */
#include "content/first-world/VelmoraFirstFigureheadChanger.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/time/Tween.h"
#include "framework/actions/ActionGameObjectSwap.h"
#include "framework/actions/ActionSpriteAnimator.h"

constexpr float FadeSeconds = 1;
constexpr std::string_view Lantern = "Lantern_01";  // its first child is its light

void VelmoraFirstFigureheadChanger::Describe(Description<VelmoraFirstFigureheadChanger>& type) {
    type.Extends<Component>()
        .Saved("figureheadIndex", &VelmoraFirstFigureheadChanger::figureheadIndex)
        .Saved("figureheads", &VelmoraFirstFigureheadChanger::figureheads)
        .Designers("ChangeFigurehead", &VelmoraFirstFigureheadChanger::ChangeFigurehead);
}

void VelmoraFirstFigureheadChanger::ChangeFigurehead() {
    if (figureheads.empty()) return;
    // The index is used unchecked here; it is in range because ShowCurrent has clamped it, and the
    // step below wraps it: with three entries, 2 becomes (2 + 1) % 3 = 0.
    if (Transform* old = figureheads[figureheadIndex]) {
        if (auto* animator = old->GetComponent<ActionSpriteAnimator>()) {
            animator->Display(0, 0);
        } else if (auto* swap = old->GetComponent<ActionGameObjectSwap>()) {
            swap->Revert();
        }
    }
    figureheadIndex = (figureheadIndex + 1) % static_cast<int>(figureheads.size());
    ShowCurrent(FadeSeconds);
}

void VelmoraFirstFigureheadChanger::ShowCurrent(float seconds) {
    const int count = static_cast<int>(figureheads.size());
    // For an empty list the upper bound would be -1, below the lower one, which std::clamp does
    // not allow; max makes it 0.
    figureheadIndex = std::clamp(figureheadIndex, 0, std::max(count - 1, 0));
    for (int i = 0; i < count; ++i) {
        Transform* figurehead = figureheads[i];
        if (!figurehead) continue;
        const bool shown = i == figureheadIndex;
        if (auto* collider = figurehead->GetComponent<CircleCollider2D>()) collider->SetEnabled(shown);
        if (auto* look = figurehead->GetComponent<SpriteRenderer>()) {
            // After quick taps an earlier fade may still run on this renderer and would compete
            // with the new colour.
            CompleteTweens(*look);
            if (seconds > 0) {
                TweenAlpha(*look, shown ? 1 : 0, seconds);
            } else {
                look->color = {1, 1, 1, shown ? 1.f : 0.f};
            }
        }
        // The light goes on or off at once, without the fade. Any name that contains the text
        // counts.
        if (figurehead->GetName().find(Lantern) != std::string::npos && !figurehead->GetChildren().empty())
            figurehead->GetChildren().front()->GetGameObject().SetActive(shown);
    }
}
