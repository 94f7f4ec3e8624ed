/*
 * Starts the parts of a performance and ends them all together. Prepare comes first, as it sets
 * the picture and the owner that Tilt needs. StartEffects may wait before particles and sound
 * begin, and EndPerformance calls off that wait along with all that already runs.
 */
#include "framework/items/Performer.h"

#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"

void Performer::Prepare(Transform* moved, const OwnSound& how) {
    picture = moved;
    ownSound = how;
    rotationModule.SetOwner(*this);
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->everythingLetGo += {this, &Performer::ComeHome};
}

void Performer::Tilt(float seconds, float delay) {
    isTilted = true;
    rotationModule.Execute(picture, seconds, delay);
}

void Performer::StartEffects(float delay) {
    // A newer call replaces the one that waits, so the effects never start twice over.
    waiting.Stop();
    waiting = StartRoutine(*this, WaitForEffects(delay));
}

Routine Performer::WaitForEffects(float delay) {
    if (delay > 0) co_await Seconds(delay);
    StartParticles();
    PlaySound();
}

void Performer::EndPerformance(float seconds) {
    // Otherwise particles and sound could still start after the end.
    waiting.Stop();
    snapModule.Unlock();
    // The flag is taken back here, so a second end, such as the one from OnDisabled, does not turn
    // the picture again.
    if (std::exchange(isTilted, false) && picture) rotationModule.Revert(picture, seconds, 0);
    StopParticles();
    StopSound();
}

// The finger is gone, and with it the performance. Only the way back may still be under way.
void Performer::ComeHome() {
    // Finishes the glide and the turn at once instead of leaving them half way.
    if (picture) CompleteTweens(*picture);
}

void Performer::StartParticles() {
    if (particleEntity && !particleEntity->IsPlaying()) particleEntity->Play();
}

void Performer::StopParticles() {
    if (particleEntity) particleEntity->Stop();
}

void Performer::PlaySound() {
    if (!audioController || !audioController->IsPlaying()) Play(sound);
}

void Performer::Play(AudioClip* clip) {
    if (AudioController* player = clip ? SoundManager::Own(audioController, clip, *this, ownSound) : nullptr)
        player->Play(clip);
}

void Performer::StopSound() {
    if (audioController) audioController->Stop();
}
