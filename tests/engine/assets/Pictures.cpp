/*
 * Follows pictures from their SVG files to the pixels on the screen, and through being dropped
 * from memory and read again. The fixture opens a small drawing surface in memory with a camera,
 * Show puts a coloured square into the world, and At takes a screenshot and reads one pixel at a
 * place given in world units. Other tests look at the files alone: their size, their prepared form
 * and the faults that can be found in them.
 */
#include <ranges>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/SvgCheck.h"
#include "tests/GameWithFiles.h"

namespace {

constexpr Color32 Red{255, 0, 0}, Blue{0, 0, 255};

class Pictures : public GameWithFiles {
protected:
    // On the screen, a unit is 10 pixels wide.
    Pictures() {
        Drawing::Open({.place = Drawing::Place::Memory, .width = 80, .height = 40});
        auto& camera = GameObject::Make("camera").AddComponent<Camera>();
        camera.GetTransform().SetPosition({0, 0, -10});
        // Half the height in units: 4 units on 40 pixels make the 10 pixels for a unit that At
        // counts on.
        camera.orthographicSize = 2;
    }
    ~Pictures() override { Drawing::Close(); }

    // The colour's name serves as fill, file name and object name, so a second call with the same
    // colour writes over the first file.
    SpriteRenderer& Show(const std::string& color, int size, Vector2 position) const {
        const std::string length = std::to_string(size), path = color + ".svg";
        Write(path, "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + length + "\" height=\"" + length +
                        "\"><path fill=\"" + color + "\" d=\"M-9 -9h9999v9999h-9999z\"/></svg>");
        GameObject& object = GameObject::Make(color);
        object.GetTransform().SetPosition(position);
        // A hundred pixels of an SVG are one unit, so a page of 20 is 0.2 units wide and needs a
        // scale of 5.
        object.GetTransform().SetLocalScale({100.f / size, 100.f / size, 1});  // a unit on each side
        auto& renderer = object.AddComponent<SpriteRenderer>();
        renderer.sprite = Assets::Load<Sprite>(path);
        return renderer;
    }
    Color32 At(float x, float y) const {
        const std::string file = folder / "screen.png";
        Drawing::Screenshot(file);
        Ref<Texture2D> screen = New<Texture2D>();
        screen->LoadFile(file);
        // The world's origin is the middle of the screen, at pixel (40, 20); the place (1, 0) is
        // pixel (50, 20).
        return screen->GetPixel(static_cast<int>(40 + x * 10), static_cast<int>(20 + y * 10));
    }
};

}  // namespace

TEST_F(Pictures, SvgKeepsItsSizeInTheWorldAndHasTexelsToSpare) {
    Write("dot.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="60" height="30"></svg>)");
    auto* dot = Assets::Load<Sprite>("dot.svg");
    ASSERT_TRUE(dot);
    EXPECT_EQ(dot->GetBounds(), (Rect{-0.3f, -0.15f, 0.6f, 0.3f}));
    // The texture has two texels for each pixel of the page, while the bounds still follow the
    // page: 60 pixels are 0.6 units around the middle.
    EXPECT_EQ(dot->GetTexture()->GetWidth(), 120);
}

TEST_F(Pictures, WhatTheBuildPreparedIsWhatTheFileShows) {
    const std::string file = "assets/art/toys/duck.svg", copy = folder / "duck.svg";
    std::filesystem::create_directories(folder);
    std::filesystem::copy_file(file, copy);
    // The build must have prepared the shipped picture before this test runs. The copy has no
    // prepared form, so reading it means drawing the SVG, and both ways must give the same texels.
    ASSERT_TRUE(PictureFile::GetPreparedSize(file));
    ASSERT_FALSE(PictureFile::GetPreparedSize(copy));
    const Picture duck = PictureFile::Read(file);
    EXPECT_EQ(duck.texels, PictureFile::Read(copy).texels);

    // A prepared picture lies under build/pictures at the path of its source, here an absolute
    // one.
    const std::string prepared = "build/pictures/" + copy;
    PictureFile::Prepare(copy, prepared);
    EXPECT_EQ(PictureFile::GetPreparedSize(copy), duck.size);
    // Opened for reading and writing, the file isn't cut, so just its first byte changes. The
    // prepared form then no longer counts and Read goes back to the SVG.
    std::fstream(prepared).put('x');  // another width
    EXPECT_FALSE(PictureFile::GetPreparedSize(copy));
    EXPECT_EQ(PictureFile::Read(copy).size, duck.size);
    // This lies outside the fixture's folder and has to be removed here.
    std::filesystem::remove_all("build/pictures/" + folder.string());
}

TEST_F(Pictures, TellWhatOfThemCantBeSeen) {
    // With a stroke of 8 and round ends, the line covers 6 to 14 across and -1 to 24 down. A page
    // of 20 by 24 thus cuts 1 off the top, and one that ends at 12 and 21 cuts 2 off the right and
    // 3 off the bottom.
    const std::string line =
        R"(<path d="M10 3 V20" stroke="red" stroke-width="8" stroke-linecap="round"/></svg>)";
    const std::string cut = "it is cut at the ", beyond = " beyond its page";
    const std::map<std::string, std::vector<std::string>> faults{
        {R"(<svg width="20" height="24">)" + line, {cut + "top, where it reaches 1" + beyond}},
        {R"(<svg width="20" height="25" viewBox="0 -1 20 25">)" + line, {}},
        {R"(<svg width="12" height="22" viewBox="0 -1 12 22">)" + line,
         {cut + "right, where it reaches 2" + beyond, cut + "bottom, where it reaches 3" + beyond}},
        {R"(<svg width="12" height="22" overflow="hidden">)" + line, {}},
        {R"(<svg width="9" height="9"><text>A</text><g mask="#m"/></svg>)",
         {"<text> can't be drawn", "mask can't be drawn"}},
        {R"(<svg width="9" height="9"><linearGradient x1="0%" x2="1"/></svg>)",
         {"a gradient's x2=\"1\" is drawn wrongly: give it in percent"}},
        {R"(<svg width="9" height="9"><radialGradient gradientUnits="userSpaceOnUse" cx="4" r="50%"/></svg>)",
         {"a gradient's r=\"50%\" is drawn wrongly: give it as a plain number"}},
    };
    for (const auto& [svg, expected] : faults) EXPECT_EQ(SvgCheck::FindFaults(svg), expected) << svg;
}

// Small ones share a texture on the device, where each reaches its own edges and no further.
TEST_F(Pictures, AreDrawnSideBySide) {
    Show("red", 20, {-1, 0});
    Show("blue", 30, {1, 0});
    // The squares reach half a unit from their middles, so these places lie just within them, and
    // (0, 0) lies in the gap between.
    for (float edge : {-0.45f, 0.f, 0.4f}) {
        EXPECT_EQ(At(-1 + edge, edge), Red) << edge;
        EXPECT_EQ(At(1 + edge, edge), Blue) << edge;
    }
    EXPECT_NE(At(0, 0), Red);
}

TEST_F(Pictures, LeaveMemoryAndComeBackWhenTheyAreNeeded) {
    SpriteRenderer& red = Show("red", 20, {});
    Texture2D& texture = *red.sprite->GetTexture();
    EXPECT_EQ(At(0, 0), Red);
    EXPECT_EQ(texture.ReadPixels().front(), Red);
    Texture2D::ReleaseFiles();
    // The last texel of a page of 20, which has 40 on each side. Asking for it brings the released
    // texels back from the file.
    EXPECT_EQ(texture.GetPixel(39, 39), Red);
    EXPECT_EQ(At(0, 0), Red);

    texture.GetPixels()[0] = Blue;  // from now on it is more than what the file holds
    std::ranges::fill(texture.GetPixels(), Blue);
    // A texture whose texels were handed out for writing must keep them, since reading the file
    // again would bring back red.
    Texture2D::ReleaseFiles();
    EXPECT_EQ(At(0, 0), Blue);
}

TEST_F(Pictures, ComeBackAfterTheDeviceWasLost) {
    Show("red", 20, {-1, 0});
    // This blue exists in memory alone, so after the loss it can't be read from a file as the red
    // one can.
    Show("blue", 20, {1, 0}).sprite = Sprite::Make(*Texture2D::Make(20, 20, Blue));
    // The device is reopened between the two rounds, so the first looks at it before the loss and
    // the second after it.
    for (int time = 0; time < 2; ++time, Drawing::Reopen()) {
        EXPECT_EQ(At(-1, 0), Red);
        EXPECT_EQ(At(1, 0), Blue);
    }
}

TEST_F(Pictures, LargeOnesAreReadAheadOrComeAFrameLater) {
    Show("red", 400, {});
    const auto frame = [] {
        Play(1 / 60.f);
        return Drawing::HasAllPictures();
    };
    EXPECT_TRUE(frame());
    // What was uploaded is gone now, and so large a picture isn't waited for: one frame goes by
    // without it.
    Drawing::Reopen();
    EXPECT_FALSE(frame());
    EXPECT_TRUE(frame());
    EXPECT_EQ(At(0, 0), Red);
}

TEST_F(Pictures, ThatAreMissingLeaveTheirSpritesEmpty) {
    Write("sheet.json", R"({"type": "Sprite", "texture": "gone.svg"})");
    // It hides the fixture's log and must be there before the sprite is loaded, to hear the error.
    LogRecorder log;
    ASSERT_TRUE(Assets::Load<Sprite>("sheet.json"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "There is no asset gone.svg"));
}

TEST_F(Pictures, AFrameReadsNoMoreThanItHasTimeFor) {
    Show("red", 600, {-1, 0});  // more than a frame's share
    Show("blue", 20, {1, 0});
    Play(1 / 60.f);
    // The red one has used up the first frame's time, so the blue one has to wait for the second.
    EXPECT_FALSE(Drawing::HasAllPictures());
    Play(1 / 60.f);
    EXPECT_TRUE(Drawing::HasAllPictures());
    Drawing::ReleasePictures();  // but for what is to be seen
    Play(1 / 60.f);
    // Both squares are in view and were kept, so a single frame is enough this time.
    EXPECT_TRUE(Drawing::HasAllPictures());
}
