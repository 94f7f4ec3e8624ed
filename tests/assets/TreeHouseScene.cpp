/*
 * Plays a visit to a bedroom with simulated touches and simulated time, then checks where the
 * camera, the toys and the butterflies end up. Room and treetops share one world, and the camera's
 * x tells which of them is in view. The fixture's LookThrough and LookAway swing between the two
 * and wait for the swing to end, so that a test can check right after them. Catch needs the camera
 * among the treetops, since it steers by the lens. The fairy's tests judge by height instead: they
 * tap the chest, play on for a while and compare.
 */
#include "engine/objects/Copy.h"
#include "engine/ui/Canvas.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuManager.h"
#include "framework/wiring/DataHolders.h"
#include "tests/assets/BigRoom.h"

namespace {

// Play time to wait out one swing of the camera and one whole flight of the fairy. If either were
// shorter than what the scene needs, the checks behind it would come too early.
constexpr float SwingDuration = 1.6f, FlightDuration = 41;
// Each name serves twice: with " Butterfly" behind it for the one in the trees, and alone for the
// child of the net that shows it as caught.
constexpr const char* Butterflies[] = {"Blue", "Pink", "Violet", "Mint", "Yellow"};

class TreeHouseScene : public BigRoom {
protected:
    TreeHouseScene() : BigRoom("W2_Bedroom") {}

    // The periscope
    static float Eye() { return Camera::GetMain()->GetTransform().GetPosition().x; }
    // The treetops lie far to the right, where the tests use x from 421 to 440, while the room's
    // toys are handled near 0. So 400 parts the two.
    static bool IsInTheTreetops() { return Eye() > 400; }
    static bool IsMenuShown() {
        return ManagerRunner::Find<MenuManager>()->menuMain->GetGameObject().IsActiveInHierarchy();
    }
    static Vector2 Lens() { return PositionOf(Find("Lens")); }
    static GameObject& Net() { return Find("Net_FindThis"); }
    static void LookThrough() {
        // The finger goes to the eyepiece, 1.4 below the periscope's own position.
        Tap(PositionOf(Find("Periscope")) + Vector2{0, -1.4f});
        Play(SwingDuration);
    }
    static void LookAway() {
        RealHouse::Tap(PositionOf(Find("Exit")));
        Play(SwingDuration);
    }
    // A butterfly counts as caught when this child is inactive. Its parent is the one found by
    // name, so the child can be asked in either state.
    static GameObject& Flier(const std::string& butterfly) {
        return Find(butterfly + " Butterfly").GetTransform().Find("Flier")->GetGameObject();
    }
    // Works in rounds, because the butterfly moves on between them: positions are read afresh,
    // then the finger either taps the butterfly or drags the lens towards it. It gives up after 40
    // rounds, and the check at the end then names the one that got away.
    static void Catch(const std::string& butterfly) {
        for (int i = 0; i < 40 && Flier(butterfly).IsActive(); ++i) {
            const Vector2 fly = PositionOf(Flier(butterfly)), lens = Lens();
            const bool isSeen = (fly - lens).Length() < 1.5f;
            Input::Down(0, OnScreen(isSeen ? fly : lens));
            Play(0.2f);
            if (!isSeen) {
                // One drag covers 4 units at most. At a distance of 10 the factor is 0.4 and the
                // lens moves 4; at a distance of 2 the factor is capped at 1 and it goes all the
                // way. The length can't be zero here, as an unseen butterfly is at least 1.5 away.
                Input::Move(0, OnScreen(lens + (fly - lens) * std::min(1.f, 4 / (fly - lens).Length())));
                Play(0.6f);
            }
            Input::Up(0);
            Play(0.25f);
        }
        EXPECT_FALSE(Flier(butterfly).IsActive()) << butterfly;
    }

    // The fairy
    static void OpenChest() { Tap(PositionOf(Find("Fairy Chest"))); }
    static bool IsFairyOut() { return IsThere("Fairy"); }
    static float Height(const std::string& thing) { return PositionOf(Find(thing)).y; }
    static bool ShowsShadow(const std::string& thing) {
        const GameObject& shadow = Find(thing).GetTransform().Find("Shadow")->GetGameObject();
        // Both switches count: an active object whose renderer is off draws no shadow.
        return shadow.IsActive() && shadow.GetComponent<SpriteRenderer>()->IsEnabled();
    }
};

}  // namespace

TEST_F(TreeHouseScene, TheSquirrelEatsUpItsAcornBehindTheChildsBack) {
    const Vector2 place = PositionOf(Find("acorn"));
    Hold("acorn", PositionOf(Find("squirrel")) + Vector2{-0.2f, 0.4f});
    Play(0.6f);
    LetGo();
    EXPECT_EQ(HolderOf("acorn"), "Upper Left");
    ComeBack();
    // Being held by "Upper Left" must not last: after ComeBack the acorn is again within 0.1 of
    // where it was before the drag.
    EXPECT_NEAR((PositionOf(Find("acorn")) - place).Length(), 0, 0.1f);
}

TEST_F(TreeHouseScene, ThePeriscopeShowsTheTreetops) {
    // The drum is a witness: it is looked at again during the second look, when it must still be
    // at x -5 in the room.
    Put("drum", {-5, 1.2f});
    // A 4:3 and a 20:9 screen, since the width of the view changes with the shape.
    for (const Vector2Int screen : {Vector2Int{1024, 768}, Vector2Int{1600, 720}}) {
        Drawing::SetScreenSize(screen);
        LookThrough();
        EXPECT_TRUE(IsInTheTreetops());
        EXPECT_FALSE(IsMenuShown());
        EXPECT_NEAR(Lens().x, Eye(), 0.1f);
        EXPECT_LT((PositionOf(Net()) - Lens()).Length(), 2) << "the net is at hand";
        Net().GetTransform().SetPosition({440, 3});  // where the last look ended
        LookAway();
        LookThrough();
        EXPECT_LT((PositionOf(Net()) - Lens()).Length(), 2) << "and so it is at the next look";
        EXPECT_NEAR(PositionOf(Find("drum")).x, -5, 0.5f);
        LookAway();
        EXPECT_FALSE(IsInTheTreetops());
        EXPECT_TRUE(IsMenuShown());
        EXPECT_FALSE(Find("Periscope Canvas").GetComponent<Canvas>()->IsEnabled());
        ComeBack();
    }
    const Vector2 eyepiece = PositionOf(Find("Periscope")) + Vector2{0, -1.4f};
    for (int tap = 0; tap < 3; ++tap) Tap(eyepiece, 0.25f);  // it swings round once
    Play(SwingDuration);
    EXPECT_TRUE(IsInTheTreetops());
    EXPECT_TRUE(IsThere("Exit"));
    // Here the room is left in the middle of a look, without LookAway, and the child must still
    // find itself in the room again.
    ComeBack();
    EXPECT_FALSE(IsInTheTreetops());
}

TEST_F(TreeHouseScene, ASwipeOverThePeriscopePullsTheRoom) {
    const Vector2 eyepiece = PositionOf(Find("Periscope")) + Vector2{0, -1.4f};
    See(eyepiece);
    const float before = Eye();
    // The drag starts on the eyepiece, so it could be taken for a tap. Pulling 3 to the left has
    // to move the camera more than 2 to the right instead, with no swing.
    RealHouse::Hold(eyepiece, eyepiece - Vector2{3, 0});
    LetGo(SwingDuration);
    EXPECT_GT(Eye(), before + 2);
    EXPECT_FALSE(IsInTheTreetops());
}

TEST_F(TreeHouseScene, ALensThatIsStillHeldLeavesTheRoomInPlace) {
    LookThrough();
    LookAway();
    // Measured after a first trip there and back, so that a shift which the tap on the periscope
    // brings along doesn't count. The second trip differs only by the finger held on the lens.
    const float before = Eye();
    LookThrough();
    Input::Down(1, OnScreen(Lens()));
    LookAway();
    EXPECT_NEAR(Eye(), before, 0.1f);
    Input::Up(1);
}

TEST_F(TreeHouseScene, WhatIsInAnotherHandStaysInTheRoom) {
    See({-5, 0});
    Input::Down(1, OnScreen(MiddleOf("kite")));
    Play(0.1f);
    Input::Move(1, OnScreen({-4, 3}));
    Play(0.1f);
    // The kite is still held by finger 1 when the camera swings away, and is let go among the
    // treetops. It must not follow its finger there, to an x beyond 400.
    LookThrough();
    Input::Up(1);
    LookAway();
    EXPECT_NEAR(PositionOf(Find("kite")).x, -4, 2);
}

TEST_F(TreeHouseScene, WhatFallsMeanwhileStaysInTheRoom) {
    LookThrough();
    GameObject& drum = Find("drum");
    drum.GetTransform().SetPosition({-4, 5});
    // The fall begins while the camera is away, so landing in "Toys" may not depend on the room
    // being in view.
    drum.GetComponent<Draggable>()->BeginFall();
    Play(2);
    EXPECT_NEAR(PositionOf(drum).x, -4, 0.5f);
    EXPECT_EQ(HolderOf("drum"), "Toys") << "in the bed";
}

TEST_F(TreeHouseScene, AllToysSleepInTheBed) {
    const std::vector<std::string> toys{"spyglass", "squirrel", "book", "drum", "snail"};
    for (const std::string& toy : toys) Put(toy, PositionOf(Find("Bedding")) + Vector2{0, 1});
    // A second loop, so that a toy which a later one pushes out of the bed is noticed.
    for (const std::string& toy : toys) EXPECT_EQ(HolderOf(toy), "Toys") << toy;
}

TEST_F(TreeHouseScene, TheAirCarriesTheKite) {
    const auto slant = [] { return Find("kite").GetTransform().Find("Look")->GetLocalRotation(); };
    const Quaternion upright = slant();
    Hold("kite", {3, 6});
    LetGo(3);
    EXPECT_GT(Height("kite"), 2.5f);
    // The tilt is compared exactly, not roughly: in the air it must differ from the start, and
    // once the kite is down it must be the very same again.
    EXPECT_NE(slant(), upright);
    Play(6);
    EXPECT_LT(Height("kite"), 1.9f);
    EXPECT_EQ(slant(), upright);
}

TEST_F(TreeHouseScene, ANetCatchesAllButterflies) {
    for (const char* game : {"first", "at once", "after a look into the room"}) {
        SCOPED_TRACE(game);
        // Only the first and the third game begin in the room. The second goes on among the
        // treetops, where the five have to come free by themselves.
        if (!IsInTheTreetops()) LookThrough();
        for (const char* butterfly : Butterflies) {
            EXPECT_TRUE(IsThere("Lens"));
            Catch(butterfly);
        }
        Net().GetTransform().SetPosition({430, 0});  // or it would catch the next one at once
        Play(2.5f);
        for (const char* butterfly : Butterflies) {
            EXPECT_TRUE(Flier(butterfly).IsActive()) << "free again";
            EXPECT_FALSE(Net().GetTransform().Find(butterfly)->GetGameObject().IsActive());
        }
        // Wrapped in std::string because == on two const char* would compare addresses.
        if (game == std::string("at once")) LookAway();
    }
}

TEST_F(TreeHouseScene, WhatWasCaughtWaitsInTheNet) {
    LookThrough();
    Catch("Pink");
    LookAway();
    // The same wait that sets a full net free. With one of five caught, nothing may be released.
    Play(2.5f);
    for (const char* when : {"at the next look", "at the next visit"}) {
        SCOPED_TRACE(when);
        EXPECT_FALSE(Flier("Pink").IsActive());
        EXPECT_TRUE(Flier("Blue").IsActive());
        EXPECT_TRUE(Net().GetTransform().Find("Pink")->GetGameObject().IsActive());
        // Comes at the end of a round, so the first round checks the state after the look and the
        // second the state after a new start.
        StartAnew();
    }
}

TEST_F(TreeHouseScene, TheLensFollowsItsFingerAlsoWhenAnotherIsLifted) {
    LookThrough();
    const Vector2 lens = Lens();
    Input::Down(0, OnScreen({421, 1}));
    Play(0.1f);
    Input::Down(1, OnScreen(lens));
    Play(0.1f);
    // The first finger to come down leaves first; the lens must then obey the one that is still on
    // it.
    Input::Up(0);
    Play(0.1f);
    Input::Move(1, OnScreen(lens + Vector2{2, 0}));
    Play(1);
    EXPECT_GT(Lens().x, lens.x + 1);
    EXPECT_NEAR(PositionOf(Net()).x, lens.x + 2, 0.1f) << "the net comes along";
}

TEST_F(TreeHouseScene, WhoMovesTheLensByItsRingTakesTheNetAlong) {
    LookThrough();
    const Vector2 lens = Lens(), ring = lens + Vector2{2.45f, 0};
    // Kept relative to the lens, so the last check is about the net's place beside it and not
    // about how far both went.
    const Vector2 net = PositionOf(Net()) - lens;
    RealHouse::Hold(ring, ring + Vector2{3, 0});
    Play(1);
    EXPECT_GT(Lens().x, lens.x + 2);
    EXPECT_LT((PositionOf(Net()) - Lens() - net).Length(), 0.1f);
}

TEST_F(TreeHouseScene, ASwipeBesideTheLensTakesItAlong) {
    LookThrough();
    const float before = Eye();
    for (int swipe = 0; swipe < 2; ++swipe) {
        // Ends are taken from the camera's present x, as the first swipe has moved it. Two swipes
        // of 10 units must bring more than 7.5 in sum.
        RealHouse::Hold({Eye() + 5, 0.5f}, {Eye() - 5, 0.5f});
        LetGo(0.5f);
    }
    EXPECT_GT(Eye(), before + 7.5f);
    EXPECT_NEAR(Lens().x, Eye(), 0.1f);
    EXPECT_LT((PositionOf(Net()) - Lens()).Length(), 2) << "with the net";
}

TEST_F(TreeHouseScene, TheLastButterflyMayFlyIntoTheNetWhenNobodyLooks) {
    LookThrough();
    LookAway();
    // Adds five, as many as there are butterflies, while the camera is back in the room. What the
    // full net sets off must not keep the camera from going to x 0.
    Net().GetComponent<DataHolderInt>()->IncrementValue(0, 5);
    See({0, 0});
    EXPECT_NEAR(Eye(), 0, 0.1f);
}

TEST_F(TreeHouseScene, TheFairyLetsThingsFloat) {
    OpenChest();
    EXPECT_TRUE(IsFairyOut());
    Play(4);
    // A height of 1.9 parts floating from lying about: above it while the fairy is out, below it
    // when she has gone.
    for (const char* thing : {"kite", "snail", "drum"}) EXPECT_GT(Height(thing), 1.9f) << thing;
    EXPECT_LT(Height("book"), 5) << "it is on the shelf";
    EXPECT_GT(Height("book"), 4);

    const float height = Height("snail");
    Tap(MiddleOf("snail"));
    Play(1);
    EXPECT_NEAR(Height("snail"), height, 0.3f) << "it hangs where it was touched";
    EXPECT_FALSE(ShowsShadow("snail"));
    // What is put into a holder during the flight stays there, both now and after the fairy has
    // left.
    Put("kite", PositionOf(Find("Upper Middle")) + Vector2{0, 0.8f});
    EXPECT_EQ(HolderOf("kite"), "Upper Middle");
    Hold("drum", {0, 4});
    Play(FlightDuration);
    EXPECT_FALSE(IsFairyOut());
    EXPECT_LT(Height("snail"), 1.9f);
    EXPECT_TRUE(ShowsShadow("snail"));
    EXPECT_EQ(HolderOf("kite"), "Upper Middle");
    EXPECT_GT(Height("drum"), 2) << "it is in the hand";
    LetGo();
    EXPECT_LT(Height("drum"), 1.9f);
    OpenChest();
    EXPECT_TRUE(IsFairyOut()) << "again";
}

TEST_F(TreeHouseScene, WhoeverComesWhileTheFairyIsOutFloats) {
    OpenChest();
    Play(1);
    // The leading :: picks the free function, whatever Copy a base class may have.
    GameObject& girl = ::Copy(*Assets::Load<GameObject>("people/girl.json"), &Find("Middle").GetTransform());
    girl.GetTransform().SetPosition({0, 0.6f});
    Put("drum", {3, 0.6f});
    EXPECT_LT(Height("drum"), 1);
    Play(7);
    for (const std::string& who : {girl.GetName(), std::string("drum")}) EXPECT_GT(Height(who), 1.2f) << who;
}

TEST_F(TreeHouseScene, ATapOnItsChestCallsTheFairyHome) {
    for (int time = 0; time < 2; ++time) {
        OpenChest();
        Play(7);
        EXPECT_GT(Height("drum"), 1.9f);
        OpenChest();
        // 7 and 8 make 15, far less than FlightDuration, so it is the second tap that brings the
        // drum down and not the end of the flight.
        Play(8);
        EXPECT_LT(Height("drum"), 1.9f);
        EXPECT_TRUE(IsThere("Shut"));
    }
}

TEST_F(TreeHouseScene, TheFairysChestKeepsToys) {
    const Vector2 chest = PositionOf(Find("Fairy Chest")) + Vector2{0, 0.3f};
    OpenChest();
    Put("drum", chest);
    for (const char* visit : {"at once", "after a door", "after a kill"}) {
        SCOPED_TRACE(visit);
        EXPECT_TRUE(IsThere("drum"));
        if (visit == std::string("at once")) Play(FlightDuration);
        if (visit == std::string("after a door")) ComeBack();
        if (visit == std::string("after a kill")) StartAnew();
        EXPECT_FALSE(IsThere("drum")) << "it is shut";
        // Opens the chest for the next round, which expects to see the drum before it shuts the
        // chest in another way. After the last round it lets the drum be taken out.
        OpenChest();
    }
    Put("drum", {5, 1});
    Play(FlightDuration);
    EXPECT_TRUE(IsThere("drum"));
}

TEST_F(TreeHouseScene, TheFairyCatchesWhatStillFalls) {
    Find("drum").GetTransform().SetPosition({0, 5});
    Find("drum").GetComponent<Draggable>()->BeginFall();
    Play(0.2f);
    OpenChest();
    for (int frame = 0; frame < 600; ++frame) {
        const float before = Height("drum");
        Play(1 / 60.f);
        // 600 frames of 1/60 make ten seconds. Up to 0.1 per frame is allowed, so a jump to
        // another height fails at the very frame where it happens.
        ASSERT_NEAR(Height("drum"), before, 0.1f) << "it floats calmly";
    }
    EXPECT_GT(Height("drum"), 4);
}

TEST_F(TreeHouseScene, NothingStaysInTheAirOrInTheDark) {
    InterruptAndRepeat({
        {"fairy",
         [] {
             OpenChest();
             EXPECT_TRUE(IsFairyOut());
             Play(FlightDuration);
             EXPECT_FALSE(IsFairyOut());
             for (const char* thing : {"kite", "snail", "drum"}) EXPECT_LT(Height(thing), 1.9f) << thing;
         }},
        {"periscope",
         [] {
             // An interrupted swing may still be under way; only when it is over does the camera's
             // place tell whether to look away first.
             Play(SwingDuration);
             if (IsInTheTreetops()) LookAway();  // a pause leaves the child there, or on the way
             LookThrough();
             EXPECT_TRUE(IsInTheTreetops());
             LookAway();
             EXPECT_FALSE(IsInTheTreetops());
             EXPECT_TRUE(IsMenuShown());
         }},
    });
}
