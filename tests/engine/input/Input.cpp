/*
 * Feeds finger and key events in and checks what each frame shows of them. Events gather between
 * frames, and Frame() steps the engine once and writes the touches down as a short text. A touch
 * must be seen to begin before it can be seen to end, so events that come too fast for that are
 * spread over later frames.
 */
#include "engine/input/Input.h"

#include "tests/Game.h"

namespace {

class Input_ : public Game {
protected:
    // The touches as this frame shows them: finger, phase and x.
    static std::string Frame() {
        // The phase picks its letter by number, so the letters must stand in the order of the
        // enum's values.
        Engine::Step(0.1f);
        std::string all;
        for (const Touch& touch : Input::GetTouches())
            all += std::to_string(touch.fingerId) + "BMSEC"[static_cast<int>(touch.phase)] +
                   std::to_string(static_cast<int>(touch.position.x)) + " ";
        return all;
    }
};

}  // namespace

TEST_F(Input_, FingersComeMoveAndGo) {
    Input::Down(7, {1, 0});
    Input::Down(3, {2, 0});
    EXPECT_EQ(Frame(), "7B1 3B2 ");
    Input::Move(7, {4, 0});
    Input::Move(7, {5, 0});
    // Two moves within a frame show as one, at the last place. The finger that did not move is
    // still listed.
    EXPECT_EQ(Frame(), "7M5 3S2 ");
    Input::Move(7, {6, 0});
    Input::Up(7);
    Input::Down(7, {9, 0});
    // The end takes this frame, so the new touch waits for the next. There it comes after finger
    // 3, as a new one.
    EXPECT_EQ(Frame(), "7E6 3S2 ");
    EXPECT_EQ(Frame(), "3S2 7B9 ");
}

TEST_F(Input_, EveryTouchThatBeganEnds) {
    Input::Down(1, {1, 0});
    Input::Move(1, {2, 0});
    Input::Up(1);
    Input::Down(1, {3, 0});
    Input::Up(1);
    // Five events in one frame take four to show, since the move is merged into the end at 2.
    EXPECT_EQ(Frame(), "1B1 ");
    EXPECT_EQ(Frame(), "1E2 ");
    EXPECT_EQ(Frame(), "1B3 ");
    EXPECT_EQ(Frame(), "1E3 ");
    EXPECT_EQ(Frame(), "");

    Input::Down(1, {1, 0});
    Frame();
    Input::Down(1, {2, 0});  // the window missed its end
    // The old touch is cancelled where it last was, and the new one at 2 begins a frame later.
    EXPECT_EQ(Frame(), "1C1 ");
    Input::Down(5, {5, 0});
    Input::CancelAll();
    // Comes after the cancelling, so it adds no second end to the touch.
    Input::Up(1);
    EXPECT_EQ(Frame(), "1B2 5B5 ");
    EXPECT_EQ(Frame(), "1C2 5C5 ");
    EXPECT_EQ(Frame(), "");
}

TEST_F(Input_, TheBackKeyIsPressedForAFrame) {
    Input::Back();
    Frame();
    EXPECT_TRUE(Input::WasBackPressed());
    Frame();
    EXPECT_FALSE(Input::WasBackPressed());
}
