/*
 * Plays a child's visit to a house of rooms from start to end and checks where the child, the toys
 * and the save files are afterwards. A test starts the app, makes gestures or calls the room
 * manager, lets frames pass with Play, and only then looks, because switches, saves and resets
 * take several frames. What outlasts a new Start lies in the files below the test's folder, so
 * many tests spoil, copy or swap those files between two starts. Forked processes stand in for
 * other apps that share the saves: they share the files with the test, but not its memory. Two
 * small components, one that writes down events and one that counts first frames, show in which
 * order and how often things are called.
 */
#include <sched.h>
#include <sys/mount.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/device/Files.h"
#include "engine/device/StoredSettings.h"
#include "framework/core/InputManager.h"
#include "framework/core/PlacementCollider.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/wiring/DataHolders.h"
#include "serializer/WithoutSavedForm.h"
#include "tests/framework/House.h"

namespace {

// Writes down events in the order in which they come. Each entry ends with a comma and a space, so
// one comparison of the whole text checks order, number and absence of events at once.
struct Diary : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Diary"};
    static void Describe(Description<Diary>& type) {
        type.Extends<Component, WithoutSavedForm>()
            .SceneOnly("text", &Diary::text)
            .SceneOnly("about", &Diary::about)
            .Designers("Reset", &Diary::Reset);
    }
    // The copy is taken before any event can add to the text. It shows whether the authored
    // settings were already in place when the component was created.
    void OnCreated() override { textWhenCreated = text; }
    void BeforeSave(Room*) { text += "before save, "; }
    void Resumed(Room*) { text += "resumed, "; }
    void Loaded(Room*) { text += "loaded, "; }
    void Reset() { text += "reset, "; }
    // Has the shape that handledUnlinked calls, but throws instead of returning, so it plays a
    // listener that breaks in the middle of an arrival.
    bool Fail(GameObject*, std::uint32_t, bool) { throw std::runtime_error("nothing works here"); }
    Text text, textWhenCreated;
    Ref<Draggable> about;
};

// Counts how often its object lives through a first frame. Authored with 4 it must show 5 after a
// room has loaded; a 6 would mean that the object was woken twice.
struct Counter : Component {
    static constexpr TypeName Stored{"Tests", "Tests.VisitCounter"};
    static void Describe(Description<Counter>& type) {
        type.Extends<Component, WithoutSavedForm>().SceneOnly("count", &Counter::count);
    }
    void OnFirstFrame() override { ++count; }
    int count = 0;
};

}  // namespace

TEST_F(House, WhatAFingerHoldsGoesThroughTheDoorAndStaysThere) {
    Start();
    EXPECT_EQ(WhereAmI(), "kitchen");
    EXPECT_FALSE(IsCovered());
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    // Less than a second over the door is too short for it to open. The two seconds after that are
    // enough, so the two checks enclose the time that a hand must rest.
    Play(0.9f);
    EXPECT_EQ(WhereAmI(), "kitchen");
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
    ASSERT_EQ(Toys(), "ball ");
    Vector2 at = FindToy("ball")->GetTransform().GetPosition();
    EXPECT_NEAR(at.x, -3, 0.01f);
    EXPECT_NEAR(at.y, 0.5f, 0.05f);  // it fell to the floor
    // The component that leads an arrival to its spawn point must be gone once the toy has landed.
    EXPECT_FALSE(FindToy("ball")->GetComponent<GoToSpawnPoint>());

    GoTo("kitchen");
    EXPECT_EQ(Toys(), "cup ");
    // A fresh start reads the files again. The kitchen's scene still authors a ball, so this shows
    // that the scene does not make a second one while the first lies in the garden.
    Start();
    EXPECT_EQ(Toys(), "cup ");
    GoTo("garden");
    EXPECT_EQ(Toys(), "ball ");
}

TEST_F(House, TheFingerThatNeverLetGoHasTheToyAgainBehindTheDoor) {
    WriteScene("garden", FloorWith("") + R"(,
        {"name": "arrival", "position": [-3, 3], "RoomSpawnPoint": {"originalRoom": "rooms/kitchen.json"}},
        {"name": "way back", "position": [-9, 2], "BoxCollider2D": {"isTrigger": true, "size": [2, 3]},
         "Clickable": {}, "Zone": {}, "RoomNavigator": {"goToRoom": "rooms/kitchen.json"}})");
    // Both rounds make the same moves and differ only in whether the finger leaves the screen on
    // the way. Only a finger that stayed down may have the ball again.
    for (const bool isLifted : {false, true}) {
        SCOPED_TRACE(isLifted ? "lifted" : "held");
        std::filesystem::remove_all(folder / "data");  // the ball is back
        Start();
        Hold({0, 1}, {5, 2});
        Play(1.5f);
        if (isLifted) Release();
        Play(1.5f);
        ASSERT_EQ(WhereAmI(), "garden");
        const Draggable& ball = *FindToy("ball");
        EXPECT_NEAR(ball.GetTransform().GetPosition().x, -3, 0.01f) << "the finger rests, and it may land";
        // The way back is 2 wide around x = -9, so it reaches from -10 to -8, and this whole drag
        // stays inside it. Taking the ball up there would lead it straight back to the kitchen.
        Drag({-9.5f, 2}, {-8.5f, 2});
        EXPECT_FALSE(ball.IsInHand()) << "it would go back at once";
        // At -6 the finger is 2 outside the door's zone, so here the ball may come into the hand
        // again, if the finger was never lifted.
        Drag({-8.5f, 2}, {-6, 3});
        EXPECT_EQ(ball.IsInHand(), !isLifted);
        Release();
        Play(1);
        EXPECT_NEAR(ball.GetTransform().GetPosition().x, isLifted ? -3 : -6, 0.01f);
    }
}

TEST_F(House, WhoeverCameInTheOtherHandGoesOnToo) {
    Start();
    // Moves a finger that is already down and gives the app a moment to notice it. Nothing is
    // pressed or released, which matters because both fingers must stay down through the switch.
    const auto move = [](int finger, Vector2 to) {
        Input::Move(finger, OnScreen(to));
        Play(0.1f);
    };
    // Finger 0 takes the ball at x = 0 and finger 1 the cup at x = -2, one after the other.
    for (const auto& [finger, x] : {std::pair{0, 0.f}, {1, -2.f}}) {
        Input::Down(finger, OnScreen({x, 1}));
        Play(0.1f);
    }
    for (const int finger : {0, 1}) move(finger, {5, 2});
    Play(3);
    ASSERT_EQ(WhereAmI(), "garden");
    EXPECT_FALSE(FindToy("cup")->IsInHand());
    // Only finger 0 moves in the new room, yet both toys must be in hand again afterwards, the cup
    // with a finger that still rests.
    move(0, {3, 2});
    Play(0.1f);
    EXPECT_TRUE(FindToy("ball")->IsInHand());
    EXPECT_TRUE(FindToy("cup")->IsInHand());

    // Measures the cup against the view and not against the room. While the camera slides by 2, a
    // cup that stays under its resting finger keeps this value, and its place in the room changes
    // by the same 2.
    const auto getPlaceInView = [] {
        return InputManager::InView(FindToy("cup")->GetTransform().GetPosition()).x;
    };
    const float before = getPlaceInView();
    rooms->MoveCamera(Camera::GetMain()->GetTransform().GetPosition().x - 2, true, true);
    Play(0.5f);
    EXPECT_NEAR(getPlaceInView(), before, 0.1f) << "its finger rests, and the room slides";
}

TEST_F(House, WhoComesInAtTheSideOfTheScreenIsCarriedOnThere) {
    Start();
    Hold({0, 1}, {5.8f, 2});
    Play(3);
    ASSERT_EQ(WhereAmI(), "garden");
    const Rect view = Camera::GetMain()->GetView();
    EXPECT_FALSE(FindToy("ball")->IsInHand());
    // Moves the finger by 0.8, and ends 0.2 before the right edge. That takes the ball up again,
    // and the second that follows must then pull the view more than 1 to the right.
    Drag({view.Max().x - 1, 2}, {view.Max().x - 0.2f, 2});
    EXPECT_TRUE(FindToy("ball")->IsInHand());
    Play(1);
    EXPECT_GT(Camera::GetMain()->GetView().x, view.x + 1);
}

TEST_F(House, WhoPullsTheRoomByItsDoorStays) {
    Start();
    const float view = Camera::GetMain()->GetTransform().GetPosition().x;
    // The press begins on the door, but the finger goes 2 to the left and so drags the room.
    // Letting go after that must not count as a tap on the door.
    Hold({5, 2}, {3, 2});
    EXPECT_GT(Camera::GetMain()->GetTransform().GetPosition().x, view + 0.5f);
    LetGo(3);
    EXPECT_EQ(WhereAmI(), "kitchen");
    Tap({5, 2}, 3);
    EXPECT_EQ(WhereAmI(), "garden");
}

TEST_F(House, WhoIsCarriedPastADoorStays) {
    Start();
    Hold({0, 1}, {4.5f, 2});
    // 120 frames are 2 seconds. The way grows by 0.04 a frame up to 1 and shrinks again, so at
    // frame 10 the hand is at 4.9, at frame 25 at 5.5 and at frame 40 at 4.9 again. It stays near
    // the door for long, but never rests.
    for (int frame = 0; frame < 120; ++frame) {  // a child's pace, and all the time before the door
        const float way = 0.04f * static_cast<float>(frame % 50);
        Input::Move(0, OnScreen({4.5f + std::min(way, 2 - way), 2}));
        Play(1 / 60.f);
    }
    EXPECT_EQ(WhereAmI(), "kitchen");
    // Now the finger stays where the last frame left it, and the same time is enough for the door.
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
}

TEST_F(House, AtATapWhoWasJustPutAtTheDoorGoesAlong) {
    // Makes a toy count as a person, so that the tap later on has both things and people to choose
    // from.
    const std::string person = R"(, "Shareable": {"ShareOptions": "Character"})";
    WriteScene("kitchen", FloorWith("") + ", " + MakeToy("ball", 0) + ", " + MakeToy("cup", 5) + ", " +
                              MakeToy("friend", -2, person) + ", " + MakeToy("guest", 2.8f, person) + ", " +
                              MakeToy("cook", 4.5f, person));
    Start();
    Hold({0, 1}, {5, 2});
    Play(3);
    LetGo();
    EXPECT_EQ(WhereAmI(), "garden");
    // The cup at 5 and the cook at 4.5 stand by the door as well, but the scene put them there and
    // not the child.
    EXPECT_EQ(Toys(), "ball ") << "which was carried, and nobody else";
    GoTo("kitchen");
    Hold({-2, 1}, {6.4f, 1});
    // A minute passes after the friend was put down by the door, which is too long ago to count at
    // the tap. The guest is put down right before it and goes along.
    LetGo(60);
    Hold({2.8f, 1}, {3.4f, 1});
    LetGo();
    Tap({5, 3}, 3);
    EXPECT_EQ(WhereAmI(), "garden");
    EXPECT_EQ(Toys(), "ball guest ") << "the friend was left there, and the cook came by herself";
}

TEST_F(House, WhatIsHeldBesideADoorStays) {
    Start();
    // The ball's middle is at 3.8, so only a part of it overlaps the door. That must not be
    // enough, however long it is held there.
    Hold({0, 1}, {3.8f, 2});  // its edge reaches in
    Play(2);
    EXPECT_EQ(WhereAmI(), "kitchen");
}

TEST_F(House, AnotherFingerInTheDoorHoldsNobodyBack) {
    Start();
    Press({0, 1}, 0);
    Press({-2, 1}, 1);
    Drag({0, 1}, {5, 2}, 0);
    Drag({-2, 1}, {5, 2}, 1);
    // The second finger has been in the door too and takes the cup out again. This must not stop
    // the wait of the first finger, and the cup must stay behind.
    Drag({5, 2}, {2, 2}, 1);
    Release(1);
    Play(3);
    EXPECT_EQ(WhereAmI(), "garden");
    EXPECT_EQ(Toys(), "ball ");
}

TEST_F(House, ADoorThatSlidesUnderTheHandWaits) {
    Start();
    // Slides the camera for 75 frames, which is 1.25 seconds, while the finger keeps its place on
    // the screen. A step of 0 only lets the same time pass.
    const auto slide = [this](float step) {
        for (int frame = 0; frame < 75; ++frame) {
            rooms->MoveCamera(Camera::GetMain()->GetTransform().GetPosition().x + step, true, false);
            Play(1 / 60.f);
        }
    };
    Hold({0, 1}, {4.3f, 2});
    // 75 steps of 0.01 move the view by 0.75, so the finger that was over 4.3 is then over 5.05,
    // in the door, without having moved itself.
    slide(0.01f);
    EXPECT_FALSE(rooms->IsSwitching());
    slide(0);  // as at the room's end
    EXPECT_FALSE(rooms->IsSwitching()) << "the child had no time to go on";
    // The first rest of 1.25 seconds was too short after a slide, and the second makes it 2.5 in
    // all. The wait must count from when the room stands still under the hand.
    slide(0);
    EXPECT_EQ(WhereAmI(), "garden");
}

TEST_F(House, ADoorThatSlidesUnderAHandThatOnlyWaitsStaysShut) {
    Start();
    Press({0, 1}, 0);
    Press({-2, 1}, 1);
    Drag({-2, 1}, {0, 2}, 1);
    // Finger 1 holds the cup and does nothing while finger 0 pulls the room along beneath it. Even
    // 5 seconds over the door must not open it for a hand that did not go there.
    Drag({0, 1}, {6.6f, 5}, 0);  // pulls the room to its end
    Play(5);
    EXPECT_EQ(WhereAmI(), "kitchen");
    const float middle = Camera::GetMain()->GetView().Center().x;
    // A small move of its own, 0.7 to the left, is what makes the waiting finger mean the door.
    Drag({middle, 2}, {middle - 0.7f, 2}, 1);
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
}

// Seen from the right edge of the screen.
TEST_F(House, ADoorAtTheEdgeOfTheScreenStaysUnderTheHand) {
    // The edge is the room's x at the right rim of the screen, and the finger ends fingerKeepsOff
    // to the left of it. The five fingers so end at x = 6.2, 5.6, 4.6, 4.3 and 5.3. The first two
    // should pull the room on, the others should go through the door.
    const struct {
        float edge, fingerKeepsOff;
        bool isMeant;
        const char* why;
    } cases[] = {{6.5f, 0.3f, false, "the finger is past the door"},
                 {5.9f, 0.3f, false, "the finger is at the rim"},
                 {5.2f, 0.6f, true, "the finger is in the half that is in sight"},
                 {4.9f, 0.6f, true, "the finger is in the lesser half"},
                 {5.9f, 0.6f, true, "the finger is in the door"}};
    for (const auto& [edge, fingerKeepsOff, isMeant, why] : cases) {
        SCOPED_TRACE(why);
        std::filesystem::remove_all(folder / "data");  // the ball is back
        Start();
        // MoveCamera takes the middle of the view, so half the width is taken off to bring the
        // right rim to the wanted edge.
        rooms->MoveCamera(edge - Camera::GetMain()->GetView().width / 2, false, false);
        Hold({-0.4f, 0.5f}, {edge - fingerKeepsOff, 2});  // the ball itself reaches the edge
        const float view = Camera::GetMain()->GetView().x;
        Play(0.9f);
        // The exact comparison is meant: where the door is wanted, the view may not creep at all,
        // or the door would slip away under the finger.
        EXPECT_EQ(Camera::GetMain()->GetView().x == view, isMeant);
        Play(2);
        EXPECT_EQ(WhereAmI(), isMeant ? "garden" : "kitchen");
        // Takes the finger off before the next round starts the app again.
        LetGo(1);
    }
}

// The child leaves while the app still loads.
TEST_F(House, APauseBeforeTheFirstFrameStopsNothing) {
    // Only loads, and plays no frame, so the pause and the return come before anything in the
    // scene has had its first frame.
    LoadMain();
    Engine::Pause();
    Engine::Resume();
    Play(1);
    EXPECT_EQ(WhereAmI(), "kitchen");
    EXPECT_FALSE(IsCovered());
}

TEST_F(House, TheBackKeyLeadsToTheMainMenuUnlessASwitchIsUnderWay) {
    Start();
    Input::Back();
    Play(2);
    EXPECT_EQ(WhereAmI(), "menu");
    // The second press of the back key falls into a switch that has just begun. It must be
    // ignored, or the child would end in the menu instead of the garden.
    rooms->GoToRoom("garden", -1, 0);
    Input::Back();
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
}

// Whatever comes in between, the child arrives, the screen is uncovered, and every toy is in one place.
TEST_F(House, NothingDisturbsASwitch) {
    // One disturbance is a pause with an immediate return, one a request for another room, which
    // must be refused, and one a press by a further finger.
    const std::function<void()> disturbances[] = {
        [] { Engine::Pause(), Engine::Resume(); }, [this] { EXPECT_FALSE(rooms->GoToRoom("menu", -1, 0)); },
        [] {
            Input::Down(3, {683, 300});
        },  // the screen takes it
    };
    Start();
    for (const auto& disturb : disturbances)
        for (int moment : {0, 5, 29, 30, 31, 32}) {  // covering, and then the frames in which the room loads
            // Each round leaves from where the last one ended, so the switches alternate between
            // garden and kitchen, and both directions meet disturbances.
            const std::string from = WhereAmI(), to = from == "garden" ? "kitchen" : "garden";
            rooms->GoToRoom(to, -1, 0);
            Play(static_cast<float>(moment) / 60);
            // The switch may already be over at the later moments. A request for the menu would
            // then be granted, and the expectation that it is refused would not hold.
            if (rooms->IsSwitching()) disturb();
            Play(2);
            EXPECT_EQ(WhereAmI(), to) << "after frame " << moment;
            EXPECT_FALSE(IsCovered());
            EXPECT_EQ(Toys(), to == "garden" ? "" : "ball cup ");
            // The kitchen has its walls in a scene of their own, so three scenes are open there
            // and two in the garden. A scene that a disturbed switch left behind would raise the
            // number.
            EXPECT_EQ(Scene::GetOpen().size(), to == "garden" ? 2 : 3);
            // Lifts the finger that one of the disturbances put down, so that it does not reach
            // into the next round. In the other rounds there is nothing to lift.
            Input::Up(3);
        }
}

TEST_F(House, WhateverFailsOnTheWayTheChildArrives) {
    errorsExpected = true;
    Start();
    const std::filesystem::path saves = folder / "data/TempGroup";
    // The first two put folders where files are to be written, so that writing them fails. The
    // third takes the scenes from both rooms, and the fourth destroys the room that is being
    // entered. Nothing undoes the last two, so they stand at the end.
    const std::function<void()> mishaps[] = {
        [&] { std::filesystem::create_directories(saves / "CommonSave.json"); },
        [&] { std::filesystem::create_directories(saves / "IdentifierManager.bin"); },
        [&] { rooms->Rooms[1]->SaveHierarchy = rooms->Rooms[2]->SaveHierarchy = {}; },
        [&] { DestroyNow(rooms->Rooms[rooms->GetCurrentRoom() == rooms->Rooms[1] ? 2 : 1]); },
    };
    for (const auto& happen : mishaps) {
        const std::string to = WhereAmI() == "garden" ? "kitchen" : "garden";
        rooms->GoToRoom(to, -1, 0);
        // The old files must go first, because a folder cannot be made under a name that a file
        // has. The switch is already under way, so the mishap meets it in the middle.
        std::filesystem::remove_all(saves);
        happen();
        Play(2);
        EXPECT_FALSE(rooms->IsSwitching());
        EXPECT_FALSE(IsCovered());
    }
}

TEST_F(House, WhatIsCarriedIntoADamagedRoomIsThere) {
    Start();
    GoTo("garden");
    GoTo("kitchen");
    // Both rooms were visited before, so the garden has a file that can be damaged.
    const std::string garden =
        ManagerRunner::Find<SaveManager>()->GetRoomFilePath(rooms->Rooms[2]->GetRoomIdentifier());
    // Cuts off just the last byte: the file exists and looks nearly right, but is not whole.
    std::filesystem::resize_file(garden, std::filesystem::file_size(garden) - 1);
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    EXPECT_EQ(WhereAmI(), "garden");
    EXPECT_EQ(Toys(), "ball ");
}

TEST_F(House, WhatLivesElsewhereIsNotMadeAgainInADamagedRoom) {
    Start();
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    ASSERT_EQ(Toys(), "ball ");
    const auto& saves = *ManagerRunner::Find<SaveManager>();
    const int kitchen = rooms->Rooms[1]->GetRoomIdentifier();
    // In the first round only the kitchen's room file is cut to 30 bytes. In the second its list
    // of initial identifiers is missing too, so that the scene is left as the source for what
    // belongs there.
    for (const bool isRollGone : {false, true}) {
        std::filesystem::resize_file(saves.GetRoomFilePath(kitchen), 30);
        if (isRollGone) std::filesystem::remove(saves.GetInitialIdentifiersFilePath(kitchen));
        // The second visit reads what the first one saved, and so shows that the repair itself was
        // written rightly.
        for (int visit = 0; visit < 2; ++visit) {
            GoTo("kitchen");
            EXPECT_EQ(Toys(), "cup ");
            GoTo("garden");
            EXPECT_EQ(Toys(), "ball ");
        }
    }
}

// Whatever designers do to the scenes, toys and people that were played with stay the same ones.
TEST_F(House, ALaterVersionKnowsWhoIsThere) {
    Write("tags/tom.json", R"({"type": "CharacterTag"})");
    const std::string isTom =
                          R"(, "Shareable": {"ShareOptions": "Character", "shareableTag": "tags/tom.json"})",
                      arrival =
                          R"({"name": "arrival", "RoomSpawnPoint": {"originalRoom": "rooms/kitchen.json"}})",
                      ball = MakeToy("ball", 0), cup = MakeToy("cup", -2), tom = MakeToy("tom", -4, isTom);
    std::string otherBall = ball;
    // 34 is the length of the text that is replaced. The same two components are written in the
    // other order, so this ball differs from the first only in the order of its components. If the
    // text were not there, replace would throw.
    otherBall.replace(otherBall.find(R"("Rigidbody2D": {}, "Draggable": {})"), 34,
                      R"("Draggable": {}, "Rigidbody2D": {})");
    // Resets the engine before the scenes change on disk, so that the new start reads them as a
    // later version of the app would, with the saves left as they are.
    const auto write = [&](const std::string& inKitchen, const std::string& inGarden) {
        Engine::Reset();
        WriteScene("kitchen", FloorWith(inKitchen));
        WriteScene("garden", FloorWith(inGarden) + ", " + arrival);
        Start();
    };
    write(ball + "," + cup + "," + tom, "");
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    ASSERT_EQ(Toys(), "ball ");
    Engine::Pause();
    // Keeps a copy of the played state, with the ball in the garden and the cup and Tom in the
    // kitchen. Every version below starts from this copy and not from what the version before it
    // made of it.
    const std::filesystem::path data = folder / "data", played = folder / "played";
    std::filesystem::copy(data, played, std::filesystem::copy_options::recursive);
    struct Version {
        const char* change;
        std::string inKitchen, inGarden;
        const char *toys, *atHome;  // in the garden, and in the kitchen after a reset of the garden
    };
    // In the second version the garden authors the ball, and a person with Tom's tag under another
    // name, yet neither may appear twice, and a reset leaves the ball in its new home. In the
    // third the garden has a ball of its own beside the played one, and a reset sends the played
    // one home.
    for (const Version& version :
         {Version{"swapped components", otherBall + "," + cup + "," + tom, "", "ball ", "ball cup tom "},
          Version{"moved about", cup, ball + "," + MakeToy("Thomas", 1, isTom), "ball ", "cup tom "},
          Version{"one more", ball + "," + cup + "," + tom, ball, "ball ball ", "ball cup tom "}}) {
        SCOPED_TRACE(version.change);
        std::filesystem::remove_all(data);
        std::filesystem::copy(played, data, std::filesystem::copy_options::recursive);
        write(version.inKitchen, version.inGarden);
        for (int visit = 0; visit < 2; ++visit) {
            GoTo("garden");
            EXPECT_EQ(Toys(), version.toys);
            GoTo("kitchen");
            EXPECT_EQ(Toys(), "cup tom ");
        }
        GoTo("garden");
        // The reset tells whose home the garden is: what it authors stays there, and what was only
        // carried in goes back to the kitchen.
        rooms->ResetRoom(rooms->GetCurrentRoom());
        Play(1);
        GoTo("kitchen");
        EXPECT_EQ(Toys(), version.atHome);
        Engine::Pause();
    }
}

// Meanwhile nobody was in the garden, where it lies. Then that one's file was spoilt.
TEST_F(House, WhatAVersionMovedAndTheNextMovedBackIsAtHomeThere) {
    const std::string cup = MakeToy("cup", 0);
    // Plays the step to another version. The pause saves what the old one had before the scenes
    // are written anew.
    const auto write = [&](const std::string& inKitchen, const std::string& inGarden) {
        Engine::Pause();
        WriteScene("kitchen", FloorWith(inKitchen));
        WriteScene("garden", FloorWith(inGarden));
        Start();
    };
    write("", cup);
    GoTo("garden");
    write(cup, "");
    // The cup is now authored in the kitchen, but it still lies in the garden from the version
    // before, so the kitchen must not make another.
    EXPECT_EQ(Toys(), "");
    write("", cup);
    const std::string garden =
        ManagerRunner::Find<SaveManager>()->GetRoomFilePath(rooms->Rooms[2]->GetRoomIdentifier());
    // The garden's file is the one that knew of the cup. Cut to 30 bytes, it no longer helps, and
    // the cup must come from the garden's scene, which authors it again.
    std::filesystem::resize_file(garden, 30);
    GoTo("garden");
    EXPECT_EQ(Toys(), "cup ");
}

// Which whole home, or what is left of one, makes it again doesn't matter.
TEST_F(House, WhatLayInASpoiltFileComesBackAtHome) {
    Start();
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    ASSERT_EQ(Toys(), "ball ");
    Engine::Pause();
    auto& saves = *ManagerRunner::Find<SaveManager>();
    const int kitchenNumber = rooms->Rooms[1]->GetRoomIdentifier(),
              gardenNumber = rooms->Rooms[2]->GetRoomIdentifier();
    // Keeps the paths as values, as they are needed again after each new start.
    const std::filesystem::path folderOfRooms = saves.GetRoomsPath(), whole = folder / "whole",
                                kitchen = saves.GetRoomFilePath(kitchenNumber),
                                garden = saves.GetRoomFilePath(gardenNumber),
                                roll = saves.GetInitialIdentifiersFilePath(kitchenNumber);
    std::filesystem::copy(folderOfRooms, whole);
    // A file that grows is filled with zeros, so shrinking it to nothing first wipes the old
    // content. The new length is a multiple of 16 plus 8: a file of 100 bytes gets 96 + 8 = 104.
    const auto zero = [](const std::filesystem::path& file) {
        const std::uintmax_t size = std::filesystem::file_size(file);
        std::filesystem::resize_file(file, 0);
        std::filesystem::resize_file(file, size / 16 * 16 + 8);  // room for whole records
    };
    // A map goes through its entries by name and not in the order written here. That does no harm,
    // since each round first lays out the whole files again.
    const std::map<std::string, std::function<void()>> mishaps{
        {"zeroed", [&] { zero(garden); }},
        {"deleted", [&] { std::filesystem::remove(garden); }},
        {"both cut",
         [&] { std::filesystem::resize_file(garden, 99), std::filesystem::resize_file(kitchen, 99); }},
        {"the kitchen's",
         [&] {
             std::filesystem::copy_file(kitchen, garden, std::filesystem::copy_options::overwrite_existing);
         }},
        {"without a roll", [&] { std::filesystem::remove(garden), std::filesystem::remove(roll); }}};
    for (const auto& [name, happens] : mishaps) {
        SCOPED_TRACE(name);
        std::filesystem::remove_all(folderOfRooms);
        std::filesystem::copy(whole, folderOfRooms);
        happens();
        Start();
        // The ball was only noted in the garden's file. Whichever way that file was lost, it must
        // be at home again, once and not twice, and still so on the second visit.
        for (int visit = 0; visit < 2; ++visit) {
            GoTo("garden");
            EXPECT_EQ(Toys(), "");
            GoTo("kitchen");
            EXPECT_EQ(Toys(), "ball cup ");
        }
        Engine::Pause();
    }
}

// He took it off at home, and went out.
TEST_F(House, AHatThatIsMadeAgainIsNotAsSmallAsItsWearer) {
    WriteScene("kitchen",
               FloorWith("") + ", " +
                   MakeToy("tom", 0, R"(, "scale": 0.5, "children": [)" + MakeToy("hat", 0) + "]"));
    Start();
    // The hat leaves its wearer before he is carried off, so it belongs to the kitchen while he is
    // in the garden.
    FindToy("hat")->GetTransform().SetParent(nullptr);
    FindToy("hat")->GetTransform().SetPosition({-5, 0.5f});
    Press({0, 0.7f});
    Drag({0, 0.7f}, {5, 2});
    Play(3);
    ASSERT_EQ(Toys(), "tom ");
    Engine::Pause();
    const auto& saves = *ManagerRunner::Find<SaveManager>();
    // With the kitchen's file cut, the hat must be made again from the scene, where it is authored
    // as a child of Tom at half size.
    std::filesystem::resize_file(saves.GetRoomFilePath(rooms->Rooms[1]->GetRoomIdentifier()), 30);
    Start();
    GoTo("kitchen");
    ASSERT_EQ(Toys(), "hat ");
    // The hat has no wearer here, so his 0.5 must not be left in its size.
    EXPECT_EQ(FindToy("hat")->GetTransform().GetLossyScale().x, 1);
}

// Its roll told nothing of the order in which the scene authors things.
TEST_F(House, AnOlderHouseIsCalledByName) {
    Start();
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    Engine::Pause();
    const auto& saves = *ManagerRunner::Find<SaveManager>();
    const int kitchen = rooms->Rooms[1]->GetRoomIdentifier();
    FileSandbox sandbox;
    // The app has paused and so let go of the saves, and the test can own them to change them.
    ASSERT_TRUE(sandbox.Own(saves.GetSharingDirectory()));
    const std::string file = saves.GetInitialIdentifiersFilePath(kitchen);
    // Reads the list and writes it back with nothing but its numbers, which is the older form that
    // the test wants.
    InitialIdentifiers{InitialIdentifiers::Read(sandbox, file).numbers}.Write(sandbox, file);
    // Without a room file the kitchen has to be made from its scene, and only the list can tell
    // that the ball is already elsewhere.
    sandbox.Delete(saves.GetRoomFilePath(kitchen));
    // The changes reach the real files before the test lets go of them, and only then may the app
    // start and own them.
    sandbox.MoveFiles();
    sandbox.LetGo();
    Start();
    EXPECT_EQ(Toys(), "cup ");
    GoTo("garden");
    EXPECT_EQ(Toys(), "ball ");
}

// Puts a diary on the manager's object, which does not belong to a room and so outlives switches.
// It hears only what happens after this call, so a test chooses by the place of the call which
// events it wants to see.
static Diary& KeepDiary() {
    auto& rooms = *ManagerRunner::Find<RoomManager>();
    auto& diary = rooms.GetManagerRunner()->GetGameObject().AddComponent<Diary>();
    rooms.OnRoomBeforeSave += {&diary, &Diary::BeforeSave};
    rooms.OnRoomResumed += {&diary, &Diary::Resumed};
    rooms.OnRoomLoaded += {&diary, &Diary::Loaded};
    rooms.OnAfterReset += {&diary, &Diary::Reset};
    return diary;
}

TEST_F(House, GoingOnAfterAPauseWakesWhoeverRestedForTheSave) {
    Start();
    Diary& diary = KeepDiary();
    Engine::Pause();
    EXPECT_EQ(diary.text, "before save, ");
    Engine::Resume();
    Play(1);
    // There is no entry for loading: nobody else saved in between, so the room in memory goes on
    // as it is.
    EXPECT_EQ(diary.text, "before save, resumed, ");
    EXPECT_FALSE(IsCovered());
}

// What is in memory must not come over what the other app has done.
TEST_F(House, WhatAnotherAppSavedMeanwhileHolds) {
    Start();
    Engine::Pause();
    const std::filesystem::path saves = folder / "data/TempGroup", copy = folder / "copy";
    // Keeps the room files from before the cup was moved. They later take the place of the newer
    // ones and play the work of another app.
    std::filesystem::copy(saves / "Rooms", copy, std::filesystem::copy_options::recursive);
    Engine::Resume();
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    Engine::Pause();
    std::filesystem::remove_all(saves / "Rooms");
    std::filesystem::rename(copy, saves / "Rooms");
    // A count that this app did not write tells it that someone else has saved since.
    std::ofstream(saves / "CommonSave.json") << R"({"SaveIndex": 99, "JsonSaveVersion": "0.0.0"})";
    // Begun after the pause, so the diary has no entry for the save. What follows must be a load
    // and not a mere return.
    Diary& diary = KeepDiary();
    Engine::Resume();
    EXPECT_TRUE(IsCovered());
    Play(2);
    EXPECT_FALSE(IsCovered());
    EXPECT_EQ(diary.text, "loaded, ");
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -2, 0.01f);
}

// Another app of the group, which is killed before it can say that it saved.
template <class Do>
static void PlayElsewhere(Do play) {
    // Saves and lets go of the files first, so that the other process can have them.
    Engine::Pause();
    // The child process begins with a copy of this one's memory. What it changes there never comes
    // back; only the files are shared. Expectations about the outcome therefore belong after the
    // call, in the parent.
    const pid_t other = fork();
    if (other == 0) {
        play();
        // Ends at once, without destructors or exit handlers, so the copy neither tidies up nor
        // goes on with the test run.
        _exit(0);
    }
    // Waits until the other is gone before this app returns to the files. How it ended is not
    // looked at, since some callers make it stop in the middle.
    waitpid(other, nullptr, 0);
    Engine::Resume();
}

TEST_F(House, WhatAnotherAppSavedBeforeItWasKilledHolds) {
    Start();
    PlayElsewhere([this] {
        Start();
        FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
        // Leaving the kitchen saves it. The process then ends without a pause, so nothing is told
        // at the end.
        GoTo("garden");
    });
    Play(2);
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
}

// When it came, the disk was full, and so kept the old count.
TEST_F(House, WhatAnotherAppSavedAfterAFullDiskHolds) {
    Start();
    PlayElsewhere([this] {
        const std::filesystem::path count = folder / "data/TempGroup/CommonSave.json", old = folder / "old";
        std::filesystem::copy(count, old);
        Start();
        // Puts the old count over the new one, so the count alone does not show that another app
        // was here.
        std::filesystem::rename(old, count);
        FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
        GoTo("garden");
    });
    Play(2);
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
}

// The first visit is saved as soon as the app goes on, with numbers that the other has given out meanwhile.
TEST_F(House, AFirstVisitTakesNothingFromWhatAnotherAppMade) {
    Start();
    // Stops at the very frame in which the garden becomes the current room, so that the pause
    // falls into the first visit, before the room has settled.
    rooms->GoToRoom("garden", -1, 0);
    while (WhereAmI() != "garden") Play(1 / 60.f);
    PlayElsewhere([this] {
        Start();
        // Three new things get numbers from the other app, numbers that this one might give to the
        // garden's things if it went on from what it has in memory.
        for (const char* name : {"fork", "knife", "spoon"})
            GameObject::Make(name, rooms->GetCurrentRoom()->GetSaveScene()).AddComponent<Draggable>();
        GoTo("menu");
    });
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
    EXPECT_NEAR(Camera::GetMain()->GetTransform().GetPosition().x, -3, 0.01f) << "where one arrives";
    GoTo("kitchen");
    // The garden's first save must not have taken over a number: all three things are there beside
    // the two authored ones.
    EXPECT_EQ(Toys(), "ball cup fork knife spoon ");
}

// After a reset, its numbers mean other assets than before.
TEST_F(House, WhatAnotherAppBeganAnewHasItsOwnNumbers) {
    Start();
    const std::uint32_t number =
        rooms->GetSavedWorld().identifiers.GetUpdatedIdentifier(Assets::List().at(0).instanceID);
    PlayElsewhere([this] {
        const std::filesystem::path saves = folder / "data/TempGroup";
        // Deletes the rooms and replaces the identifiers and the count, as if the other app had
        // begun a new house.
        std::filesystem::remove_all(saves / "Rooms");
        // The length must be given, or the string would end at its first byte, which is zero.
        std::ofstream(saves / "IdentifierManager.bin")
            << std::string("\0\1\0\0", 4);  // more than this app has assets
        std::ofstream(saves / "CommonSave.json") << R"({"SaveIndex": 99})";
    });
    Play(2);
    // The number that stood for an asset before must no longer lead to one, or things would be
    // loaded with the wrong assets.
    EXPECT_FALSE(rooms->GetSavedWorld().assets.GetLocalAssetFromRuntimeIdentifier(number));
}

// Two apps at a time, each of which carries toys about, rests, and ends in the middle of a save.
TEST_F(House, HoweverAppsComeAndGoEveryToyIsInOnePlace) {
    auto arrival = [](const std::string& from) {
        return R"(, {"name": "arrival", "position": [-3, 3], "RoomSpawnPoint": {"originalRoom": "rooms/)" +
               from + R"(.json"}})";
    };
    // The garden gets a door back to the kitchen in a walls scene, since each app looks for a door
    // in the walls of the room where it is.
    WriteScene("garden-walls", R"({"name": "door", "position": [5, 2], "BoxCollider2D": {"isTrigger": true},
        "Clickable": {}, "Zone": {}, "RoomNavigator": {"goToRoom": "rooms/kitchen.json"}})");
    Write("rooms/garden.json", R"({"type": "Room", "LeftLimit": -12, "RightLimit": 12,
                                   "SaveHierarchy": "garden", "StaticHierarchy": "garden-walls"})");
    WriteScene("garden", FloorWith("") + arrival("kitchen"));
    WriteScene("kitchen",
               FloorWith("") + ", " + MakeToy("ball", 0) + ", " + MakeToy("cup", -2) + arrival("garden"));
    // Static, so that the hook below can use it without capturing anything. After the fork each
    // app counts down its own copy.
    static int changesLeft;
    auto live = [this](std::uint32_t seed) {
        // The seed decides what is carried, the pauses and the moment of the end, so the choices
        // of a failing round can be made again. Only the interplay of the two processes varies.
        Random::Seed(seed);
        changesLeft = Random::Range(1, 80);
        // Ends the app right after a file was changed, at a point between the 1st and about the
        // 80th change, so that a save or a move is often left half done. Status 0 marks this as a
        // wanted end.
        FileSandbox::afterEachChange = [] {
            if (--changesLeft == 0) _exit(0);
        };
        Start();
        for (int deed = 0; deed < 6; ++deed) {
            Play(4);  // each waits a while for the other
            auto* door = FindComponents<RoomNavigator>(Scene::Find(WhereAmI() + "-walls")).at(0);
            // Each toy goes along with a chance of one half, so rooms are left with both toys, one
            // or none on the move.
            for (Draggable* toy : FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene()))
                if (Random::Value() < 0.5f) door->AddToTransferList(toy);
            door->LoadRoom(0);
            for (int moment = 0; moment < 4; ++moment) {
                Play(Random::Range(0.f, 1.f));
                Engine::Pause();
                // Sleeps up to 5 milliseconds of real time while paused, so that the other app
                // gets its turn at the files.
                usleep(Random::Range(0, 5000));
                Engine::Resume();
            }
        }
        Engine::Pause();
    };
    // APP_ROUNDS in the environment asks for a longer run; without it there are 4 rounds.
    const char* wanted = std::getenv("APP_ROUNDS");
    for (int round = 0, rounds = wanted ? std::atoi(wanted) : 4; round < rounds; ++round) {
        std::vector<pid_t> apps;
        for (std::uint32_t app : {1u, 2u}) {
            apps.push_back(fork());
            if (apps.back() == 0) {
                // Gives every app another seed: 1 and 2 in round 0, 3 and 4 in round 1.
                live(2 * static_cast<std::uint32_t>(round) + app);
                _exit(0);
            }
        }
        for (pid_t app : apps) {
            int status;
            waitpid(app, &status, 0);
            // Both the planned end and the ordinary one give 0. A crash or a signal gives
            // something else and fails the test.
            ASSERT_EQ(status, 0);
        }
        Start();
        GoTo("garden");
        std::string toys = Toys();
        GoTo("kitchen");
        toys += Toys();
        // The garden's toys come first and then the kitchen's, so a cup in the garden and a ball
        // at home read as "cup ball ". A toy that is lost or doubled gives neither text.
        ASSERT_TRUE(toys == "ball cup " || toys == "cup ball ") << toys << "in round " << round;
        Engine::Pause();
    }
}

TEST_F(House, AResetWaitsForTheSwitchAndLeadsToTheMenu) {
    Start();
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    rooms->GoToRoom("garden", -1, 0);
    Diary& diary = KeepDiary();
    StoredSettings::Set("HIGHSCORE", 7);
    // A switch to the garden has just begun, so the reset has to wait. The empty diary in the next
    // check shows that it has not started yet.
    rooms->ResetAllRooms();
    EXPECT_EQ(diary.text, "");
    Play(3);
    // The first two entries belong to the switch, which ends first. Then the reset comes, and the
    // last load is the menu.
    EXPECT_EQ(diary.text, "before save, loaded, reset, loaded, ");
    EXPECT_FALSE(StoredSettings::Has("HIGHSCORE"));
    EXPECT_EQ(WhereAmI(), "menu");
    EXPECT_FALSE(IsCovered());
    GoTo("kitchen");
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -2, 0.01f);
}

// One room is gone already, while its ball is still in another.
TEST_F(House, AResetThatWasKilledGoesOnAtTheNextStart) {
    Start();
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    ASSERT_EQ(Toys(), "ball ");
    PlayElsewhere([this] {
        Start();
        // Set only after the start, so that the first change counted is one of the reset, and the
        // process ends right there.
        FileSandbox::afterEachChange = [] { _exit(0); };
        rooms->ResetAllRooms();
    });
    // Takes the kitchen's file away as well, so the reset is left half done: the ball is gone from
    // one room's file but still noted in the garden's. The next start must finish it, or the ball
    // would be in two places.
    std::filesystem::remove(
        ManagerRunner::Find<SaveManager>()->GetRoomFilePath(rooms->Rooms[1]->GetRoomIdentifier()));
    Start();
    Play(2);
    GoTo("garden");
    EXPECT_EQ(Toys(), "");
    GoTo("kitchen");
    EXPECT_EQ(Toys(), "ball cup ");
}

// Whenever the reset was killed, and although a house was played in since. The lines that the first page has
// for it are run as they stand there.
TEST_F(House, WhatAResetDeletedCanBeBroughtBack) {
    const std::filesystem::path saves = folder / "data/TempGroup", home = folder / "home";
    std::filesystem::create_directories(home / ".local/share");
    // The commands use paths below the home folder, and this link leads those into the test's
    // folder.
    std::filesystem::create_directory_symlink(folder, home / ".local/share/PlayWorld");
    // The 8 skips the opening mark of the block, three ticks, "bash" and the line end. The text up
    // to the next three ticks is what is run.
    const std::string page = Files::ReadText("README.md"), lines = page.substr(page.find("```bash\n") + 8);
    Write("bring-back", lines.substr(0, lines.find("```")));
    // With -e the shell stops at the first command that fails, so the result below is 0 only if
    // all went through.
    const std::string bringBack = "HOME=" + home.string() + " bash -e " + (folder / "bring-back").string();
    static int changesLeft;
    for (int changes = 0; changes < 8; ++changes) {
        SCOPED_TRACE(changes);
        std::filesystem::remove_all(saves);
        Start();
        FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
        StoredSettings::Set("HIGHSCORE", 7);
        PlayElsewhere([&] {
            Start();
            changesLeft = changes;
            FileSandbox::afterEachChange = [] {
                // Compares first and then counts down, so with 0 the process ends after the first
                // change and with 7 after the eighth. If the reset needs fewer changes, it runs to
                // its end.
                if (changesLeft-- == 0) _exit(0);
            };
            rooms->ResetAllRooms();
            Play(3);
        });
        Start();
        Play(2);
        GoTo("kitchen");
        // The start after the kill has finished the reset, so the cup stands where it was
        // authored. After the commands have run, it must be back at -6, where it was played to.
        EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -2, 0.01f);
        Engine::Pause();
        ASSERT_EQ(std::system(bringBack.c_str()), 0);
        Start();
        GoTo("kitchen");
        EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
    }
}

// Not even a folder finds room there, unless something goes.
TEST_F(House, AResetOnAFullDiskLeadsIntoANewHouse) {
    const std::filesystem::path disk = folder / "data";
    std::filesystem::create_directory(disk);
    // The test gets its own view of the mounts, and marks them private so that the small disk does
    // not show up in the rest of the system. This needs rights that an ordinary user lacks, hence
    // the skip.
    if (unshare(CLONE_NEWNS) != 0 || mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0 ||
        mount("small", disk.c_str(), "tmpfs", 0, "nr_inodes=100") != 0)
        GTEST_SKIP() << "Only root can have a disk of its own";
    errorsExpected = true;  // there is no room for other folders
    // The second round meets the folder that the first reset left behind, so there is something
    // that has to give way.
    for (const bool wasResetBefore : {false, true}) {
        SCOPED_TRACE(wasResetBefore);
        Start();
        FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
        GoTo("garden");
        // The disk is limited to 100 inodes and not in bytes, so empty files fill it. The loop
        // ends with the first file that cannot be opened.
        for (int i = 0; std::ofstream(disk / std::to_string(i)); ++i) continue;
        rooms->ResetAllRooms();
        Play(3);
        // Removes the files by the same names until one is missing, which gives the room back.
        for (int i = 0; std::filesystem::remove(disk / std::to_string(i)); ++i) continue;
        GoTo("kitchen");
        EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -2, 0.01f);
        EXPECT_TRUE(std::filesystem::exists(disk / "TempGroup/BeforeReset/Rooms"));
    }
    // Detaches the disk even if something still uses it.
    umount2(disk.c_str(), MNT_DETACH);
}

// A link to itself is a folder that nobody can use, be it as root.
TEST_F(House, OneFolderThatCantBeWrittenIsNamedBeforeTheStart) {
    for (const std::string name : {"Rooms", "SharableObjects", "TempName"}) {
        const std::filesystem::path saves = folder / "data/TempGroup";
        std::filesystem::remove_all(saves);
        std::filesystem::create_directories(saves);
        // Each round breaks one folder only, so the name in the reported problem must be that of
        // this folder.
        std::filesystem::create_symlink(name, saves / name);
        Start();
        EXPECT_EQ(WhereAmI(), "kitchen");
        EXPECT_NE(ManagerRunner::Find<SaveManager>()->FindProblem().find(name), std::string::npos);
    }
}

TEST_F(House, SavesOfAnotherVersionAreDeletedOnce) {
    Application::SetVersion("1");
    Start();
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    Engine::Pause();
    Application::SetVersion("2");
    Start();
    Play(2);
    EXPECT_EQ(WhereAmI(), "menu");
    EXPECT_FALSE(IsCovered());
    GoTo("kitchen");
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -2, 0.01f);
    // A second start under the same version must find its own saves and keep them, or the child
    // would land in the menu each time.
    Start();
    EXPECT_EQ(WhereAmI(), "kitchen");
    // The version outlives this test, so it is put back to the one that the others count on.
    Application::SetVersion("0.0.0");
}

// What the child does from then on must outlast the next start.
TEST_F(House, SavesOfAnotherVersionAreDeletedAsSoonAsItsAppEnds) {
    for (const bool isPaused : {false, true}) {
        // Both rounds begin with a version other than 2, so that the saves are foreign when
        // version 2 starts.
        Application::SetVersion(isPaused ? "3" : "1");
        Start();
        Engine::Pause();
        FileSandbox other;
        // While another owns the saves, the new version cannot delete them. It therefore opens the
        // kitchen first and has to do the deleting later.
        ASSERT_TRUE(other.Own(folder / "data/TempGroup"));
        Application::SetVersion("2");
        Start();
        Play(2);
        EXPECT_EQ(WhereAmI(), "kitchen");
        other.LetGo();
        // The deletion may be caught up on a return from a pause or on the next switch. Either way
        // the child ends in the menu, even though the door led to the garden.
        if (isPaused) {
            Engine::Pause();
            Engine::Resume();
            Play(2);
        } else {
            GoTo("garden");
        }
        EXPECT_EQ(WhereAmI(), "menu");
        EXPECT_FALSE(IsCovered());
        GoTo("kitchen");
        FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
        GoTo("garden");
        // Had the deletion been put off to this start, the cup would be back at its authored place
        // and the child in the menu.
        Start();
        EXPECT_EQ(WhereAmI(), "kitchen");
        EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
    }
    Application::SetVersion("0.0.0");
}

// A lost file says nothing of a version, also when a kill follows.
TEST_F(House, SavesThatNoVersionWasWrittenForAreKept) {
    Start();
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    Engine::Pause();
    // Replaces the count file by one whose version is 0.0.0. Although the app now runs as version
    // 2, this must not count as saves of another version, so the kitchen and the moved cup stay.
    std::ofstream(folder / "data/TempGroup/CommonSave.json")
        << R"({"SaveIndex": 3, "JsonSaveVersion": "0.0.0"})";
    Application::SetVersion("2");
    Start();
    EXPECT_EQ(WhereAmI(), "kitchen");
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
    Application::SetVersion("0.0.0");
}

// It remembers what the child does. As soon as the other is gone, the files count, and it saves.
TEST_F(House, AnotherAppHasTheSavesForAWhile) {
    std::filesystem::create_directories(folder / "data/TempGroup");
    FileSandbox other;
    ASSERT_TRUE(other.Own(folder / "data/TempGroup"));
    Start();
    // The app waits for the owner of the saves before it opens a room, so there is none yet. After
    // the two seconds that follow it starts without them.
    EXPECT_EQ(WhereAmI(), "");
    Play(2);  // that one isn't about to end
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    GoTo("garden");
    GoTo("kitchen");
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
    StoredSettings::Set("HIGHSCORE", 7);
    rooms->ResetAllRooms();
    Play(2);
    EXPECT_TRUE(StoredSettings::Has("HIGHSCORE"));  // all goes, or nothing
    // Nothing may be written while the other owns the files, so not even the folder for the rooms
    // exists.
    EXPECT_FALSE(std::filesystem::exists(folder / "data/TempGroup/Rooms"));
    GoTo("kitchen");
    EXPECT_EQ(log.Count(LogLevel::Warning), 2);  // once for all that is not saved, once for the reset

    other.LetGo();
    GoTo("garden");
    GoTo("kitchen");
    // Now the files count again, and they know nothing of the -6 from memory, so the cup is back
    // at its authored -2.
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -2, 0.01f);
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    GoTo("garden");
    Start();
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
}

TEST_F(House, TheAppThatTheChildLeftMaySaveFirst) {
    Start();
    Engine::Pause();
    FileSandbox other;
    ASSERT_TRUE(other.Own(folder / "data/TempGroup"));
    Engine::Resume();
    Play(1);
    // The screen stays covered as long as the other app may still write, and the room is shown
    // only when it is certain which state holds.
    EXPECT_TRUE(IsCovered());
    other.LetGo();
    Play(1);
    EXPECT_FALSE(IsCovered());
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    GoTo("garden");
    Start();
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);
}

TEST_F(House, CalledCharactersLeaveWithAReset) {
    Start();
    Scene& kitchen = *rooms->GetCurrentRoom()->GetSaveScene();
    GameObject::Make("cook", &kitchen).AddComponent<Shareable>().ShareOptions = ShareableFlags::Character;
    GoTo("garden");
    Scene& menu = *rooms->GetManagerRunner()->GetGameObject().GetScene();
    const Ref<GameObject> cook = rooms->GetCurrentRoom()->GetRoomSaver().LoadCharacters().at(0);
    // Moves the cook into the manager's scene, where closing a room does not reach her, so only
    // the reset itself can remove her.
    menu.Take(*cook);
    rooms->ResetAllRooms();
    Play(2);
    EXPECT_FALSE(cook);
}

TEST_F(House, WithoutADiskThereIsStillAHouse) {
    errorsExpected = true;
    std::filesystem::create_directories(folder / "data");
    // Plain files stand where the app needs folders, so neither saves nor settings can be written.
    std::ofstream(folder / "data/TempGroup") << "in the way";
    std::ofstream(folder / "data/app") << "in the way";
    Start();
    EXPECT_EQ(WhereAmI(), "kitchen");
    EXPECT_FALSE(IsCovered());
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    GoTo("garden");
    GoTo("kitchen");
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -6, 0.01f);  // as long as the app runs
    rooms->ResetAllRooms();
    Play(2);
    EXPECT_EQ(WhereAmI(), "menu");
    EXPECT_FALSE(IsCovered());
}

TEST_F(House, ResettingARoomLeavesTheOthers) {
    Start();
    GoTo("garden");
    GoTo("kitchen");
    Scene* walls = Scene::Find("kitchen-walls");
    FindToy("cup")->GetTransform().SetPosition({-6, 0.5f});
    rooms->ResetRoom(rooms->GetCurrentRoom());
    Play(0.1f);
    EXPECT_NEAR(FindToy("cup")->GetTransform().GetPosition().x, -2, 0.01f);
    // Compares addresses: the walls must be the very same scene, neither closed nor opened anew by
    // the reset.
    EXPECT_EQ(Scene::Find("kitchen-walls"), walls);
}

TEST_F(House, AResetSendsHomeWhatBeganElsewhere) {
    Start();
    const int kitchen = rooms->GetCurrentRoom()->GetRoomIdentifier();
    // A kill in the middle of its first save: the kitchen begins anew.
    std::filesystem::remove(ManagerRunner::Find<SaveManager>()->GetRoomFilePath(kitchen));
    Start();
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    EXPECT_EQ(Toys(), "ball ");
    // The garden's reset must remove the ball from there and also make it known at home, although
    // the kitchen's first record of it was lost.
    rooms->ResetRoom(rooms->GetCurrentRoom());
    Play(1);
    EXPECT_EQ(Toys(), "");
    GoTo("kitchen");
    EXPECT_EQ(Toys(), "ball cup ");
}

// Eaten far from home, it waits out of sight until the child leaves, and a kill must not keep it there.
TEST_F(House, WhatWasUsedUpInAnotherRoomReturnsHome) {
    std::string apple = MakeToy("apple", 0);
    // 15 is the length of the replaced text. The apple gets a component with an original parent
    // set.
    apple.replace(apple.find("\"Draggable\": {}"), 15, R"("Draggable": {"originalParent": {}})");
    WriteScene("kitchen", FloorWith(apple));
    for (bool isKilled : {false, true}) {
        Start();
        GoTo("kitchen");
        Press({0, 1});
        Drag({0, 1}, {5, 2});
        Play(3);
        ASSERT_EQ(WhereAmI(), "garden") << isKilled;
        ASSERT_EQ(Toys(), "apple ") << isKilled;
        // Despite its name this call does not end the apple for good here: it must be in the
        // kitchen again, visible and at its authored place.
        FindToy("apple")->DestroyMe(false, true, true);
        // The second round saves while the apple waits unseen in the garden, and starts again from
        // that. The files of the first round are kept, so it also has to work a second time in the
        // same house.
        if (isKilled) {
            Engine::Pause();
            Start();
            GoTo("garden");
        }
        GoTo("kitchen");
        Play(2);
        ASSERT_EQ(Toys(), "apple ") << isKilled;
        EXPECT_TRUE(FindToy("apple")->GetGameObject().IsActive());
        EXPECT_NEAR(FindToy("apple")->GetTransform().GetPosition().x, 0, 0.01f);
    }
}

TEST_F(House, WhatEndsWithTheFrameOfASaveDoesNotComeBack) {
    Start();
    GoTo("kitchen");
    // The object only goes at the end of the frame, and no frame is played before the pause. The
    // save therefore meets a cup that is still there but already given up, and must leave it out.
    Destroy(&FindToy("cup")->GetGameObject());
    Engine::Pause();
    Start();
    GoTo("kitchen");
    EXPECT_EQ(Toys(), "ball ");
}

TEST_F(House, WhatWaitsForALostHolderStaysInItsRoom) {
    std::string apple = MakeToy("apple", 0);
    apple.replace(apple.find("\"Draggable\": {}"), 15, R"("Draggable": {"originalParent": {}})");
    WriteScene("kitchen", FloorWith("") + R"(, {"name": "shelf", "PlacementCollider": {}, "children": [)" +
                              apple + "]}");
    Start();
    // The apple fell off it long ago.
    for (auto* surface : FindComponents<PlacementCollider>(rooms->GetCurrentRoom()->GetSaveScene()))
        if (surface->GetName() == "shelf") DestroyNow(&surface->GetGameObject());
    // The apple would wait for its shelf, which no longer exists. It must neither vanish nor be
    // doubled over three rounds of leaving and returning.
    FindToy("apple")->DestroyMe(false, true, true);
    for (int visit = 0; visit < 3; ++visit) {
        GoTo("garden");
        GoTo("kitchen");
        EXPECT_EQ(Toys(), "apple ") << visit;
    }
}

TEST_F(House, WhoeverFailsToTakeAnArrivalCostsNothing) {
    errorsExpected = true;
    Start();
    Room& garden = *rooms->Rooms[2];
    // The diary's failing method listens in the garden only, so the exception falls into the
    // arrival of the ball there.
    garden.GetRoomSaver().handledUnlinked.AddListener({&KeepDiary(), &Diary::Fail}, -1);
    GoTo("garden");
    GoTo("kitchen");
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_EQ(Toys(), "ball ");
        // Two open scenes are what the garden has normally, so the exception left no half-opened
        // scene behind.
        EXPECT_EQ(Scene::GetOpen().size(), 2);
        GoTo("kitchen");
        GoTo("garden");
    }
}

// It was made during play, and nothing is ready for its arrival.
TEST_F(House, WhatHasNoHomeStaysWhereItWasCarried) {
    errorsExpected = true;
    Start();
    GoTo("garden");
    // No scene authors the cake, so there is nothing that could make it again if the move lost it.
    auto& cake = GameObject::Make("cake", rooms->GetCurrentRoom()->GetSaveScene()).AddComponent<Draggable>();
    cake.GetGameObject().AddComponent<GoToSpawnPoint>().spawnFromRoom = rooms->GetCurrentRoom();
    rooms->GetCurrentRoom()->GetRoomSaver().MoveGameObjectToRoom(cake.GetGameObject(),
                                                                 rooms->Rooms[1]->GetRoomIdentifier());
    for (int visit = 0; visit < 2; ++visit) {
        GoTo("kitchen");
        EXPECT_EQ(Toys(), "ball cake cup ");
        GoTo("garden");
    }
}

TEST_F(House, AFingerOnTheBackgroundPullsTheRoomToItsEnds) {
    Start();
    Camera& camera = *Camera::GetMain();
    const float start = camera.GetView().Center().x;
    Input::Down(0, {900, 500});
    Play(0.05f);
    // 400 pixels to the left move the view 4 to the right, so a unit is 100 pixels. The steps of
    // 20 pixels a frame give the room the speed with which it glides on later.
    for (int x = 900; x >= 500; x -= 20) Input::Move(0, {static_cast<float>(x), 500}), Play(1 / 60.f);
    EXPECT_NEAR(camera.GetView().Center().x, start + 4, 0.02f);
    Input::Up(0);
    Play(1);
    EXPECT_GT(camera.GetView().Center().x, start + 4.5f);  // it glides on
    EXPECT_LE(camera.GetView().Max().x, 12.001f);

    // At the end, the way back begins with the first step of the finger.
    Input::Down(0, {1300, 500});
    Play(0.05f);
    // 1200 pixels would be 12 units, far more than the room has left, so the view stops at its
    // limit of 12 while the finger goes on.
    for (int x = 1300; x >= 100; x -= 40) Input::Move(0, {static_cast<float>(x), 500}), Play(1 / 60.f);
    EXPECT_NEAR(camera.GetView().Max().x, 12, 0.001f);
    // 10 pixels back must show at once as 0.1, from 12 to 11.9. The way that the finger went
    // beyond the end must not have to be undone first.
    Input::Move(0, {110, 500});
    Play(1 / 60.f);
    EXPECT_NEAR(camera.GetView().Max().x, 11.9f, 0.01f);
}

TEST_F(House, AThumbThatHoldsTheTabletLetsAnotherFingerPullTheRoom) {
    Start();
    const float start = Camera::GetMain()->GetView().Center().x;
    Input::Down(0, {60, 400});
    Play(0.5f);
    Input::Down(1, {900, 500});
    Play(0.05f);
    for (int x = 900; x >= 500; x -= 20) {
        // The thumb trembles by one pixel: x falls in steps of 20, so it alternates between 60 and
        // 61. This must not count as a pull of its own.
        Input::Move(0, {x % 40 ? 60.f : 61.f, 400});
        Input::Move(1, {static_cast<float>(x), 500});
        Play(1 / 60.f);
    }
    EXPECT_NEAR(Camera::GetMain()->GetView().Center().x, start + 4, 0.05f);
    Input::Up(1);
    Play(0.5f);
    EXPECT_NEAR(Camera::GetMain()->GetView().Center().x, start + 4, 0.05f) << "The thumb holds it";
}

TEST_F(House, AMoveToTheSideKeepsTheHeight) {
    Start();
    Room& kitchen = *rooms->GetCurrentRoom();
    kitchen.UpperLimit = 20;
    Transform& eye = Camera::GetMain()->GetTransform();
    for (bool slidesUp : {false, true}) {
        SCOPED_TRACE(slidesUp);
        kitchen.enableVerticalSlide = slidesUp;
        // Goes to a height of 30, above the room's upper limit of 20, so that a later sideways
        // move has something to spoil.
        rooms->FreeTweenCamera(0, 30, 1);  // up a tree
        Play(0.3f);
        rooms->TweenCamera(2, true, 0.2f, false);
        rooms->MoveCamera(1, true, false);
        Play(1);
        EXPECT_EQ(Vector2(eye.GetPosition()), Vector2(2, 30));
        // This move names a height too. It is followed only if the room slides vertically, so the
        // view ends at 5 in one round and stays at 30 in the other.
        rooms->TweenCamera(0, 5, true, 0.2f, false);
        Play(0.5f);
        EXPECT_EQ(Vector2(eye.GetPosition()), Vector2(0, slidesUp ? 5 : 30));
    }
}

TEST_F(House, APressIsNotYetADrag) {
    Start();
    const Draggable& ball = *FindToy("ball");
    const auto place = [&] { return Vector2(ball.GetTransform().GetPosition()); };
    const Camera& camera = *Camera::GetMain();
    // Puts the right rim of the view at 0.3, so the ball at x = 0 lies right at the edge, where a
    // dragged toy would pull the room.
    rooms->MoveCamera(-camera.GetView().width / 2 + 0.3f, false, false);
    const Rect view = camera.GetView();
    const Vector2 rest = place();
    Press(rest + Vector2{0, 0.5f});
    Play(0.5f);
    EXPECT_EQ(camera.GetView(), view) << "at the edge, it pulled the room";
    // The camera slides under a still finger, so the finger's place in the room changes though its
    // place on the screen does not. Only the latter may make a drag.
    rooms->TweenCamera(2, false, 0.3f, false);
    Play(0.5f);
    EXPECT_FALSE(ball.WasDragged()) << "the room moved, and not the finger";
    LetGo();
    EXPECT_EQ(place(), rest);

    const Vector2 beforeTheDoor{5, 0.5f};
    Carry(rest + Vector2{0, 0.5f}, beforeTheDoor + Vector2{0, 0.5f}, 0.5f);
    EXPECT_EQ(WhereAmI(), "kitchen") << "let go too early";
    Hold(place() + Vector2{0, 0.5f}, place() + Vector2{0, 1});
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
    EXPECT_EQ(Toys(), "ball ");
}

TEST_F(House, WhatIsPutDownAtTheEdgeOfTheScreenLandsThere) {
    Start();
    // The second grip holds the ball 0.4 left of its middle, so the ball lies further inside than
    // with the first, while the finger ends at the same place.
    for (const float grip : {0.f, -0.4f}) {  // from its middle
        SCOPED_TRACE(grip);
        rooms->MoveCamera(0, false, false);
        const Rect view = Camera::GetMain()->GetView();
        FindToy("ball")->GetTransform().SetPosition({});
        Hold({grip, 0.5f}, {view.x + 0.2f, 1});
        EXPECT_EQ(Camera::GetMain()->GetView(), view);
        const Vector2 finger = OnScreen({view.x + 0.2f, 1});
        for (int frame = 0; frame < 30; ++frame) {
            // Goes 4 pixels up for three frames and 4 down for three. That is how a resting hand
            // looks, and it must still count as rest and pull the room.
            Input::Move(0, finger + Vector2{0, frame % 6 < 3 ? 4.f : -4.f});  // it trembles
            Play(1 / 60.f);
        }
        EXPECT_LT(Camera::GetMain()->GetView().x, view.x - 1) << "who rests there pulls the room along";
        LetGo();
    }
}

TEST_F(House, WhatIsHalfInSightWaitsForASlowHand) {
    Start();
    const Rect view = Camera::GetMain()->GetView();
    Hold({0, 0.5f}, {view.x + 1.2f, 1});
    // 0.0125 a frame is 0.75 a second, so the way from 1.2 to 0.2 before the edge takes 80 frames.
    // As long as the hand still moves, however slowly, the room must wait.
    for (float way = 1.2f; way > 0.2f; way -= 0.0125f) {
        Input::Move(0, OnScreen({view.x + way, 1}));
        Play(1 / 60.f);
    }
    EXPECT_EQ(Camera::GetMain()->GetView(), view);
}

TEST_F(House, ANarrowRoomFillsTheMiddleOfTheScreen) {
    Start();
    Room& kitchen = *rooms->GetCurrentRoom();
    kitchen.LeftLimit = -3.84f, kitchen.RightLimit = 3.84f;
    rooms->RecalculateAspectForRoom(kitchen);
    // The room is as narrow as the view now, so a wish to go to 7 must leave it in the middle.
    rooms->MoveCamera(7, true, false);
    const Rect view = Camera::GetMain()->GetView();
    EXPECT_NEAR(view.x, -3.84f, 0.01f);
    EXPECT_NEAR(view.Max().x, 3.84f, 0.01f);
    // 7.68 units are 768 pixels of a screen that is 1366 wide, which leaves 299 on either side.
    EXPECT_NEAR(OnScreen({-3.84f, 0}).x, (1366 - 768) / 2, 1);
}

// Saves leave a diary out. The cup's own is there again all the same, with its settings, also when the cup
// was moved, and what called it calls it again.
TEST_F(House, ComponentsThatSavesLackComeBackAsTheyWereAuthored) {
    // The type must be known before the scene that names it is read.
    Types::Register<Diary>();
    const std::string diary = R"(, "Diary": {"text": "dear", "about": "ball#Draggable"})";
    WriteScene(
        "kitchen",
        FloorWith(MakeToy("cup", -2, diary)) + ", " +
            MakeToy("ball", 0, R"(, "DataHolderBool": {"ValueAdded": [{"call": "floor/cup#Diary.Reset"}]})"));
    Start();
    // The cup leaves the floor under which it was authored, while the call further up still names
    // it as floor/cup. It must be found by what it is and not by where it stands now.
    FindToy("cup")->GetTransform().SetParent(nullptr);
    GoTo("garden");
    GoTo("kitchen");
    auto* found = FindToy("cup")->GetComponent<Diary>();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->textWhenCreated, "dear");
    EXPECT_EQ(found->about, FindToy("ball"));
    FindToy("ball")->GetComponent<DataHolderBool>()->SetValue(true, 0, true);
    // One call adds one entry to the authored text. A second entry would mean that the cup is
    // called twice.
    EXPECT_EQ(found->text, "dearreset, ");
}

// It comes when all else in the room is awake.
TEST_F(House, WhatArrivesLeavesTheStateOfOthersAlone) {
    Types::Register<Counter>();
    const std::string arrival =
        R"({"name": "arrival", "RoomSpawnPoint": {"originalRoom": "rooms/kitchen.json"}})";
    WriteScene("garden", FloorWith("") + ", " + MakeToy("clock", 2, R"(, "VisitCounter": {"count": 4})") +
                             ", " + arrival);
    for (const char* visit : {"first", "second"}) {
        SCOPED_TRACE(visit);
        Start();
        GoTo("kitchen");
        // Takes the ball in the first round and the cup in the second, once the ball has gone, so
        // each round has an arrival in the garden.
        const Vector2 toy =
            FindToy(Toys().starts_with("ball") ? "ball" : "cup")->GetTransform().GetPosition();
        Press(toy + Vector2{0, 0.5f});
        Drag(toy + Vector2{0, 0.5f}, {5, 2});
        Play(3);
        ASSERT_EQ(WhereAmI(), "garden");
        // Saves leave the counter out, so each load begins with the authored 4 and adds one. Were
        // the room woken again for the arriving toy, it would be 6.
        EXPECT_EQ(FindToy("clock")->GetComponent<Counter>()->count, 5);
    }
    EXPECT_EQ(Toys(), "ball clock cup ");
}

TEST_F(House, WhatIsHandedOverStaysInTheNextRoom) {
    Start();
    GoTo("garden");
    // Made in the manager's scene and not in a room, so it would belong nowhere without the queue.
    GameObject& gift = GameObject::Make("gift", rooms->GetManagerRunner()->GetGameObject().GetScene());
    gift.AddComponent<Draggable>();
    rooms->AddItemToTranferQueue(&gift);
    GoTo("kitchen");
    EXPECT_EQ(Toys(), "ball cup gift ");
    GoTo("garden");
    GoTo("kitchen");
    EXPECT_EQ(Toys(), "ball cup gift ");
}

TEST_F(House, WhileNothingIsSavedNothingGoesThroughDoors) {
    // A manager with none of its settings given saves nothing. The ball must then stay behind at
    // the door, for the kitchen is made from its scene at the next visit and would hold a second
    // one.
    Write("managers/saves.json", R"({"type": "SaveManager"})");
    Start();
    Press({0, 1});
    Drag({0, 1}, {5, 2});
    Play(3);
    EXPECT_EQ(WhereAmI(), "garden");
    EXPECT_EQ(Toys(), "");
    GoTo("kitchen");
    EXPECT_EQ(Toys(), "ball cup ");
    EXPECT_FALSE(std::filesystem::exists(folder / "data/TempGroup/Rooms"));
}

TEST_F(House, ThingsArriveAtTheOldestPointForTheirRoom) {
    Ref<Room> kitchen = New<Room>(), attic = New<Room>();
    auto makePoint = [](float x, Room* room) {
        GameObject& object = GameObject::Make("point");
        object.GetTransform().SetPosition({x, 0});
        object.AddComponent<RoomSpawnPoint>().originalRoom = room;
        return Ref<GameObject>(&object);
    };
    // The point for the attic is the oldest of all, so age alone must not decide: the room has to
    // match first.
    makePoint(1, attic);
    Ref<GameObject> first = makePoint(2, kitchen), second = makePoint(3, kitchen);
    auto& arrival = GameObject::Make("toy").AddComponent<GoToSpawnPoint>();
    arrival.spawnFromRoom = kitchen;
    auto arrive = [&] {
        EXPECT_TRUE(RoomSpawnPoint::TryToSpawn(arrival));
        return arrival.GetTransform().GetPosition().x;
    };
    // Both kitchen points match, and the one made first wins. When it is gone the next takes over,
    // and with only the attic's left there is no place to arrive.
    EXPECT_EQ(arrive(), 2);
    DestroyNow(first);
    EXPECT_EQ(arrive(), 3);
    DestroyNow(second);
    EXPECT_FALSE(RoomSpawnPoint::TryToSpawn(arrival));
}
