/*
 * Checks the engine's curves, eases, colours, paints, noise, rotations and random numbers against
 * values worked out beforehand. Most tests run a table of cases and allow a small error. Beside
 * ordinary values they ask for the edges, such as empty curves, times outside the keys, black and
 * vectors without length, which must give a defined result.
 */
#include <gtest/gtest.h>

#include "engine/math/AnimationCurve.h"
#include "engine/math/Ease.h"
#include "engine/math/Gradient.h"
#include "engine/math/Noise.h"
#include "engine/math/Paints.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Random.h"

TEST(Curves, RunSmoothlyThroughTheirKeys) {
    // From 0 at time 1 to 4 at time 3. Time 1.5 is a quarter of the way, where the smooth course
    // has 0.15625 of the height, thus 0.625.
    AnimationCurve curve = AnimationCurve::EaseInOut(1, 0, 3, 4);
    AnimationCurve steps;
    float infinity = std::numeric_limits<float>::infinity();
    // Infinite slopes hold the value until the next key. Two keys share time 1, and the later one
    // wins there, hence 5.
    steps.keys = {{0, 1, 0, infinity}, {1, 2, infinity, 0}, {1, 5, 0, 0}, {2, 6, 0, 0}};
    AnimationCurve loop = AnimationCurve::Linear(0, 0, 2, 2), swing = loop;
    loop.preWrapMode = loop.postWrapMode = WrapMode::Loop;
    // Back and forth over 2 units: 2.5 is half a unit on the way back, which gives 1.5. A loop
    // would give 0.5, yet at exactly 2 it still shows its end.
    swing.preWrapMode = swing.postWrapMode = WrapMode::PingPong;
    struct {
        const AnimationCurve& curve;
        float time, value;
    } cases[] = {
        {curve, 0, 0},       {curve, 1.5f, 0.625f}, {curve, 2, 2},        {curve, 9, 4},
        {steps, 0.5f, 1},    {steps, 1, 5},         {steps, 3, 6},        {AnimationCurve(), 1, 0},
        {loop, 2.5f, 0.5f},  {loop, -0.5f, 1.5f},   {loop, 2, 2},         {swing, 2.5f, 1.5f},
        {swing, 4.5f, 0.5f}, {swing, -0.5f, 0.5f},  {swing, -3.5f, 0.5f},
    };
    for (const auto& [curve, time, value] : cases) EXPECT_NEAR(curve.Evaluate(time), value, 1e-5) << time;
}

TEST(Curves, EasesLeadFromNoneToAll) {
    // Taken from the type's description, so an ease added there is tested without a change here.
    const std::vector<EnumMember>& eases = TypeOf<Ease>().Details().members;
    EXPECT_FALSE(eases.empty());
    for (const EnumMember& member : eases) {
        SCOPED_TRACE(member.name);
        const Ease ease{member.value};
        EXPECT_NEAR(Evaluate(ease, 0), 0, 1e-6);
        EXPECT_EQ(Evaluate(ease, 1), 1);
        for (int step = 0; step < 100; ++step)  // without a jump
            EXPECT_NEAR(Evaluate(ease, step / 100.f), Evaluate(ease, (step + 1) / 100.f), 0.2f);
    }
    struct {
        Ease ease;
        float time, value;
    } cases[] = {
        {Ease::InSine, 0.5f, 0.292893f},     {Ease::OutQuad, 0.5f, 0.75f},
        {Ease::InOutCubic, 0.25f, 0.0625f},  {Ease::InQuint, 0.5f, 0.03125f},
        {Ease::OutExpo, 0.5f, 0.96875f},     {Ease::InCirc, 0.6f, 0.2f},
        {Ease::OutBack, 0.5f, 1.0876975f},   {Ease::InOutBack, 0.25f, -0.0996818f},
        {Ease::OutElastic, 0.5f, 1.015625f}, {Ease::OutBounce, 0.5f, 0.765625f},
        {Ease::InBounce, 0.5f, 0.234375f},
    };
    for (auto [ease, time, value] : cases)
        EXPECT_NEAR(Evaluate(ease, time), value, 1e-5) << static_cast<int>(ease);
    EXPECT_NEAR(Evaluate(Ease::OutElastic, 0.25f, 2), 1.1767767f, 1e-3);
    // An unknown ease gives back the time itself. The second number must lie just past the last
    // ease, so it has to move if one is added behind InOutBounce.
    for (const int unknown : {-5, static_cast<int>(Ease::InOutBounce) + 1, 1000})  // from a damaged save
        EXPECT_EQ(Evaluate(static_cast<Ease>(unknown), 0.25f), 0.25f) << unknown;
}

TEST(Curves, ColoursHaveAHue) {
    struct {
        Color color;
        HSV hsv;
    } cases[] = {
        {{1, 0, 0, 1}, {0, 1, 1}},
        {{0, 0.5f, 0.5f, 1}, {0.5f, 1, 0.5f}},
        {{1.2f, 0.6f, 0.9f, 1}, {11 / 12.f, 0.5f, 1.2f}},
        {{0.3f, 0.3f, 0.3f, 1}, {0, 0, 0.3f}},
        {{0.2f, 0.1f, 0.8f, 1}, {0.690476f, 0.875f, 0.8f}},
        {{0, 0, 0, 1}, {0, 0, 0}},
    };
    for (const auto& [color, hsv] : cases) {
        const HSV found = HSV::Of(color);
        const Color back = hsv.ToColor();
        // The first entry names the pair so that the list's type can be deduced; the others follow
        // it.
        for (auto [value, wanted] : {std::pair(found.h, hsv.h),
                                     {found.s, hsv.s},
                                     {found.v, hsv.v},
                                     {back.r, color.r},
                                     {back.g, color.g},
                                     {back.b, color.b},
                                     {back.a, 1.f}})
            EXPECT_NEAR(value, wanted, 1e-5f) << color.r << " " << color.g << " " << color.b;
    }
    Gradient dusk;
    dusk.keys = {{0, {1, 1, 1, 1}}, {0.5f, {1, 0, 0, 1}}, {1, {0, 0, 0, 1}}};
    // Halfway between the white key and the red one. Times past the last key keep its colour.
    EXPECT_EQ(dusk.At(0.25f), (Color{1, 0.5f, 0.5f, 1}));
    EXPECT_EQ(dusk.At(7), (Color{0, 0, 0, 1}));
    EXPECT_EQ(Gradient().At(0.5f), Color::White());
}

// Paints must not mix as light does: the plain mean of blue and red has a value of only 0.6, where
// more than 0.9 is asked for.
TEST(Curves, PaintsMixBrightly) {
    const Color red{1, 0.2f, 0.3f, 1}, yellow{1, 0.9f, 0, 1}, blue{0, 0.6f, 0.9f, 1}, milk = Color::White();
    const struct {
        Color one, other;
        float hue, saturation;
    } cases[] = {
        {red, yellow, 0.08f, 0.9f},  // orange
        {yellow, blue, 0.29f, 1},    // green
        {blue, red, 0.79f, 0.9f},    // violet
        {red, milk, 0.98f, 0.4f},    // pink
        {red, red, 0.98f, 0.8f},
    };
    for (const auto& [one, other, hue, saturation] : cases) {
        const HSV mix = HSV::Of(MixPaints(one, other, 0.5f));
        EXPECT_NEAR(mix.h, hue, 0.02f) << hue;
        EXPECT_NEAR(mix.s, saturation, 0.02f) << hue;
        EXPECT_GT(mix.v, 0.9f) << hue;
        Color poured = one;
        // Each drop is one part of what is then in the pot. After 100 drops onto 100 parts both
        // have half, so the hue must match that of the single mixing.
        for (int drop = 1; drop <= 100; ++drop) poured = MixPaints(poured, other, 1.f / (100 + drop));
        EXPECT_NEAR(HSV::Of(poured).h, mix.h, 1e-3f) << hue;
    }
    for (const auto& [one, other, third] :
         {std::tuple{red, blue, yellow}, {yellow, blue, red}, {red, yellow, blue}}) {
        Color poured = MixPaints(one, other, 0.5f);
        // After 50 drops onto 100 parts each of the three paints makes up a third.
        for (int drop = 1; drop <= 50; ++drop) poured = MixPaints(poured, third, 1.f / (100 + drop));
        EXPECT_LT(HSV::Of(poured).v, 0.8f) << "muddy";
        EXPECT_GT(poured.r, 1.3f * poured.b) << "and brown";
    }
}

TEST(Curves, NoiseIsSmoothAndFillsItsRange) {
    float lowest = 1, highest = 0;
    for (int i = 0; i < 20000; ++i) {
        // Walks from -100 to 160 on seven rows, so places below zero are covered too.
        const Vector2 place{static_cast<float>(i) * 0.013f - 100, static_cast<float>(i % 7) * 0.31f};
        const float height = Noise(place);
        EXPECT_NEAR(height, Noise(place + Vector2{0.001f, 0.001f}), 0.01f);
        lowest = std::min(lowest, height);
        highest = std::max(highest, height);
    }
    EXPECT_GE(lowest, 0);
    EXPECT_LE(highest, 1);
    // Without these two, a noise that is the same everywhere would pass.
    EXPECT_LT(lowest, 0.15f);
    EXPECT_GT(highest, 0.85f);
}

TEST(Curves, TurnsAndDirectionsBlend) {
    // The short way from 350 to 20 degrees is 30 long and leads over 0. Blending the plain numbers
    // would give 185.
    const Quaternion half = Lerp(Quaternion::AboutZ(350), Quaternion::AboutZ(20), 0.5f);
    EXPECT_NEAR(half.AngleZ(), 5, 1e-3f);
    // Direction and length blend apart: halfway between the axes, and 3 between 2 and 4. A vector
    // of no length has no direction, so the other's is kept.
    const Vector3 between = Slerp({2, 0, 0}, {0, 4, 0}, 0.5f);
    EXPECT_NEAR(between.x, between.y, 1e-5f);
    EXPECT_NEAR(between.Length(), 3, 1e-5f);
    EXPECT_EQ(Slerp({0, 0, 0}, {0, 6, 0}, 0.5f), Vector3(0, 3, 0));
}

TEST(Curves, ChanceRepeatsItselfWhenSeeded) {
    Random::Seed(5);
    std::vector<int> first, second;
    for (int i = 0; i < 1000; ++i) first.push_back(Random::Range(-2, 3));
    // The same seed must start the same row of numbers again, whatever was drawn before.
    Random::Seed(5);
    for (int i = 0; i < 1000; ++i) second.push_back(Random::Range(-2, 3));
    EXPECT_EQ(first, second);
    EXPECT_EQ(std::ranges::min(first), -2);
    // For whole numbers the upper end is left out, so 3 never comes. An empty range gives its
    // start.
    EXPECT_EQ(std::ranges::max(first), 2);
    EXPECT_EQ(Random::Range(3, 3), 3);

    std::vector<int> left{1, 2, 3}, drawn;
    while (!left.empty()) drawn.push_back(Random::Draw(left));
    std::ranges::sort(drawn);
    EXPECT_EQ(drawn, (std::vector{1, 2, 3}));
    // The list is empty by now, which gives a zero and no failure. Likewise -1 says that there is
    // no other to choose.
    EXPECT_EQ(Random::Pick(left), 0);
    EXPECT_EQ(Random::Another(0, 0), -1);
    for (int i = 0; i < 100; ++i) EXPECT_NE(Random::Another(i % 3, 3), i % 3);
    for (int i = 0; i < 1000; ++i) {
        float value = Random::Range(2.f, 3.f);
        EXPECT_TRUE(value >= 2 && value <= 3);
    }
}
