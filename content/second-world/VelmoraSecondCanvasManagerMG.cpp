/*
 * Hides a change of view behind an image that fades from color1 to color2 and back. BeginCover
 * notes the direction in isInGame, and Cover raises on_EnterMiniGame once the image has reached
 * color2. Cover doesn't uncover by itself: that takes a call of FadeTransition(false).
 */
#include "content/second-world/VelmoraSecondCanvasManagerMG.h"

#include "engine/time/Blend.h"
#include "engine/ui/Canvas.h"
#include "serializer/WithoutSavedForm.h"

void VelmoraSecondCanvasManagerMG::Describe(Description<VelmoraSecondCanvasManagerMG>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("transitionIMG", &VelmoraSecondCanvasManagerMG::transitionIMG)
        .SceneOnly("TransitionTime", &VelmoraSecondCanvasManagerMG::TransitionTime)
        .SceneOnly("color1", &VelmoraSecondCanvasManagerMG::color1)
        .SceneOnly("color2", &VelmoraSecondCanvasManagerMG::color2)
        .SceneOnly("exitButton", &VelmoraSecondCanvasManagerMG::exitButton)
        .Raises("on_EnterMiniGame", &VelmoraSecondCanvasManagerMG::on_EnterMiniGame);
}

void VelmoraSecondCanvasManagerMG::OnFirstFrame() {
    exitButton->onClick += {this, &VelmoraSecondCanvasManagerMG::ExitButton_OnClick};
}

void VelmoraSecondCanvasManagerMG::FadeTransition(bool b) {
    if (b) return BeginCover(true);
    fade.Start(*this, Uncover());
}

void VelmoraSecondCanvasManagerMG::BeginCover(bool intoGame) {
    // Returns before isInGame is touched, so a running fade keeps its direction.
    if (fade.IsRunning()) return;  // a second tap
    isInGame = intoGame;
    Need<Canvas>().SetEnabled(true);
    transitionIMG->SetEnabled(true);
    fade.Start(*this, Cover());
}

Routine VelmoraSecondCanvasManagerMG::Cover() {
    for (Blend way(TransitionTime); way.Step(); co_await NextFrame())
        transitionIMG->color = Lerp(color1, color2, way);
    // Raised only after the fade, so listeners can change the view unseen.
    on_EnterMiniGame();
    exitButton->GetGameObject().SetActive(isInGame);
}

Routine VelmoraSecondCanvasManagerMG::Uncover() {
    for (Blend way(TransitionTime); way.Step(); co_await NextFrame())
        transitionIMG->color = Lerp(color2, color1, way);
    // On the way in, the canvas stays on with the exit button; on the way out, it goes off too.
    Need<Canvas>().SetEnabled(isInGame);
    transitionIMG->SetEnabled(false);
}
