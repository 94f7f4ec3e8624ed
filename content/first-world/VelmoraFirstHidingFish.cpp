/*
 * Counts taps on a fish in its hole and answers them with one routine at a time: a blink, or on
 * the third tap a swim. While it swims, the fish in the hole is switched off and a second object,
 * swimmingFish, is active in its place, then brought back to local zero and hidden. Both routines
 * share the run handle, and a tap during either of them is not counted.
 */
#include "content/first-world/VelmoraFirstHidingFish.h"

#include "content/WhileItRuns.h"
#include "engine/drawing/Sprite.h"
#include "engine/math/Ease.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/sound/SoundManager.h"

constexpr int Patience = 3;  // taps
constexpr float BlinkDuration = 0.5f;
constexpr float WayHomeSpeed = 2;  // units a second

void VelmoraFirstHidingFish::Describe(Description<VelmoraFirstHidingFish>& type) {
    using Self = VelmoraFirstHidingFish;
    type.Extends<Component>()
        .Saved("callBackDelay", &Self::callBackDelay)
        .Saved("flipX", &Self::flipX)
        .Saved("closedEyes", &Self::closedEyes)
        .Saved("openedEyes", &Self::openedEyes)
        .Saved("swimmingFish", &Self::swimmingFish)
        .Saved("blinkSound", &Self::blinkSound)
        .Saved("leavingSound", &Self::leavingSound);
}

void VelmoraFirstHidingFish::Begin() {
    sr = GetComponent<SpriteRenderer>();
    cc = GetComponent<CircleCollider2D>();
    mouth = GetGameObject().GetComponentInChildren<Socket>();
    Need<Clickable>().onPointerTap += {this, &VelmoraFirstHidingFish::Clickable_OnPointerTap};
}

// Puts both fish in the state between routines: the one in the hole visible and touchable with
// open eyes, the twin inactive at local zero.
void VelmoraFirstHidingFish::Rest() {
    tapIndex = 0;
    if (sr) {
        sr->SetEnabled(true);
        sr->sprite = openedEyes;
    }
    if (cc) cc->SetEnabled(true);
    if (mouth) mouth->SetEnabled(true);
    if (!swimmingFish) return;
    swimmingFish->GetTransform().SetLocalPosition({});
    swimmingFish->GetGameObject().SetActive(false);
}

void VelmoraFirstHidingFish::Clickable_OnPointerTap(const UpInputData&) {
    if (run.IsRunning()) return;
    // Taps 1 and 2 blink, tap 3 leaves. Without a twin the count goes on rising and it blinks each
    // time.
    const bool leaves = ++tapIndex >= Patience && swimmingFish;
    run = StartRoutine(*this, leaves ? SwimAbout() : Blink());
}

Routine VelmoraFirstHidingFish::Blink() {
    if (auto* sound = SoundManager::Own(soundAc, blinkSound, *this)) sound->Play();
    const SwitchedOff untouchable{cc};
    if (sr) sr->sprite = closedEyes;
    co_await Seconds(BlinkDuration);
    if (sr) sr->sprite = openedEyes;
}

Routine VelmoraFirstHidingFish::SwimAbout() {
    if (auto* sound = SoundManager::Own(leavingSoundAc, leavingSound, *this)) sound->Play();
    tapIndex = 0;
    const SwitchedOff hidden{sr, cc, mouth};
    swimmingFish->GetGameObject().SetActive(true);
    swimmingFish->StartSwimming();
    co_await Seconds(callBackDelay);
    if (!swimmingFish) co_return;
    swimmingFish->StopSwimming();
    Transform& twin = swimmingFish->GetTransform();
    // With flipX true, a twin at x = -2 gets true and one at x = 3 gets false; with flipX false it
    // is the other way round.
    if (auto* look = twin.GetGameObject().GetComponent<SpriteRenderer>())
        look->flipX = (twin.GetLocalPosition().x < 0) == flipX;
    const Moving home(TweenLocalPosition(twin, {}, AtSpeed(WayHomeSpeed)).With(Ease::InOutSine));
    co_await home.End();
    if (swimmingFish) swimmingFish->GetGameObject().SetActive(false);
}
