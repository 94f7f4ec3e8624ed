/*
 * Switches the bedroom between the room itself and the stretch seen through the periscope. A tap
 * does no more than ask the canvas manager for a fade; the switch is made in Transition, which
 * answers that manager's on_EnterMiniGame event, and both ways end by fading back. isPeriscope
 * tells which of the two is shown, and room is where the limits are set and taken away again.
 */
#include "content/second-world/VelmoraSecondPeriscopeNavigator.h"

#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/MenuManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr Vector2 LimitsWhenFinished{420, 442.91f};

void VelmoraSecondPeriscopeNavigator::Describe(Description<VelmoraSecondPeriscopeNavigator>& type) {
    type.Extends<MiniGameBase, WithoutSavedForm>()
        .SceneOnly("leftLimit", &VelmoraSecondPeriscopeNavigator::leftLimit)
        .SceneOnly("rightLimit", &VelmoraSecondPeriscopeNavigator::rightLimit)
        .SceneOnly("PeriscopeMask", &VelmoraSecondPeriscopeNavigator::PeriscopeMask)
        .Designers("FinishedGame", &VelmoraSecondPeriscopeNavigator::FinishedGame);
}

void VelmoraSecondPeriscopeNavigator::OnFirstFrame() {
    roomManager = ManagerRunner::Find<RoomManager>();
    canvasManager = FindComponent<VelmoraSecondCanvasManagerMG>(Scene::GetOpen());
    canvasManager->on_EnterMiniGame += {this, &VelmoraSecondPeriscopeNavigator::Transition};
    Need<Clickable>().onPointerTap += {this, &VelmoraSecondPeriscopeNavigator::Clickable_OnPointerTap};
}

void VelmoraSecondPeriscopeNavigator::OnDestroyed() {
    // room is empty until the first Transition, so there may be nothing to take back.
    if (room) room->viewLimits.reset();
    MiniGameBase::OnDestroyed();
}

void VelmoraSecondPeriscopeNavigator::Clickable_OnPointerTap(const UpInputData&) {
    canvasManager->FadeTransition(true);
}

void VelmoraSecondPeriscopeNavigator::Transition() {
    room = roomManager->GetCurrentRoom();
    if (room->GetName() != "W2_Bedroom") return;
    isPeriscope ? GOTO_GameScene() : GOTO_PeriscopeGame();
}

void VelmoraSecondPeriscopeNavigator::GOTO_PeriscopeGame() {
    // Not a place but a span: x is its left end, y its right end.
    ShowStretch(Vector2{leftLimit->GetPosition().x, rightLimit->GetPosition().x});
    Ref(ManagerRunner::Find<MenuManager>())->ChangeToDisabled();
    PeriscopeMask->SetActive(!isGameEnded);
    canvasManager->FadeTransition(false);
    isPeriscope = true;
}

void VelmoraSecondPeriscopeNavigator::GOTO_GameScene() {
    ShowStretch({});
    Ref(ManagerRunner::Find<MenuManager>())->ChangeToGamePlay();
    PeriscopeMask->SetActive(false);
    canvasManager->FadeTransition(false);
    isPeriscope = false;
}

// At once, and from its left end on. Without limits it is the room itself. What is in another hand stays behind, and
// a lens that is still held leads the view no more.
void VelmoraSecondPeriscopeNavigator::ShowStretch(std::optional<Vector2> limits) {
    if (auto* input = ManagerRunner::Find<InputManager>()) input->LetGoOfEverything();
    room->viewLimits = limits;
    // The limits must be set by now, since the camera's goal is read from them. Complete ends the
    // move at once, before the screen is uncovered.
    roomManager->TweenCamera(room->GetViewLimits().x, true, 0, false).Complete();
    room->disableSlide = false;
}

void VelmoraSecondPeriscopeNavigator::FinishedGame() {
    isGameEnded = true;
    // With the periscope closed the limits stay as they are, or the room itself would be shut into
    // the span from 420 to 442.91.
    if (isPeriscope) room->viewLimits = LimitsWhenFinished;  // the last butterfly may come when nobody looks
}
