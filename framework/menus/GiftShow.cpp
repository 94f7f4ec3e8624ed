/*
 * Runs a show for one gift at a time. Play takes an item over, lets it grow in the middle and
 * sends it to its goal; the end of that flight calls EndEffect, which fades the gift and bursts,
 * and the end of the burst calls Stop, which clears up. With showoffTime at 2, flight and burst
 * take 2 seconds each. The flag isPlaying guards both ends: Play refuses while it is set, and Stop
 * does nothing unless it is.
 */
#include "framework/menus/GiftShow.h"

#include "engine/math/Ease.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/sound/SoundManager.h"

constexpr float FadeDuration = 1;
constexpr float BackgroundAlpha = 0.5f;
constexpr float BurstScale = 2;

void GiftShow::Rotator::Describe(Description<Rotator>& type) {
    type.SceneOnly("transform", &Rotator::transform).SceneOnly("duration", &Rotator::duration);
}

void GiftShow::Describe(Description<GiftShow>& type) {
    using Self = GiftShow;
    type.Extends<Component>()
        .SceneOnly("itemParent", &Self::itemParent)
        .SceneOnly("rotators", &Self::rotators)
        .SceneOnly("enterEffect", &Self::enterEffect)
        .SceneOnly("scaleCurveRay", &Self::scaleCurveRay)
        .SceneOnly("scaleCurveItem", &Self::scaleCurveItem)
        .SceneOnly("positionCurve", &Self::positionCurve)
        .SceneOnly("showoffTime", &Self::showoffTime)
        .SceneOnly("audioClip", &Self::audioClip)
        .SceneOnly("darkBG", &Self::darkBG)
        .Raises("onShow", &Self::onShow)
        .Raises("onHide", &Self::onHide);
}

static void DestroyChildren(const Transform& parent) {
    // Walks over a copy, since each DestroyNow takes a child out of the list that GetChildren
    // returns.
    for (const Transform* child : std::vector(parent.GetChildren())) DestroyNow(&child->GetGameObject());
}

bool GiftShow::Play(Transform& item, Vector3 position, float endScale, bool resetPivotAndAnchor) {
    if (isPlaying || !itemParent || !enterEffect) return false;
    GetGameObject().SetActive(true);
    flying = &item;
    goal = GetTransform().InverseTransformPoint(position);
    if (!darkBG) darkBG = GetGameObject().GetComponentInChildren<Image>(true);
    if (darkBG) TweenAlpha(*darkBG, BackgroundAlpha, FadeDuration);
    DestroyChildren(*itemParent);
    for (const Rotator& rotator : rotators) rotator.Rotate(showoffTime, scaleCurveRay);

    item.SetParent(itemParent);
    item.SetLocalPosition({});
    item.SetLocalScale({1, 1, 1});
    enterEffect->SetLocalScale({});
    itemParent->SetLocalScale({});
    // The last key takes this call's endScale, so one growth curve serves items that end at
    // different sizes. An empty curve has no last key to set.
    if (!scaleCurveItem.keys.empty()) scaleCurveItem.keys.back().value = endScale;
    TweenNumber<&GiftShow::SetItemScale>(*this, 0, 1, showoffTime).With(Ease::Linear);
    SoundManager::PlaySound(audioClip);
    if (auto* rectangle = As<RectTransform>(&item)) Center(*rectangle, resetPivotAndAnchor);
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->shouldIgnoreIInput += {this, &GiftShow::HidesDoor};
    TweenNumber<&GiftShow::SetItemWay>(*this, 0, 1, showoffTime)
        .With(positionCurve)
        .Then(this, &GiftShow::EndEffect);
    // Set before onShow is raised, so a listener that calls Play again is turned away.
    isPlaying = true;
    onShow();
    return true;
}

void GiftShow::Center(RectTransform& item, bool travelsBack) const {
    // The item's own anchors and pivot are read before the centre overwrites them, for they are
    // the goals of the tweens below. Those share positionCurve and showoffTime with SetItemWay, so
    // layout and position arrive together.
    const Vector2 anchorMin = item.GetAnchorMin(), anchorMax = item.GetAnchorMax(), pivot = item.GetPivot();
    item.SetAnchorMin({0.5f, 0.5f});
    item.SetAnchorMax({0.5f, 0.5f});
    item.SetPivot({0.5f, 0.5f});
    if (!travelsBack) return;
    TweenValue<&RectTransform::GetAnchorMin, &RectTransform::SetAnchorMin>(item, anchorMin, showoffTime)
        .With(positionCurve);
    TweenValue<&RectTransform::GetAnchorMax, &RectTransform::SetAnchorMax>(item, anchorMax, showoffTime)
        .With(positionCurve);
    TweenValue<&RectTransform::GetPivot, &RectTransform::SetPivot>(item, pivot, showoffTime)
        .With(positionCurve);
}

// Play goes on below the gift, but whoever taps it doesn't want to leave.
bool GiftShow::HidesDoor(IInput* touched, Vector2 at) {
    const auto* door = dynamic_cast<const Component*>(touched);
    const auto* gift = flying ? flying->GetComponent<Image>() : nullptr;
    return gift && gift->GetBounds().Contains(at) && door && door->GetComponent<RoomNavigator>();
}

void GiftShow::EndEffect() {
    if (darkBG) TweenAlpha(*darkBG, 0, FadeDuration);
    for (auto* image : itemParent->GetGameObject().GetComponentsInChildren<Image>())
        TweenAlpha(*image, 0, FadeDuration);
    // The goal is turned back into world space only now, so the burst sits right even if the panel
    // has moved since Play.
    enterEffect->SetPosition(GetTransform().TransformPoint(goal));
    enterEffect->SetLocalScale({1, 1, 1});
    for (auto* image : enterEffect->GetGameObject().GetComponentsInChildren<Image>()) {
        image->SetAlpha(1);
        TweenAlpha(*image, 0, showoffTime);
    }
    TweenLocalScale(*enterEffect, {BurstScale, BurstScale, 1}, showoffTime).Then(this, &GiftShow::Stop);
}

void GiftShow::Stop() {
    if (!isPlaying) return;
    // A show may be cut short here, as RoomLoaded does. The tweens go first, so that none of them
    // still works on the item that is destroyed below.
    KillTweens(*this);
    if (enterEffect) KillTweens(*enterEffect);
    if (darkBG) {
        KillTweens(*darkBG);
        darkBG->SetAlpha(0);
    }
    DestroyChildren(*itemParent);
    for (const Rotator& rotator : rotators) rotator.Stop();
    isPlaying = false;
    onHide();
    GetGameObject().SetActive(false);
}

void GiftShow::Rotator::Rotate(float showoffTime, const AnimationCurve& scaleCurve) const {
    if (!transform) return;
    transform->SetLocalScale({0, 0, 1});
    TweenLocalScale(*transform, {1, 1, 1}, showoffTime).With(scaleCurve);
    // Adds 360 degrees every duration seconds without end, while the scaling above is over after
    // showoffTime. The turning lasts until Stop kills it.
    TweenLocalAngle(*transform, 360, duration, Turn::AddedLocally).With(Ease::Linear).Repeat();
}

void GiftShow::Rotator::Stop() const {
    if (transform) KillTweens(*transform);
}
