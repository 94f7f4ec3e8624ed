/*
 * Holds the sound tables as data: an asset with rows for dropping and consuming, and some single
 * clips. SoundManager.h only declares the row types, so code that reads a row needs this header
 * too.
 */
#pragma once
#include "engine/sound/AudioClip.h"
#include "framework/sound/SoundManager.h"

struct SoundManager::DropData {
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SoundManager+DropData"};
    static void Describe(Description<DropData>& type);

    // The key that SoundManager searches by; the first row with it counts.
    DefaultDropSounds type = DefaultDropSounds::Default;
    Ref<AudioClip> clip;
    // The base volume, which the caller's volume scales: 0.5 here and 0.5 there play at 0.25.
    float volume = 1;
};

// Unlike a drop sound, one type can have several clips here, and they share one volume.
struct SoundManager::ConsumeData {
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SoundManager+ConsumeData"};
    static void Describe(Description<ConsumeData>& type);
    AudioClip* GetClip() const;  // any of them; none when there are none

    DefaultConsumeSounds type = DefaultConsumeSounds::Default;
    Array<Ref<AudioClip>> clips;
    float volume = 1;
};

struct SoundManager::SoundData {
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SoundManager+SoundData"};
    static void Describe(Description<SoundData>& type);

    Text name = None;
    Ref<AudioClip> audio;
    float volume = 1;
};

// The sounds that the whole game shares.
class SoundManagerData : public DataAsset {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SoundManagerData"};
    static void Describe(Description<SoundManagerData>& type);

    Ref<AudioClip> gameStartSound;
    Array<SoundManager::DropData> dropSounds;
    Array<SoundManager::ConsumeData> consumingSounds;
    Ref<AudioClip> dailyGiftPopup, dailyGiftReveal, dailyGiftCollect;
};
