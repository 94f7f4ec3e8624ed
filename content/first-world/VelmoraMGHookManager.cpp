/*
 * Moves a fishing hook out into the water and back. A tap on the water starts Throw and a finger
 * on the hook starts Pull; both end in TakeBack, which hands the catch to the game manager.
 * CaughtSomething sets onHookItem, which stops either outward routine. flight holds the routine in
 * charge and stays running until the hook is home, which keeps Pull from starting and the string
 * stretched to the hook.
 */
#include "content/first-world/VelmoraMGHookManager.h"

#include <numbers>

#include "content/WhileItRuns.h"
#include "content/first-world/VelmoraMGWaterItem.h"
#include "content/first-world/VelmoraMiniGameManager.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/math/Ease.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/time/Time.h"
#include "engine/time/Tween.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float BackSwing = 10, ForwardSwing = -20, SwingDuration = 0.3f;
constexpr float ReleaseDelay = 0.2f;  // into the swing forward
constexpr float HookSpeed = 7, SinkDuration = 0.4f;
constexpr float StringScale = 1.72f;  // for each unit of its length, with the picture that it has
constexpr float SlackString = 0.1f;
constexpr float TouchReach = 0.7f;  // from the middle of a fish, or of the hook
constexpr Vector2 HookMiddle{0, -0.4f};

void VelmoraMGHookManager::Describe(Description<VelmoraMGHookManager>& type) {
    type.Extends<Component>()
        .Saved("onHookItem", &VelmoraMGHookManager::onHookItem)
        .Saved("somethingCaughtSound", &VelmoraMGHookManager::somethingCaughtSound);
}

void VelmoraMGHookManager::Begin() {
    mGManager = GetGameObject().GetComponentInParent<VelmoraMiniGameManager>(true);
    rod = &NeedChild(*mGManager->fishingRod, 0);
    hook = mGManager->hook;
    hookPosition = mGManager->hookPosition;
    rodString = &NeedChild(*hookPosition, 0);
    Need<Clickable>().onPointerDown += {this, &VelmoraMGHookManager::Water_OnTap};  // however long it lasts
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->pointerDown += {this, &VelmoraMGHookManager::InputManager_pointerDown};
}

void VelmoraMGHookManager::Rest() {
    rod->SetLocalAngle(0);
    ResetHook();
}

void VelmoraMGHookManager::ResetHook() {
    // Routines and tweens have to stop first, or they would move the hook away again.
    StopRoutines(*this);
    KillTweens(*rod);
    KillTweens(*hook);
    EnableHook(true);
    touched = nullptr;
    hook->SetLocalAngle(0);
    hook->SetPosition(hookPosition->GetPosition());
    rodString->SetLocalPosition({});
    rodString->SetLocalAngle(0);
    rodString->SetLocalScale({1, SlackString, 1});
    // What hangs there or still flies was caught, and belongs into the basket.
    if (Transform* caught = std::exchange(onHookItem, nullptr)) mGManager->ManageCaughtItem(*caught);
    for (auto* flying :
         mGManager->fishContainer->GetGameObject().GetComponentsInChildren<VelmoraMGWaterItem>())
        CompleteTweens(flying->GetTransform());
}

// Only a hook that was thrown catches something: the basket rises through the lake.
void VelmoraMGHookManager::EnableHook(bool doEnable) {
    // The two colliders take turns: while the hook is out the water takes no taps, so Water_OnTap
    // needs no check of flight.
    Need<BoxCollider2D>().SetEnabled(doEnable);
    hook->Need<Collider2D>().SetEnabled(!doEnable);
}

void VelmoraMGHookManager::Water_OnTap(const DownInputData& tap) {
    flight = StartRoutine(*this, Throw(tap.worldPosition));
}

void VelmoraMGHookManager::InputManager_pointerDown(Vector2 at, int pointerID, int) {
    // The middle lies below the hook's own position: at (0, 2) it is (0, 1.6), and a press at
    // (0.5, 1.6) is 0.5 away and counts.
    const Vector2 middle = hook->GetPosition() + HookMiddle;
    if ((at - middle).Length() < TouchReach && mGManager->IsPlaying() && !flight.IsRunning())
        flight = StartRoutine(*this, Pull(pointerID));
}

// What a child touches is what it wants to have, though it swims on.
VelmoraMGWaterItem* VelmoraMGHookManager::FindTouched(Vector2 at) const {
    VelmoraMGWaterItem* nearest = nullptr;
    float least = TouchReach;
    // least shrinks with each hit, so of fish 0.5 and 0.3 away the second is taken. From 0.7 on
    // none is, and the throw goes to the tapped point.
    for (auto* item : GetGameObject().GetComponentsInChildren<VelmoraMGWaterItem>()) {
        const float way = (Vector2(item->GetTransform().GetPosition()) - at).Length();
        if (way < least) nearest = item, least = way;
    }
    return nearest;
}

Routine VelmoraMGHookManager::Throw(Vector2 to) {
    touched = FindTouched(to);
    EnableHook(false);
    Swing(BackSwing);
    co_await Seconds(SwingDuration);
    Swing(ForwardSwing);
    co_await Seconds(ReleaseDelay);

    const Vector2 from = hook->GetPosition();
    // Set by the distance at release: 3.5 units take 0.5 seconds, even if the fish swims on
    // meanwhile.
    const float duration = (to - from).Length() / HookSpeed;
    for (float time = 0; !onHookItem && time < duration; co_await NextFrame()) {
        // Capped so that the last step lands on the target; a duration of 0 skips the loop and its
        // division.
        time = std::min(time + Time::Delta(), duration);
        if (touched) to = touched->GetTransform().GetPosition();
        hook->SetPosition(Lerp(from, to, Evaluate(Ease::OutSine, time / duration)));
    }
    // The hook's collider stays on for the way back, where it may now catch whatever it meets.
    touched = nullptr;
    // flight passes to the next routine before this one ends, so there is no gap in which a pull
    // could start.
    flight = StartRoutine(*this, TakeBack());
}

// It goes along with the finger until that lets go, or something bites.
Routine VelmoraMGHookManager::Pull(int finger) {
    EnableHook(false);
    const Ref<InputManager> input = ManagerRunner::Find<InputManager>();
    // Subtracting HookMiddle keeps the middle of the hook, not its position, under the finger.
    for (; !onHookItem && input->IsOnBackground(finger); co_await NextFrame())
        for (const Touch& touch : Input::GetTouches())
            if (touch.fingerId == finger)
                hook->SetPosition(Vector2(Camera::GetMain()->ScreenToWorld(touch.position)) - HookMiddle);
    flight = StartRoutine(*this, TakeBack());
}

Routine VelmoraMGHookManager::TakeBack() {
    const Moving wayBack(TweenPosition(*hook, hookPosition->GetPosition(), AtSpeed(HookSpeed))
                             .With(Ease::OutSine)
                             .After(SinkDuration));
    co_await wayBack.End();
    // Cleared in the same step, so that ResetHook cannot hand over the same catch again.
    if (Transform* caught = std::exchange(onHookItem, nullptr)) mGManager->ManageCaughtItem(*caught);
    EnableHook(true);
}

// The hook hangs down all the while.
void VelmoraMGHookManager::Swing(float angle) {
    TweenLocalAngle(*rod, angle, SwingDuration);
    TweenLocalAngle(*hook, -angle, SwingDuration);
}

// The hook has moved by now.
void VelmoraMGHookManager::OnLateUpdate() {
    if (!flight.IsRunning()) return;
    const Vector2 way = hook->GetPosition() - rodString->GetPosition();
    // The string hangs down at angle 0: for a way of (0, -2) atan2 gives -90, and 90 more makes 0.
    // Its scale becomes 1.72 * 2 = 3.44.
    rodString->SetAngle(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> + 90);
    rodString->SetLocalScale({1, StringScale * way.Length(), 1});
}

bool VelmoraMGHookManager::CanCatch(const VelmoraMGWaterItem& item) const {
    // One catch at a time, and while a touched fish is the goal the others pass by.
    return !onHookItem && (!touched || touched == &item);
}

void VelmoraMGHookManager::CaughtSomething(Transform& item) {
    SoundManager::PlaySound(somethingCaughtSound);
    onHookItem = &item;
}
