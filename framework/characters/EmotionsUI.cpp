/*
 * Runs a single panel through steps that are chained by tweens. OpenWindow leads to Grow, which
 * raises WindowOpened at full size and then waits before it closes; CloseWindow shrinks the panel
 * and ends in Finish, which hides it and raises WindowClosed. Opening, growing and closing share
 * one tweener and kill what runs in it first, so that an older step cannot finish into a newer
 * one.
 */
#include "framework/characters/EmotionsUI.h"

#include "engine/drawing/Sprite.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/core/ContextMenu.h"

// Even an instant close is a short tween, so Finish comes a moment later and not within the call.
constexpr float InstantDuration = 0.1f;

void EmotionsUI::Describe(Description<EmotionsUI>& type) {
    type.Extends<Component>()
        .Saved("mainPanel", &EmotionsUI::mainPanel)
        .Saved("autoClose", &EmotionsUI::autoClose)
        .Saved("openTimer", &EmotionsUI::openTimer)
        .Saved("animationCurve", &EmotionsUI::animationCurve)
        .Saved("characterFace", &EmotionsUI::characterFace)
        .Saved("open", &EmotionsUI::open)
        .Designers("OpenWindow", &EmotionsUI::OpenWindow)
        .Designers("CloseWindow", &EmotionsUI::CloseWindow)
        .Raises("WindowOpened", &EmotionsUI::WindowOpened)
        .Raises("WindowClosed", &EmotionsUI::WindowClosed);
}

void EmotionsUI::OnCreated() {
    // The first panel stays; a later one removes its whole object and skips the setup.
    if (Instance && Instance != this) return Destroy(&GetGameObject());
    Instance = this;
    // The first child, if there is one, replaces the stored panel.
    if (!GetTransform().GetChildren().empty()) mainPanel = GetTransform().GetChildren().front();
    CloseWindow(true);
}

// From closed, the panel starts at no size and grows. Open for the same face, it grows from where
// it is, and its waiting time begins again. Open for another face, it first shrinks: with an
// openTimer of 1 the switch takes one second down and one up.
void EmotionsUI::OpenWindow(CharacterFace* face) {
    if (!mainPanel || !face) return;
    mainPanel->GetGameObject().SetActive(true);
    tweener.Kill();
    const bool isForAnother = open && characterFace != face;
    if (!open) mainPanel->SetLocalScale({});
    characterFace = face;
    if (!isForAnother) return Grow();
    tweener = TweenLocalScale(*mainPanel, {}, openTimer).Then(this, &EmotionsUI::Grow);
}

void EmotionsUI::Grow() {
    open = true;
    tweener.Kill();
    tweener =
        TweenLocalScale(*mainPanel, {1, 1, 1}, openTimer).With(animationCurve).Then(this, [](EmotionsUI* ui) {
            ui->WindowOpened(ui->characterFace);
            // A tween without length or change serves as the timer: it only waits for autoClose
            // and then closes the window.
            ui->tweener = TweenLocalScale(*ui->mainPanel, {1, 1, 1}, 0)
                              .After(ui->autoClose)
                              .Then(ui, [](EmotionsUI* same) { same->CloseWindow(false); });
        });
}

static bool IsAskedByItsOwnRing(const CharacterFace& face) {
    const auto* person = face.GetGameObject().GetComponentInParent<CharacterController>();
    const ContextMenu* ring = person ? person->GetContextMenu() : nullptr;
    return ring && ring->isOpen;
}

// Nobody is there to make faces any more, or somebody offers the same ones.
void EmotionsUI::OnUpdate() {
    const bool isThere = characterFace && characterFace->GetGameObject().IsActiveInHierarchy();
    if (!open || (isThere && !IsAskedByItsOwnRing(*characterFace))) return;
    // Cleared before the shrinking ends, since otherwise the next frame would come here again and
    // restart the tween each time.
    open = false;
    CloseWindow(false);
}

void EmotionsUI::CloseWindow(bool instant) {
    if (!mainPanel) return;
    tweener.Kill();
    tweener = TweenLocalScale(*mainPanel, {}, instant ? InstantDuration : openTimer)
                  .With(animationCurve)
                  .Then(this, &EmotionsUI::Finish);
}

void EmotionsUI::Finish() {
    open = false;
    mainPanel->GetGameObject().SetActive(false);
    // The face is still remembered here, so listeners learn whose window has closed.
    WindowClosed(characterFace);
}
