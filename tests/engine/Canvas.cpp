/*
 * Checks that a canvas image is drawn over the camera's picture and takes touches, by reading
 * pixels back from a screen in memory. The camera stands off to the side and fills only the middle
 * half of the screen, which must not matter to the canvas.
 */
#include "engine/ui/Canvas.h"

#include <filesystem>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/ui/Image.h"
#include "tests/Game.h"

class Canvases : public Game {
protected:
    Canvases() {
        Drawing::Open({.place = Drawing::Place::Memory, .width = 200, .height = 100});
        auto& camera = GameObject::Make("camera").AddComponent<Camera>();
        camera.GetTransform().SetPosition({50, 0, -10});
        camera.backgroundColor = {1, 0, 0, 1};
        camera.viewport = {0.25f, 0, 0.5f, 1};
        image = &GameObject::Make("image", GameObject::Make("canvas").AddComponent<Canvas>().GetTransform())
                     .AddComponent<Image>();
    }
    ~Canvases() override {
        Drawing::Close();
        // The screen size outlives the fixture, so it is set back for whatever runs next.
        Drawing::SetScreenSize({1366, 768});
    }

    static Color32 At(int x, int y) {
        // The process id keeps test processes that run side by side from writing the same file.
        const std::string file =
            std::filesystem::temp_directory_path() / ("canvas" + std::to_string(getpid()) + ".png");
        Drawing::Screenshot(file);
        Ref<Texture2D> screen = New<Texture2D>();
        screen->LoadFile(file);
        std::filesystem::remove(file);
        return screen->GetPixel(x, y);
    }
    static bool IsTouchTaken(Vector2 at) {
        Input::Down(0, at);
        // The touch is asked about while the finger is still down, one step after it landed; the
        // time played after Up lets it end before the next.
        Engine::Step(0.1f);
        const bool isTaken = Input::IsOverUI(0);
        Input::Up(0);
        Play(0.3f, 0.1f);
        return isTaken;
    }

    Image* image;
};

TEST_F(Canvases, LieOverTheWorldAndTakeItsTouches) {
    image->color = {0, 0, 1, 0.5f};
    // Half blue over full red gives 255 * 0.5 = 127.5 for each, and the tolerance of 1 allows
    // either rounding.
    EXPECT_NEAR(At(100, 50).r, 127, 1);
    EXPECT_NEAR(At(100, 50).b, 127, 1);
    // The corner lies outside the camera's viewport, which spans x from 50 to 150, and the image
    // takes the touch even there.
    EXPECT_TRUE(IsTouchTaken({199, 99}));

    image->size = {3.84f, 3.84f};  // a quarter of the screen, from its middle
    // Moved by half its size, the image begins at the middle of the screen, so it covers (110, 60)
    // but neither (90, 60) to the left nor (110, 40) below.
    image->GetTransform().SetPosition({1.92f, 1.92f});
    EXPECT_EQ(At(90, 60).b, 0);
    EXPECT_NEAR(At(110, 60).b, 127, 1);
    EXPECT_EQ(At(110, 40).b, 0);
    EXPECT_TRUE(IsTouchTaken({110, 60}));
    EXPECT_FALSE(IsTouchTaken({90, 60}));
    image->raycastTarget = false;
    EXPECT_FALSE(IsTouchTaken({110, 60}));
}
