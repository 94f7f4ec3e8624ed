/*
 * Checks how SoundManager lends out AudioController players for clips, and how those players fade,
 * end, raise events and limit their distances. The fixture builds a runner with one manager, and
 * the tests reach that manager through its static getter. A typical test asks for a player, lets
 * time pass with the inherited Play(seconds), then reads the player's state. The clips have known
 * lengths, so the waits are chosen to land just before or just after a sound's end.
 */
#include "engine/assets/Assets.h"
#include "engine/objects/Lifecycle.h"
#include "framework/core/ManagerRunner.h"
#include "framework/sound/AudioController.h"
#include "framework/sound/SoundManagerData.h"
#include "tests/Game.h"

namespace {

using Drop = SoundManager::DefaultDropSounds;
using Consume = SoundManager::DefaultConsumeSounds;

// Counts the start and end events of one player. It is a Component, so a test has to add it to a
// GameObject before calling ListenTo.
struct Ear : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Ear"};
    static void Describe(Description<Ear>& type) { type.Extends<Component>(); }
    void Started(Object*) { ++starts; }
    void Ended(Object*) { ++ends; }
    void ListenTo(AudioController& player) {
        player.OnSoundStart += {this, &Ear::Started};
        player.OnSoundEnd += {this, &Ear::Ended};
    }
    int starts = 0, ends = 0;
};

class SoundPools : public Game {
protected:
    // The member initialisers below run before this body, so data is already valid when the
    // manager receives it. The held object lives until the constructor returns and so spans both
    // the creation of the runner and the assignment of its managers.
    SoundPools() {
        HooksHeld held;
        auto& runner = GameObject::Make("runner").AddComponent<ManagerRunner>();
        auto* manager = New<SoundManager>();
        manager->soundManagerData = data;
        runner.instanceManagers = {manager};
    }
    static AudioClip* MakeClip(const std::string& name, float seconds = 0.5f) {
        auto* clip = New<AudioClip>();
        clip->SetName(name);
        // At 1000 samples per second on one channel, the default 0.5 seconds gives 500 zero
        // samples.
        clip->SetSamples(std::vector<float>(static_cast<std::size_t>(seconds * 1000)), 1, 1000);
        return clip;
    }
    static SoundManager& Sounds() { return *SoundManager::GetSoundManager(); }
    static Transform& MakeToy() { return GameObject::Make("toy").GetTransform(); }

    SoundManagerData* data = New<SoundManagerData>();
    AudioClip* pop = MakeClip("pop");
};

}  // namespace

TEST_F(SoundPools, LendTheFirstIdlePlayerOfTheClip) {
    Transform& toy = MakeToy();
    AudioController* first =
        Sounds().Play(pop, {.volume = 0.3f, .is3D = true, .target = &toy, .distance = 2});
    AudioController* second = Sounds().Play(pop);
    EXPECT_NE(first, second);
    EXPECT_EQ(second->GetName(), "sound_pop");
    EXPECT_EQ(second->GetHideFlags(), DoNotSave);
    EXPECT_EQ(first->GetParent(), &toy);
    EXPECT_FLOAT_EQ(first->GetSource()->volume, 0.3f);
    EXPECT_FLOAT_EQ(first->GetMinDistance(), 2);
    EXPECT_FLOAT_EQ(first->GetSpread(), 90);
    EXPECT_EQ(second->GetPlayID(), first->GetPlayID() + 1);
    // Outlasts the 0.5 second clip, so both players are idle afterwards.
    Play(0.6f);

    first->Play(MakeClip("bell"));  // whatever it was used for, the next one gets it as new
    first->SetPitch(2);
    first->DestroyWhenFinished = true;
    first->Stop();
    // Both players are idle here, and the earlier one is chosen. Clip, volume, pitch, 3D state,
    // destroy flag and parent must all be back to their defaults.
    EXPECT_EQ(Sounds().Allocate(pop, false), first);
    EXPECT_EQ(first->GetSource()->clip, Ref<AudioClip>(pop));
    EXPECT_FLOAT_EQ(first->GetVolume(), 1);
    EXPECT_FLOAT_EQ(first->GetPitch(), 1);
    EXPECT_FALSE(first->Is3D() || first->DestroyWhenFinished);
    EXPECT_EQ(first->GetParent(), &Sounds().GetManagerRunner()->GetTransform());
    first->Play();

    // The destroyed player must drop out of the choice, which leaves the idle second one.
    DestroyNow(&first->GetGameObject());
    EXPECT_EQ(Sounds().Play(pop), second);
    // Locking while the player is still in use keeps it from being lent again once it stops.
    Sounds().LockAudio(*pop);
    second->Stop();
    EXPECT_NE(Sounds().Play(pop), second);
    EXPECT_EQ(Sounds().Play(nullptr), nullptr);

    SoundManager& sounds = Sounds();  // others may still play a farewell when the runner is gone
    DestroyNow(&sounds.GetManagerRunner()->GetGameObject());
    EXPECT_EQ(sounds.Play(pop), nullptr);
    EXPECT_EQ(sounds.Allocate(pop, true), nullptr);
}

TEST_F(SoundPools, AllocatedPlayersStayWithTheirTargetOrOwner) {
    Transform &bell = MakeToy(), &otherBell = MakeToy();
    // A target or a lock reserves a player even while it is silent. Only the last of these four
    // has neither, so the plain Play below must pick it although it was made last.
    AudioController* kept = Sounds().Allocate(pop, false, true, &bell);
    AudioController* other = Sounds().Allocate(pop, false, true, &otherBell);
    AudioController* locked = Sounds().Allocate(pop, true);
    AudioController* shared = Sounds().Allocate(pop, false);
    Sounds().Play(pop);
    EXPECT_TRUE(shared->IsPlaying());
    EXPECT_FALSE(kept->IsPlaying() || other->IsPlaying() || locked->IsPlaying());
    EXPECT_EQ(kept->GetParent(), &bell);
    // Allocate still hands out a player for a null clip, whereas Play returns null.
    EXPECT_EQ(Sounds().Allocate(nullptr, false)->GetName(), "empty_sound");
}

TEST_F(SoundPools, TablesGiveClipAndVolume) {
    // Two rows share Wood to show that the first match wins, with 0.8 and not 0.1.
    data->dropSounds = {{Drop::Wood, pop, 0.8f}, {Drop::Wood, MakeClip("later"), 0.1f}};
    data->consumingSounds = {{Consume::Bite, {pop}, 0.6f}, {Consume::Drink, {}, 1}};
    EXPECT_FLOAT_EQ(Sounds().Play(Drop::Wood)->GetVolume(), 0.8f);
    // The requested volume scales the one in the table: 0.5 * 0.8 = 0.4. A negative request, as in
    // the next line, leaves the table's 0.8 as it is.
    EXPECT_FLOAT_EQ(Sounds().Play(Drop::Wood, {.volume = 0.5f})->GetVolume(), 0.4f);
    EXPECT_FLOAT_EQ(Sounds().Play(Drop::Wood, {.volume = -1})->GetVolume(), 0.8f);
    EXPECT_FLOAT_EQ(Sounds().Play(Consume::Bite)->GetVolume(), 0.6f);
    // A row without clips gives null silently; only a missing row, as for LightMetal below, logs a
    // warning.
    EXPECT_EQ(Sounds().Play(Consume::Drink), nullptr);
    EXPECT_EQ(log.Count(LogLevel::Warning), 0);
    EXPECT_EQ(Sounds().Play(Drop::LightMetal), nullptr);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Dropsound not found: LightMetal"));
    EXPECT_EQ(Sounds().Play(Consume::Default), nullptr);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "ConsumeSound not found: Default"));
}

TEST_F(SoundPools, EveryMaterialHasItsShippedDropSound) {
    auto* shipped = Assets::Load<SoundManager>("managers/sound.json");
    ASSERT_TRUE(shipped);
    for (const EnumMember& member : TypeOf<Drop>().Details().members) {
        const SoundManager::DropData* row = shipped->GetDropData(Drop(member.value));
        // Compares two truths, so it fails both when a member below Custom lacks an audible clip
        // and when Custom or a later member has one.
        EXPECT_EQ(row && row->clip && row->clip->GetLength() > 0, member.value < int(Drop::Custom))
            << member.name;
    }
}

TEST_F(SoundPools, FadesEndWithTheVolumeOfTheNextPlayback) {
    AudioClip* song = MakeClip("song", 10);
    AudioController* player = Sounds().Play(song, {.volume = 0.8f, .fadeOut = true});
    Play(0.5f);
    // The fade lowers the volume by a fixed amount per second: 0.8 - 0.5 = 0.3. Scaling the
    // starting volume over one second would give 0.4, outside the tolerance.
    EXPECT_NEAR(player->GetVolume(), 0.3f, 0.05f);
    player->FadeOut(0.5f);  // a second one in between doesn't lose it
    Play(0.6f);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_FLOAT_EQ(player->GetVolume(), 0.8f);

    player->FadeOut();
    Play(0.2f);
    player->Stop();
    EXPECT_FLOAT_EQ(player->GetVolume(), 0.8f);

    player->FadeIn(0.5f);
    Play(0.1f);
    // The fade-in climbs from the current 0.8 instead of starting at zero.
    EXPECT_TRUE(player->GetVolume() > 0.8f && player->GetVolume() < 1.1f);
    player->FadeOut(0.5f);
    Play(0.6f);
    EXPECT_FALSE(player->IsPlaying());

    player = Sounds().Play(song, {.delay = 0.2f, .fadeIn = true, .fadeOut = true});
    EXPECT_FALSE(player->IsPlaying());
    Play(0.3f);
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_FLOAT_EQ(player->GetVolume(), 1);
}

TEST_F(SoundPools, PlayersTellWhenASoundStartsAndEnds) {
    AudioController* player = Sounds().Get(pop);
    Ear& ear = GameObject::Make("ear").AddComponent<Ear>();
    ear.ListenTo(*player);
    player->Play();
    Play(0.45f);
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_EQ(ear.ends, 0);
    // Brings the total to 0.55 seconds, just past the clip's 0.5.
    Play(0.1f);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(ear.ends, 1);
    player->Play();
    player->Stop();
    // Long enough for the stopped sound to have run out, which proves that Stop discards its end
    // event.
    Play(0.6f);
    EXPECT_EQ(ear.ends, 1);
    player->Play(0.3f);
    player->Stop();  // takes back the play, not its end
    // The delayed play still counts as a start, and its end arrives within 0.6 seconds, before
    // delay plus clip length (0.3 + 0.5 = 0.8) would have passed.
    Play(0.6f);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(ear.starts, 3);
    EXPECT_EQ(ear.ends, 2);
}

TEST_F(SoundPools, PlayersCanEndWithTheirSound) {
    for (float delay : {0.f, 0.2f}) {
        // A Ref is needed because it turns false once the player is destroyed, which a raw pointer
        // could not show.
        Ref<AudioController> player = Sounds().Get(pop);
        player->DestroyWhenFinished = true;
        player->Play(delay);
        // Stops 0.1 seconds short of the clip's end, with the delay added on top; the next wait
        // passes it.
        Play(delay + 0.4f);
        EXPECT_TRUE(player);
        Play(0.2f);
        EXPECT_FALSE(player);
    }
}

TEST_F(SoundPools, PlayersKeepDistancesWithinReason) {
    AudioController* player = Sounds().Get(pop);
    struct {
        // A minimum of 600 gives 1, so it is not clamped to the nearest limit. Spread goes in as a
        // share of a circle: 0.5 * 360 = 180, while 2 and 600 give 0.
        float given, min, max, spread;
    } cases[] = {{0, 1, 500, 0}, {600, 1, 500, 0}, {2, 2, 2, 0}, {0.5f, 0.5f, 0.5f, 180}};
    for (auto [given, min, max, spread] : cases) {
        player->SetMinDistance(given);
        player->SetMaxDistance(given);
        player->SetSpread(given);
        EXPECT_EQ(player->GetMinDistance(), min);
        EXPECT_EQ(player->GetMaxDistance(), max);
        EXPECT_EQ(player->GetSpread(), spread);
    }
    // Zero comes last on purpose, since the check after the loop expects the Custom mode that it
    // leaves on the source.
    for (int rolloff : {1, 2, 0}) {
        player->SetRolloff(rolloff);
        EXPECT_EQ(player->GetRolloff(), rolloff);
    }
    EXPECT_EQ(player->GetSource()->rolloff, AudioSource::RolloffMode::Custom);
}
