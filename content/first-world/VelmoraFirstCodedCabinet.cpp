/*
 * Compares rows of picture buttons and opens the door once they match. Each change of a picture
 * stops the attracting routine, shows all columns and checks the code; a wrong code starts the
 * routine again after a delay, a right one executes the door animator and locks the buttons
 * through Rest. ResetCodeBar leads back from solved to playable. The unlocked flag ties these
 * together, as it decides whether the circles can be tapped.
 */
#include "content/first-world/VelmoraFirstCodedCabinet.h"

#include <algorithm>

#include "engine/math/Random.h"
#include "engine/physics/CircleCollider2D.h"

void VelmoraFirstCodedCabinet::Describe(Description<VelmoraFirstCodedCabinet>& type) {
    using Self = VelmoraFirstCodedCabinet;
    type.Extends<Component>()
        .Saved("parentsToAnimate", &Self::parentsToAnimate)
        .Saved("nrOfChilds", &Self::nrOfChilds)
        .Saved("animationInterval", &Self::animationInterval)
        .Saved("resetDelay", &Self::resetDelay)
        .Saved("doorAnimator", &Self::doorAnimator)
        .Saved("codePatterns", &Self::codePatterns)
        .Saved("unlocked", &Self::unlocked);
}

void VelmoraFirstCodedCabinet::Begin() {
    std::size_t longestRow = 0;
    for (Transform* row : parentsToAnimate)
        if (row) longestRow = std::max(longestRow, row->GetChildren().size());
    // With rows of 4 and 3 children a saved 6 becomes 4. The shorter row is skipped where it has
    // no such column.
    nrOfChilds = std::clamp(nrOfChilds, 0, static_cast<int>(longestRow));
    for (Button* button : GetButtons())
        button->OnSpriteChanged += {this, &VelmoraFirstCodedCabinet::Button_OnSpriteChanged};
}

// Those that can be tapped have a circle, the others show the code.
void VelmoraFirstCodedCabinet::Rest() {
    // False shows the columns: the routine may have been saved while they were hidden.
    DisableEverything(false);
    for (Button* button : GetButtons())
        if (auto* circle = button->GetComponent<CircleCollider2D>()) circle->SetEnabled(!unlocked);
}

std::vector<VelmoraFirstOnClickChangeSprite*> VelmoraFirstCodedCabinet::GetButtons() const {
    std::vector<Button*> buttons;
    for (Transform* row : parentsToAnimate)
        if (row)
            std::ranges::copy(row->GetGameObject().GetComponentsInChildren<Button>(),
                              std::back_inserter(buttons));
    return buttons;
}

// Somebody plays

void VelmoraFirstCodedCabinet::Button_OnSpriteChanged() {
    // Stopped before the columns are shown, or the routine could hide them again under the
    // player's hands.
    attracting.Stop();
    DisableEverything(false);
    if (!CodeIsCorrect()) return Attract(true);
    if (doorAnimator) doorAnimator->Execute();
    // CodeIsCorrect has set unlocked by now, so this switches the circles off.
    Rest();
}

bool VelmoraFirstCodedCabinet::CodeIsCorrect() {
    std::vector<std::vector<int>> codes;
    // The check also has effects: it rewrites the patterns and may set unlocked.
    codePatterns.clear();
    for (Transform* row : parentsToAnimate) {
        std::vector<int>& code = codes.emplace_back();
        std::string pattern;
        if (row)
            for (Button* button : row->GetGameObject().GetComponentsInChildren<Button>())
                if (static_cast<int>(code.size()) < nrOfChilds) {
                    code.push_back(button->spriteState);
                    pattern += std::to_string(button->spriteState);
                }
        codePatterns.push_back(pattern);
    }
    // Looks for two neighbouring rows that differ; if there are none, all are equal. Rows 1 2, 1 2
    // and 1 3 fail at the second pair. Numbers are compared and not the patterns, since 1 12 and
    // 11 2 both read 112.
    const bool areEqual = std::ranges::adjacent_find(codes, std::not_equal_to()) == codes.end();
    // A later mismatch does not lock it again; ResetCodeBar does that.
    unlocked |= areEqual;
    return areEqual;
}

void VelmoraFirstCodedCabinet::ResetCodeBar() {
    if (!unlocked) return;
    // Cleared before Rest, which then switches the circles on again.
    unlocked = false;
    Rest();
    // At least one picture changes. The inner maximum keeps the range from being empty when there
    // are no columns.
    int changes = Random::Range(0, std::max(nrOfChilds, 1)) + 1;
    // Buttons with a circle do not use up a change, because the count goes down only after the
    // first test passes.
    for (Button* button : GetButtons())
        if (!button->GetComponent<CircleCollider2D>() && changes-- > 0) button->ChangeSprite();
    Attract(false);
}

// Nobody plays

void VelmoraFirstCodedCabinet::Attract(bool useDelay) { attracting.Start(*this, AnimateButtons(useDelay)); }

Routine VelmoraFirstCodedCabinet::AnimateButtons(bool useDelay) {
    // Runs until it is stopped. Passing false skips just the first delay. With the default times
    // and 4 columns, they are hidden, return after 1, 2, 3 and 4 seconds, and stay for about half
    // a minute.
    for (;; useDelay = true) {  // whoever compares them sees them all in between
        if (useDelay) co_await Seconds(resetDelay);
        DisableEverything(true);
        co_await Seconds(animationInterval);
        for (int column = 0; column < nrOfChilds; ++column) {
            ShowColumn(column, true);
            co_await Seconds(animationInterval);
        }
    }
}

void VelmoraFirstCodedCabinet::ShowColumn(int column, bool isShown) {
    for (Transform* row : parentsToAnimate) {
        if (!row || column >= static_cast<int>(row->GetChildren().size())) continue;
        if (auto* look = row->GetChildren()[column]->GetComponent<SpriteRenderer>())
            look->SetEnabled(isShown);
    }
}

// True hides and false shows, the reverse of what ShowColumn takes.
void VelmoraFirstCodedCabinet::DisableEverything(bool doDisable) {
    for (int column = 0; column < nrOfChilds; ++column) ShowColumn(column, !doDisable);
}
