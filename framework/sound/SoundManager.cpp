/*
 * Turns a clip, or a row of the sound table, into a player that is set up and, for Play, started.
 * The versions of Play for drop and consume sounds look up a row, work out its volume and end in
 * the version for clips. Players come from Take, which reuses an idle one of the same clip or has
 * MakeController copy a template. What Play and Get return stays in the pool of its clip, so it
 * can serve somebody else later. All of this needs managerRunner, under whose transform players
 * are made; without it Play, Get and Allocate give null.
 */
#include "framework/sound/SoundManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/math/Random.h"
#include "engine/objects/Copy.h"
#include "engine/types/Enumerator.h"
#include "framework/core/ManagerRunner.h"
#include "framework/sound/AudioController.h"
#include "framework/sound/SoundManagerData.h"

namespace {

constexpr int LinearRolloff = 2;

// Makes the player a child of the target, so that it moves along with it. The rolloff is linear
// between the two distances.
void Follow(AudioController& player, Transform& target, bool is3D, float minDistance, float maxDistance) {
    player.Set3D(is3D);
    player.SetMinDistance(minDistance);
    player.SetMaxDistance(maxDistance);
    player.SetRolloff(LinearRolloff);
    player.SetParent(&target);
}

// The first row of a type wins, so a second one with the same type is never reached. The result
// points into the array and holds only as long as the array is left as it is.
template <class Row, class Sound>
const Row* FindRow(const Array<Row>& rows, Sound type) {
    auto found = std::ranges::find(rows, type, &Row::type);
    return found == rows.end() ? nullptr : &*found;
}

// Returns null as an AudioController, so that it can stand as the other branch where a row is
// looked up.
template <class Sound>
AudioController* Missing(const char* table, Sound type) {
    // The inner brackets matter: they build a string first, whereas table and the literal alone
    // are two character pointers, which cannot be added.
    Log::Warning(table + (" not found: " + Enumerator{&TypeOf<Sound>(), static_cast<int>(type)}.ToText()));
    return nullptr;
}

// A negative volume takes the row's as it is, any other is multiplied with it. For a row at 0.5, a
// setting of 0.8 gives 0.4, and -1 gives 0.5. The settings come by value, so those of the caller
// stay unchanged.
SoundSettings At(float volume, SoundSettings how) {
    how.volume = how.volume < 0 ? volume : volume * how.volume;
    return how;
}

}  // namespace

void SoundManager::Describe(Description<SoundManager>& type) {
    type.Extends<ManagerBase>().SceneOnly("soundManagerData", &SoundManager::soundManagerData);
}

void SoundManager::DropData::Describe(Description<DropData>& type) {
    type.Saved("type", &DropData::type).Saved("clip", &DropData::clip).Saved("volume", &DropData::volume);
}

void SoundManager::ConsumeData::Describe(Description<ConsumeData>& type) {
    type.Saved("type", &ConsumeData::type)
        .Saved("clips", &ConsumeData::clips)
        .Saved("volume", &ConsumeData::volume);
}

void SoundManager::SoundData::Describe(Description<SoundData>& type) {
    type.Saved("name", &SoundData::name)
        .Saved("audio", &SoundData::audio)
        .Saved("volume", &SoundData::volume);
}

void SoundManagerData::Describe(Description<SoundManagerData>& type) {
    type.Extends<DataAsset>()
        .SceneOnly("gameStartSound", &SoundManagerData::gameStartSound)
        .SceneOnly("dropSounds", &SoundManagerData::dropSounds)
        .SceneOnly("consumingSounds", &SoundManagerData::consumingSounds)
        .SceneOnly("dailyGiftPopup", &SoundManagerData::dailyGiftPopup)
        .SceneOnly("dailyGiftReveal", &SoundManagerData::dailyGiftReveal)
        .SceneOnly("dailyGiftCollect", &SoundManagerData::dailyGiftCollect);
}

void SoundManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    listener = Camera::GetMain();
    if (soundManagerData) Play(soundManagerData->gameStartSound);
}

SoundManager* SoundManager::GetSoundManager() { return ManagerRunner::Find<SoundManager>(); }

Camera* SoundManager::GetListener() {
    // Asks again whenever the kept camera is empty, as when there was no main camera yet in
    // HandleStart.
    if (!listener) listener = Camera::GetMain();
    return listener;
}

AudioController* SoundManager::Play(AudioClip* clip, const SoundSettings& how) {
    if (!clip || !managerRunner) return nullptr;
    AudioController& player = Take(*clip);
    player.Set3D(how.is3D);
    if (how.target) {
        Follow(player, *how.target, how.is3D, how.distance, 30);
        player.SetSpread(0.25f);
    }
    player.SetLoop(how.loop);
    player.SetVolume(how.volume);
    // Equal flags mean a plain start, whether neither or both are set. Only this branch passes on
    // the delay; a single fade starts without it.
    if (how.fadeIn == how.fadeOut) {
        player.Play(how.delay);
    } else if (how.fadeIn) {
        player.FadeIn();
    } else {
        player.FadeOut();
    }
    return &player;
}

// The warning is for a missing row or a missing table. A row without a clip gives null silently,
// from the version of Play for clips.
AudioController* SoundManager::Play(DefaultDropSounds type, const SoundSettings& how) {
    const DropData* row = GetDropData(type);
    return row ? Play(row->clip, At(row->volume, how)) : Missing("Dropsound", type);
}

AudioController* SoundManager::Play(DefaultConsumeSounds type, const SoundSettings& how) {
    const ConsumeData* row = GetFoodSoundData(type);
    return row ? Play(row->GetClip(), At(row->volume, how)) : Missing("ConsumeSound", type);
}

// Without a target, is3D and distance are not looked at here. The delay and the fades are left to
// the caller. The player stays in the pool and counts as idle until it plays, so start it before
// asking for the same clip again.
AudioController* SoundManager::Get(AudioClip* clip, const SoundSettings& how) {
    if (!clip || !managerRunner) return nullptr;
    AudioController& player = Take(*clip);
    if (how.target) Follow(player, *how.target, how.is3D, how.distance, 25);
    player.SetLoop(how.loop);
    player.SetVolume(how.volume);
    return &player;
}

AudioController* SoundManager::Allocate(AudioClip* clip, bool lockController, bool is3D, Transform* target) {
    if (!managerRunner) return nullptr;
    // Without a clip there is no pool to look in, so a new player is made each time and is never
    // shared.
    AudioController& player = clip ? Take(*clip) : MakeController(nullptr);
    if (target) Follow(player, *target, is3D, 1, 25);
    // One that stays with a target would otherwise be carried off by whoever plays the clip next.
    if (clip && (lockController || target)) std::erase(controllers[clip->GetInstanceID()], Ref(&player));
    return &player;
}

AudioController* SoundManager::Own(Ref<AudioController>& kept, AudioClip* clip, const Component& at,
                                   const OwnSound& how) {
    // A player that is already kept is returned as it is, even if the clip or the settings differ
    // now.
    SoundManager* sounds = kept || !clip ? nullptr : GetSoundManager();
    if (!sounds) return kept;
    // Handing over a transform makes Allocate take the player out of the pool, even when
    // how.locked is false.
    kept = sounds->Allocate(clip, how.locked, how.is3D, &at.GetTransform());
    if (kept) kept->SetLoop(how.loop);
    return kept;
}

AudioController* SoundManager::PlaySound(AudioClip* clip, const SoundSettings& how) {
    SoundManager* sounds = clip ? GetSoundManager() : nullptr;
    return sounds ? sounds->Play(clip, how) : nullptr;
}

void SoundManager::PlayHere(AudioClip* clip, const Component& at) {
    PlaySound(clip, {.is3D = true, .target = &at.GetTransform()});
}

// Forgets the whole pool of the clip, playing or not. The next Take for it starts from an empty
// pool and makes a new player.
void SoundManager::LockAudio(const AudioClip& clip) { controllers.erase(clip.GetInstanceID()); }

// Callers must have checked managerRunner. The pool has no upper limit: it grows by one whenever
// all of its players are busy. With two playing and one idle the idle one is reused; with three
// playing a fourth is made.
AudioController& SoundManager::Take(AudioClip& clip) {
    std::vector<Ref<AudioController>>& pool = controllers[clip.GetInstanceID()];
    // Must come before the search below, which calls IsPlaying on every entry and cannot do so on
    // an empty one.
    std::erase_if(pool, [](AudioController* player) { return !player; });
    auto idle = std::ranges::find_if(pool, [](AudioController* player) { return !player->IsPlaying(); });
    if (idle == pool.end()) return *pool.emplace_back(&MakeController(&clip));
    (*idle)->BeAsNew(clip, managerRunner->GetTransform());
    return **idle;
}

AudioController& SoundManager::MakeController(AudioClip* clip) {
    Transform& home = managerRunner->GetTransform();
    // The template is made with the first player, and again should it be gone. It is not in any
    // pool, so Take never hands it out.
    if (!instanceExample) {
        GameObject& object = GameObject::Make("instanceExample", home);
        object.AddComponent<AudioSource>().dopplerLevel = 0;
        instanceExample = &object.AddComponent<AudioController>();
        instanceExample->GetSource();
    }
    AudioController& player = Copy(*instanceExample, &home);
    player.SetName(clip ? "sound_" + clip->GetName() : "empty_sound");
    player.GetSource()->clip = clip;
    return player;
}

// Null stands for a missing table as well as for a missing row.
const SoundManager::DropData* SoundManager::GetDropData(DefaultDropSounds type) const {
    return soundManagerData ? FindRow(soundManagerData->dropSounds, type) : nullptr;
}

const SoundManager::ConsumeData* SoundManager::GetFoodSoundData(DefaultConsumeSounds type) const {
    return soundManagerData ? FindRow(soundManagerData->consumingSounds, type) : nullptr;
}

// Picks anew on each call, so the same type can sound different each time. Each clip has its own
// pool in the manager.
AudioClip* SoundManager::ConsumeData::GetClip() const { return Random::Pick(clips); }
