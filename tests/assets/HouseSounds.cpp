/*
 * Checks what can be heard in the house's rooms, by looking at the playing audio sources or by
 * measuring the recorded output. GoogleTest builds a new fixture for every test, so the in-memory
 * device is opened before each body and closed after it. The tests enter a room, touch something
 * or just let time run with Play, and then ask the helpers what sounds. The helpers that read
 * sources see one moment only, so time has to be played before they are asked.
 */
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundDevice.h"
#include "framework/core/Clickable.h"
#include "tests/assets/RealHouse.h"

namespace {

// The house as it is heard.
class HouseSounds : public RealHouse {
protected:
    HouseSounds() {
        SoundDevice::OpenInMemory();
        Play(2);  // what greets the child is over
    }
    ~HouseSounds() override { SoundDevice::Close(); }

    // Gives one "parent: clip " entry per source that passes, so an empty string means that
    // nothing happened. Loops, flat sounds with no spatial blend and silent sources are left out.
    // A source that passes must have a clip, and its object a parent.
    static std::string WhatHappens() {  // in the room, beside what the place itself sounds like
        std::string heard;
        for (const Scene* scene : Scene::GetOpen())
            for (const GameObject* object : GetObjects(scene))
                for (const auto* source : object->GetComponents<AudioSource>())
                    if (source->IsPlaying() && source->spatialBlend > 0 && !source->loop &&
                        source->volume > 0)
                        heard += object->GetParent()->GetName() + ": " + source->clip->GetName() + " ";
        return heard;
    }
    // Unlike WhatHappens, this counts loops and flat sounds too, but a source at volume 0.1 or
    // below is taken as unheard.
    static bool IsHeard(const std::string& clip) {
        for (const Scene* scene : Scene::GetOpen())
            for (const AudioSource* source : FindComponents<AudioSource>(scene))
                if (source->IsPlaying() && source->clip->GetName() == clip && source->volume > 0.1f)
                    return true;
        return false;
    }
    static float Loudest(float seconds) {
        // Drops what was recorded earlier, so that the peak comes from the coming seconds alone.
        SoundDevice::TakeRecording();
        Play(seconds);
        float loudest = 0;
        for (const float sample : SoundDevice::TakeRecording()) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
};

}  // namespace

TEST_F(HouseSounds, NobodyStacksOrDropsAnythingOnAFirstVisit) {
    for (const Room* room : rooms->Rooms) {
        rooms->GoToRoom(room->GetName(), 0.5f, 0);
        // Fifteen steps of 0.1 cover 1.5 seconds; looking after each one catches short sounds that
        // a single look at the end would miss.
        for (int moment = 0; moment < 15; ++moment) {
            Play(0.1f);
            EXPECT_EQ(WhatHappens(), "") << room->GetName();
        }
    }
}

TEST_F(HouseSounds, WhatLastsIsHeardAsLongAsItLasts) {
    const struct {
        const char *room, *toy, *over;
        Vector2 aside;
    } cases[] = {{"bathroom", "shower", "Dog", {0.8f, 0}}, {"kitchen", "jar-tomato", "pizza", {0, 0.4f}}};
    for (const auto& [room, toy, over, aside] : cases) {
        SCOPED_TRACE(toy);
        GoTo(room);
        const Vector2 target = PositionOf(Find(over)) + aside;
        LookAt(target.x);
        Hold(Find(toy), target);
        Play(1);
        // Ten windows of 0.4 seconds make 4 seconds. Each needs its own peak above 0.01, so a
        // sound that stops halfway fails from that part on.
        for (int part = 0; part < 10; ++part) EXPECT_GT(Loudest(0.4f), 0.01f) << part;
        LetGo();
        Play(1);
        EXPECT_LT(Loudest(0.4f), 0.001f);
    }
}

TEST_F(HouseSounds, ATapBringsOrEndsWhatGoesOnByItself) {
    const struct {
        const char *room, *thing, *sound;
        bool isHeardBefore;
    } cases[] = {{"garden", "rain-cloud", "rain", false},
                 {"W2_CampsiteRoom", "campfire", "fire", false},
                 {"W2_WitchHut", "Valve", "pour", false},
                 {"W2_PirateShip", "Wheel", "sea", true},
                 {"W2_PirateShip", "Wheel", "wind", false}};
    // Each thing is tapped twice, and the second tap must restore the first state: "pour" goes
    // from unheard to heard to unheard. The two "Wheel" rows run opposite ways, as "sea" stops
    // while "wind" starts.
    for (const auto& [room, thing, sound, isHeardBefore] : cases) {
        SCOPED_TRACE(thing);
        GoTo(room);
        const Vector2 at = PositionOf(Find(thing));
        LookAt(at.x);
        EXPECT_EQ(IsHeard(sound), isHeardBefore);
        Tap(at, 4);
        EXPECT_EQ(IsHeard(sound), !isHeardBefore);
        Tap(at, 3);
        EXPECT_EQ(IsHeard(sound), isHeardBefore);
    }
}

// What goes on for long is the sound of a place, such as a wood, and not of a wooden sign.
TEST_F(HouseSounds, ATouchIsAnsweredShortly) {
    for (const Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        // A button without a click sound counts as length 0 and passes.
        for (const Scene* scene : Scene::GetOpen())
            for (const Clickable* button : FindComponents<Clickable>(scene, true))
                EXPECT_LT(button->clickSound ? button->clickSound->GetLength() : 0, 3)
                    << room->GetName() << ": " << button->GetName();
    }
}

TEST_F(HouseSounds, InstrumentsPlay) {
    // Each name serves twice, as the object to find and as the clip that must play.
    for (const auto& [room, instrument] : {std::pair{"W2_Bedroom", "drum"}, {"W2_CampsiteRoom", "ukulele"}}) {
        GoTo(room);
        const Vector2 at = PositionOf(Find(instrument)) + Vector2{0, 0.4f};
        LookAt(at.x);
        Tap(at, 0.1f);
        EXPECT_TRUE(IsHeard(instrument)) << instrument;
    }
}
