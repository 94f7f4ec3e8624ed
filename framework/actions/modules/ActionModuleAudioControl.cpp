/*
 * Turns commands into starting and stopping a sound through one controller. IsReady obtains it on
 * first use and sets it up, and Change then picks play or stop. Change begins no tween and calls
 * no End, so a command stays open until the next one and tells no end.
 */
#include "framework/actions/modules/ActionModuleAudioControl.h"

#include "engine/Log.h"
#include "framework/sound/SoundManager.h"

// Used for stopping; fadeDuration applies to fading in.
constexpr float FadeOutDuration = 1;

void ActionModuleAudioControl::Describe(Description<ActionModuleAudioControl>& type) {
    type.Extends<ActionModule>()
        .Saved("clip", &ActionModuleAudioControl::clip)
        .Saved("volume", &ActionModuleAudioControl::volume)
        .Saved("loop", &ActionModuleAudioControl::loop)
        .Saved("lockController", &ActionModuleAudioControl::lockController)
        .Saved("is3D", &ActionModuleAudioControl::is3D)
        .Saved("inversed", &ActionModuleAudioControl::inversed)
        .Saved("fade", &ActionModuleAudioControl::fade)
        .Saved("fadeDuration", &ActionModuleAudioControl::fadeDuration)
        .Saved("delay", &ActionModuleAudioControl::delay);
}

bool ActionModuleAudioControl::IsReady(Transform& target) {
    // Once there is a controller, the clip, lock, 3D, volume and loop fields are not read again
    // here, so changing them later does not reach it.
    if (controller) return true;
    if (SoundManager* sounds = SoundManager::GetSoundManager())
        controller = sounds->Allocate(clip, lockController, is3D, &target);
    // Covers both a missing SoundManager and an allocation that gave nothing.
    if (!controller) {
        Log::Error("You're trying to access an AudioController on a ActionModuleAudio before initialization.",
                   debugGO);
        return false;
    }
    controller->SetVolume(volume);
    controller->SetLoop(loop);
    return true;
}

void ActionModuleAudioControl::Change(Transform& target, ActionWay way) {
    // Execute with inversed set gives false and stops the sound; Revert then plays it.
    const bool plays = (way == ActionWay::Execute) != inversed;
    plays ? PlaySound(target) : StopSound(target);
}

void ActionModuleAudioControl::PlaySound(Transform& target) {
    // Checked again because this can be called without a command. The delay has no effect when
    // fading in.
    if (IsReady(target)) fade ? controller->FadeIn(fadeDuration) : controller->Play(delay);
}
void ActionModuleAudioControl::StopSound(Transform& target) {
    if (IsReady(target)) fade ? controller->FadeOut(FadeOutDuration) : controller->Stop();
}

void ActionModuleAudioControl::SetAudioClip(Transform* target, AudioClip* newClip) {
    // Changes the source and leaves the clip field as it was.
    if (target && IsReady(*target)) controller->GetSource()->clip = newClip;
}
