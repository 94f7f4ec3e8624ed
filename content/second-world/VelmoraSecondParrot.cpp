/*
 * Turns a press into a show of talking that lasts about as long as the press did. Pressing shows
 * the microphone, holding fills the bar, and releasing clears both and starts the sound, the
 * particles, the beak and the wings. startTime is both the clock and the sign that a press is
 * under way, so a hold or release without it is ignored.
 */
#include "content/second-world/VelmoraSecondParrot.h"

#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "serializer/WithoutSavedForm.h"

constexpr float BarStep = 0.002f;  // in each frame
constexpr float ShortestTalk = 1;  // after a mere tap, or nobody would see it

void VelmoraSecondParrot::Describe(Description<VelmoraSecondParrot>& type) {
    using Self = VelmoraSecondParrot;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("canvas", &Self::canvas)
        .SceneOnly("loadingScreen", &Self::loadingScreen)
        .SceneOnly("microphoneImage", &Self::microphoneImage)
        .SceneOnly("wings", &Self::wings)
        .SceneOnly("beak", &Self::beak)
        .SceneOnly("particleEntity", &Self::particleEntity);
}

void VelmoraSecondParrot::OnFirstFrame() {
    microphoneAud = GetComponent<AudioSource>();
    if (canvas) canvas->isInWorld = true;
    auto& clickable = Need<Clickable>();
    clickable.onPointerDown += {this, &VelmoraSecondParrot::Clickable_onPointerDown};
    clickable.onPointerHold += {this, &VelmoraSecondParrot::Clickable_onPointerHold};
    clickable.onPointerUp += {this, &VelmoraSecondParrot::Clickable_onPointerUp};
}

void VelmoraSecondParrot::Clickable_onPointerDown(const DownInputData&) {
    if (microphoneImage) microphoneImage->SetEnabled(true);
    startTime = Time::In(0);
}

// The rest of a press that came too early for the clickable arrives all the same: it counts for nothing.
void VelmoraSecondParrot::Clickable_onPointerHold(const HoldInputData&) {
    // From empty to full takes 500 holds, 1 / 0.002, so the bar's speed follows the frame rate.
    // Then it stays full.
    if (startTime && loadingScreen)
        loadingScreen->fillAmount = std::min(loadingScreen->fillAmount + BarStep, 1.f);
}

void VelmoraSecondParrot::Clickable_onPointerUp(const UpInputData&) {
    if (!startTime) return;
    // Reads the start and empties it in one go, which closes the press.
    const float pressLength = Time::Since(*std::exchange(startTime, std::nullopt));
    if (microphoneImage) microphoneImage->SetEnabled(false);
    if (loadingScreen) loadingScreen->fillAmount = 0;
    if (microphoneAud) microphoneAud->Play();
    if (particleEntity) particleEntity->Play();
    for (ActionGameObjectAnimator* part : {beak.Get(), wings.Get()})
        if (part) part->Execute();
    // The stop of an earlier talk may still be due and would cut this one short.
    CancelCalls(this);
    // A press of 0.2 seconds gives a talk of 1, a press of 3 gives 3.
    CallLater(this, &VelmoraSecondParrot::StopAllAnimation, std::max(pressLength, ShortestTalk));
}

// The sound plays to its end.
void VelmoraSecondParrot::StopAllAnimation() {
    for (ActionGameObjectAnimator* part : {beak.Get(), wings.Get()}) {
        if (!part) continue;
        part->Pause();
        part->ResetAnimation(true);
    }
    if (particleEntity) particleEntity->Stop();
}
