#include <cstdlib>

#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundDevice.h"
#include "tests/Game.h"

namespace {

class Sound : public Game {
protected:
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

}  // namespace

TEST_F(Sound, EndsWhenItsLengthIsOverWithOrWithoutADevice) {
    for (bool withDevice : {false, true}) {
        if (withDevice) {
            setenv("ALSOFT_DRIVERS", "null", 1);
            ASSERT_TRUE(SoundDevice::Open());
        }
        AudioClip& clip = MakeClip(0.5f, 2);
        EXPECT_FLOAT_EQ(clip.GetLength(), 0.5f);
        AudioSource& source = MakeSource(clip);
        EXPECT_FALSE(source.IsPlaying());
        source.Play();
        EXPECT_EQ(Frames(source), 10);
        source.pitch = 2;
        source.Play();
        EXPECT_EQ(Frames(source), 5);

        source.Play();
        DestroyNow(source.clip);
        source.clip = &MakeClip(0.5f);
        source.Play();
        EXPECT_EQ(Frames(source), 5);

        source.loop = true;
        source.Play();
        Play(3);
        EXPECT_TRUE(source.IsPlaying());
        source.loop = false;
        EXPECT_LE(Frames(source), 5);

        source.Play();
        source.Stop();
        EXPECT_FALSE(source.IsPlaying());
        source.Play();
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
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
    source.GetGameObject().SetActive(true);  // one that plays when created begins again
    EXPECT_TRUE(source.IsPlaying());
    source.SetEnabled(false);
    EXPECT_FALSE(source.IsPlaying());
    source.playWhenCreated = false;
    source.SetEnabled(true);
    EXPECT_FALSE(source.IsPlaying());
}
