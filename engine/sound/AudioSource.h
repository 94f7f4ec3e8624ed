#pragma once
#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixerGroup.h"

// Plays a sound from where its object is. It keeps time itself: where nothing can be heard, it ends too.
class AudioSource final : public Component {
public:
    enum class RolloffMode { Logarithmic, Linear, Custom };

    static void Describe(Description<AudioSource>& type);
    void OnEnabled() override;
    void OnDisabled() override;

    void Play();  // from the start
    void PlayUnlessPlaying();
    void Stop();
    bool IsPlaying() const { return playing && playing == clip; }
    bool IsHeard() const { return !mute && !isDoubled; }

    static void AdvanceAll(float seconds);  // by the engine, once a frame

    Ref<AudioClip> clip;  // another one ends what is playing
    bool mute = false, loop = false, playWhenCreated = true;
    float volume = 1;        // 0 to 1
    float pitch = 1;         // also the speed
    float stereoPan = 0;     // -1 left, 1 right
    float spatialBlend = 0;  // 0: the same everywhere, 1: from where the object is
    RolloffMode rolloff = RolloffMode::Logarithmic;
    float minDistance = 1, maxDistance = 500;  // from full volume to the end of the roll-off
    float spread = 0;                          // degrees

    // Kept for saves; nothing here acts on them.
    bool bypassEffects = false, bypassListenerEffects = false, bypassReverbZones = false;
    int priority = 128;
    float reverbZoneMix = 1, dopplerLevel = 1;
    Ref<AudioMixerGroup> outputMixerGroup;

private:
    void MergeWithTwins();
    bool Advance(float seconds);  // tells whether it goes on

    Ref<AudioClip> playing;
    double time = 0;         // within the clip
    bool isDoubled = false;  // by another one, which is heard for both
    std::shared_ptr<class Voice> voice;
};

template <>
inline constexpr auto EnumerationOf<AudioSource::RolloffMode> =
    Enumeration({"Engine", "Engine.AudioRolloffMode"}, {{"Logarithmic", 0}, {"Linear", 1}, {"Custom", 2}});
