/*
 * Loads the sample scene and checks the colours at a few places at three moments, about 1, 2 and 3
 * seconds in. The same place must show the sky at one moment and a body part at another, which
 * proves that something moved.
 */
#include "engine/assets/SceneFile.h"
#include "engine/drawing/Camera.h"
#include "tests/Screen.h"

// The sample as it looks on a screen of half the usual size.
class AnimationSample : public Screen {
protected:
    AnimationSample() : Screen(683, 384) { SceneFile::Load("samples/animation"); }

    static Color32 At(Vector2 place) {
        const Vector2 pixel = Camera::GetMain()->WorldToScreen(place);
        return Look()->GetPixel(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    }
};

TEST_F(AnimationSample, ABirdFliesAndARobotWaves) {
    const Color32 sky{0xDD, 0xF3, 0xE4}, feathers{0x8F, 0xD3, 0xFF}, wing{0x5B, 0xA7, 0xD1},
        paint{0xF5, 0x9A, 0x6B};
    const Vector2 belly{-2.55f, 0.13f}, above{-3.27f, 1.1f}, raisedHand{3.55f, 0.2f}, hand{3.2f, -1.1f};
    Play(1, 1 / 30.f);
    EXPECT_EQ(At(belly), feathers);
    EXPECT_EQ(At(above), sky);
    EXPECT_EQ(At(raisedHand), paint);
    EXPECT_EQ(At(hand), sky);
    // At 1/30 this makes 29 frames, so the second look comes just before two seconds.
    Play(0.97f, 1 / 30.f);
    EXPECT_EQ(At(raisedHand), sky);
    EXPECT_EQ(At(hand), paint);
    Play(1.1f, 1 / 30.f);
    EXPECT_EQ(At(above), wing);
}
