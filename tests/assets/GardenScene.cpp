/*
 * Tries out the garden's toys, its camera on a tripod and its climbing tree with simulated
 * fingers, and checks scene, view and saved state. Most tests turn the view with LookAt, touch
 * something, let time pass with Play and then read positions, parents or sprites. A parent's name
 * tells which socket took a thing, such as "Hollow" for the nest or "Front" for the place before
 * the bench. The height of the main camera tells where the view is: below 4 on the lawn, above 10
 * up in the tree. Touches are in screen coordinates, so a point must be converted after the view
 * has moved.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Living.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Clickable.h"
#include "framework/core/Holding.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/FoodItem.h"
#include "framework/items/LiquidItem.h"
#include "framework/utility/SortingGroupExtensions.h"
#include "tests/assets/RealHouse.h"

// Each test starts in the garden. Most helpers are static, so that lambdas without captures can
// use them too.
class GardenScene : public RealHouse {
protected:
    GardenScene() { GoTo("garden"); }

    // Looks the RoomManager up instead of using the member rooms, as a static method has no
    // object. The wait lets the view arrive before a test converts points to the screen.
    static void LookAt(float x) {
        ManagerRunner::Find<RoomManager>()->MoveCamera(x, true, false);
        Play(0.6f);
    }
    // This hides the base's Tap for a place, so tests that tap a point must write RealHouse::Tap.
    static void Tap(const std::string& name, Vector2 beside = {}) {
        RealHouse::Tap(PositionOf(Find(name)) + beside);
    }
    void ComeBackTomorrow() {
        Play(1);
        StartAnew();
    }
    // Returns the sprite itself and not a copy, so tests can compare addresses to learn whether a
    // frame still has the same photo. The thing must have a renderer with a sprite.
    static const Sprite& PictureOf(const std::string& name) {
        return *Find(name).GetComponentInChildren<SpriteRenderer>()->sprite;
    }
    // A point half a unit below the top of the collider: with the top at 3.1 it is 2.6. It serves
    // both to grab somebody by the head and to compare heights.
    static Vector2 HeadOf(const GameObject& who) {
        const Rect body = who.GetComponent<Draggable>()->draggableCollider->GetBounds();
        return {body.Center().x, body.Max().y - 0.5f};
    }
    // Goes by the drawing order, not by who is lower on the lawn.
    static bool StandsBefore(const GameObject& one, const GameObject& other) {
        return IsInFront(*one.GetComponent<SortingGroup>(), *other.GetComponent<SortingGroup>());
    }
    static float Lean(const std::string& flower) {
        // Angles may come as 350 instead of -10; the remainder brings them between -180 and 180,
        // so both give a lean of 10.
        return std::abs(std::remainder(Find(flower).GetTransform().GetLocalAngle(), 360.f));
    }
};

// One tap each moves the frog, widens the water to 1.5 and changes its colour. The three are read
// into one tuple, which must be equal after the restart, and the shine must have the water's
// colour as well.
TEST_F(GardenScene, WaterAndFrogAreTomorrowAsTheyWereLeft) {
    LookAt(-17);
    const Vector2 leaf = PositionOf(Find("Frog"));
    const Color water = Find("Water").GetComponent<ParticleSystemEntity>()->color1;
    for (const char* thing : {"Frog", "Wheel", "Gem"}) Tap(thing);
    const auto look = [] {
        // Looks everything up on each call, since the objects of before are gone after a restart.
        return std::tuple(PositionOf(Find("Frog")), Find("Water").GetTransform().GetLocalScale().x,
                          Find("Water").GetComponent<ParticleSystemEntity>()->color1);
    };
    const auto left = look();
    EXPECT_GT((std::get<0>(left) - leaf).Length(), 1);
    EXPECT_EQ(std::get<1>(left), 1.5f);
    EXPECT_NE(std::get<2>(left), water);
    ComeBackTomorrow();
    EXPECT_EQ(look(), left);
    EXPECT_EQ(Find("Shine").GetComponent<SpriteRenderer>()->color, std::get<2>(left));
}

// Follows the flowers for two seconds, frame by frame, and notes how far each bows at most and
// when. The tapped violet must stay upright, while the others reach about 32 degrees one after
// another and stand straight again at the end.
TEST_F(GardenScene, FlowersBowToTheOneThatIsTapped) {
    LookAt(-17);
    std::map<std::string, float> deepest, when;
    Input::Down(0, OnScreen(PositionOf(Find("Violet")) + Vector2{0, 1}));
    for (float time = 0; time < 2; time += 1 / 60.f) {
        Play(1 / 60.f);
        // The finger is lifted after the first frame; in later frames there is nothing more to
        // lift.
        Input::Up(0);
        for (const char* flower : {"Poppy", "Daisy", "Violet", "Rose", "Lily"})
            if (Lean(flower) > deepest[flower] + 0.01f) {
                // A new maximum counts only if it is more than 0.01 greater, so a flower that
                // lingers at its lowest point doesn't push its time back.
                deepest[flower] = Lean(flower);
                when[flower] = time;
            }
    }
    EXPECT_EQ(deepest["Violet"], 0);
    for (const auto& [earlier, later] : {std::pair{"Poppy", "Daisy"}, {"Daisy", "Rose"}, {"Rose", "Lily"}}) {
        EXPECT_NEAR(deepest[earlier], 32, 1);
        EXPECT_LT(when[earlier], when[later]);
        EXPECT_NEAR(Lean(later), 0, 0.01);
    }
}

// Two lanterns are lit on one day and the third after a restart. The fireworks can start only if
// the first two were saved as burning.
TEST_F(GardenScene, ThreeBurningLanternsLightFireworks) {
    LookAt(-17);
    const auto tap = [](int lantern) {
        const Transform& lanterns = Find("lanterns").GetTransform();
        // Lanterns are taken by their order under "lanterns", and the light hangs 0.6 below the
        // position of each.
        RealHouse::Tap(PositionOf(lanterns.GetChildren()[lantern]->GetGameObject()) - Vector2{0, 0.6f});
    };
    const auto burst = [] { return Find("First").GetComponent<ParticleSystem>()->IsAlive(); };
    tap(0);
    tap(1);
    EXPECT_FALSE(burst());
    ComeBackTomorrow();
    LookAt(-17);
    tap(2);
    EXPECT_TRUE(burst());
}

// One finger lifts the can while another taps the way up, so the can is carried along to the nest.
// Each tap then brings out the next bird in the round Blue, Yellow, Pink, both with the can and
// with the boy in the hollow.
TEST_F(GardenScene, AnotherBirdLooksOutBesideWhatIsInTheNest) {
    LookAt(-11);
    const Vector2 can = PositionOf(Find("watering-can")) + Vector2{0, 0.5f};
    Input::Down(0, OnScreen(can));
    Play(0.05f);
    Input::Move(0, OnScreen(can + Vector2{0.5f, 1}));
    Play(0.05f);
    Input::Down(1, OnScreen(PositionOf(Find("Way Up"))));  // with the other hand
    Play(0.05f);
    Input::Up(1);
    Play(1.5f);
    EXPECT_GT(PositionOf(Find("watering-can")).y, 7);

    const auto birds = [] {
        // Joins the names of all birds that are raised. Two at once would give "BlueYellow" and
        // fail the comparison, as would none.
        std::string out;
        for (const char* bird : {"Blue", "Yellow", "Pink"})
            if (Find(bird).GetTransform().GetLocalPosition().y > 0.5f) out += bird;
        return out;
    };
    EXPECT_EQ(birds(), "Blue");
    Input::Up(0);
    for (const char* next : {"Yellow", "Pink", "Blue"}) {
        Tap("nest");
        EXPECT_EQ(birds(), next);
    }
    EXPECT_EQ(Find("watering-can").GetParent()->GetName(), "Hollow");
    ASSERT_TRUE(Find("Hollow").GetComponent<Socket>()->TryToReceive(&Find("teen-boy")));
    Play(1);
    for (const char* next : {"Yellow", "Pink", "Blue"}) {
        // Here the bird itself is tapped, not the nest, because the boy sits there and could catch
        // the touch.
        Tap(birds(), {0, 0.2f});
        EXPECT_EQ(birds(), next) << "also before who sits in the nest";
    }
}

// The boy is put on the seat by its socket and not by hand, so the test depends on the drawing
// order alone.
TEST_F(GardenScene, WhatIsHeldOnTheBenchIsBeforeTheFlowerBetweenItsSeats) {
    auto& boy = *Find("teen-boy").GetComponent<CharacterController>();
    ASSERT_TRUE(Find("Seat Right").GetComponent<Socket>()->TryToReceive(&boy.GetGameObject()));
    Play(1);
    EXPECT_TRUE(IsInFront(*boy.GetComponent<SortingGroup>(), *Find("flower").GetComponent<SortingGroup>()));
}

// A sprite called "photo" is the picture of an empty frame; a taken one has another name. The
// second day shows that the photo is loaded again with its size of 240 by 180.
TEST_F(GardenScene, APhotoStaysInItsFrame) {
    LookAt(0);
    EXPECT_EQ(PictureOf("picture-frame").GetName(), "photo");  // an empty one
    Tap("tripod", {0, 1.2f});
    for (int day = 0; day < 2; ++day, ComeBackTomorrow()) {
        EXPECT_NE(PictureOf("picture-frame").GetName(), "photo");
        EXPECT_EQ(PictureOf("picture-frame").GetRectangle().Size(), Vector2(240, 180));
    }
}

TEST_F(GardenScene, WhoeverIsSeenIsInThePhoto) {
    for (const float eye : {-4.f, 3.f}) {
        LookAt(eye);
        Tap("tripod", {0, 1.2f});
        const Rect seen = Camera::GetMain()->GetView(),
                   photo = Find("Lens").GetComponent<Camera>()->GetView();
        // The frame is 4 to 3, so half the width is 4 / 3 / 2 = 2 / 3 of the height: a photo 6
        // high reaches 4 to either side.
        const float halfWidth = photo.height * 2 / 3;  // as the frame has it
        EXPECT_NEAR(photo.Center().x - halfWidth, seen.x, 0.01f);
        EXPECT_NEAR(photo.Center().x + halfWidth, seen.Max().x, 0.01f);
        EXPECT_NEAR(photo.y, seen.y, 0.01f) << "and nothing below the grass";
    }
    Transform& eye = Camera::GetMain()->GetTransform();
    // Lowers the view below the grass. The photo must still begin at 0 and not follow the camera
    // down.
    eye.SetPosition(eye.GetPosition() - Vector3{0, 2.7f, 0});  // as over the panel of people
    Tap("tripod", {0, 1.2f});
    EXPECT_NEAR(Find("Lens").GetComponent<Camera>()->GetView().y, 0, 0.01f);
}

// The girl is set down almost exactly at the boy's x, first at ground height and then 0.6 higher.
// She must stay there, within 0.05, and be drawn behind him. Once he wears a hat she would be
// hidden, so she has to move at least 0.7 aside.
TEST_F(GardenScene, ForAPhotoTheTallStandBehindTheSmall) {
    LookAt(7);
    const GameObject &boy = Bring("people/boy.json", {6.5f, 0.3f}),
                     &girl = Bring("people/teen-girl.json", {9, 1});
    Play(1);
    // Read after both have settled, so it is the height of her head when she stands.
    const float ground = HeadOf(girl).y;
    for (const Vector2 place : {Vector2{6.6f, ground}, Vector2{6.4f, ground + 0.6f}}) {
        Hand::Carry(HeadOf(girl), place);
        EXPECT_NEAR(HeadOf(girl).x, place.x, 0.05f);
        EXPECT_TRUE(StandsBefore(boy, girl));
    }
    Hand::Carry(HeadOf(girl), {9, ground});
    ASSERT_TRUE(boy.GetComponent<CharacterController>()->socketData.hat->TryToReceive(
        &Bring("clothes/witch-hat.json", {4, 1})));
    Play(1);
    Hand::Carry(HeadOf(girl), {6.6f, ground});
    EXPECT_GT(std::abs(HeadOf(girl).x - HeadOf(boy).x), 0.7f) << "but behind no hat";
}

// The frame that was put aside isn't used again, so every photo gets a copy: 2 frames on day 0 and
// 3 on day 1. A copy that is thrown away must first be in the bin to be taken out, and later be
// back with its photo.
TEST_F(GardenScene, WhoCarriesAPhotoAwayGetsAnotherFrame) {
    const auto countFrames = [] {
        return std::ranges::count_if(
            FindComponents<Draggable>(Scene::GetOpen(), false),
            [](const Draggable* thing) { return thing->GetName().starts_with("picture-frame"); });
    };
    Find("picture-frame").GetTransform().SetPosition({-0.4f, 0.5f});  // in sight, but put aside
    for (int day = 0; day < 2; ++day, ComeBackTomorrow()) {
        LookAt(0);
        Tap("tripod", {0, 1.2f});
        Play(1);
        EXPECT_EQ(countFrames(), 2 + day);
        EXPECT_NE(PictureOf("picture-frame(Clone)").GetName(), "photo");
        EXPECT_EQ(Find("picture-frame(Clone)").GetParent()->GetName(), "bench")
            << "and hides nobody on the blanket";
    }
    LookAt(14);
    // Searches below the bin, because other things in the garden may have a part called "Inside"
    // too.
    auto& bin = *Find("bin").GetTransform().Find("Inside")->GetComponent<Socket>();
    ASSERT_TRUE(bin.TryToReceive(&Find("picture-frame(Clone)")));
    Play(2);
    EXPECT_EQ(bin.Count(), 1) << "it can be taken out";
    Play(40);
    EXPECT_LT(PositionOf(Find("picture-frame(Clone)")).x, 5) << "it is back beside the camera";
    EXPECT_NE(PictureOf("picture-frame(Clone)").GetName(), "photo");
}

// There are two frames: one with a photo and one that is empty. The second photo must go into the
// empty one, and the address of the first sprite shows that the old frame wasn't touched.
TEST_F(GardenScene, ANewPhotoGoesIntoAnEmptyFrameAndTheOldOneStays) {
    LookAt(0);
    Tap("tripod", {0, 1.2f});
    Find("picture-frame").GetTransform().SetPosition({1.8f, 2.7f});
    const Sprite* first = &PictureOf("picture-frame");
    GameObject& empty = Bring("things/picture-frame.json", {4.2f, 3.2f});
    // A name of its own lets Find tell it from the first frame.
    empty.SetName("picture-frame of the child");
    Play(2);
    Tap("tripod", {0, 1.2f});
    EXPECT_EQ(&PictureOf("picture-frame"), first);
    EXPECT_NE(PictureOf(empty.GetName()).GetName(), "photo");
}

// Two shots in quick succession share a frame, and the second replaces the first. After 20 seconds
// a shot counts as a new occasion and leaves the earlier photo alone.
TEST_F(GardenScene, APhotoReplacesTheLastTryAndNotThatOfBefore) {
    LookAt(0);
    Tap("tripod", {0, 1.2f});
    const Sprite* firstTry = &PictureOf("picture-frame");
    Tap("tripod", {0, 1.2f});
    const Sprite* party = &PictureOf("picture-frame");
    EXPECT_NE(party, firstTry);
    Play(20);
    Tap("tripod", {0, 1.2f});
    EXPECT_EQ(&PictureOf("picture-frame"), party);
    // With the photo of the party, the one after it and these eight there would be 10 frames if
    // each were kept; the garden stops at 8.
    for (int later = 0; later < 8; ++later) {
        Play(20);
        Tap("tripod", {0, 1.2f});
    }
    const auto frames = std::ranges::count_if(
        FindComponents<Draggable>(Scene::GetOpen(), false),
        [](const Draggable* thing) { return thing->GetName().starts_with("picture-frame"); });
    EXPECT_EQ(frames, 8) << "the garden isn't full of them";
}

// Three people leave no free place on the bench, so the photo goes to "Front". The three shots
// follow each other closely and share one copy, which makes 2 frames with the one put aside.
TEST_F(GardenScene, ThePhotoOfALargeFamilyLiesBeforeThem) {
    Find("picture-frame").GetTransform().SetPosition({-0.4f, 0.5f});  // put aside
    for (const float x : {1.f, 1.8f, 2.6f}) Bring("people/mum.json", {x, 1.5f});
    Play(2);
    LookAt(0);
    for (int time = 0; time < 3; ++time) Tap("tripod", {0, 1.2f});
    const auto frames = std::ranges::count_if(
        FindComponents<Draggable>(Scene::GetOpen(), false),
        [](const Draggable* thing) { return thing->GetName().starts_with("picture-frame"); });
    EXPECT_EQ(frames, 2);
    EXPECT_EQ(Find("picture-frame(Clone)").GetParent()->GetName(), "Front");
}

TEST_F(GardenScene, ThePhotoLiesBeforeWhoSitsOnTheBenchOrCoversHalfOfIt) {
    LookAt(0);
    for (const bool isOnBench : {true, false}) {
        Find("picture-frame").GetTransform().SetPosition({-0.4f, 0.5f});  // put aside
        GameObject& mum = Bring("people/mum.json", {0.9f, 1.5f});
        // TryToReceive runs only in the first pass; in the second the left side is already true
        // and mum stays standing where she was brought.
        EXPECT_TRUE(!isOnBench || Find("Seat Left").GetComponent<Socket>()->TryToReceive(&mum));
        Play(2);
        Tap("tripod", {0, 1.2f});
        EXPECT_EQ(Find("picture-frame(Clone)").GetParent()->GetName(), "Front") << isOnBench;
        // Removes the copy and mum, so that the second pass starts with the one frame and Find
        // can't return the copy of the first.
        DestroyNow(&Find("picture-frame(Clone)"));
        DestroyNow(&mum);
    }
}

// Holds the glass 0.95 below the fountain's position for a second and a half and doesn't let go
// before its level is read. The level is a fraction: 0.5 is half full.
TEST_F(GardenScene, AGlassThatIsHeldIntoTheFountainFills) {
    LookAt(-15);
    Bring("things/glass.json", {-13, 2});
    Play(1);
    const Vector2 basin = PositionOf(Find("fountain")) + Vector2{0.2f, -0.95f};  // its foot, before the rim
    Hand::Hold(Find("glass"), basin);
    Play(1.5f);
    EXPECT_GT(Find("glass").GetComponent<LiquidItem>()->GetPercent(), 0.5f);
    LetGo();
}

// A photo on the line is spared even by a shot that follows soon, which would otherwise replace
// it. The new one has to go into a copy of the frame.
TEST_F(GardenScene, APhotoThatHangsOnTheLineIsForKeeps) {
    LookAt(0);
    Tap("tripod", {0, 1.2f});
    const Sprite* photo = &PictureOf("picture-frame");
    // Searched below the line, because "Middle" is also the name of a layer of the garden.
    Socket& peg = *Find("washing-line").GetTransform().Find("Middle")->GetComponent<Socket>();
    ASSERT_TRUE(peg.TryToReceive(*Find("picture-frame").GetComponent<SocketHandlerBase>()));
    Play(1);
    Tap("tripod", {0, 1.2f});
    Play(1);
    EXPECT_EQ(&PictureOf("picture-frame"), photo);
    EXPECT_NE(PictureOf("picture-frame(Clone)").GetName(), "photo");
}

// Counts the living textures after a use, a stay in the kitchen and a return. A photo or a reset
// that left a texture behind each time would make the count rise.
TEST_F(GardenScene, NoPictureStaysInMemoryThatNobodySees) {
    const auto countAfter = [this](const auto& use) {
        use();
        // Leaving the room and pausing come before the count, so that neither the open room nor
        // pictures waiting to be written are mistaken for a leak.
        GoTo("kitchen");
        Engine::Pause();  // which writes what still waits
        Engine::Resume();
        Play(1);
        GoTo("garden");
        return std::ranges::count_if(GetLivingObjects(),
                                     [](Object* object) { return As<Texture2D>(object); });
    };
    const auto expectNoMoreEachTime = [&](const auto& use) {
        // The first use may load things that stay for good, so its count is dropped. The second
        // gives the number that three more uses must repeat exactly.
        countAfter(use);  // at the second time all is known
        const auto before = countAfter(use);
        for (int time = 0; time < 3; ++time) EXPECT_EQ(countAfter(use), before);
    };
    expectNoMoreEachTime([] {
        LookAt(0);
        Tap("tripod", {0, 1.2f});
    });
    expectNoMoreEachTime([this] {
        rooms->ResetAllRooms();
        Play(3);
    });
}

// The butterfly sleeps at first, wakes, and flies to the place of a tap. There it must be whole
// below the upper edge of the view. A pause sends it to sleep again, and the next tap wakes it.
TEST_F(GardenScene, TheButterflyFollowsFingers) {
    EXPECT_EQ(PictureOf("butterfly").GetName(), "butterfly-asleep");
    Play(1.5f);
    LookAt(7);
    EXPECT_EQ(PictureOf("butterfly").GetName(), "butterfly");
    const Vector2 there{4, 7.1f};
    RealHouse::Tap(there);
    Play(0.5f);
    EXPECT_LT((PositionOf(Find("butterfly")) - there).Length(), 0.01f);
    EXPECT_LT(Find("butterfly").GetComponentInChildren<SpriteRenderer>()->GetBounds().Max().y,
              Camera::GetMain()->GetView().Max().y);
    Engine::Pause();
    Engine::Resume();
    Play(0.5f);  // the screen that covers a pause lifts
    EXPECT_EQ(PictureOf("butterfly").GetName(), "butterfly-asleep");
    RealHouse::Tap({5, 5});
    EXPECT_EQ(PictureOf("butterfly").GetName(), "butterfly");
}

// With the view 14 units off, the arrow can't be touched. Holding a ball 7.3 from the tree, near
// the edge of the screen, makes the view move towards it until the arrow is there.
TEST_F(GardenScene, WhoCarriesAToyToTheTreeFindsTheWayUp) {
    const auto& wayUp = *Find("Way Up").GetComponentInChildren<Clickable>(true);
    const Vector2 tree = PositionOf(Find("Way Up"));
    LookAt(tree.x + 14);
    EXPECT_FALSE(wayUp.GetCollider()->IsEnabled());
    Scene::SetActive(*rooms->GetCurrentRoom()->GetSaveScene());
    const GameObject& ball = Bring("things/small-ball.json", {tree.x + 14, 0.5f});
    Play(1);
    Hold(PositionOf(ball) + Vector2{0, 0.3f}, {tree.x + 7.3f, 2});
    Play(1.9f);
    EXPECT_TRUE(wayUp.GetCollider()->IsEnabled());
    LetGo();
    // The arrow must stay usable wherever on the screen the tree is, from 5.9 to the left of the
    // middle to 5.9 to the right.
    for (const float aside : {-5.9f, 0.f, 5.9f}) {  // to the edges of the screen
        rooms->MoveCamera(tree.x + aside, true, false);
        EXPECT_TRUE(wayUp.GetCollider()->IsEnabled()) << aside;
    }
}

// The climb starts with the view to either side of the nest, so it has to correct the view
// sideways as well. Both corners of the nest's bounds inside the view mean that all of it is seen.
TEST_F(GardenScene, TheNestIsSeenWholeWhereverTheWayUpBegins) {
    const Rect nest = Find("nest").GetComponent<Collider2D>()->GetBounds();
    for (const float aside : {-5.9f, 5.9f}) {
        rooms->MoveCamera(nest.Center().x + aside, true, false);
        Tap("Way Up");
        const Rect view = Camera::GetMain()->GetView();
        EXPECT_TRUE(view.Contains(nest.Min()) && view.Contains(nest.Max())) << aside;
        // Back on the lawn, or the next pass would find no way up to tap.
        Tap("Way Down");
    }
}

// Holding the ball over the arrow for 2.5 seconds takes the view up without letting go.
TEST_F(GardenScene, WhatIsHeldOverTheWayUpCanBePutIntoTheNest) {
    LookAt(-10);
    Scene::SetActive(*rooms->GetCurrentRoom()->GetSaveScene());
    const GameObject& ball = Bring("things/small-ball.json", {-7, 0.5f});
    Play(1);
    Hold(PositionOf(ball) + Vector2{0, 0.3f}, PositionOf(Find("Way Up")));
    Play(2.5f);
    // Converted only now, since the nest has another place on the screen after the climb.
    Input::Move(0, OnScreen(PositionOf(Find("nest")) + Vector2{0, 1}));
    Play(0.1f);
    LetGo();
    EXPECT_EQ(ball.GetTransform().GetParent()->GetName(), "Hollow");
}

// The arrow is 5.9 from the middle of the screen, where a held thing could also make the view
// slide sideways and pull the arrow from under the finger. The climb must win.
TEST_F(GardenScene, TheWayUpStaysUnderTheHandNearTheEdgeOfTheScreen) {
    const Vector2 way = PositionOf(Find("Way Up"));
    LookAt(way.x + 5.9f);
    Scene::SetActive(*rooms->GetCurrentRoom()->GetSaveScene());
    const GameObject& elephant = Bring("things/elephant.json", {way.x + 5, 0.5f});
    Play(1);
    // Grabbed 0.4 beside its middle, so the finger and the elephant's centre don't coincide over
    // the arrow.
    Hold(elephant.GetComponent<Draggable>()->draggableCollider->GetBounds().Center() + Vector2{0.4f, 0}, way);
    Play(2.5f);
    EXPECT_GT(Camera::GetMain()->GetTransform().GetPosition().y, 10);
    LetGo();
}

// Wherever they are let go up there, be it over the nest or 2 beside the way down, they end in the
// hollow and don't fall to the lawn.
TEST_F(GardenScene, AllWhoAreLetGoUpInTheTreeSitInTheNest) {
    LookAt(-10);
    const Vector2 nest = PositionOf(Find("nest"));
    for (const auto& [name, place] : {std::pair("teen-boy", nest + Vector2{0, 0.2f}),
                                      std::pair("teen-girl", PositionOf(Find("Way Down")) + Vector2{2, 0})}) {
        SCOPED_TRACE(name);
        Draggable& somebody = *Find(name).GetComponent<Draggable>();
        somebody.GetTransform().SetPosition({-7, 1});
        Hold(somebody.draggableCollider->GetBounds().Center(), PositionOf(Find("Way Up")));
        // Too short for a climb: after 0.6 seconds the view is still below. Only the 2 seconds
        // that follow, 2.6 in all, bring it up.
        Play(0.6f);
        EXPECT_LT(Camera::GetMain()->GetTransform().GetPosition().y, 4) << "They were only carried past";
        Play(2);
        Input::Move(0, OnScreen(place));
        Play(0.1f);
        LetGo();
        EXPECT_EQ(somebody.GetTransform().GetParent()->GetName(), "Hollow");
        // Takes the view back to the lawn for the next one, who starts there.
        Tap("Way Down");
    }
}

// Two are held over the arrow by two fingers and let go 0.2 seconds apart. The first release
// starts the climb, and the second friend must still get into the nest. Later one is carried down
// alone, and the other stays.
TEST_F(GardenScene, WhoIsLetGoOnAnArrowClimbsUpOrDown) {
    LookAt(-10);
    const Vector2 way = PositionOf(Find("Way Up"));
    const GameObject* friends[] = {&Bring("people/teen-girl.json", {-7, 0.6f}),
                                   &Bring("people/grandma.json", {-14, 0.6f})};
    Play(1);
    for (const int finger : {0, 1}) {
        const Vector2 body =
            friends[finger]->GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        Press(body, finger);
        Drag(body, way, finger);
    }
    Input::Up(0);
    Play(0.2f);
    Input::Up(1);
    Play(2);
    EXPECT_GT(Camera::GetMain()->GetTransform().GetPosition().y, 10);
    for (const GameObject* friendly : friends) EXPECT_EQ(friendly->GetParent()->GetName(), "Hollow");

    const Rect body = friends[0]->GetComponent<Draggable>()->draggableCollider->GetBounds();
    // Taken by the head, because the lower part of her is in the nest with another beside her.
    Hand::Carry({body.Center().x, body.Max().y - 0.5f}, PositionOf(Find("Way Down")));
    EXPECT_LT(Camera::GetMain()->GetTransform().GetPosition().y, 4);
    EXPECT_LT(PositionOf(*friends[0]).y, 1.5f) << "she stands on the lawn";
    EXPECT_GT(PositionOf(*friends[0]).x, way.x + 1) << "and hides no arrow";
    EXPECT_EQ(friends[1]->GetParent()->GetName(), "Hollow");
}

// Three friends, each with a finger of her or his own, go up and then down again.
TEST_F(GardenScene, SeveralClimbTogether) {
    LookAt(-10);
    const auto lead = [](const std::vector<GameObject*>& friends, Vector2 way) {
        for (std::size_t finger = 0; finger < friends.size(); ++finger) {
            const Rect body = friends[finger]->GetComponent<Draggable>()->draggableCollider->GetBounds();
            // The same point that HeadOf gives. It is read just before each press, as friends in
            // the nest may have moved.
            const Vector2 head{body.Center().x, body.Max().y - 0.5f};
            Press(head, static_cast<int>(finger));
            Drag(head, way, static_cast<int>(finger));
        }
        // The fingers let go only when all have arrived, and then 0.1 seconds apart, as children's
        // hands would. The last ones come while the climb has already begun.
        for (std::size_t finger = 0; finger < friends.size(); ++finger) {
            Input::Up(static_cast<int>(finger));
            Play(0.1f);
        }
        Play(2);
    };
    const std::vector<GameObject*> friends{&Bring("people/teen-girl.json", {-7, 0.6f}),
                                           &Bring("people/boy.json", {-12.5f, 0.6f}),
                                           &Bring("people/grandma.json", {-14.5f, 0.6f})};
    Play(1);
    lead(friends, PositionOf(Find("Way Up")));
    for (const GameObject* each : friends)
        EXPECT_EQ(each->GetParent()->GetName(), "Hollow") << each->GetName();
    lead(friends, PositionOf(Find("Way Down")));
    for (const GameObject* each : friends) {
        EXPECT_LT(PositionOf(*each).y, 1.5f) << each->GetName();
        // They must stand at least 1 to the right of the arrow; a friend on top of it would catch
        // the next tap.
        EXPECT_GT(PositionOf(*each).x, PositionOf(Find("Way Up")).x + 1) << "and hides no arrow";
    }
}

// Covers two ways of climbing by mistake: somebody held where the arrow comes into view on the way
// down, and somebody put on another who stands before it.
TEST_F(GardenScene, WhoIsBroughtDownOrPutBeforeAnotherStaysBelow) {
    LookAt(-10);
    Tap("Way Up");
    GameObject& girl = Bring("people/teen-girl.json", PositionOf(Find("nest")));
    ASSERT_TRUE(Find("Hollow").GetComponent<Socket>()->TryToReceive(&girl));
    Play(1);
    const auto middleOf = [](const GameObject& who) {
        return who.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    };
    const auto isUp = [] { return Camera::GetMain()->GetTransform().GetPosition().y > 4; };
    // The step is the way from the middle of the lawn's view, at (-10, 3.84), to the arrow. Added
    // to the camera's place up in the tree, it gives the point on the screen where the arrow will
    // be after the descent. For an arrow at (-11, 1) it is (-1, -2.84).
    const Vector2 down = PositionOf(Find("Way Down")),
                  step = PositionOf(Find("Way Up")) - Vector2{-10, 3.84f};
    Press(middleOf(girl), 0);
    Drag(middleOf(girl), Vector2(Camera::GetMain()->GetTransform().GetPosition()) + step, 0);
    // A second finger taps the way down while the first still holds the girl, so she is over the
    // arrow when the view arrives.
    Input::Down(1, OnScreen(down));
    Play(0.05f);
    Release(1);
    Play(1.1f);
    // Let go about 1.1 seconds after the tap, she must not be sent up again.
    LetGo();
    EXPECT_FALSE(isUp());
    EXPECT_NE(girl.GetParent()->GetName(), "Hollow");

    girl.GetTransform().SetPosition({-11, 0.6f});  // hides the arrow
    const GameObject& boy = Bring("people/boy.json", {-7, 0.6f});
    Play(1);
    // The girl stands before the arrow now, so the boy is brought to her and not to the way up.
    Hand::Carry(middleOf(boy), PositionOf(Find("Way Up")));
    EXPECT_FALSE(isUp());
}

// The snail comes a tenth of a second after the whale, while that one is still settling. Equal
// heights at the end show that neither sits on the other or hangs above the nest.
TEST_F(GardenScene, WhoComesIntoTheNestRightAfterAnotherSitsInItToo) {
    for (const char* toy : {"whale", "snail"}) {
        ASSERT_TRUE(Find("Hollow").GetComponent<Socket>()->TryToReceive(&Find(toy)));
        Play(0.1f);
    }
    Play(1);
    EXPECT_NEAR(PositionOf(Find("snail")).y, PositionOf(Find("whale")).y, 0.05f);
}

// Two places on the blanket and one high above it lead to "Picnic"; a place 6.5 to the right
// belongs to the lawn's "Middle".
TEST_F(GardenScene, WhoeverIsPutOnTheBlanketSitsDown) {
    LookAt(3);
    GameObject& boy = Find("teen-boy");
    for (const Vector2 feet : {Vector2{0.3f, 0.9f}, {-2.2f, 0.1f}, {-1, 4}}) {
        Hold(boy, feet);
        LetGo(3);
        EXPECT_EQ(boy.GetParent()->GetName(), "Picnic") << feet.x;
    }
    Hold(boy, {6.5f, 0.9f});
    LetGo();
    EXPECT_EQ(boy.GetParent()->GetName(), "Middle");
    // Held as low as 0, he must be lifted a little when he is let go.
    Hold(boy, {6.5f, 0});
    LetGo();
    EXPECT_GT(PositionOf(boy).y, 0.05f) << "The picture's lower edge cuts off his fin";
}

// Touches the left, the right and the lower part of the crown, each of which must shake the same
// leaves.
TEST_F(GardenScene, ATouchShakesLeavesOffTheWholeCrown) {
    LookAt(-10);
    const auto* leaves = Find("leaves(Clone)").GetComponentInChildren<ParticleSystem>();
    for (const Vector2 place : {Vector2{-13, 6.9f}, {-9, 6.5f}, {-11, 5.2f}}) {
        EXPECT_FALSE(leaves->IsEmitting());
        Hand::Tap(place, 1);
        EXPECT_TRUE(leaves->IsEmitting()) << place.x;
        // The leaves stop within this time; otherwise the next pass would find them still falling
        // before it has touched anything.
        Play(4);
    }
}

// Crown and arrow overlap, so the tap must reach the arrow in whatever order their colliders were
// enabled.
TEST_F(GardenScene, TheLeavesLeaveTheArrowToTheFinger) {
    for (const char* newest : {"Way Down", "leaves", "Way Down"}) {  // whichever physics finds first
        for (Collider2D* collider : Find(newest).GetComponents<Collider2D>()) {
            // Switching a collider off and on makes it the newest one. The arrow, the leaves and
            // the arrow again take that place in turn.
            collider->SetEnabled(false);
            collider->SetEnabled(true);
        }
        LookAt(-10);
        Tap("Way Up");
        Play(1);
        ASSERT_GT(Camera::GetMain()->GetTransform().GetPosition().y, 9);
        Tap("Way Down");
        Play(1);
        EXPECT_LT(Camera::GetMain()->GetTransform().GetPosition().y, 4) << newest;
    }
}

// The apple is held to the beak and let go at once, before it is eaten. It must return to the
// hollow and not drop out of the tree.
TEST_F(GardenScene, WhatTheBirdLeavesStaysInTheNest) {
    LookAt(-10);
    Tap("Way Up");
    GameObject& apple = Copy(*Assets::Load<GameObject>("things/apple.json"));
    ASSERT_TRUE(Find("Hollow").GetComponent<Socket>()->TryToReceive(&apple));
    Play(0.5f);
    const Vector2 beak = Find("Blue").GetTransform().Find("Beak")->GetPosition();
    Hold(apple.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), beak);
    LetGo();
    EXPECT_EQ(apple.GetParent()->GetName(), "Hollow");
}

// The apple is held 0.6 below the nest's position, where birds pass on their way up and down. A
// second finger calls the next bird each time, until Blue comes round again, and no bite may be
// missing.
TEST_F(GardenScene, NoBirdEatsWhileItIsDownInTheNest) {
    LookAt(-10);
    Tap("Way Up");
    const Vector2 nest = PositionOf(Find("nest")), low = nest - Vector2{0, 0.6f};
    const auto& apple = *Bring("things/apple.json", low).GetComponent<Draggable>();
    Hold(apple.draggableCollider->GetBounds().Center(), low);
    for (const char* bird : {"Blue", "Yellow", "Pink", "Blue"}) {
        Play(1.2f);
        EXPECT_TRUE(apple.GetComponent<FoodItem>()->IsFull()) << bird << " looks out";
        Input::Down(1, OnScreen(nest + Vector2{-1.2f, 0}));
        Play(0.05f);
        Input::Up(1);
    }
    LetGo();
}

// A size of zero stands for a state in which the bird had been shrunk away. ComeBack must bring it
// to nearly full size again, or it would look out unseen.
TEST_F(GardenScene, TheBirdThatLooksOutIsSeenAlsoInAHouseFromBeforeBirdsShrank) {
    Find("Blue").GetTransform().SetLocalScale({});
    ComeBack();
    Play(1);
    EXPECT_GT(Find("Blue").GetTransform().GetLocalScale().x, 0.8f);
}

// The girl in the nest holds a strawberry in her left hand. It is taken from there to the beak,
// where both she and the bird could eat it.
TEST_F(GardenScene, TheBirdEatsBeforeWhoSitsInItsNest) {
    LookAt(-10);
    Tap("Way Up");
    const Vector2 beak = Find("Blue").GetTransform().Find("Beak")->GetPosition();
    GameObject& girl = Bring("people/teen-girl.json", beak);
    ASSERT_TRUE(Find("Hollow").GetComponent<Socket>()->TryToReceive(&girl));
    Play(1);
    // A Ref can still be asked after its object was destroyed and is then false; a plain reference
    // would dangle at the last check.
    const Ref<Draggable> strawberry = Bring("things/strawberry.json", beak).GetComponent<Draggable>();
    MakeSpare(*strawberry);
    ASSERT_TRUE(girl.GetComponent<CharacterController>()->socketData.handLeft->TryToReceive(
        &strawberry->GetGameObject()));
    Play(0.5f);
    Hold(strawberry->draggableCollider->GetBounds().Center(), beak);
    Play(3);
    EXPECT_FALSE(strawberry) << "it was eaten";
}

// The finger stays down throughout. It climbs by resting on the arrow, and for the next 5 seconds
// the view must stay up; moved to the way down, it descends once and stays below.
TEST_F(GardenScene, AFingerThatRestsOnAWayLeadsThereOnce) {
    LookAt(-10);
    const auto view = [] { return Camera::GetMain()->GetTransform().GetPosition().y; };
    Draggable& boy = *Find("teen-boy").GetComponent<Draggable>();
    boy.GetTransform().SetPosition({-7, 1});
    Hold(boy.draggableCollider->GetBounds().Center(), PositionOf(Find("Way Up")));
    for (const bool isUp : {true, false}) {
        Play(2.5f);
        for (int second = 0; second < 5; ++second) {
            Play(1);
            EXPECT_EQ(view() > 10, isUp) << view();
        }
        // Read after the climb, so the finger lands where the arrow down is on the screen now.
        Input::Move(0, OnScreen(PositionOf(Find("Way Down"))));
    }
    LetGo();
}

// The boy has a teddy in each hand and is carried to an arrow 5.4 right of the middle. The toys
// reach closer to the edge than he does, and must not make the view slide away from the tree.
TEST_F(GardenScene, AToyInTheHandOfWhoIsCarriedPullsNoTreeAway) {
    const Vector2 wayUp = PositionOf(Find("Way Up"));
    LookAt(wayUp.x - 5.4f);  // it is near the right edge
    GameObject& boy = Find("teen-boy");
    boy.GetTransform().SetPosition({wayUp.x - 4, 1});
    Scene::SetActive(*rooms->GetCurrentRoom()->GetSaveScene());
    // He has other sockets too, such as the one for a hat, so the hands are picked out. Each gets
    // a copy of its own.
    for (Socket* hand : boy.GetComponentsInChildren<Socket>())
        if (hand->IsHand()) hand->TryToReceive(&Copy(*Assets::Load<GameObject>("things/teddy.json")));
    Play(1);
    Hold(boy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), wayUp);
    Play(2.5f);
    EXPECT_GT(Camera::GetMain()->GetTransform().GetPosition().y, 10);
    LetGo();
}

// On the lawn a finger near the edge moves the view sideways. Up here it rests 0.3 from the right
// edge for 3 seconds, and the view must not have moved at all.
TEST_F(GardenScene, UpInTheTreeNobodyWhoIsCarriedPullsTheViewAway) {
    LookAt(-10);
    const Draggable& boy = *Find("teen-boy").GetComponent<Draggable>();
    boy.GetTransform().SetPosition({-7, 1});
    Hold(boy.draggableCollider->GetBounds().Center(), PositionOf(Find("Way Up")));
    Play(2.5f);
    const Rect view = Camera::GetMain()->GetView();
    ASSERT_GT(view.y, 5);
    Input::Move(0, OnScreen({view.Max().x - 0.3f, view.Center().y}));
    Play(3);
    EXPECT_EQ(Camera::GetMain()->GetView().x, view.x);
    LetGo();
}

// The girl hides the arrow, so food that is held there is meant for her: the view stays on the
// lawn even after 2 seconds, which is enough for a climb elsewhere.
TEST_F(GardenScene, WhoStandsBeforeTheWayUpIsFedThere) {
    LookAt(-10);
    GameObject& girl = Find("teen-girl");
    girl.GetTransform().SetPosition({-11, 1});
    const auto& apple = *Find("apple-branch").GetComponentInChildren<Draggable>();
    Hold(apple.draggableCollider->GetBounds().Center(), PositionOf(Find("Way Up")));
    Play(2);
    EXPECT_LT(Camera::GetMain()->GetTransform().GetPosition().y, 4);
    LetGo();
}

// The whale is held up to the crown while the view is still on the lawn. The nest must not catch
// it from there, and it lands on the grass.
TEST_F(GardenScene, NothingGoesFromTheLawnIntoTheNest) {
    LookAt(-10);
    GameObject& whale = Find("whale");
    Hold(whale, {-11, 7.3f});
    LetGo();
    EXPECT_LT(PositionOf(whale).y, 1.5f);
}

// A pause breaks off a climb that has begun, and the view must be back exactly where it started.
// The second round shows that nothing of the broken climb is left to block another, though the
// finger was never lifted by the test.
TEST_F(GardenScene, WhoRestsOnTheWayUpTheTreeCanClimbItAgain) {
    const auto view = [] { return Camera::GetMain()->GetTransform().GetPosition().y; };
    LookAt(-10);
    const float ground = view();
    for (const char* time : {"first", "second"}) {
        SCOPED_TRACE(time);
        Input::Down(0, OnScreen(PositionOf(Find("Way Up"))));
        Play(0.5f);
        EXPECT_GT(view(), ground + 1);
        Engine::Pause();
        Engine::Resume();
        Play(1.5f);
        EXPECT_EQ(view(), ground);
    }
}

// A tap where grandma stands is for her and doesn't climb. Somebody who is carried there and held
// for 2.5 seconds does go up, unlike the apple that is held before the girl above.
TEST_F(GardenScene, WhoStandsBeforeTheWayUpIsInNobodysWay) {
    LookAt(-10);
    const Vector2 way = PositionOf(Find("Way Up"));
    const auto isUp = [] { return Camera::GetMain()->GetTransform().GetPosition().y > 4; };
    Bring("people/grandma.json", {way.x, 0.6f});
    const GameObject& grandpa = Bring("people/grandpa.json", {way.x + 3, 0.6f});
    Play(1);
    RealHouse::Tap(way);
    EXPECT_FALSE(isUp()) << "she is tapped, and not what is behind her";
    RealHouse::Tap(way);
    Hold(grandpa.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), way);
    Play(2.5f);
    EXPECT_TRUE(isUp());
    LetGo();
}
