/*
 * Shows the score, the remaining time and the wanted fish of a fishing game, and values each
 * catch. The display itself holds the state: a fish is wanted while its picture is active and its
 * tick is not, and the time left is the fill of the bar. ResetFishBar and SetTimeLeft therefore
 * prepare a game before StartTimer and CalculateScore go to work.
 */
#include "content/first-world/VelmoraMGCanvasManager.h"

#include "content/first-world/VelmoraMGWaterItem.h"
#include "engine/math/Ease.h"
#include "engine/math/Random.h"
#include "engine/time/Time.h"
#include "engine/time/Tween.h"
#include "engine/ui/Canvas.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float AmbientVolume = 0.3f, FadeDuration = 3;
constexpr float FrameDuration = 0.5f;  // of the change of the time bar's height

void VelmoraMGCanvasManager::Describe(Description<VelmoraMGCanvasManager>& type) {
    type.Extends<Component>()
        .Saved("scoreTransform", &VelmoraMGCanvasManager::scoreTransform)
        .Saved("highScoreTransform", &VelmoraMGCanvasManager::highScoreTransform)
        .Saved("progressBarTransform", &VelmoraMGCanvasManager::progressBarTransform)
        .Saved("fishes", &VelmoraMGCanvasManager::fishes)
        .Saved("exitButton", &VelmoraMGCanvasManager::exitButton)
        .Saved("playAgainPanelTrans", &VelmoraMGCanvasManager::playAgainPanelTrans)
        .Saved("progressBarYScale", &VelmoraMGCanvasManager::progressBarYScale)
        .Saved("fishCheckedSound", &VelmoraMGCanvasManager::fishCheckedSound)
        .Saved("trashCaughtSound", &VelmoraMGCanvasManager::trashCaughtSound)
        .Saved("shipExtAudioSource", &VelmoraMGCanvasManager::shipExtAudioSource)
        .Designers("StopTimer", &VelmoraMGCanvasManager::StopTimer);
}

// Score, high score and time are reached through these, so nothing may set them earlier.
void VelmoraMGCanvasManager::OnCreated() {
    scoreText = &scoreTransform->Need<TextBox>();
    highScoreText = &highScoreTransform->Need<TextBox>();
    progressBar = &progressBarTransform->Need<Image>();
}

void VelmoraMGCanvasManager::OnFirstFrame() {
    const Vector3 scale = GetTimeFrame().GetLocalScale();
    GetTimeFrame().SetLocalScale({scale.x, progressBarYScale.y, scale.z});
}

void VelmoraMGCanvasManager::Show(bool show) { Need<Canvas>().SetEnabled(show); }

// The wanted fish

static GameObject& TickOf(const Transform& fish) { return NeedChild(fish, 0).GetGameObject(); }

void VelmoraMGCanvasManager::ResetFishBar(int fishCount) {
    // A list of its own, from which the draw can take fish while the children stay as they are.
    std::vector<Transform*> availableFishes = fishes->GetChildren();
    for (Transform* fish : availableFishes) {
        fish->GetGameObject().SetActive(false);
        TickOf(*fish).SetActive(false);
    }
    // Stops early when fewer fish exist than are asked for.
    for (; fishCount > 0 && !availableFishes.empty(); --fishCount)
        Random::Draw(availableFishes)->GetGameObject().SetActive(true);
}

// A wanted fish counts double, once: with a scoreValue of 5 the first gives 10 and ticks its
// picture, the second gives 5. Trash has a value of 0 or less, keeps it and never reaches
// FishIsChecked.
int VelmoraMGCanvasManager::CalculateScore(const VelmoraMGWaterItem& waterItem) {
    const int value = waterItem.scoreValue;
    const bool isTrash = value <= 0, isWanted = !isTrash && FishIsChecked(waterItem.fishIdentifier);
    if (isTrash || isWanted) SoundManager::PlaySound(isTrash ? trashCaughtSound : fishCheckedSound);
    return isWanted ? 2 * value : value;
}

bool VelmoraMGCanvasManager::FishIsChecked(int fishIdentifier) {
    const auto& kinds = fishes->GetChildren();
    if (fishIdentifier < 0 || fishIdentifier >= static_cast<int>(kinds.size())) return false;
    const Transform& fish = *kinds[fishIdentifier];
    if (!fish.GetGameObject().IsActive() || TickOf(fish).IsActive()) return false;
    TickOf(fish).SetActive(true);
    return true;
}

// Hidden fish count as done, so with none shown the answer is true.
bool VelmoraMGCanvasManager::IsEverythingChecked() const {
    return std::ranges::all_of(fishes->GetChildren(), [](const Transform* fish) {
        return !fish->GetGameObject().IsActive() || TickOf(*fish).IsActive();
    });
}

// The time

void VelmoraMGCanvasManager::StartTimer(int time) {
    TweenLocalScaleY(GetTimeFrame(), progressBarYScale.x, FrameDuration).With(Ease::InOutSine);
    // The bar is not refilled here; the countdown goes on from the fill it finds.
    countDown.Start(*this, CountDown(time));
}

Routine VelmoraMGCanvasManager::CountDown(int time) {
    // time is how many seconds a full bar lasts: with 60, half a bar lasts 30. A time of 0 ends
    // the loop before the division.
    while (progressBar->fillAmount > 0 && time > 0) {
        progressBar->fillAmount -= Time::Delta() / static_cast<float>(time);
        co_await NextFrame();
    }
}

// The sea is not heard from up there

void VelmoraMGCanvasManager::FadeAmbientSound(bool fadeIn) {
    if (shipExtAudioSource)
        TweenValue<&AudioSource::volume>(*shipExtAudioSource, fadeIn ? AmbientVolume : 0, FadeDuration);
}

void VelmoraMGCanvasManager::RestoreAmbientSound() {
    if (!shipExtAudioSource) return;
    // A fade still running would overwrite the volume set next.
    KillTweens(*shipExtAudioSource);
    shipExtAudioSource->volume = AmbientVolume;
}
