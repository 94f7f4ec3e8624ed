/*
 * Checks when audio sources start, stop and run out, and what the mixed sound is like. Timing
 * tests use silent clips and count engine steps, with and without a device. The others open a
 * device in memory, let the game run and examine the recording. Taking the recording also empties
 * it, so each check covers just the time since the one before, and some calls serve only to throw
 * a stretch away.
 */
#include <cmath>
#include <numbers>

#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundDevice.h"
#include "tests/Game.h"

namespace {

class Sound : public Game {
protected:
    // Silence at 1000 samples a second. The sample count covers all channels together, so two
    // channels need twice as many for the same length.
    static AudioClip& MakeClip(float seconds, int channels = 1) {
        AudioClip& clip = *New<AudioClip>();
        clip.SetSamples(std::vector<float>(static_cast<std::size_t>(seconds * 1000 * channels)), channels,
                        1000);
        return clip;
    }
    static AudioSource& MakeSource(AudioClip& clip) {
        auto& source = GameObject::Make("source").AddComponent<AudioSource>();
        source.clip = &clip;
        return source;
    }
    // Frames until it is over.
    static int Frames(const AudioSource& source, float frame = 0.05f) {
        int frames = 0;
        for (; source.IsPlaying() && frames < 1000; ++frames) Engine::Step(frame);
        return frames;
    }
};

// Plays an even tone that goes on and on, and listens.
class SoundInMemory : public Sound {
protected:
    SoundInMemory() {
        SoundDevice::OpenInMemory();
        // One second at 22050 samples holds exactly 100 waves, so the loop joins end to start
        // without a jump.
        std::vector<float> wave(22050);
        for (std::size_t i = 0; i < wave.size(); ++i)
            wave[i] = std::sin(2 * std::numbers::pi_v<float> * 100 * static_cast<float>(i) / 22050);
        AudioClip& clip = *New<AudioClip>();
        clip.SetSamples(wave, 1, 22050);
        source = &MakeSource(clip);
        source->loop = true;
        source->Play();
        // Lets the start of the tone pass and drops it, so tests begin with an even sound.
        Play(0.5f);
        SoundDevice::TakeRecording();
    }
    ~SoundInMemory() override { SoundDevice::Close(); }

    struct Heard {
        float loudest = 0, sharpestStep = 0;
    };
    // Compares each sample with the one two places back, so that in a recording of interleaved
    // stereo a channel is measured against itself. A click shows up as a large step.
    static Heard Listen() {
        const std::vector<float> recording = SoundDevice::TakeRecording();
        Heard heard;
        for (std::size_t i = 2; i < recording.size(); ++i) {
            heard.loudest = std::max(heard.loudest, std::abs(recording[i]));
            heard.sharpestStep = std::max(heard.sharpestStep, std::abs(recording[i] - recording[i - 2]));
        }
        return heard;
    }

    AudioSource* source;
};

}  // namespace

TEST_F(SoundInMemory, NeverClicks) {
    Play(2);
    const Heard tone = Listen();
    EXPECT_GT(tone.loudest, 0.5f);
    EXPECT_LT(tone.sharpestStep, 0.02f);

    // Allows 0.2 seconds for fading out, in which no step may be much sharper than the tone's own,
    // and then demands complete silence.
    const auto expectSoftEnd = [&](const char* what) {
        Play(0.2f);
        EXPECT_LT(Listen().sharpestStep, 2 * tone.sharpestStep) << what;
        Play(0.1f);
        EXPECT_EQ(Listen().loudest, 0) << what;
    };
    // A quarter of the wave's 0.01 seconds. Breaking off here would make the largest jump.
    Play(0.0025f, 0.0025f);  // to the wave's crest
    Engine::Pause();
    expectSoftEnd("paused");
    Engine::Resume();
    Play(0.5f);
    EXPECT_FLOAT_EQ(Listen().loudest, tone.loudest);
    source->Stop();
    expectSoftEnd("stopped");
}

// A stopped loop fades slowly enough to be heard between 0.05 and 0.1 seconds after the stop, but
// already weaker than before.
TEST_F(SoundInMemory, WhatGoesOnAndOnDoesNotBreakOff) {
    Play(0.1f);
    const float full = Listen().loudest;
    source->Stop();
    Play(0.05f);
    Listen();
    Play(0.05f);
    const float ending = Listen().loudest;
    EXPECT_GT(ending, 0.2f * full);
    EXPECT_LT(ending, 0.9f * full);
}

TEST_F(SoundInMemory, EqualSoundsThatStartTogetherAreAsLoudAsTheLoudest) {
    Play(0.1f);
    const float full = Listen().loudest;
    source->Stop();
    Play(0.2f);
    Listen();
    const auto drop = [this](float volume) {
        AudioSource& plate = MakeSource(*source->clip);
        plate.volume = volume;
        plate.Play();
    };
    // All four start in the same frame with the same clip. Added up they would reach 0.6 of full
    // loudness, but only the loudest, 0.2, may be heard.
    for (const float volume : {0.1f, 0.2f, 0.1f, 0.2f}) drop(volume);
    // Half a second is 50 whole waves, so the sound that is dropped next is in step with this one
    // and their peaks add up to 0.4. The clip lasts a second, so the first is still playing then.
    Play(0.5f);
    EXPECT_NEAR(Listen().loudest, 0.2f * full, 0.01f);
    drop(0.2f);  // later, it is a sound of its own
    Play(0.2f);
    EXPECT_NEAR(Listen().loudest, 0.4f * full, 0.01f);
}

TEST_F(SoundInMemory, GoesOnAtTheNextLoudspeaker) {
    Play(0.5f);
    const float loudest = Listen().loudest;
    SoundDevice::Close();
    // The source keeps playing while no device is open, and is heard again once there is one.
    Play(0.3f);
    SoundDevice::OpenInMemory();
    Play(0.5f);
    EXPECT_FLOAT_EQ(Listen().loudest, loudest);
    source->Stop();  // and is nowhere left behind
    Play(0.2f);
    Listen();
    Play(0.2f);
    EXPECT_EQ(Listen().loudest, 0);
}

TEST_F(Sound, EndsWhenItsLengthIsOverWithOrWithoutADevice) {
    for (bool withDevice : {false, true}) {
        // The first round doesn't open a device at all; the second requires that opening succeeds.
        ASSERT_EQ(withDevice && SoundDevice::Open(), withDevice);
        AudioClip& clip = MakeClip(0.5f, 2);
        EXPECT_FLOAT_EQ(clip.GetLength(), 0.5f);
        AudioSource& source = MakeSource(clip);
        EXPECT_FALSE(source.IsPlaying());
        source.Play();
        // Half a second in frames of 0.05 makes 10. At double pitch the clip is over in 5.
        EXPECT_EQ(Frames(source), 10);
        source.pitch = 2;
        source.Play();
        EXPECT_EQ(Frames(source), 5);

        source.Play();
        // Destroys the clip in the middle of playing. The source must take a new one and play it
        // in full, still at double pitch.
        DestroyNow(source.clip);
        source.clip = &MakeClip(0.5f);
        source.Play();
        EXPECT_EQ(Frames(source), 5);

        source.loop = true;
        source.Play();
        Play(3);
        EXPECT_TRUE(source.IsPlaying());
        source.loop = false;
        // Ending the loop lets the current pass finish, which takes at most 0.25 seconds or 5
        // frames.
        EXPECT_LE(Frames(source), 5);

        source.Play();
        source.Stop();
        EXPECT_FALSE(source.IsPlaying());
        source.Play();
        // Another clip ends what was playing; the source doesn't carry on with the new one until
        // Play is called.
        source.clip = &MakeClip(1);
        EXPECT_FALSE(source.IsPlaying());
        source.Play();
        DestroyNow(source.clip);
        EXPECT_FALSE(source.IsPlaying());
        Engine::Step(0.1f);
        SoundDevice::Close();
    }
}

TEST_F(Sound, PlaysOnlyWhileItsObjectIsActive) {
    AudioSource& source = MakeSource(MakeClip(1));
    source.GetGameObject().SetActive(false);
    // Play has no effect on an inactive object.
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
    source.GetGameObject().SetActive(true);  // one that plays when created begins again
    EXPECT_TRUE(source.IsPlaying());
    source.SetEnabled(false);
    EXPECT_FALSE(source.IsPlaying());
    // Without this, enabling the source would start it again, as activating the object did above.
    source.playWhenCreated = false;
    source.SetEnabled(true);
    EXPECT_FALSE(source.IsPlaying());
}
