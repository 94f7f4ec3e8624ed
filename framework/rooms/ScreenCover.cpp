/*
 * Fades all graphics of a screen in or out together. Use must come first, since without a screen
 * the other calls do nothing.
 */
#include "framework/rooms/ScreenCover.h"

#include "engine/objects/GameObject.h"
#include "engine/ui/Graphic.h"

constexpr float FadeDuration = 0.5f;

void ScreenCover::Use(GameObject& newScreen) {
    screen = &newScreen;
    for (Graphic* image : screen->GetComponentsInChildren<Graphic>(true)) images.emplace_back(image);
}

void ScreenCover::Show() {
    if (!screen) return;
    screen->SetActive(true);
    Fade(1);
}

void ScreenCover::ShowAtOnce() {
    Show();
    for (Graphic* image : images) {
        if (!image) continue;
        // Show has just started fades, which would go on changing the alpha after it is set here.
        KillTweens(*image);
        image->SetAlpha(1);
    }
}

void ScreenCover::Hide() {
    if (!screen) return;
    Fade(0);
    // Where no graphic is left to fade, no tween would run the callback, so the screen goes at
    // once.
    if (!fade.IsRunning()) return screen->SetActive(false);
    fade.Then(screen.Get(), [](GameObject* hidden) { hidden->SetActive(false); });
}

void ScreenCover::Fade(float alpha) {
    for (Graphic* image : images) {
        if (!image) continue;
        KillTweens(*image);
        fade = TweenValue<&Graphic::GetAlpha, &Graphic::SetAlpha>(*image, alpha, FadeDuration);
    }
}
