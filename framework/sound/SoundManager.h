#pragma once
#include <map>

#include "framework/core/ManagerBase.h"

class AudioController;
class Camera;
class SoundManagerData;

// How a sound is to be played.
struct SoundSettings {
    float volume = 1;
    float delay = 0;
    bool loop = false;
    bool is3D = false;
    Transform* target = nullptr;  // what it follows
    bool fadeIn = false, fadeOut = false;
    float distance = 1;  // to the target, up to which it is at full volume
};

// How a component drives a player of its own.
struct OwnSound {
    bool locked = false, loop = false, is3D = true;
};

// Plays the sounds of the game. It keeps the players of every clip and hands out the first that is idle.
class SoundManager : public ManagerBase {
public:
    // clang-format off
    enum class DefaultDropSounds {
        Default = 0, Glass = 10, Heavy = 15, Wood = 20, Clothes = 25, Paper = 30, Food = 35, Plastic = 40,
        Metal = 45, LightMetal = 50, Ball = 55, Custom = 99, None = 100
    };
    // clang-format on
    enum class DefaultConsumeSounds { Default = 0, Bite = 10, Drink = 15, Custom = 99, None = 100 };
    struct DropData;
    struct ConsumeData;
    struct SoundData;

    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SoundManager"};
    static void Describe(Description<SoundManager>& type);

    int GetOrder() const override { return ManagerOrder::SOUND_MANAGER; }
    void HandleStart(ManagerRunner& runner) override;

    static SoundManager* GetSoundManager();  // of the first manager runner

    AudioController* Play(AudioClip* clip, const SoundSettings& how = {});
    // The volume is a share of the one in the table.
    AudioController* Play(DefaultDropSounds type, const SoundSettings& how = {});
    AudioController* Play(DefaultConsumeSounds type, const SoundSettings& how = {});
    // A player that is set up, but does not play yet.
    AudioController* Get(AudioClip* clip, const SoundSettings& how = {});
    // A player for the caller to drive. It is the caller's own when it is locked or follows a target.
    AudioController* Allocate(AudioClip* clip, bool lockController, bool is3D = false,
                              Transform* target = nullptr);
    // The player that a component keeps for its own sound. It is made when it is first needed, and anew when
    // it is gone; none without a clip.
    static AudioController* Own(Ref<AudioController>& kept, AudioClip* clip, const Component& at,
                                const OwnSound& how = {});
    // Without a sound manager or a clip, nothing sounds.
    static AudioController* PlaySound(AudioClip* clip, const SoundSettings& how = {});
    static void PlayHere(AudioClip* clip, const Component& at);  // once, at full volume
    void LockAudio(const AudioClip& clip);  // leaves the clip's players to those who hold them

    const DropData* GetDropData(DefaultDropSounds type) const;
    const ConsumeData* GetFoodSoundData(DefaultConsumeSounds type) const;
    Camera* GetListener();

    Ref<SoundManagerData> soundManagerData;

private:
    AudioController& Take(AudioClip& clip);
    AudioController& MakeController(AudioClip* clip);

    Ref<AudioController> instanceExample;  // all others are copies of this one
    Ref<Camera> listener;
    std::map<int, std::vector<Ref<AudioController>>> controllers;  // by the clip's instance number
};

// clang-format off
template <>
inline constexpr auto EnumerationOf<SoundManager::DefaultDropSounds> = Enumeration(
    {"Core", "Framework.Core.Managers.SoundManager+DefaultDropSounds"},
    {{"Default", 0}, {"Glass", 10}, {"Heavy", 15}, {"Wood", 20}, {"Clothes", 25}, {"Paper", 30}, {"Food", 35},
     {"Plastic", 40}, {"Metal", 45}, {"LightMetal", 50}, {"Ball", 55}, {"Custom", 99}, {"None", 100}});
// clang-format on
template <>
inline constexpr auto EnumerationOf<SoundManager::DefaultConsumeSounds> =
    Enumeration({"Core", "Framework.Core.Managers.SoundManager+DefaultConsumeSounds"},
                {{"Default", 0}, {"Bite", 10}, {"Drink", 15}, {"Custom", 99}, {"None", 100}});
