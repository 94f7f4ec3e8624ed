#include "content/first-world/VelmoraFirstCrane.h"

#include <algorithm>

#include "content/WhileItRuns.h"
#include "engine/drawing/Sprite.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr int ClawUp = 0, ClawDown = 1, ChestLanded = 2;
constexpr float DownY = -3.3f, LandedY = -4.6f;  // of the claw, and of the chest below it
constexpr float ClawSeconds = 1, FallSeconds = 1.5f, LandingSeconds = 0.5f;
constexpr std::string_view InFront = "S_INTERACTIVE", Behind = "Default";
constexpr int ChestOrder = 3;  // it lands before the tub, whose water the claw must not cover

void VelmoraFirstCrane::Describe(Description<VelmoraFirstCrane>& type) {
    type.Extends<Component>()
        .Saved("claw", &VelmoraFirstCrane::claw)
        .Saved("hangingChest", &VelmoraFirstCrane::hangingChest)
        .Saved("state", &VelmoraFirstCrane::state)
        .Saved("easeType", &VelmoraFirstCrane::easeType)
        .Saved("onGroundChest", &VelmoraFirstCrane::onGroundChest)
        .Saved("craneSound", &VelmoraFirstCrane::craneSound)
        .Saved("chestDroppedSound", &VelmoraFirstCrane::chestDroppedSound);
}

void VelmoraFirstCrane::Begin() {
    SoundManager::Own(craneAc, craneSound, *this);
    SoundManager::Own(chestAC, chestDroppedSound, *this);
    sg = &Need<SortingGroup>();
    craneCollider = &Need<CircleCollider2D>();
    realChest = &NeedChild(*hangingChest, 0).GetGameObject();
    Need<Clickable>().onPointerDown += {this, &VelmoraFirstCrane::Clickable_OnPointerDown};
}

void VelmoraFirstCrane::Rest() {
    state = std::clamp(state, ClawUp, ChestLanded);
    sg->SetSortingLayerName(state == ClawDown ? Behind : InFront);
    claw->SetLocalPosition({0, state == ClawDown ? DownY : 0, 0});
    craneCollider->SetEnabled(state != ChestLanded);
    hangingChest->SetEnabled(false);
    if (state != ChestLanded) return;
    sg->sortingOrder = ChestOrder;
    hangingChest->GetTransform().SetLocalPosition({0, LandedY, 0});
    realChest->SetActive(true);
}

void VelmoraFirstCrane::Clickable_OnPointerDown(const DownInputData&) {
    if (state == ChestLanded) return;
    if (craneAc) craneAc->Play();
    StartRoutine(*this, state == ClawUp ? LetDown() : PullUp());
}

Routine VelmoraFirstCrane::LetDown() {
    state = ClawDown;
    const SwitchedOff busy{craneCollider};
    sg->SetSortingLayerName(Behind);
    const Moving down(TweenLocalPositionY(*claw, DownY, ClawSeconds).With(Ease::InQuint));
    co_await down.End();
}

Routine VelmoraFirstCrane::PullUp() {
    state = ChestLanded;
    craneCollider->SetEnabled(false);  // for good
    hangingChest->SetEnabled(true);
    const Moving up(TweenLocalPositionY(*claw, 0, ClawSeconds).With(Ease::InQuint));
    co_await up.End();
    sg->SetSortingLayerName(InFront);
    sg->sortingOrder = ChestOrder;
    const Moving fall(TweenLocalPositionY(hangingChest->GetTransform(), LandedY, FallSeconds).With(easeType));
    co_await Seconds(LandingSeconds);
    if (chestAC) chestAC->Play();
    hangingChest->SetEnabled(false);
    realChest->SetActive(true);  // falls the rest of the way
    co_await fall.End();
}
