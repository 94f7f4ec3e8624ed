/*
 * Presses the parrot of the pirate ship for a while, lets go and watches whether it listens, shown
 * by microphone and bar, and whether it talks afterwards, shown by its wings. The checks rest on
 * the time since the release.
 */
#include "engine/ui/Image.h"
#include "tests/assets/BigRoom.h"

namespace {

class Parrot : public BigRoom {
protected:
    Parrot() : BigRoom("W2_PirateShip") {}

    static void Press(float seconds) {
        const Vector2 parrot = PositionOf(Find("parrot"));
        See(parrot);
        Hand::Press(parrot);
        Play(seconds);
    }
    static float Bar() { return Find("Bar").GetComponent<Image>()->fillAmount; }
    static bool IsMicrophoneSeen() { return Find("Microphone").GetComponent<Image>()->IsEnabled(); }
    // The wings move all the time while it talks.
    static bool Talks() {
        // Looks twenty times, 0.02 seconds apart, because a single look could fall between two
        // beats. It therefore uses up 0.4 seconds itself.
        bool spread = false;
        for (int i = 0; i < 20; ++i, Play(0.02f)) spread |= IsThere("Spread");
        return spread;
    }
};

}  // namespace

TEST_F(Parrot, ListensAndThenTalksForAsLong) {
    const auto talk = [] {
        Press(2);
        EXPECT_TRUE(IsMicrophoneSeen());
        EXPECT_NEAR(Bar(), 0.24f, 0.02f);
        Input::Up(0);
        Play(1);
        EXPECT_FALSE(IsMicrophoneSeen());
        EXPECT_EQ(Bar(), 0);
        EXPECT_TRUE(Talks());
        Play(1);
        // By now 1 + 0.4 + 1 = 2.4 seconds have gone by since the release.
        EXPECT_FALSE(Talks());
    };
    OnEachVisit(talk);
}

TEST_F(Parrot, AnswersAMereTapLongEnoughToBeSeen) {
    for (int tap = 0; tap < 2; ++tap) {  // the end of the first answer doesn't cut the second one short
        Press(0.1f);
        Input::Up(0);
        Play(0.6f);
    }
    EXPECT_TRUE(Talks());
    Play(0.5f);
    EXPECT_FALSE(Talks());
}

TEST_F(Parrot, TakesNoNoticeOfAPressThatCameTooEarly) {
    Press(0.5f);
    Input::Up(0);
    Play(0.1f);
    // Comes 0.1 seconds after the release.
    Press(1.5f);
    EXPECT_FALSE(IsMicrophoneSeen());
    Input::Up(0);
    Play(0.5f);
    EXPECT_FALSE(Talks());
}
