/*
 * Takes a crane over a tub through three states, one step per tap. The tap handler picks PullUp
 * when the claw is down and LetDown otherwise; LetDown first lifts a chest that has landed. Both
 * routines store the new state before their first wait, and Rest builds the still picture from
 * that number alone. The chest has two looks, the renderer on the claw and its child realChest,
 * and the routines swap them on the way.
 */
#include "content/first-world/VelmoraFirstCrane.h"

#include <algorithm>

#include "content/WhileItRuns.h"
#include "engine/drawing/Sprite.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr int ClawUp = 0, ClawDown = 1, ChestLanded = 2;
constexpr float DownY = -3.3f;                   // of the claw
constexpr float HungY = -1.2f, LandedY = -4.6f;  // of the chest below it
constexpr float ClawSeconds = 1, FallSeconds = 1.5f, LandingSeconds = 0.5f;
constexpr float HiddenSeconds = 0.65f;  // the tub is too small for the chest, until that rises
constexpr std::string_view InFront = "S_INTERACTIVE", Behind = "Default";
constexpr int ChestOrder = 3;  // it lands before the tub, whose water the claw must not cover
constexpr int ClawOrder = 1;   // behind whoever bathes, also for fingers
constexpr float WideReach = 2.3f, WideReachY = -1.9f;  // of a finger: to the claw, up or down
constexpr float HighReach = 1, HighReachY = -0.3f;     // only up there, before a tub with toys in it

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
    Need<Clickable>().onPointerTap += {this, &VelmoraFirstCrane::Clickable_OnPointerTap};
}

void VelmoraFirstCrane::Rest() {
    // A stored number outside 0 to 2 becomes the nearest state, so the choices below meet no
    // unknown one.
    state = std::clamp(state, ClawUp, ChestLanded);
    sg->SetSortingLayerName(state == ClawDown ? Behind : InFront);
    claw->SetLocalPosition({0, state == ClawDown ? DownY : 0, 0});
    craneCollider->SetEnabled(true);
    FitReach();
    hangingChest->SetEnabled(false);
    // Unless it has landed, the chest waits unseen at HungY, because PullUp shows it without
    // placing it first.
    hangingChest->GetTransform().SetLocalPosition({0, state == ChestLanded ? LandedY : HungY, 0});
    realChest->SetActive(state == ChestLanded);
    sg->sortingOrder = state == ChestLanded ? ChestOrder : ClawOrder;
}

// With a landed chest the circle spans y from -1.3 to 0.7, around the raised claw. Otherwise it
// spans -4.2 to 0.4 and holds the claw both at 0 and at -3.3.
void VelmoraFirstCrane::FitReach() const {
    craneCollider->SetRadius(state == ChestLanded ? HighReach : WideReach);
    craneCollider->SetOffset({0, state == ChestLanded ? HighReachY : WideReachY});
}

void VelmoraFirstCrane::Clickable_OnPointerTap(const UpInputData&) {
    if (craneAc) craneAc->Play();
    StartRoutine(*this, state == ClawDown ? PullUp() : LetDown());
}

// Into the tub, with the chest that stands before it.
Routine VelmoraFirstCrane::LetDown() {
    const SwitchedOff busy{craneCollider};
    if (std::exchange(state, ClawDown) == ChestLanded) {
        realChest->SetActive(false);
        hangingChest->SetEnabled(true);
        // The chest must seem to stand still while the claw sinks, so it rises against its parent
        // in the same time: 0 - 4.6 = -4.6 at the start, -3.3 - 1.2 = -4.5 at the end. Another
        // duration or ease for just one of the two would make it bob.
        const Moving reach(TweenLocalPositionY(*claw, DownY, ClawSeconds));
        const Moving stay(TweenLocalPositionY(hangingChest->GetTransform(), HungY, ClawSeconds));
        co_await reach.End();
        const Moving lift(TweenLocalPositionY(*claw, 0, ClawSeconds));
        co_await lift.End();
    }
    sg->SetSortingLayerName(Behind);
    sg->sortingOrder = ClawOrder;
    const Moving down(TweenLocalPositionY(*claw, DownY, ClawSeconds).With(Ease::InQuint));
    co_await down.End();
    hangingChest->SetEnabled(false);
    FitReach();
}

Routine VelmoraFirstCrane::PullUp() {
    state = ChestLanded;
    const SwitchedOff busy{craneCollider};
    const Moving up(TweenLocalPositionY(*claw, 0, ClawSeconds).With(Ease::InQuint));
    // Under InQuint the claw has covered only about 0.65^5 = 0.12 of its 3.3 units by then.
    co_await Seconds(HiddenSeconds);
    hangingChest->SetEnabled(true);
    co_await up.End();
    sg->SetSortingLayerName(InFront);
    sg->sortingOrder = ChestOrder;
    const Moving fall(TweenLocalPositionY(hangingChest->GetTransform(), LandedY, FallSeconds).With(easeType));
    co_await Seconds(LandingSeconds);
    if (chestAC) chestAC->Play();
    // This hides just the renderer. The real chest is a child of the same transform, so the fall
    // that is still running carries it down too.
    hangingChest->SetEnabled(false);
    realChest->SetActive(true);  // falls the rest of the way
    co_await fall.End();
    FitReach();
}
