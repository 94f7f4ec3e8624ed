/*
 * Packs rectangles into a sheet and sprites into textures, and checks where they land. The packer
 * keeps a list of free rectangles, picks one by a choice rule and cuts what is left of it in two
 * by a split rule. The builder opens another texture when the present ones have no room.
 */
#include "serializer/engine/AtlassBuilder.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture2D.h"
#include "tests/Game.h"

using Choice = GuillotinePacker::FreeRectChoiceHeuristic;
using Split = GuillotinePacker::GuillotineSplitHeuristic;

class Atlass : public Game {};

TEST_F(Atlass, PlacesRectanglesWhereTheyFitBest) {
    auto insert = [](GuillotinePacker& packer, int width, int height) {
        return packer.Insert(width, height, Choice::RectBestAreaFit, Split::SplitMinimizeArea);
    };
    GuillotinePacker packer(2048, 2048);
    EXPECT_EQ(insert(packer, 104, 54), (RectInt{0, 0, 104, 54}));
    // Below remain 2048 - 54 = 1994 rows at full width, and to the right 2048 - 104 = 1944 columns
    // of height 54. The next, small one goes into the smaller of the two.
    EXPECT_EQ(packer.FreeRectangles, (std::vector<RectInt>{{0, 54, 2048, 1994}, {104, 0, 1944, 54}}));
    EXPECT_EQ(insert(packer, 10, 10), (RectInt{104, 0, 10, 10}));
    // A height of 0 means that nothing fitted. The free rectangles stay as they were, so the next
    // one still fills its space exactly.
    EXPECT_EQ(insert(packer, 3000, 10).height, 0);
    EXPECT_EQ(insert(packer, 2048, 1994), (RectInt{0, 54, 2048, 1994}));

    // Both have an area of 200, and the first wins the tie.
    packer.FreeRectangles = {{0, 0, 10, 20}, {50, 0, 20, 10}};
    EXPECT_EQ(insert(packer, 5, 5).x, 0);
}

TEST_F(Atlass, ChoosesAndCutsInEveryWay) {
    struct Case {
        Choice choice;
        int x;
    };
    for (auto [choice, x] : {Case{Choice::RectBestAreaFit, 1},
                             {Choice::RectBestShortSideFit, 2},
                             {Choice::RectBestLongSideFit, 1},
                             {Choice::RectWorstAreaFit, 3},
                             {Choice::RectWorstShortSideFit, 3},
                             {Choice::RectWorstLongSideFit, 2}}) {
        GuillotinePacker packer(1, 1);
        // A square of 10 leaves 4 and 4 in the first, 0 and 30 in the second, 20 and 20 in the
        // third. The areas are 196, 400 and 900. Each rule picks its lowest or highest from these.
        packer.FreeRectangles = {{1, 0, 14, 14}, {2, 0, 10, 40}, {3, 0, 30, 30}};
        EXPECT_EQ(packer.Insert(10, 10, choice, Split::SplitShorterAxis).x, x) << static_cast<int>(choice);
    }
    for (int method = 0; method < 6; ++method) {
        GuillotinePacker packer(100, 90);
        packer.Insert(20, 30, Choice::RectBestAreaFit, static_cast<Split>(method));
        // What is left below the rectangle is first in the list. It spans all 100 columns after a
        // horizontal cut and just 20 otherwise.
        bool isHorizontal = packer.FreeRectangles[0].width == 100;
        EXPECT_EQ(isHorizontal, method == 1 || method == 3 || method == 5) << method;
    }
}

TEST_F(Atlass, LargeTexturesGetOneOfTheirOwn) {
    AtlassBuilder builder(64, 64);
    auto add = [&](int width, int height) {
        Texture2D* texture = Texture2D::Make(width, height, {1, 2, 3, 4});
        return builder.CreateSprite(*texture, "sprite", {0.5f, 0.5f}, 100, {}).GetTexture();
    };
    Texture2D *first = add(50, 50), *second = add(50, 50), *large = add(100, 10);
    EXPECT_NE(first, second);
    // A border of 2 on each side makes 104 out of 100, so the last pixel, 99 and 9, lands on 101
    // and 11.
    EXPECT_EQ(large->GetWidth(), 104);
    EXPECT_EQ(large->GetPixel(101, 11), (Color32{1, 2, 3, 4}));
    // With its border it needs 8, and 54 of the first texture's 64 are taken, so it still fits
    // there.
    EXPECT_EQ(add(4, 4), first);
}
