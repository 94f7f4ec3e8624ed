/*
 * Renders sample scenes and judges them by their pixels. A test plays for a while, takes a picture
 * with Look, then asks which share of a rectangle has a fitting colour; without a new Look it
 * would measure an old picture.
 */
#include "engine/assets/SceneFile.h"
#include "tests/Screen.h"

// The samples as they look on the screen.
class EffectSamples : public Screen {
protected:
    EffectSamples() : Screen(683, 384) {}

    void Look() { screen = Screen::Look(); }
    // In world units around the middle, for the usual camera.
    Color32 At(Vector2 place) const {
        // One unit is 50 pixels and the middle is half of 683 by 384, so (-6.5, 3.5) is read at
        // pixel (16, 367).
        return screen->GetPixel(static_cast<int>(341.5f + place.x * 50),
                                static_cast<int>(192 + place.y * 50));
    }
    // The share of a rectangle's pixels that fit.
    template <class Fits>
    float Share(Rect where, Fits fits) const {
        // Steps of 0.02 units are one pixel each. An empty rectangle would give 0 / 0, which
        // satisfies no comparison.
        int count = 0, fitting = 0;
        for (float x = where.x; x < where.Max().x; x += 0.02f)
            for (float y = where.y; y < where.Max().y; y += 0.02f, ++count) fitting += fits(At({x, y}));
        return static_cast<float>(fitting) / static_cast<float>(count);
    }

    Ref<Texture2D> screen;
};

TEST_F(EffectSamples, FountainSmokeAndConfetti) {
    SceneFile::Load("samples/particles");
    Play(1.5f, 1 / 30.f);
    Look();
    const Color32 sky{0x2B, 0x3A, 0x55};
    auto isWater = [](Color32 c) { return c.b > 200 && c.r < c.b; };
    auto isSmoke = [](Color32 c) { return c.r > 120 && std::abs(c.r - c.g) < 25; };
    auto isPaper = [](Color32 c) { return std::max({c.r, c.g, c.b}) > 200 && std::min({c.r, c.b}) < 110; };
    EXPECT_GT(Share({-4.2f, -2.8f, 0.4f, 1.5f}, isWater), 0.3f);
    EXPECT_GT(Share({-0.4f, -2.8f, 0.8f, 1.5f}, isSmoke), 0.8f);
    EXPECT_GT(Share({1.5f, -1.5f, 5, 3.5f}, isPaper), 0.02f);
    EXPECT_EQ(At({-6.5f, 3.5f}), sky);
    EXPECT_EQ(Share({-6, 1.5f, 3, 2}, [&](Color32 c) { return c != sky; }), 0);  // drops fall back
}

TEST_F(EffectSamples, WaterStaysLevelInASwingingGlass) {
    const Scene& scene = SceneFile::Load("samples/liquid");
    auto isWater = [](Color32 c) { return c.b > 200 && c.r < 130; };
    const Transform* glass = scene.GetRoots()[1]->GetTransform().Find("Glass");
    // Collects the widest swing to both sides, to prove that the level was checked in a tilted
    // glass.
    float leftmost = 0, rightmost = 0;
    for (int i = 0; i < 20; ++i) {
        Play(0.1f, 1 / 30.f);
        leftmost = std::min(leftmost, DeltaAngle(0, glass->GetAngle()));
        rightmost = std::max(rightmost, DeltaAngle(0, glass->GetAngle()));
        Look();
        EXPECT_GT(Share({-0.7f, 0, 1.4f, 0.35f}, isWater), 0.8f);
        EXPECT_EQ(Share({-3, 0.45f, 6, 2}, isWater), 0);
        EXPECT_EQ(Share({-3, -3, 6, 0.9f}, isWater), 0);
    }
    EXPECT_LT(leftmost, -20);
    EXPECT_GT(rightmost, 20);
}
