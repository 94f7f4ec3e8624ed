/*
 * Sends a fairy along randomly drawn paths and swaps it for a draggable one when it is caught.
 * StartMovement permits flying, MoveTo launches a path or closes the series, and MoveToNext is the
 * step between two paths. curentIndex picks the matching entry in the animators, transforms and
 * colliders, so it must not change while the present path still needs them. Tapping (TapCount) and
 * holding (FingerHolds) both end in StopMovement.
 */
#include "content/second-world/VelmoraSecondFairy.h"

#include "engine/math/Random.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/InputManager.h"
#include "serializer/WithoutSavedForm.h"

constexpr int Patience = 3;   // taps
constexpr float Slip = 0.5f;  // a tapping finger and a flying fairy part no further than this

void VelmoraSecondFairy::Describe(Description<VelmoraSecondFairy>& type) {
    using Self = VelmoraSecondFairy;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("MoveSteps", &Self::MoveSteps)
        .SceneOnly("actionAnimators", &Self::actionAnimators)
        .SceneOnly("actionTransforms", &Self::actionTransforms)
        .SceneOnly("colliders", &Self::colliders)
        .SceneOnly("DraggableFairy", &Self::DraggableFairy)
        .Designers("StartMovement", &Self::StartMovement)
        .Designers("MoveTo", &Self::MoveTo)
        .Designers("MoveToNext", &Self::MoveToNext)
        .Designers("MoveToExistingPosition", &Self::MoveToExistingPosition)
        .Designers("CancelMovement", &Self::CancelMovement)
        .Designers("TapCount", &Self::TapCount)
        .Designers("StopMovement", &Self::StopMovement)
        .Designers("ResetFairy", &Self::ResetFairy)
        .Designers("ResetAnimations", &Self::ResetAnimations)
        .Designers("EnableCollider2D", &Self::EnableCollider2D)
        .Designers("RandomNumber", &Self::RandomNumber)
        .Designers("CheckEnabledComponent", &Self::CheckEnabledComponent);
}

void VelmoraSecondFairy::OnFirstFrame() {
    for (Clickable* touch : GetGameObject().GetComponentsInChildren<Clickable>(true)) {
        touch->onPointerDown += {this, &VelmoraSecondFairy::FingerTouches};
        touch->onPointerHold += {this, &VelmoraSecondFairy::FingerHolds};
    }
}

// The arrays are filled in the scene and may differ in length. An index out of range, a negative
// one included, gives null just as an empty entry does, so callers test a single pointer.
template <class Part>
static Part* PartOf(const Array<Ref<Part>>& parts, int path) {
    return path >= 0 && path < static_cast<int>(parts.size()) ? parts[path].Get() : nullptr;
}

// The flight

void VelmoraSecondFairy::StartMovement() {
    canMove = true;
    MoveTo();
}

void VelmoraSecondFairy::MoveTo() {
    if (!canMove) return;
    // With MoveSteps at 3, three calls launch a path and the fourth ends the series. canMove stays
    // true then, so a further call begins a new series.
    if (counter < MoveSteps) {
        ++counter;
        if (auto* path = PartOf(actionTransforms, RandomNumber())) path->Execute();
    } else {
        curentIndex = 0;
        ResetFairy();
    }
}

void VelmoraSecondFairy::MoveToNext() {
    ResetAnimations();
    MoveTo();
}

int VelmoraSecondFairy::RandomNumber() {
    return curentIndex = Random::Another(curentIndex, static_cast<int>(actionTransforms.size()));
}

// Leaves counter alone, so this flight is no step of the series. With no enabled path canMove
// becomes false, and MoveTo does nothing until a flight is allowed again.
void VelmoraSecondFairy::MoveToExistingPosition() {
    auto* path = CheckEnabledComponent();
    canMove = path;
    if (path) path->Execute();
}

ActionTransformCurves* VelmoraSecondFairy::CheckEnabledComponent() {
    // The draw is made among the enabled paths and then translated back. With paths 0, 2 and 3
    // enabled and 2 the present one, open is {0, 2, 3} and last is 1; a draw of 2 means path 3.
    std::vector<int> open;
    int last = -1;  // where the present one stands among them
    for (int path = 0; path < static_cast<int>(actionTransforms.size()); ++path) {
        if (!actionTransforms[path] || !actionTransforms[path]->IsEnabled()) continue;
        if (path == curentIndex) last = static_cast<int>(open.size());
        open.push_back(path);
    }
    const int drawn = Random::Another(last, static_cast<int>(open.size()));
    if (drawn < 0) return nullptr;
    curentIndex = open[drawn];
    return actionTransforms[curentIndex];
}

void VelmoraSecondFairy::ResetFairy() {
    counter = 0;
    if (fairyCollider) fairyCollider->SetEnabled(true);
}

void VelmoraSecondFairy::ResetAnimations() {
    for (ActionSpriteAnimator* animator : actionAnimators)
        if (animator) animator->ResetAnimation(true);
    tapCount = 0;
}

// The catch

void VelmoraSecondFairy::EnableCollider2D(bool val) {
    // Works on curentIndex, so it has to be called before the next path is drawn, or it would
    // switch the collider of the new one.
    auto* animator = PartOf(actionAnimators, curentIndex);
    if (!val && animator) animator->ResetAnimation(true);
    if (auto* collider = PartOf(colliders, curentIndex)) collider->SetEnabled(val);
}

// With Patience at 3 the first three taps just count and the fourth catches. MoveToNext clears the
// count through ResetAnimations, so taps on one path don't add to those on the next.
void VelmoraSecondFairy::TapCount() {
    if (tapCount < Patience) {
        ++tapCount;
    } else {
        StopMovement();
    }
}

void VelmoraSecondFairy::StopMovement() {
    canMove = false;
    GetGameObject().SetActive(false);
    if (DraggableFairy) DraggableFairy->SetActive(true);
    tapCount = 0;
}

void VelmoraSecondFairy::FingerTouches(const DownInputData& finger) {
    grip = finger.worldPosition - Vector2(GetTransform().GetPosition());
}

// Whether the finger leads it away or it would fly on: it comes along. The one to carry has its first frame before
// it is taken.
void VelmoraSecondFairy::FingerHolds(const HoldInputData& finger) {
    // Where the touched spot of the fairy is by now. Touched 0.5 to the right of its middle, a
    // fairy now at x = 2 has that spot at 2.5; a finger still at 2 has lost it by Slip, and the
    // catch begins.
    const Vector2 held = Vector2(GetTransform().GetPosition()) + grip;
    if ((finger.worldPosition - held).Length() < Slip) return;
    // The first hold past Slip catches the fairy and stops there. A later one finds the object
    // inactive and passes the finger on to the draggable.
    if (GetGameObject().IsActive()) return StopMovement();
    if (auto* caught = DraggableFairy ? DraggableFairy->GetComponentInChildren<Draggable>() : nullptr)
        InputManager::HandOver(*this, finger.target, caught, held);
}
