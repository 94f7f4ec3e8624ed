/*
 * Plays a lock of two rows with two picture buttons each, which opens when both rows show the same
 * pictures. The fixture wires rows and buttons before the first Play; the tests then click through
 * Show and read codePatterns and unlocked, watch a sprite blink after a reset, or start with
 * button states out of range.
 */
#include "content/first-world/VelmoraFirstCodedCabinet.h"
#include "tests/Game.h"

class CodeBar : public Game {
protected:
    using Button = VelmoraFirstOnClickChangeSprite;

    CodeBar() {
        GameObject& object = GameObject::Make("Bar");
        bar = &object.AddComponent<VelmoraFirstCodedCabinet>();
        bar->nrOfChilds = 2;
        for (auto& row : rows) {
            Transform& parent = GameObject::Make("Row", object.GetTransform()).GetTransform();
            bar->parentsToAnimate.push_back(&parent);
            for (Button*& button : row) {
                GameObject& part = GameObject::Make("Button", parent);
                part.AddComponent<SpriteRenderer>();
                button = &part.AddComponent<Button>();
                // Pictures run from 0 to 11, so that some numbers have two digits.
                button->sprites.resize(12);
            }
        }
    }
    void Show(int row, int first, int second) {
        // Clicks until the picture is there, so it must be one that clicking can reach, or the
        // loop never ends.
        for (const auto& [button, picture] : {std::pair{rows[row][0], first}, {rows[row][1], second}})
            while (button->spriteState != picture) button->ChangeSprite();
    }

    VelmoraFirstCodedCabinet* bar;
    std::array<std::array<Button*, 2>, 2> rows{};
};

TEST_F(CodeBar, ComparesPicturesAndNotTheirDigits) {
    Play(0.1f);
    Show(0, 1, 11);
    Show(1, 0, 1);
    Show(1, 11, 1);
    // Pictures 1, 11 and 11, 1 both read 111 when joined, yet the lock stays shut until the second
    // row shows 1, 11 too.
    EXPECT_EQ(bar->codePatterns, (List<Text>{"111", "111"}));
    EXPECT_FALSE(bar->unlocked);
    Show(1, 1, 11);
    EXPECT_TRUE(bar->unlocked);
}

TEST_F(CodeBar, AttractsNowAndThenWithOneAnimationAtATime) {
    // A round takes 5 + 1 + 2 = 8 seconds with this delay, so about 5 fit in 40; another animation
    // alongside would hide the sprite more often.
    bar->resetDelay = 5;
    Play(0.1f);
    Show(0, 3, 4);
    Show(1, 3, 4);
    ASSERT_TRUE(bar->unlocked);
    bar->ResetCodeBar();
    EXPECT_FALSE(bar->unlocked);
    int timesHidden = 0;
    for (bool wasShown = true; Time::Now() < 40;) {
        Play(0.1f);
        const bool isShown = rows[0][0]->GetComponent<SpriteRenderer>()->IsEnabled();
        // Counts only the change from shown to hidden, so a sprite that stays hidden over several
        // looks counts once.
        timesHidden += wasShown && !isShown;
        wasShown = isShown;
    }
    EXPECT_NEAR(timesHidden, 40 / 8, 1);  // a pause and two columns, a second each, and the delay
}

TEST_F(CodeBar, ADamagedNumberMeansTheNearestPicture) {
    // Set before the first Play, which brings both into range: -5 ends at 0 and 99 at 11.
    rows[0][0]->spriteState = -5;
    rows[0][1]->spriteState = 99;
    Play(0.1f);
    EXPECT_EQ(rows[0][0]->spriteState, 0);
    EXPECT_EQ(rows[0][1]->spriteState, 11);
}
