/*
 * Plays one clip at a time through an audio source, with delays, fades and events for start and
 * end. The Play calls and the fades meet in Play(float), which hands out the play ID and schedules
 * the end event; Stop cancels that event. Fades run as a routine that changes the volume frame by
 * frame, and a finished fade-out ends in Stop, which brings the old volume back.
 */
#include "framework/sound/AudioController.h"

#include <algorithm>

#include "engine/objects/Transform.h"
#include "engine/time/Blend.h"
#include "engine/time/Calls.h"

namespace {

constexpr float LongestDistance = 500;

// Shared by all players, so each start gets a new number. The first is INT_MIN + 2, which keeps
// clear of the INT_MIN of a player that never played.
int lastPlayID = INT_MIN + 1;

bool IsDistance(float distance) { return distance > 0 && distance < LongestDistance; }

}  // namespace

void AudioController::Describe(Description<AudioController>& type) {
    type.Extends<Component>()
        .Saved("DestroyWhenFinished", &AudioController::DestroyWhenFinished)
        .Saved("source", &AudioController::source)
        .Saved("canBeUsed", &AudioController::canBeUsed)
        .Designers("Play", static_cast<void (AudioController::*)()>(&AudioController::Play))
        .Designers("Play", static_cast<void (AudioController::*)(float)>(&AudioController::Play))
        .Designers("Stop", &AudioController::Stop)
        .Designers("FadeIn", &AudioController::FadeIn)
        .Designers("FadeOut", &AudioController::FadeOut)
        .Raises("OnSoundStart", &AudioController::OnSoundStart)
        .Raises("OnSoundEnd", &AudioController::OnSoundEnd);
}

void AudioController::OnCreated() { GetGameObject().SetHideFlags(DoNotSave); }

void AudioController::BeAsNew(AudioClip& clip, Transform& home) {
    // Clip, volume, pitch, loop, blend, spread and parent are set anew; distances, rolloff and
    // listeners stay as they are.
    if (GetSource()) source->clip = &clip;
    DestroyWhenFinished = false;
    SetVolume(1);
    SetPitch(1);
    SetLoop(false);
    Set3D(0);
    SetSpread(0);
    SetParent(&home);
}

void AudioController::Play(Ref<AudioClip> clip, float delay) {
    if (GetSource()) source->clip = clip;
    Play(delay);
}

void AudioController::Play(float delay) {
    if (!GetSource() || !source->clip) return;
    GetGameObject().SetActive(true);
    playID = ++lastPlayID;
    float length = source->clip->GetLength();
    // A delay needs an active object to run its routine on. Below an inactive parent the source is
    // told to play at once instead.
    if (delay != 0 && GetGameObject().IsActiveInHierarchy()) {
        StartRoutine(*this, YPlay(delay));
    } else {
        source->Play();
        if (DestroyWhenFinished) CallLater(this, &AudioController::DestroyController, length);
    }
    OnSoundStart(this);
    CallLater(this, &AudioController::DispatchSoundEnd, length);
}

Routine AudioController::YPlay(float delay) {
    co_await Seconds(delay);
    // Source or clip may have gone during the wait.
    if (!GetSource() || !source->clip) co_return;
    source->Play();
    if (DestroyWhenFinished) Destroy(&GetGameObject(), source->clip->GetLength());
}

void AudioController::DestroyController() {
    // Asked again, since BeAsNew or the holder may have cleared the flag after the call was
    // scheduled.
    if (DestroyWhenFinished) Destroy(&GetGameObject());
}

void AudioController::DispatchSoundEnd() { OnSoundEnd(this); }

void AudioController::Stop() {
    // Must come before the routines stop, because IsFadingOut is true only while the fade runs.
    if (IsFadingOut()) SetVolume(volumeBeforeFadeOut);
    StopRoutines(*this);
    if (!IsPlaying()) return;
    source->Stop();
    CancelCalls(this, &AudioController::DispatchSoundEnd);
}

void AudioController::FadeIn(float duration) {
    // Read before StartFade, which may start the sound itself. Play has then raised OnSoundStart
    // already, and it must not come twice.
    bool wasPlaying = IsPlaying();
    if (!StartFade(true, duration) || !wasPlaying) return;
    OnSoundStart(this);
    CallLater(this, &AudioController::DispatchSoundEnd, source->clip->GetLength());
}

void AudioController::FadeOut(float duration) { StartFade(false, duration); }

Routine AudioController::FadeOutWithDelay(float delay, float duration) {
    if (!IsPlaying()) Play();
    // Still silent means that there is no source or clip to fade.
    if (!IsPlaying()) co_return;
    co_await Seconds(delay);
    FadeOut(duration);
}

bool AudioController::StartFade(bool fadeIn, float duration) {
    if (!GetSource() || !source->clip) return false;
    // A second fade-out on the way down must not take the half-faded volume for the real one:
    // begun at 0.8 and repeated at 0.3, it still returns to 0.8.
    if (!IsFadingOut()) volumeBeforeFadeOut = volume;
    if (!IsPlaying()) Play();
    if (!IsPlaying()) return false;
    isFadingOut = !fadeIn;
    fade.Start(*this, YFade(fadeIn ? 1 : 0, duration));
    return true;
}

// The duration is that of the whole way between silence and full volume.
Routine AudioController::YFade(float to, float duration) {
    // From 0.25 to 1 with a duration of 2, the fade takes 0.75 * 2 = 1.5 seconds.
    const float from = volume;
    for (Blend way(std::abs(to - from) * duration); volume != to && way.Step(); co_await NextFrame())
        SetVolume(std::lerp(from, to, way));
    if (to == 0) Stop();
}

AudioSource* AudioController::GetSource() {
    // A source that was saved or found before is used as it is. Otherwise the object is searched
    // on each call until it has one, which is then kept from starting by itself.
    if (source) return source;
    source = GetComponent<AudioSource>();
    if (source) source->playWhenCreated = false;
    return source;
}

void AudioController::SetVolume(float newVolume) {
    // Kept here as well, because the fades start from this value and compare it with their target
    // of 0 or 1.
    volume = std::clamp(newVolume, 0.f, 1.f);
    if (GetSource()) source->volume = volume;
}

bool AudioController::GetLoop() { return GetSource() && source->loop; }
void AudioController::SetLoop(bool loop) {
    if (GetSource()) source->loop = loop;
}

bool AudioController::IsPlaying() { return GetSource() && source->IsPlaying(); }

float AudioController::GetPitch() { return GetSource() ? source->pitch : 0; }
void AudioController::SetPitch(float pitch) {
    if (GetSource()) source->pitch = pitch;
}

bool AudioController::Is3D() { return GetSource() && source->spatialBlend > 0; }
void AudioController::Set3D(float blend) {
    if (GetSource()) source->spatialBlend = blend;
}

float AudioController::GetMinDistance() { return GetSource() ? source->minDistance : 0; }
void AudioController::SetMinDistance(float distance) {
    // Values outside 0 to 500, and both ends, fall back to 1; SetMaxDistance falls back to 500
    // instead.
    if (GetSource()) source->minDistance = IsDistance(distance) ? distance : 1;
}

float AudioController::GetMaxDistance() { return GetSource() ? source->maxDistance : 0; }
void AudioController::SetMaxDistance(float distance) {
    if (GetSource()) source->maxDistance = IsDistance(distance) ? distance : LongestDistance;
}

float AudioController::GetSpread() { return GetSource() ? source->spread : 0; }
void AudioController::SetSpread(float ofATurn) {
    // A quarter turn, 0.25, becomes 90 degrees. Values out of range give 0 rather than the nearest
    // limit.
    if (GetSource()) source->spread = ofATurn > 0 && ofATurn <= 1 ? ofATurn * 360 : 0;
}

// The codes are one above the source's own, round the circle.
int AudioController::GetRolloff() { return GetSource() ? (static_cast<int>(source->rolloff) + 1) % 3 : 0; }
void AudioController::SetRolloff(int rolloff) {
    // Other codes, 0 among them, become mode 2, which GetRolloff gives back as (2 + 1) % 3 = 0.
    bool isKnown = rolloff == 1 || rolloff == 2;
    if (GetSource()) source->rolloff = AudioSource::RolloffMode(isKnown ? rolloff - 1 : 2);
}

bool AudioController::CanBeUsed() {
    // Asking has an effect: a player once found looping or playing stays refused until
    // SetCanBeUsed(true).
    if (GetLoop() || IsPlaying()) canBeUsed = false;
    return canBeUsed;
}

Transform* AudioController::GetParent() const { return GetTransform().GetParent(); }
void AudioController::SetParent(Transform* parent) {
    if (!parent) return;
    GetTransform().SetParent(parent);
    // After the change of parent, so that the player lies at the new parent's origin.
    GetTransform().SetLocalPosition({});
}
