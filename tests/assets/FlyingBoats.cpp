/*
 * Flies a boat up to the stars by simulated touches and checks how stars are joined to
 * constellations, by strokes or by taps. A test goes up, waits until the demonstration has cleared
 * its lines, draws on the one constellation that is shown, and may go down again. A finished
 * picture is replaced by the next, so the helpers ask for the shown one on each call, and they
 * need the view to be up there. A second fixture adds a small screen in memory to read the picture
 * of the passengers.
 */
#include "content/second-world/VelmoraSecondConstelations.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/particles/ParticleSystem.h"
#include "tests/assets/BigRoom.h"

namespace {

using Constellation = VelmoraSecondStarDrawerv2;

class FlyingBoats : public BigRoom {
protected:
    FlyingBoats() : BigRoom("W2_CampsiteRoom") {}

    static float ViewHeight() { return Camera::GetMain()->GetTransform().GetPosition().y; }
    static void GoUp() {
        Tap(PositionOf(Find("Moored Boat")));
        Play(1);
    }
    static void GoDown() { RealHouse::Tap(PositionOf(Find("Way Down"))); }
    // Besides the height of the view, the room must be free to slide again and no constellation
    // may be left active.
    void ExpectOnGround() const {
        EXPECT_NEAR(ViewHeight(), 3.84f, 0.01f);
        EXPECT_FALSE(rooms->GetCurrentRoom()->disableSlide);
        EXPECT_TRUE(ShownOnes().empty());
    }

    static std::vector<Constellation*> ShownOnes() {
        std::vector<Constellation*> shown;
        for (Constellation* each :
             Find("flying-boats").GetComponent<VelmoraSecondConstelations>()->constelations)
            if (each->GetGameObject().IsActive()) shown.push_back(each);
        return shown;
    }
    // Throws if none is active, as on the ground. A test that has to tell the old picture from the
    // next keeps its own reference.
    static Constellation& Shown() { return *ShownOnes().at(0); }
    static void WaitForDemonstration() { Play(8); }

    static Vector2 PlaceOf(const Clickable* star) { return star->GetTransform().GetPosition(); }
    static void TapStar(int index) { RealHouse::Tap(PlaceOf(Shown().nodes[index].selfClickable)); }
    // The flag is read just before each stroke, since earlier strokes may have joined the pair.
    // The pause after lifting the finger is needed too: one that returns to a star after 0.05 gets
    // no line.
    static void DrawAll() {
        for (const Constellation::Nodes& star : Shown().nodes)
            for (const Constellation::NeighbourStars& neighbour : star.neighbourStars) {
                if (neighbour.hasBeenConnected) continue;
                RealHouse::Hold(PlaceOf(star.selfClickable), PlaceOf(neighbour.neighbourStar));
                Input::Up(0);
                Play(0.3f);
            }
    }
    // Finds lines by the start of their names among the direct children. Those of the
    // demonstration count as well, and so does one that still hangs on a finger.
    static std::vector<Transform*> Lines() {
        std::vector<Transform*> lines;
        for (Transform* part : Shown().GetTransform().GetChildren())
            if (part->GetName().starts_with("star-line")) lines.push_back(part);
        return lines;
    }
    static Color ColorOf(const Transform* line) {
        return line->GetGameObject().GetComponentInChildren<SpriteRenderer>()->color;
    }
};

// With a small screen in memory, for the picture of those who fly.
class SeenFlyingBoats : public FlyingBoats {
protected:
    // The base constructor has run before the screen opens, and the destructor closes it before
    // the base is torn down.
    SeenFlyingBoats() { Drawing::Open({.place = Drawing::Place::Memory, .width = 228, .height = 128}); }
    ~SeenFlyingBoats() override { Drawing::Close(); }

    static std::ptrdiff_t CountPixelsAboveHull() {
        const Sprite& seen = *Find("Passengers").GetComponent<SpriteRenderer>()->sprite;
        const std::vector<Color32> pixels = seen.GetTexture()->ReadPixels();
        // Skips the first half of the pixels, which is the lower half of the picture with the
        // hull, and counts what is not fully transparent in the rest.
        return std::ranges::count_if(pixels | std::views::drop(pixels.size() / 2),
                                     [](Color32 pixel) { return pixel.a > 0; });
    }
};

}  // namespace

// Three visits: the first watches the demonstration to its end and then starts anew, the second
// interrupts it by tapping a star, the third watches again. Either way no line of it may remain.
TEST_F(FlyingBoats, OneTakesTheViewToAConstellationThatShowsHowItGoes) {
    for (int visit = 0; visit < 3; ++visit) {
        GoUp();
        EXPECT_NEAR(ViewHeight(), PositionOf(Find("Stars")).y, 0.01f);
        EXPECT_TRUE(IsThere("High Boat"));
        ASSERT_EQ(ShownOnes().size(), 1U);
        Play(3);
        EXPECT_GT(Lines().size(), 1U);
        if (visit == 1) {
            TapStar(0);
            EXPECT_TRUE(Shown().nodes[0].wasTapped) << "whoever begins to draw needn't look on";
        } else {
            WaitForDemonstration();
        }
        EXPECT_TRUE(Lines().empty());
        GoDown();
        ExpectOnGround();
        EXPECT_FALSE(IsThere("High Boat"));
        if (visit == 0) StartAnew();
    }
}

TEST_F(FlyingBoats, EachFlightShowsAnotherConstellation) {
    const Constellation* last = nullptr;
    for (int flight = 0; flight < 10; ++flight) {
        GoUp();
        Play(1);
        // exchange returns the constellation of the flight before and stores the present one. The
        // first flight is compared with null and passes; after that only direct neighbours have to
        // differ.
        EXPECT_NE(std::exchange(last, &Shown()), &Shown());
        GoDown();
    }
}

// Follows the number of lines. If 7 are needed, a tap on one leaves 6, a new one pulled from a
// star makes 7 while the finger is down, and letting go beside the stars gives 6 again.
TEST_F(FlyingBoats, LinesThatFingersDrawMakeTheConstellation) {
    GoUp();
    WaitForDemonstration();
    DrawAll();
    EXPECT_TRUE(Shown().CheckIfConstIsDone());
    EXPECT_TRUE(log.Has(LogLevel::Info, "Hold it's done"));
    ASSERT_EQ(static_cast<int>(Lines().size()), Shown().linesNeeded);
    EXPECT_EQ(ColorOf(Lines()[0]).b, 4 / 255.f);

    const Transform& line = *Lines()[0];
    RealHouse::Tap(line.TransformPoint({0.5f, 0}));
    EXPECT_EQ(static_cast<int>(Lines().size()), Shown().linesNeeded - 1);
    EXPECT_FALSE(Shown().CheckIfConstIsDone());

    const Vector2 star = PlaceOf(Shown().nodes[0].selfClickable);
    RealHouse::Hold(star, star + Vector2{0, 0.8f});
    EXPECT_EQ(static_cast<int>(Lines().size()), Shown().linesNeeded);
    LetGo();  // beside all stars
    EXPECT_EQ(static_cast<int>(Lines().size()), Shown().linesNeeded - 1);
}

// The finger starts beside the first star and runs through the pairs without being lifted: a star
// A with the ends B and C gives A, B, A, C. Passing 0.3 beside a star is near enough. The check
// before each move shows that nothing bursts until the last star is reached.
TEST_F(FlyingBoats, OneStrokeThroughAllStarsBringsFireworks) {
    GoUp();
    WaitForDemonstration();
    const auto isBursting = [] {
        return Shown().GetGameObject().GetComponentInChildren<ParticleSystem>()->IsAlive();
    };
    const Constellation& picture = Shown();
    const Vector2 first = PlaceOf(picture.animations[0].selfClickable);
    Input::Down(0, OnScreen(first - Vector2{0, 1.2f}));  // beside it
    Play(0.1f);
    for (const Constellation::AnimationNodes& start : Shown().animations)
        for (const Ref<Clickable>& end : start.otherClickables)
            for (const Clickable* star : {start.selfClickable.Get(), end.Get()}) {
                EXPECT_FALSE(isBursting());
                Input::Move(0, OnScreen(PlaceOf(star) + Vector2{0.3f, 0}));
                Play(0.1f);
            }
    EXPECT_TRUE(isBursting());
    LetGo();
    EXPECT_EQ(static_cast<int>(Lines().size()), Shown().linesNeeded);

    // Right after completion a touch does not change the picture, so this wait has to come first.
    Play(4);
    RealHouse::Hold(first, first + Vector2{1, 0});
    LetGo();
    EXPECT_NE(&Shown(), &picture) << "the next one can be drawn";
}

// The same touch beside the stars is tried right after completion, without effect, and 4 seconds
// later, when it brings the next picture. By then a tap on a line also does so instead of just
// removing the line.
TEST_F(FlyingBoats, ATouchAnywhereBringsTheNextPicture) {
    GoUp();
    WaitForDemonstration();
    DrawAll();
    const Constellation& picture = Shown();
    const auto touchTheSky = [beside = PositionOf(Find("Stars")) + Vector2{5, -2}] {
        RealHouse::Hold(beside, beside + Vector2{0.2f, 0});
        LetGo();
    };
    touchTheSky();
    EXPECT_EQ(&Shown(), &picture) << "it may be looked at";
    Play(4);
    touchTheSky();
    const Constellation& next = Shown();
    EXPECT_NE(&next, &picture);
    DrawAll();
    Play(4);
    RealHouse::Tap(Lines()[0]->TransformPoint({0.5f, 0}));
    EXPECT_NE(&Shown(), &next);
}

// Without a touch the picture is still there after 9 seconds and has been replaced after 14.
TEST_F(FlyingBoats, TheNextPictureAlsoComesByItself) {
    GoUp();
    WaitForDemonstration();
    DrawAll();
    const Constellation& picture = Shown();
    Play(9);
    EXPECT_EQ(&Shown(), &picture);
    Play(5);
    EXPECT_NE(&Shown(), &picture);
}

// Finger 1 rests on a star of a picture that finger 0 sends away. Lifting it afterwards must do no
// harm; the last step has no check of its own and only has to run through.
TEST_F(FlyingBoats, AFingerOnAStarMayStayWhileAnotherBringsTheNextPicture) {
    GoUp();
    WaitForDemonstration();
    DrawAll();
    Play(4);
    const Constellation& picture = Shown();
    Input::Down(1, OnScreen(PlaceOf(picture.nodes[0].selfClickable)));
    Play(0.05f);
    RealHouse::Tap(Lines()[0]->TransformPoint({0.5f, 0}));
    EXPECT_NE(&Shown(), &picture);
    Input::Up(1);
    Play(0.5f);
}

// Taps form a chain. For a star A with the ends B and C they go A, B, A, C, and the step back from
// B to A must not add a second line, or there would be more lines than needed.
TEST_F(FlyingBoats, EachTappedStarIsJoinedToTheOneBeforeUntilTheNextPictureComes) {
    GoUp();
    WaitForDemonstration();
    const Constellation& picture = Shown();
    const auto tap = [&](const Clickable* star) { RealHouse::Tap(PlaceOf(star)); };
    for (const Constellation::AnimationNodes& start : picture.animations)
        for (const Ref<Clickable>& end : start.otherClickables) {
            tap(start.selfClickable);  // once more, where a line has come
            tap(end);
        }
    EXPECT_TRUE(picture.CheckIfConstIsDone());
    EXPECT_EQ(static_cast<int>(Lines().size()), picture.linesNeeded);
    tap(picture.animations[0].selfClickable);
    EXPECT_EQ(&Shown(), &picture) << "it may be looked at";
    Play(5);
    tap(picture.animations[0].selfClickable);
    EXPECT_NE(&Shown(), &picture);
    EXPECT_FALSE(Shown().CheckIfConstIsDone());
}

TEST_F(FlyingBoats, TwoTapsJoinTwoStars) {
    GoUp();
    WaitForDemonstration();
    // Kept for comparison: a tapped star grows, and a second tap must bring back exactly this
    // size.
    const Vector3 size = Shown().nodes[0].selfClickable->GetTransform().GetLocalScale();
    TapStar(0);
    EXPECT_TRUE(Shown().nodes[0].wasTapped);
    EXPECT_GT(Shown().nodes[0].selfClickable->GetTransform().GetLocalScale().x, size.x);
    TapStar(0);
    EXPECT_FALSE(Shown().nodes[0].wasTapped);
    EXPECT_EQ(Shown().nodes[0].selfClickable->GetTransform().GetLocalScale(), size);

    TapStar(0);
    TapStar(2);  // which is no neighbour
    ASSERT_EQ(Lines().size(), 1U);
    EXPECT_EQ(ColorOf(Lines()[0]), Color::White());
    // Star 2 must be let go first, or the next tap on star 0 would continue the chain from it.
    TapStar(2);
    TapStar(2);  // enough
    EXPECT_FALSE(Shown().nodes[2].wasTapped);
    TapStar(0);
    TapStar(1);
    ASSERT_EQ(Lines().size(), 2U);
    // Stars 0 and 1 are neighbours, so their line has almost no blue, unlike the white one between
    // 0 and 2.
    EXPECT_LT(ColorOf(Lines()[1]).b, 0.1f);
}

// Two ways to lose a line: the finger returns to the star too early and gets none, or a second
// finger touches the line halfway and removes it. In the second case finger 0 is still on the next
// star when it is lifted, and that must not join the pair.
TEST_F(FlyingBoats, AFingerWithoutALineDrawsNone) {
    GoUp();
    WaitForDemonstration();
    const Vector2 star = PlaceOf(Shown().nodes[0].selfClickable),
                  next = PlaceOf(Shown().nodes[1].selfClickable);
    Input::Down(0, OnScreen(star));
    Play(0.3f);
    Input::Up(0);
    Play(0.05f);
    Input::Down(0, OnScreen(star));  // too soon
    Play(0.3f);
    Input::Move(0, OnScreen(next));
    Play(0.1f);
    Input::Up(0);
    Play(0.5f);
    EXPECT_TRUE(Lines().empty());

    RealHouse::Hold(star, next);
    Input::Down(1, OnScreen(Lerp(star, next, 0.5f)));  // another finger takes the line away
    Play(0.05f);
    Input::Up(1);
    Input::Up(0);
    Play(0.5f);
    EXPECT_TRUE(Lines().empty());
    EXPECT_FALSE(Shown().nodes[0].neighbourStars[0].hasBeenConnected);
}

// Finger 1 keeps holding the ball while finger 0 taps the boat. The ball must be back near the
// ground although its finger has not been lifted.
TEST_F(FlyingBoats, WhatIsInAHandStaysOnTheGround) {
    GameObject& ball =
        ::Copy(*Assets::Load<GameObject>("things/small-ball.json"), &Find("Middle").GetTransform());
    ball.GetTransform().SetPosition({14, 1.4f});
    See({11, 0});
    Play(1);
    Input::Down(1, OnScreen(MiddleOf(ball.GetName())));
    Play(0.1f);
    Input::Move(1, OnScreen({13.5f, 3}));
    Play(0.1f);
    ASSERT_NEAR(MiddleOf(ball.GetName()).y, 3, 0.5f);
    GoUp();
    EXPECT_LT(PositionOf(ball).y, 2);
    Input::Up(1);
}

TEST_F(SeenFlyingBoats, WhoeverIsInTheBoatFliesAlong) {
    GoUp();
    // The empty boat shows that the hull does not reach into the counted half, so what is counted
    // later comes from those aboard.
    EXPECT_EQ(CountPixelsAboveHull(), 0) << "nobody";
    GoDown();
    GameObject& girl = ::Copy(*Assets::Load<GameObject>("people/girl.json"), &Find("Middle").GetTransform());
    girl.GetTransform().SetPosition({8, 0.6f});
    Play(1);
    Put(girl.GetName(), PositionOf(Find("Moored Boat")));
    EXPECT_EQ(HolderOf(girl.GetName()), "Deck");
    Put("tin", PositionOf(Find("Moored Boat")) + Vector2{0.9f, 0});
    EXPECT_EQ(HolderOf("tin"), "Deck");
    // Taps 1.4 below the middle instead of calling GoUp, because the girl was put at the point
    // that GoUp touches.
    Tap(PositionOf(Find("Moored Boat")) - Vector2{0, 1.4f});
    Play(1);
    EXPECT_GT(ViewHeight(), 10);
    EXPECT_GT(CountPixelsAboveHull(), 1000);
    GoDown();
    ExpectOnGround();
}

// Pauses right after the tap, during the ride and while the demonstration is on. The ground is
// checked before time goes on, so the pause itself must end the flight, and again 3 seconds later
// in case something was still under way.
TEST_F(FlyingBoats, APauseEndsTheFlight) {
    for (const float moment : {0.f, 0.5f, 4.f}) {
        Tap(PositionOf(Find("Moored Boat")));
        Play(moment);
        Engine::Pause();
        ExpectOnGround();
        Engine::Resume();
        Play(3);
        ExpectOnGround();
    }
    See({0, 0});
    Engine::Pause();
    Engine::Resume();
    EXPECT_NEAR(Camera::GetMain()->GetTransform().GetPosition().x, 0, 0.01f) << "who was not up there stays";
}

TEST_F(FlyingBoats, WhoeverLeavesCanDrawAgain) {
    // The whole flight, from going up to coming down, is one repeatable step that keeps no
    // reference between runs.
    InterruptAndRepeat({{"constellation", [] {
                             GoUp();
                             WaitForDemonstration();
                             DrawAll();
                             EXPECT_TRUE(Shown().CheckIfConstIsDone());
                             EXPECT_EQ(static_cast<int>(Lines().size()), Shown().linesNeeded);
                             GoDown();
                             EXPECT_NEAR(ViewHeight(), 3.84f, 0.01f);
                         }}});
}
