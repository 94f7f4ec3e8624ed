/*
 * Resets all rooms once the control has been held without a break for holdLength. OnPointerDown
 * starts the press, OnUpdate adds each frame's share to progress and shows it in the ring, and
 * EndPress clears everything again, whether the finger lifts, another touch strays or the hold is
 * done. The picture inside runs beside this on tweens of its own, timed by the duration that
 * OnCreated hands to it.
 */
#include "framework/menus/MenuReset.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/input/Input.h"
#include "engine/math/Ease.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/sound/SoundManager.h"

constexpr float ReturnDuration = 0.1f;
constexpr float EmptyWater = -57;

// The picture

void MenuResetButton::OnCreated() {
    if (!GetTransform().GetChildren().empty()) arrow = GetTransform().GetChildren().front();
}

// KillTweens is virtual, so in the Velmora picture this call also stops the water before its new
// tween starts.
void MenuResetButton::BeginPress() {
    KillTweens();
    // The full turn is added to the present angle, as a target of -360 would be the same direction
    // as 0.
    if (arrow) TweenLocalAngle(*arrow, -360, duration, Turn::AddedLocally).With(Ease::InCirc);
}

void MenuResetButton::EndPress(float) {
    KillTweens();
    if (arrow) TweenLocalAngle(*arrow, 0, ReturnDuration).With(Ease::OutBounce);
}

void MenuResetButton::KillTweens() {
    // The :: picks the free function, which the member of the same name hides.
    if (arrow) ::KillTweens(*arrow);
}

void MenuResetButtonVelmora::BeginPress() {
    MenuResetButton::BeginPress();
    if (water) TweenLocalPosition(*water, {}, duration).With(Ease::OutCirc);
}

void MenuResetButtonVelmora::EndPress(float progress) {
    MenuResetButton::EndPress(progress);
    if (water) TweenLocalPosition(*water, {0, EmptyWater, 0}, ReturnDuration).With(Ease::OutBounce);
}

void MenuResetButtonVelmora::KillTweens() {
    MenuResetButton::KillTweens();
    if (water) ::KillTweens(*water);
}

// The control

void MenuReset::Describe(Description<MenuReset>& type) {
    type.Extends<Component>()
        .SceneOnly("holdLength", &MenuReset::holdLength)
        .SceneOnly("audioClip", &MenuReset::audioClip)
        .SceneOnly("audioVolume", &MenuReset::audioVolume)
        .Raises("OnResetBegin", &MenuReset::OnResetBegin)
        .Raises("OnRestInterrupt", &MenuReset::OnRestInterrupt)
        .Raises("OnResetEnd", &MenuReset::OnResetEnd);
}

void MenuReset::OnCreated() {
    image = GetGameObject().GetComponentInChildren<Image>(true);
    if (!image) {
        Log::Error("MenuReset needs a UI.Image on one of its children to make the progress bar!", this);
        return GetGameObject().SetActive(false);
    }
    image->raycastTarget = false;
    image->type = ImageType::Filled;
    image->fillMethod = FillMethod::Radial360;
    if (!resetButton) resetButton = GetGameObject().GetComponentInChildren<MenuResetButton>(true);
    if (resetButton) resetButton->duration = holdLength;
    // Brings ring, particles and picture to rest, and so raises OnRestInterrupt once before any
    // press.
    EndPress();
}

void MenuReset::OnPointerDown(const Pointer& pointer) {
    if (isPressed) return;
    finger = pointer.fingerId;
    if (resetButton) resetButton->BeginPress();
    isPressed = true;
    progress = 0;
    audioController = SoundManager::PlaySound(audioClip, {.volume = audioVolume});
    for (auto* particles : GetGameObject().GetComponentsInChildren<ParticleSystem>(true)) particles->Play();
    OnResetBegin();
}

void MenuReset::OnPointerUp(const Pointer& pointer) {
    if (isPressed && pointer.fingerId == finger) EndPress();
}

// A swipe may begin on the control, and a thumb rest there while others play.
bool MenuReset::IsMeant() const {
    // Without any touches this is true, so a press that isn't a touch can go on.
    return std::ranges::all_of(Input::GetTouches(), [this](const Touch& touch) {
        const Graphic* touched = Graphic::FindAt(touch.position);
        return touched && touched->GetTransform().IsChildOf(GetTransform());
    });
}

void MenuReset::OnUpdate() {
    if (!isPressed) return;
    if (!IsMeant()) return EndPress();
    image->fillAmount = progress;
    // With a holdLength of 3, a frame of 0.03 adds 0.01, so about a hundred such frames fill the
    // ring.
    progress += Time::Delta() / holdLength;
    if (progress >= 1) shouldReset.AllTrue() ? Complete() : EndPress();
}

// Listeners hear OnResetEnd first and then OnRestInterrupt, which EndPress raises after a finished
// hold too.
void MenuReset::Complete() {
    OnResetEnd();
    EndPress();
    if (auto* rooms = ManagerRunner::Find<RoomManager>()) rooms->ResetAllRooms();
}

void MenuReset::OnDisabled() {
    if (isPressed) EndPress();
}

void MenuReset::EndPress() {
    // The picture must get progress before it goes back to 0.
    if (resetButton) resetButton->EndPress(progress);
    isPressed = false;
    if (image) image->fillAmount = 0;
    progress = 0;
    if (audioController) audioController->Stop();
    for (auto* particles : GetGameObject().GetComponentsInChildren<ParticleSystem>(true)) particles->Stop();
    OnRestInterrupt();
}
