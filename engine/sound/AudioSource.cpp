/*
 * Plays clips from objects and works out how loud and from which side the main camera hears them.
 * Play puts a source into `playingSources` and starts a voice; AdvanceAll then moves each listed
 * source's own clock on, renews its mix and drops it when it has ended. The clock decides when a
 * sound is over, not the voice, so a source without a working voice ends on time too.
 */
#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/drawing/Camera.h"
#include "engine/objects/Transform.h"
#include "engine/sound/SoundDevice.h"

namespace {

constexpr double TimeTolerance = 1e-4;  // less than any frame, more than the rounding of many
constexpr float LowestPitch = 0.01f;
constexpr double Together = 0.03;  // what follows sooner is no sound of its own to people

// Holds a source once at most, as Play takes it out before adding it.
std::vector<Ref<AudioSource>> playingSources;

float GainAt(float distance, const AudioSource& source) {
    // If the largest distance is not above the smallest, all ends at the smallest and returns 1,
    // so the division below never meets zero.
    distance = std::clamp(distance, source.minDistance, std::max(source.minDistance, source.maxDistance));
    if (distance <= source.minDistance) return 1;
    if (source.rolloff == AudioSource::RolloffMode::Logarithmic) return source.minDistance / distance;
    return (source.maxDistance - distance) / (source.maxDistance - source.minDistance);
}

// The main camera listens. Depth only orders what is drawn, so it counts for nothing here.
Voice::Mix MixOf(const AudioSource& source) {
    Voice::Mix mix{.gain = source.IsHeard() ? std::clamp(source.volume, 0.f, 1.f) : 0,
                   .pan = source.stereoPan,
                   .pitch = std::max(source.pitch, LowestPitch),
                   .loop = source.loop};
    const Camera* camera = Camera::GetMain();
    if (!camera || source.spatialBlend <= 0) return mix;
    Vector3 way = source.GetTransform().GetPosition() - camera->GetTransform().GetPosition();
    float screenHeight = 2 * camera->orthographicSize;
    // With an orthographic size of 5 the height is 10, so a source 10 to the right gives 10 /
    // 14.1, about 0.71.
    float side = way.x / std::hypot(way.x, screenHeight);  // at a screen's edge, one ear still hears it too
    // A spread of 0 keeps the side, 180 puts the sound in the middle and 360 swaps the sides.
    side *= std::cos(source.spread / 360 * std::numbers::pi_v<float>);
    // Blends from no loss to full loss: half a blend turns a distance gain of 0.2 into 0.6.
    mix.gain *= std::lerp(1.f, GainAt(std::hypot(way.x, way.y), source), source.spatialBlend);
    mix.pan = std::lerp(mix.pan, side, source.spatialBlend);
    return mix;
}

}  // namespace

void AudioSource::Describe(Description<AudioSource>& type) {
    type.Extends<Component>()
        .Saved({"enabled", 18}, &AudioSource::enabled)
        .Saved({"mute", 1}, &AudioSource::mute)
        .Saved({"bypassEffects", 2}, &AudioSource::bypassEffects)
        .Saved({"bypassListenerEffects", 3}, &AudioSource::bypassListenerEffects)
        .Saved({"bypassReverbZones", 4}, &AudioSource::bypassReverbZones)
        .Saved({"playWhenCreated", 5}, &AudioSource::playWhenCreated)
        .Saved({"loop", 6}, &AudioSource::loop)
        .Saved({"priority", 7}, &AudioSource::priority)
        .Saved({"volume", 8}, &AudioSource::volume)
        .Saved({"pitch", 9}, &AudioSource::pitch)
        .Saved({"stereoPan", 10}, &AudioSource::stereoPan)
        .Saved({"spatialBlend", 11}, &AudioSource::spatialBlend)
        .Saved({"reverbZoneMix", 12}, &AudioSource::reverbZoneMix)
        .Saved({"dopplerLevel", 13}, &AudioSource::dopplerLevel)
        .Saved({"spread", 14}, &AudioSource::spread)
        .Saved({"rolloff", 15}, &AudioSource::rolloff)
        .Saved({"minDistance", 16}, &AudioSource::minDistance)
        .Saved({"maxDistance", 17}, &AudioSource::maxDistance)
        .Saved({"clip", 19}, &AudioSource::clip)
        .Saved({"outputMixerGroup", 20}, &AudioSource::outputMixerGroup)
        .Designers("Play", &AudioSource::Play)
        .Designers("PlayUnlessPlaying", &AudioSource::PlayUnlessPlaying)
        .Designers("Stop", &AudioSource::Stop);
}

void AudioSource::OnEnabled() {
    if (playWhenCreated) Play();
}

void AudioSource::OnDisabled() { Stop(); }

void AudioSource::Play() {
    // Returns before Stop, so a call that cannot play leaves a running sound alone.
    if (!clip || !IsActiveAndEnabled()) return;
    Stop();
    playing = clip;
    time = 0;
    // Before this source is listed, or it would meet itself as a twin; before the voice starts, so
    // that a doubled one starts silent.
    MergeWithTwins();
    playingSources.push_back(this);
    voice = Voice::Start(*clip, MixOf(*this));
}

// Equal sounds that start together add up: a pile of plates would break with a bang. Only the loudest is
// heard.
void AudioSource::MergeWithTwins() {
    // Cleared first, because a doubled source has no gain and would lose every comparison.
    isDoubled = false;
    for (AudioSource* other : playingSources) {
        if (!other || other->playing != clip || other->time > Together || other->loop || loop) continue;
        // On equal gains the new one falls silent and the one already heard goes on.
        AudioSource& softer = MixOf(*other).gain < MixOf(*this).gain ? *other : *this;
        softer.isDoubled = true;
    }
}

void AudioSource::PlayUnlessPlaying() {
    if (!IsPlaying()) Play();
}

void AudioSource::Stop() {
    playing = nullptr;
    voice = nullptr;
    std::erase(playingSources, Ref<AudioSource>(this));
}

void AudioSource::AdvanceAll(float seconds) {
    std::erase_if(playingSources,
                  [seconds](const Ref<AudioSource>& source) { return !source || !source->Advance(seconds); });
}

// Three things end a sound: its clip was exchanged or cleared, or its time ran out. The source
// doesn't take itself off the list, for AdvanceAll is walking through it; the false result does
// that.
bool AudioSource::Advance(float seconds) {
    if (IsPlaying()) {
        double length = clip->GetLength();
        // Pitch is speed: at 2, a frame of 0.02 seconds takes 0.04 from the clip. Zero and
        // negative pitches creep on at 0.01.
        time += seconds * std::max(pitch, LowestPitch);
        // Carries the rest over: 2.1 in a clip of 2 seconds goes on at 0.1. An empty clip is left
        // out, as fmod by zero gives NaN.
        if (loop && length > 0) time = std::fmod(time, length);
        if (loop || time < length - TimeTolerance) {
            const Voice::Mix mix = MixOf(*this);
            // A voice that is missing or did not take the mix is replaced by one that starts at
            // the current time, not at the beginning.
            if (!voice || !voice->Set(mix)) voice = Voice::Start(*clip, mix, static_cast<float>(time));
            return true;
        }
    }
    playing = nullptr;
    voice = nullptr;
    return false;
}
