/*
 * Plays with the attic's ghosts through simulated touches and judges the result by world scale,
 * holder and the object "Caught". A catch runs from an opened window or curtain, through Catch,
 * which chases the ghost with the jar, to a wait in which the ghost shrinks and "Caught" becomes
 * active. Catch leaves the finger down, so the test must let go itself, mostly after moving the
 * jar over the floor.
 */
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "tests/assets/BigRoom.h"

namespace {

constexpr Vector2 Floor{4.3f, 1.2f};

class AtticScene : public BigRoom {
protected:
    AtticScene() : BigRoom("attic") {}

    // World scale takes in the parents' scale too, so a ghost reads 0 whether it or something
    // above it is shrunk.
    static float SizeOf(const std::string& ghost) { return Find(ghost).GetTransform().GetLossyScale().x; }
    static void OpenCurtain() { Tap(PositionOf(Find("haunted-curtain"))); }
    static bool IsCaught() { return Find("Caught").IsActive(); }
    static void Catch(const std::string& ghost = "Ghost") {
        Hold("ghost-jar", PositionOf(Find(ghost)));
        // At most 30 steps of 0.05 s, so 1.5 s of chase. The ghost moves on, so its place is read
        // afresh in each step.
        for (int i = 0; i < 30 && HolderOf(ghost) != "Inside"; ++i) {  // after it
            See(PositionOf(Find(ghost)));
            Input::Move(0, OnScreen(PositionOf(Find(ghost))));
            Play(0.05f);
        }
    }
};

}  // namespace

TEST_F(AtticScene, GhostsFlyOutOfTheWindowThatIsOpened) {
    const Vector2 window = PositionOf(Find("Right"));
    Tap(window);
    for (const std::string ghost : {"White", "Mint", "Pink"}) {
        EXPECT_NEAR(SizeOf(ghost), 1, 1e-3) << ghost;
        EXPECT_LT(std::abs(PositionOf(Find(ghost)).x - window.x), 4) << ghost;
    }
    Play(9);
    for (const std::string ghost : {"White", "Mint", "Pink"}) EXPECT_EQ(SizeOf(ghost), 0) << ghost;
    Tap(window);  // closed
    // Mint has to be out before the restart, or the zero after it would prove nothing.
    Tap(PositionOf(Find("Middle")));
    EXPECT_GT(SizeOf("Mint"), 0);
    StartAnew();
    EXPECT_EQ(SizeOf("Mint"), 0);
}

TEST_F(AtticScene, TheJarKeepsTheGhostThatItCatches) {
    OpenCurtain();
    Play(1);
    EXPECT_NEAR(SizeOf("Ghost"), 1, 1e-3);
    Tap(PositionOf(Find("haunted-curtain")), 0.1f);
    EXPECT_NE(Find("Cloth").GetTransform().GetLocalScale().x, 1) << "it stirs also while nobody is behind it";
    Catch();
    EXPECT_EQ(HolderOf("Ghost"), "Inside") << "of the jar";
    Play(1);
    EXPECT_LT(SizeOf("Ghost"), 0.9f);
    EXPECT_EQ(Find("ghost-jar").GetTransform().Find("Look")->GetLocalScale().x, 1);
    Play(2);
    EXPECT_TRUE(IsCaught());
    EXPECT_EQ(HolderOf("Ghost"), "Haunting");
    EXPECT_NEAR(SizeOf("ghost-jar"), 1, 1e-3);
    Input::Move(0, OnScreen(Floor));
    LetGo();
    OpenCurtain();
    EXPECT_EQ(SizeOf("Ghost"), 0);
    // Right after the catch the curtain hides nobody; the next ghost needs this wait.
    Play(28);
    OpenCurtain();
    EXPECT_GT(SizeOf("Ghost"), 0) << "there are more of them";
    StartAnew();
    EXPECT_TRUE(IsCaught());
}

TEST_F(AtticScene, ATapLetsAnyGhostOutOfTheJar) {
    const auto open = [](const std::string& ghost) {
        ghost == "Ghost" ? OpenCurtain() : Tap(PositionOf(Find("Right")), 0.3f);
    };
    // Ghost comes twice, so its second round starts with a jar that a tap has emptied.
    for (const std::string ghost : {"Ghost", "Ghost", "Pink"}) {
        SCOPED_TRACE(ghost);
        open(ghost);
        Play(0.5f);
        Catch(ghost);
        Play(2.5f);
        EXPECT_TRUE(IsCaught());
        const std::string look = Find("Caught").GetComponent<SpriteRenderer>()->sprite->GetName();
        // Both sides are truth values: Pink must show "ghost-pink", and Ghost must show something
        // else.
        EXPECT_EQ(look == "ghost-pink", ghost == "Pink") << look;
        EXPECT_EQ(SizeOf(ghost), 0);
        Input::Move(0, OnScreen(Floor));
        Play(0.1f);
        LetGo();
        Tap(MiddleOf("ghost-jar"));
        EXPECT_FALSE(IsCaught());
    }
    // Pink's round left the window open, so this tap closes it and the one in open() opens it
    // again.
    Tap(PositionOf(Find("Right")));  // closed
    Play(10);
    open("Pink");
    EXPECT_GT(SizeOf("Pink"), 0);
}

TEST_F(AtticScene, WhoIsInTheJarFliesOutOfNoWindow) {
    Tap(PositionOf(Find("Right")), 0.3f);
    Catch("Pink");
    Play(10);
    ASSERT_TRUE(IsCaught());
    Tap(PositionOf(Find("Middle")));
    const std::vector<std::string> ghosts{"White", "Mint", "Pink"};
    // White and Mint fly while Pink stays at 0, which makes two of three.
    EXPECT_EQ(std::ranges::count_if(ghosts, [](const auto& ghost) { return SizeOf(ghost) > 0; }), 2);
    LetGo();
}

TEST_F(AtticScene, AGhostComesBackFromEveryFlight) {
    InterruptAndRepeat({
        {"flight",
         [] {
             OpenCurtain();
             Play(30);
             EXPECT_EQ(SizeOf("Ghost"), 0);
             EXPECT_EQ(HolderOf("Ghost"), "Haunting");
         }},
        {"catch",
         [] {
             Play(29);  // it may have been caught before
             OpenCurtain();
             EXPECT_GT(SizeOf("Ghost"), 0);
             Play(1);
             Catch();
             Play(3);
             Input::Move(0, OnScreen(Floor));
             LetGo();
             EXPECT_EQ(HolderOf("Ghost"), "Haunting");
             EXPECT_NEAR(SizeOf("ghost-jar"), 1, 1e-3);
         }},
    });
}
