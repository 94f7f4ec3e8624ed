/*
 * Checks small reactions of people, animals and furniture in rooms that are really loaded. A test
 * goes to a room, brings the thing into view, touches it with a finger or a toy, and then looks at
 * pictures, sockets, sounds or at what the InputManager finds under a point. Positions are those
 * of the room, and a finger needs the point on the screen, so the camera is moved before the
 * touch. After a new start or a way back into a room, things are looked up again by name.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Copy.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Image.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/core/Clickable.h"
#include "framework/core/InputManager.h"
#include "framework/core/PlacementCollider.h"
#include "framework/utility/SortingGroupExtensions.h"
#include "framework/world/EnvironmentManager.h"
#include "tests/assets/RealHouse.h"

// Small things that make the rooms alive, and that nobody would miss at once.
class HouseDetails : public RealHouse {
protected:
    // The sound must be on the thing itself and not on a child. The answer holds for this moment
    // alone, so a short call has to be asked for frame by frame.
    static bool IsHeard(std::string_view thing) {
        return Find(thing).GetComponent<AudioSource>()->IsPlaying();
    }
};

TEST_F(HouseDetails, AWigHidesPlaitsWithTheirRibbons) {
    GoTo("playroom");
    const auto& girl = *Find("girl").GetComponent<CharacterController>();
    EXPECT_TRUE(Find("Ribbons").IsActive());
    ASSERT_TRUE(girl.socketData.wig->TryToReceive(&Bring("clothes/wig.json", {0, 2})));
    Play(1);
    EXPECT_FALSE(Find("Ribbons").IsActive());
    ComeBack();
    EXPECT_FALSE(Find("Ribbons").IsActive());
    // The girl is looked up afresh instead of through the reference from before ComeBack(). One
    // second later the ribbons must be back, which shows that they were hidden and not lost.
    Find("girl").GetComponent<CharacterController>()->socketData.wig->TryToRemoveAll(true, true);
    Play(1);
    EXPECT_TRUE(Find("Ribbons").IsActive());
}

TEST_F(HouseDetails, AFingerReachesTheFaucetBehindAJug) {
    GoTo("kitchen");
    const Clickable& faucet = *Find("Faucet").GetComponent<Clickable>();
    const Vector2 handle = PositionOf(faucet.GetGameObject());
    GameObject& jug = Bring("things/jug.json", handle - Vector2{0, 1});
    auto* sink = Find("sink").GetTransform().Find("Place")->GetComponent<Socket>();
    // The sink takes the jug, which then stands right before the faucet. Without this the faucet
    // would be found for the simple reason that nothing covers it.
    ASSERT_TRUE(sink->TryToReceive(&jug));
    Play(1);
    rooms->MoveCamera(handle.x, false, false);
    Play(0.1f);
    EXPECT_EQ(ManagerRunner::Find<InputManager>()->GetObjectAtPosition(handle), &faucet);
}

TEST_F(HouseDetails, WhatOpensTakesThingsAndHidesThemWhenItCloses) {
    for (const auto& [room, furniture] : {std::pair{"playroom", "Drawer"}, {"kitchen", "cupboard"}}) {
        SCOPED_TRACE(furniture);
        GoTo(room);
        // The toy is put at the middle, and the taps go to a point 0.65 to the left and 0.3 below
        // it. So a tap reaches the furniture and not the toy that lies in it.
        const Vector2 place = PositionOf(Find(furniture)), edge = place - Vector2{0.65f, 0.3f};
        rooms->MoveCamera(place.x, false, false);
        GameObject& toy = Bring("things/cookie.json", place - Vector2{0, 2});
        // Tells whether the furniture took the toy: after it is let go, its parent is "Store" or
        // something else. The same movement is made at the closed and at the open furniture.
        const auto putIn = [&] {
            Hold(toy, place);
            LetGo();
            return toy.GetTransform().GetParent()->GetName() == "Store";
        };
        EXPECT_FALSE(putIn()) << "closed";
        Tap(edge);
        EXPECT_TRUE(putIn());
        Tap(edge);
        EXPECT_FALSE(toy.IsActiveInHierarchy());
        Tap(edge);
        EXPECT_TRUE(toy.IsActiveInHierarchy());
        const auto* draggable = toy.GetComponent<Draggable>();
        // The middle of the toy's own collider is asked, so the answer must be the toy even where
        // something else lies at the same point.
        const Vector2 middle = draggable->draggableCollider->GetBounds().Center();
        EXPECT_EQ(ManagerRunner::Find<InputManager>()->GetObjectAtPosition(middle), draggable)
            << "before the animal that lives there";
    }
}

TEST_F(HouseDetails, ASwipeOverWhatATapChangesOnlyPullsTheRoom) {
    for (const auto& [room, scenery] : {std::pair{"beach", "sand-castle"},
                                        {"reef", "gift-chest"},
                                        {"ShipExterior", "crane"},
                                        {"ShipExterior", "figureheads"}}) {
        SCOPED_TRACE(scenery);
        GoTo(room);
        const Vector2 at = PositionOf(Find(scenery));
        // Records the name and the height of each picture that is not fully transparent. A changed
        // picture, one that rises or sinks and one that fades in or out all make a difference; a
        // move to the side does not.
        const auto look = [&, &thing = Find(scenery)] {
            std::vector<std::pair<std::string, float>> seen;
            for (const auto* picture : thing.GetComponentsInChildren<SpriteRenderer>())
                if (picture->color.a > 0)
                    seen.emplace_back(picture->sprite->GetName(), picture->GetTransform().GetPosition().y);
            return seen;
        };
        const auto before = look();
        LookAt(at.x);
        // The finger goes away from the middle of the room, which pulls the view towards the
        // middle. Near an end of the room the camera could not follow the other way, and the test
        // would fail for no good reason.
        const float view = Camera::GetMain()->GetTransform().GetPosition().x, side = at.x > 0 ? 2 : -2;
        Hand::Carry(at, at + Vector2{side, 0});
        EXPECT_GT(std::abs(Camera::GetMain()->GetTransform().GetPosition().x - view), 1);
        EXPECT_EQ(look(), before);
        // The swipe has moved the camera, so the thing is brought back to where a finger can tap
        // it. The tap then proves that the scenery does answer, and that the equal looks before
        // were not just dullness.
        LookAt(at.x);
        Tap(at);
        EXPECT_NE(look(), before);
    }
}

TEST_F(HouseDetails, TheRoomIsPulledByLargeScenery) {
    for (const auto& [room, scenery] : {std::pair{"W2_CampsiteRoom", "Moored Boat"},
                                        {"W2_CampsiteRoom", "FlyingBoatHull_FindThis"},
                                        {"W2_Garden", "Closed Curtain"},
                                        {"W2_Bedroom", "Fairy Chest"},
                                        {"W2_SkullIsland", "Stones"},
                                        {"ShipExterior", "Touch"},
                                        {"harbour", "Pane"}}) {
        SCOPED_TRACE(scenery);
        GoTo(room);
        // The middle of the clickable area is used and not the origin, which may lie outside of
        // what can be touched. The finger then pulls towards the side that leaves the camera room
        // to move.
        const Vector2 at = Find(scenery).GetComponent<Clickable>()->clickableCollider->GetBounds().Center();
        LookAt(at.x);
        const float view = Camera::GetMain()->GetTransform().GetPosition().x, side = at.x > 0 ? 2 : -2;
        Hand::Carry(at, at + Vector2{side, 0});
        EXPECT_GT(std::abs(Camera::GetMain()->GetTransform().GetPosition().x - view), 1);
    }
}

TEST_F(HouseDetails, AnimalsEat) {
    errorsExpected = true;  // the cookies have no home to come back to
    // The vector leads from the origin of the animal to its mouth. The cat of the witch comes
    // twice, with 0.88 and 1.4, since food has to reach it at both heights.
    for (const auto& [room, animal, face] : {std::tuple{"bathroom", "Muzzle", Vector2{}},
                                             {"reef", "octopus", Vector2{0, -0.05f}},
                                             {"reef", "Hiding Fish", Vector2{0, -0.2f}},
                                             {"reef", "turtle", Vector2{1.5f, -0.4f}},
                                             {"beach", "Crab", Vector2{0, -0.35f}},
                                             {"beach", "Horse", Vector2{1.2f, -0.2f}},
                                             {"cabin", "owl-clock", Vector2{0, 0.2f}},
                                             {"W2_Garden", "Wild Bunny", Vector2{}},
                                             {"garden", "Hen", Vector2{-0.6f, 0.95f}},
                                             {"W2_Bedroom", "squirrel", Vector2{-0.2f, 0.8f}},
                                             {"W2_Garden", "Head", Vector2{0, -0.15f}},
                                             {"W2_PirateShip", "Crocodile", Vector2{0.7f, -0.75f}},
                                             {"W2_PirateShip", "parrot", Vector2{0, 0.48f}},
                                             {"W2_WitchHut", "witch-cat", Vector2{0, 0.88f}},
                                             {"W2_WitchHut", "witch-cat", Vector2{0, 1.4f}},
                                             {"W2_WitchHut", "monster-slime", Vector2{0, 0.38f}},
                                             {"kitchen", "Guest", Vector2{0, 0.3f}}}) {
        SCOPED_TRACE(animal);
        GoTo(room);
        const Vector2 mouth = PositionOf(Find(animal)) + face;
        rooms->MoveCamera(mouth.x, false, false);
        // The room is a plain C string here; comparing it with a std::string compares the letters
        // and not the addresses.
        if (room == std::string("kitchen")) Tap(mouth);  // behind its curtain
        GameObject& cookie = Bring("things/cookie.json", {mouth.x, 0.5f});
        // The cookie is held 0.4 below the mouth and stays in the hand for four seconds. It must
        // be gone before the finger is lifted, so the animal takes it from the hand; LetGo() just
        // frees the finger for the next one.
        Hold(cookie, mouth - Vector2{0, 0.4f});
        Play(4);
        EXPECT_FALSE(cookie.IsActiveInHierarchy());
        LetGo();
    }
}

TEST_F(HouseDetails, SandFliesUpWhereSomethingLands) {
    GoTo("beach");
    const auto puffs = [] {
        return std::ranges::count_if(GetObjects(Scene::Find("beach")), [](const GameObject* object) {
            return object->GetName().ends_with("(ColliderMaterialFX)");
        });
    };
    // Things that settle when the room opens may raise sand as well. Three seconds let that pass,
    // so that the count starts from 0.
    Play(3);
    EXPECT_EQ(puffs(), 0);
    LookAt(0);
    Hold(Bring("things/ball.json", {1, 1}), {1, 4});
    // Lifting the finger directly plays no time by itself, so the loop sees the fall from its
    // first frame on. Ninety frames are 1.5 seconds, and the largest count is kept because a puff
    // is gone again soon.
    Input::Up(0);
    int seen = 0;
    for (int frame = 0; frame < 90; ++frame) {
        Play(1 / 60.f);
        seen = std::max<int>(seen, puffs());
    }
    EXPECT_GT(seen, 0);
    Play(3);
    EXPECT_EQ(puffs(), 0);
}

TEST_F(HouseDetails, TheOwlCallsWhoeverComesIn) {
    rooms->GoToRoom("cabin", 0.5f, 0);
    bool isHeard = false;
    for (int frame = 0; frame < 120; ++frame) {
        Play(1 / 60.f);
        // The order of the conditions matters: the owl is looked for when the cabin is there and
        // loaded, not in the room before it. Asking in each of the 120 frames, two seconds in all,
        // catches a call that is short.
        isHeard |= WhereAmI() == "cabin" && rooms->GetCurrentRoom()->IsLoaded() && IsHeard("owl-clock");
    }
    EXPECT_TRUE(isHeard);
}

// As much as two colours differ to the eye: 1 when they are the same, 21 between black and white.
static float Contrast(Color32 a, Color32 b) {
    const auto light = [](Color32 color) {
        // Takes a value of 0 to 255 to the amount of light, which grows much faster than the
        // number: 128 gives about 0.22 and not a half.
        const auto part = [](std::uint8_t value) { return std::pow(static_cast<float>(value) / 255, 2.2f); };
        return 0.2126f * part(color.r) + 0.7152f * part(color.g) + 0.0722f * part(color.b) + 0.05f;
    };
    // The lighter is divided by the darker, so the order of the two does not matter. White gives 1
    // + 0.05 and black 0.05, hence 1.05 / 0.05 = 21; the 0.05 also keeps the divisor above zero.
    return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

TEST_F(HouseDetails, ADarkFaceCanBeReadByNight) {
    ManagerRunner::Find<EnvironmentManager>()->SetToNighttime();
    Play(4);
    Find("neighbour-boy").GetComponentInChildren<CharacterFace>()->EyesOpen();  // it may be blinking
    Drawing::Open({Drawing::Place::Memory, 1366, 768});
    Drawing::Draw();
    // The picture goes through a file, for the pixels are read from a texture after the drawing
    // has been closed. Four seconds were played before, so that the night has fully come.
    Drawing::Screenshot(saves / "picture.png");
    Drawing::Close();
    const Ref<Texture2D> picture = New<Texture2D>();
    picture->LoadFile(saves / "picture.png");
    const Transform& eyes = *Find("neighbour-boy").GetTransform().Find("Body/Head/Face/Eyes");
    // Takes a point in the measure of the eyes to a pixel of the picture. The compared points are
    // the middle of the eyes and one 0.32 to the left of it.
    const auto look = [&](Vector2 at) {
        const Vector2 pixel = OnScreen(eyes.TransformPoint(at));
        return picture->GetPixel(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    };
    EXPECT_GT(Contrast(look({-0.32f, 0}), look({0, 0})), 2);
}

TEST_F(HouseDetails, WindowsShowTheNightAlsoAfterASave) {
    const auto view = [] {
        return Find("kitchen-window").GetComponentInChildren<SpriteRenderer>()->sprite->GetName();
    };
    GoTo("kitchen");
    EXPECT_EQ(view(), "kitchen-window");
    ManagerRunner::Find<EnvironmentManager>()->SetToNighttime();
    Play(1);
    EXPECT_EQ(view(), "kitchen-window-night");
    // The window was last seen with its night picture. After the new start it is day, and the
    // window must follow the daytime and not the picture it had.
    StartAnew();  // by day
    EXPECT_EQ(view(), "kitchen-window");
}

TEST_F(HouseDetails, TheWayThroughADoorIsAsDarkAsTheNight) {
    // By day the loading screen has no picture, by night it has one. It is asked after a way to
    // another room, which is when the screen is used.
    const auto isDark = [this] { return rooms->LoadingScreen->GetComponent<Image>()->sprite != nullptr; };
    EXPECT_FALSE(isDark());
    ManagerRunner::Find<EnvironmentManager>()->SetToNighttime();
    Play(4);
    GoTo("kitchen");
    EXPECT_TRUE(isDark());
}

TEST_F(HouseDetails, CurtainsHideWhatStandsOnTheSill) {
    GoTo("playroom");
    const Vector2 window = PositionOf(Find("curtains"));
    LookAt(window.x);
    GameObject& teddy = Find("teddy");
    // Both heights must lead to the same sill: the hand may let go right at it or well above.
    for (const float height : {3.8f, 5.f}) {
        Hold(teddy, {window.x, height});
        LetGo();
        EXPECT_EQ(teddy.GetParent()->GetName(), "Sill") << "from " << height;
    }
    Tap(window + Vector2{0, 1});
    ASSERT_TRUE(Find("Drawn").IsActive());
    // Compares the drawing order of the toy with that of the drawn curtains, not their places.
    // What stood on the sill when they were drawn is behind them; what is put there later is in
    // front, and is so after a new start too.
    const auto isSeen = [&](const GameObject& toy) {
        return IsInFront(*toy.GetComponent<SortingGroup>(), *Find("Drawn").GetComponent<SortingGroup>());
    };
    EXPECT_FALSE(isSeen(teddy));
    for (const float height : {3.8f, 5.f, 3.857f}) {
        Hold(Find("duck"), {window.x + 1, height});
        LetGo();
        EXPECT_TRUE(isSeen(Find("duck"))) << "but not what is put there later, from " << height;
    }
    // The bear sits behind the cloth, so the tap must go to the curtains in front of him and open
    // them.
    Tap({window.x, 4.5f});  // where he sits
    EXPECT_FALSE(Find("Drawn").IsActive());
    StartAnew();
    LookAt(window.x);
    Tap(window + Vector2{0, 1});
    EXPECT_TRUE(isSeen(Find("duck"))) << "nor the next day";
}

TEST_F(HouseDetails, CurtainsStayDrawnUntilSomebodyOpensThem) {
    for (const char* room : {"playroom", "bedroom"}) {
        // Both rooms have an object called "curtains", so the lambdas look it up at each call and
        // get the one of the present room.
        const auto areDrawn = [] {
            return Find("curtains").GetTransform().Find("Drawn")->GetGameObject().IsActive();
        };
        const auto tap = [] {
            LookAt(PositionOf(Find("curtains")).x);
            Tap(PositionOf(Find("curtains")));
        };
        GoTo(room);
        tap();
        // Leaving the room and coming back must not open them. The second tap then shows that they
        // still answer after the return.
        GoTo("kitchen");
        GoTo(room);
        EXPECT_TRUE(areDrawn()) << room;
        tap();
        EXPECT_FALSE(areDrawn()) << room;
    }
}
