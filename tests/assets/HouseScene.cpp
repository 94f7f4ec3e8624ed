/*
 * Walks through the doors of the whole house, by taps, by hand and by direct calls, and checks who
 * comes along, where they stand and what the camera shows. A door is a RoomNavigator that knows
 * its goal; the room behind has a RoomSpawnPoint for those who come from the first one. Doors and
 * people belong to the open room, so they are looked up again by name after a change. Tests that
 * carry somebody bring the doorway into view first and let time pass, since how long a hand rests
 * there decides whether the door opens.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/ui/Canvas.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/InputManager.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/SortingGroupExtensions.h"
#include "framework/world/EnvironmentManager.h"
#include "tests/assets/RealHouse.h"

namespace {

class HouseScene : public RealHouse {
protected:
    // Collects the doors of the scenes that are open now. After a change of rooms the list is
    // another one, so callers ask again rather than keep it.
    static std::vector<RoomNavigator*> Doors() {
        std::vector<RoomNavigator*> doors;
        for (Scene* scene : Scene::GetOpen())
            for (RoomNavigator* door : FindComponents<RoomNavigator>(scene)) doors.push_back(door);
        return doors;
    }
    // Gives the middle of the door's zone, which is where a hand has to rest. If no door leads to
    // the room, the difference is the size of the list, and at() throws instead of reading past
    // the end: with three doors it asks for number 3.
    static Vector2 DoorwayTo(const std::string& room) {
        const auto doors = Doors();
        const auto door =
            std::ranges::find(doors, room, [](RoomNavigator* way) { return way->goToRoom->GetName(); });
        return doors.at(door - doors.begin())->GetComponent<Zone>()->zoneCollider->GetBounds().Center();
    }
    static Rect BodyOf(const GameObject& who) {
        return who.GetComponent<Draggable>()->draggableCollider->GetBounds();
    }
    // The person falls from 1.5 right in front of the kitchen door and has a second to land. The
    // camera then looks at the door, so the caller can touch both at once.
    GameObject& BringBeforeKitchen(const std::string& person) {
        GoTo("playroom");
        const float door = DoorwayTo("kitchen").x;
        GameObject& brought = Bring(person, {door, 1.5f});
        Play(1);
        LookAt(door);
        return brought;
    }
    // The toys start 3 to either side of the given point, "left" under finger 0 and "right" under
    // finger 1. Each one lands before it is touched, as the place to press is read from its
    // collider. Both fingers are still down on return, and the caller has to move and lift them.
    static void TakeOneInEachHand(float between) {
        for (const int hand : {0, 1}) {
            GameObject& toy = Bring("things/elephant.json", {between + (hand == 0 ? -3.f : 3.f), 1});
            toy.SetName(hand == 0 ? "left" : "right");
            Play(1);
            Press(toy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), hand);
        }
    }
    void CarryTo(const std::string& room, std::string_view who = "boy") const {
        const auto see = [&](Vector2 at) { rooms->MoveCamera(at.x, false, false); };
        const Vector2 there = Find(who).GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        const Vector2 doorway = DoorwayTo(room);
        see(there);
        Press(there);
        // A small lift gets the person into the hand before the camera leaves. The screen point is
        // worked out again after each move of the camera, for the same place in the room is then
        // elsewhere on the screen.
        Input::Move(0, OnScreen(there + Vector2{0, 0.3f}));
        Play(0.1f);
        see(doorway);
        Input::Move(0, OnScreen(doorway));
        // Long enough for the door to open under a resting hand and for the change of rooms. The
        // finger is lifted in the new room.
        Play(1.5f);
        LetGo();
    }
};

}  // namespace

TEST_F(HouseScene, EveryDoorLeadsWhereItsSignSays) {
    std::string way;
    // The rooms form one walk: each entry is entered from the one before, beginning at the menu.
    // An entry cannot be moved or left out unless the rooms around it still have doors to each
    // other.
    for (const auto& [room, sign] : {std::pair{"playroom", "ball"},
                                     {"bedroom", "sign-bed"},
                                     {"playroom", "ball"},
                                     {"kitchen", "apple"},
                                     {"bathroom", "shampoo"},
                                     {"kitchen", "apple"},
                                     {"playroom", "ball"},
                                     {"garden", "flower"},
                                     {"playroom", "ball"},
                                     {"menu", "sign-house"}}) {
        auto doors = Doors();
        auto door =
            std::ranges::find_if(doors, [&](RoomNavigator* d) { return d->goToRoom->GetName() == room; });
        ASSERT_NE(door, doors.end()) << WhereAmI() << " has no door to the " << room;
        auto* shown = (*door)->GetTransform().Find("Circle/Sign")->GetComponent<SpriteRenderer>();
        EXPECT_EQ(shown->sprite->GetName(), sign);
        const Vector2 at = PositionOf((*door)->GetGameObject());
        LookAt(at.x);
        Tap(at);
        Play(1.5f);
        EXPECT_EQ(WhereAmI(), room);
    }
    EXPECT_NEAR(Camera::GetMain()->GetTransform().GetPosition().x, 0, 0.01f) << "the house stands aside";
}

TEST_F(HouseScene, TheWayHomeEndsInFrontOfTheWholeHouse) {
    GoTo("playroom");
    rooms->GoToMainMenu();
    Play(2);
    ASSERT_EQ(WhereAmI(), "menu");
    // No door is used here, and the camera must stand at exactly 0. The walk through the doors
    // above allows 0.01.
    EXPECT_EQ(Camera::GetMain()->GetTransform().GetPosition().x, 0);
}

TEST_F(HouseScene, WhoeverComesInSeesTheNextDoor) {
    Tap(DoorwayTo("playroom"));
    Play(1.5f);
    ASSERT_EQ(WhereAmI(), "playroom");
    // The left edge of the view is compared with the doorway to the garden: the door must not lie
    // beyond that edge.
    EXPECT_LT(Camera::GetMain()->GetView().x, DoorwayTo("garden").x);
}

TEST_F(HouseScene, WhoWasCarriedThroughADoorCanBeCarriedBack) {
    GoTo("playroom");
    // Every way leads from the room that the one before ended in, and the kitchen is entered from
    // two sides. The boy is found afresh each time and must stand on the ground, not hang on a
    // door or another thing.
    for (const std::string room : {"kitchen", "bathroom", "kitchen", "playroom", "kitchen"}) {
        CarryTo(room);
        ASSERT_EQ(WhereAmI(), room);
        const std::string ground = Find("boy").GetTransform().GetParent()->GetName();
        EXPECT_TRUE(ground == "Middle" || ground == "Front") << "He stands on the " << ground;
    }
}

TEST_F(HouseScene, ASignTellsThatItsDoorIsAboutToOpen) {
    GoTo("playroom");
    const auto doors = Doors();
    const auto door = std::ranges::find(doors, "kitchen", [](auto* way) { return way->goToRoom->GetName(); });
    ASSERT_NE(door, doors.end());
    const Transform& sign = *(*door)->GetTransform().Find("Circle");
    const Vector2 doorway = DoorwayTo("kitchen");
    GameObject& boy = Find("boy");
    // He starts 3 beside the door, so that he has to be carried into it. His height is kept, since
    // he already stands on the ground.
    boy.GetTransform().SetPosition({doorway.x + 3, PositionOf(boy).y});
    LookAt(doorway.x);
    Hold(boy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), doorway);
    // After 0.4 seconds the sign has grown but the door is still shut; CarryTo() waits 1.5 seconds
    // for it. Dragging him away must bring the sign back to exactly 1 and leave everybody in the
    // room.
    Play(0.4f);
    EXPECT_GT(sign.GetLocalScale().x, 1.25f);
    Drag(doorway, doorway + Vector2{3, 0});
    EXPECT_FLOAT_EQ(sign.GetLocalScale().x, 1);
    EXPECT_EQ(WhereAmI(), "playroom");
}

TEST_F(HouseScene, ATapThatComesTooEarlyLeavesTheSignItsSize) {
    // The change is played frame by frame, so that the tap comes right at its end. GoTo() would
    // not tell when that is.
    rooms->GoToRoom("playroom", 0.5f, 0);
    while (rooms->IsSwitching()) Play(1 / 60.f);
    LookAt(DoorwayTo("kitchen").x);
    // The tap is too early to count, so nobody leaves the room. Two seconds later no sign may have
    // kept a size from the answer it had begun.
    Tap(DoorwayTo("kitchen"), 2);
    EXPECT_EQ(WhereAmI(), "playroom");
    for (const auto* door : Doors())
        EXPECT_FLOAT_EQ(door->GetTransform().Find("Circle")->GetLocalScale().x, 1)
            << door->goToRoom->GetName();
}

TEST_F(HouseScene, NothingBreaksOnItsWayThroughADoor) {
    for (const std::string thing : {"glass", "jug", "teapot"}) {
        GoTo("kitchen");
        CarryTo("playroom", thing);
        ASSERT_EQ(WhereAmI(), "playroom");
        // A fall or a knock behind the door would take a while to show, so eight seconds pass
        // before the thing is asked whether it is still in play.
        Play(8);
        EXPECT_TRUE(Find(thing).GetComponent<Draggable>()->IsInPlay()) << thing;
    }
}

TEST_F(HouseScene, WhoStandsBeforeADoorIsGivenThingsThere) {
    errorsExpected = true;  // the food has no home to come back to
    GoTo("playroom");
    const auto doors = Doors();
    const auto door = std::ranges::find(doors, "kitchen", [](auto* way) { return way->goToRoom->GetName(); });
    ASSERT_NE(door, doors.end());
    GameObject& boy = Find("boy");
    const float x = PositionOf((*door)->GetGameObject()).x;
    // The boy stands right in the doorway. A thing held at his mouth or hair is therefore also
    // held in the door, and the test shows which of the two comes first.
    boy.GetTransform().SetPosition({x, PositionOf(boy).y});
    const auto& places = boy.GetComponent<CharacterController>()->socketData;
    const Vector2 mouth = places.mouth->GetTransform().GetPosition();
    const Vector2 hair = Vector2(places.hat->GetTransform().GetPosition()) + Vector2{0, 0.2f};
    // The bottle is tried at the mouth and above the hat's place, the apple at the mouth. In none
    // of these cases may 1.5 seconds open the door.
    for (const auto& [path, place] :
         {std::pair("things/apple.json", mouth), std::pair("things/bottle.json", mouth),
          std::pair("things/bottle.json", hair)}) {
        GameObject& thing = Bring(path, {x - 3, 1.5f});
        Play(1);
        rooms->MoveCamera(x, false, false);
        Hold(thing.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), place);
        Play(1.5f);
        EXPECT_EQ(WhereAmI(), "playroom") << path;
        LetGo();
    }
    Hold(Find("drum"), places.handLeft->GetTransform().GetPosition());
    const Vector2 face = mouth + Vector2{0, 0.3f};
    // The second finger takes the boy himself and lifts him by 0.2. Now he is carried in the door
    // too, and the same 1.5 seconds, which were not enough for a thing held before him, lead to
    // the kitchen.
    Press(face, 1);
    Drag(face, face + Vector2{0, 0.2f}, 1);
    Play(1.5f);
    EXPECT_EQ(WhereAmI(), "kitchen") << "with another hand that holds him there, too";
}

TEST_F(HouseScene, WhatIsHeldForLongBeforeWhoStandsInTheDoorGoesThroughWithThem) {
    for (const bool isBesideAnother : {false, true}) {
        GameObject& boy = BringBeforeKitchen("people/boy.json");
        const Vector2 door = DoorwayTo("kitchen");
        const Vector2 chest = boy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        // The drum rests on the boy's chest, where he might be given it. That delays the door, but
        // does not keep it shut for good.
        Hold(Bring("things/drum.json", {door.x - 3, 1}), chest);
        if (isBesideAnother) {
            const Vector2 toy = PositionOf(Find("ball")) + Vector2{0, 0.5f};
            Press(toy, 1);
            // The ball is held 1.8 higher in the same doorway, clear of the boy. For it there is
            // nobody to wait for, so the door opens within the 1.3 seconds and the drum goes
            // along.
            Drag(toy, door + Vector2{0, 1.8f}, 1);
        }
        Play(1.3f);
        EXPECT_EQ(WhereAmI(), isBesideAnother ? "kitchen" : "playroom") << "he may get it";
        // With the 1.3 from before the drum has now been held for 3.8 seconds, and the door has to
        // be open in both cases.
        Play(2.5f);
        EXPECT_EQ(WhereAmI(), "kitchen");
        for (int finger : {0, 1}) Input::Up(finger);
        Play(1);
    }
}

TEST_F(HouseScene, WhoIsTakenRightInADoorGoesThroughThoughTheFingerRests) {
    GameObject& boy = BringBeforeKitchen("people/boy.json");
    const Vector2 chest = boy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    // The finger does not move in any round. After 0.1 and 1.3 seconds he is still in the room,
    // and the same boy serves for the next try; the three seconds of the last one take him
    // through.
    for (const float press : {0.1f, 1.3f, 3.f}) {
        Input::Down(0, OnScreen(chest));
        Play(press);
        EXPECT_EQ(WhereAmI(), press == 3 ? "kitchen" : "playroom") << "a slow tap is for his faces";
        Input::Up(0);
        Play(1);
    }
}

TEST_F(HouseScene, ADoorThatIsSeenBetweenSomebodysHairAndShoulderOpensAtATap) {
    GameObject& boy = BringBeforeKitchen("people/boy.json");
    const Vector2 aboveShoulder = PositionOf(boy) + Vector2{0.62f, 1.86f};
    // Makes sure that the boy is what the finger finds there: the point lies in his collider
    // though the door is seen. The tap must then be passed on to the door behind him.
    ASSERT_EQ(ManagerRunner::Find<InputManager>()->GetObjectAtPosition(aboveShoulder),
              boy.GetComponent<Draggable>());
    Tap(aboveShoulder, 2);
    EXPECT_EQ(WhereAmI(), "kitchen");
}

TEST_F(HouseScene, ADoorThatIsSeenBesideSomebodysHatOpensAtATap) {
    GameObject& boy = BringBeforeKitchen("people/boy.json");
    GameObject& hat = Bring("clothes/sun-hat.json", {0, 3});
    Play(0.1f);
    ASSERT_TRUE(boy.GetComponent<CharacterController>()->socketData.hat->TryToReceive(&hat));
    Play(1);
    const Rect look = hat.GetComponent<Draggable>()->draggableCollider->GetBounds();
    // A point near the upper edge of the hat's bounds, 1.25 from their left side. It belongs to
    // the hat for the InputManager, as the next check shows, and yet the door must get the tap.
    const Vector2 besideCrown{look.x + 1.25f, look.Max().y - 0.3f};
    ASSERT_EQ(ManagerRunner::Find<InputManager>()->GetObjectAtPosition(besideCrown),
              hat.GetComponent<Draggable>());
    Tap(besideCrown, 2);
    EXPECT_EQ(WhereAmI(), "kitchen");
}

TEST_F(HouseScene, ATentOpensWhereverItsClothIsTapped) {
    GoTo("playroom");
    for (const std::string to : {"W2_CampsiteRoom", "playroom"}) {
        // The point is 1.75 to the left of the middle of the zone and 1 below it, near the edge of
        // the cloth. The second round taps the tent from the other side, on the way back.
        const Vector2 hem = DoorwayTo(to) - Vector2{1.75f, 1};
        rooms->MoveCamera(hem.x, false, false);
        Tap(hem, 2);
        EXPECT_EQ(WhereAmI(), to);
        GoTo(to);
    }
}

TEST_F(HouseScene, WhoArrivesBeyondACrowdIsSeen) {
    GoTo("kitchen");
    for (int ball = 0; ball < 12; ++ball) {
        // Twelve balls are sent to the same place, so that those who come later have to go further
        // to find room. The camera must then follow the boy and not show the usual spot.
        GameObject& another = Bring("things/ball.json", {-5.9f, 2});
        another.GetComponent<Draggable>()->Arrive();
    }
    GoTo("playroom");
    CarryTo("kitchen");
    EXPECT_TRUE(Camera::GetMain()->GetView().Contains(PositionOf(Find("boy"))));
}

TEST_F(HouseScene, AllFriendsWhoArriveOnASmallScreenAreSeen) {
    Drawing::SetScreenSize({1024, 768});
    GoTo("playroom");
    const Room* playroom = rooms->GetCurrentRoom();
    GoTo("menu");
    // FindFor() gives the place in the present room for those who come from the given one: here,
    // where people from the playroom appear before the house.
    const Vector2 arrival = RoomSpawnPoint::FindFor(playroom)->GetTransform().GetPosition();
    // Two things already lie 1.3 and 2.6 to the right of that place, which takes away the nearest
    // free spots on that side.
    Bring("things/bunny.json", arrival + Vector2{1.3f, 0.5f});
    Bring("things/watering-can.json", arrival + Vector2{2.6f, 0.5f});
    Play(1);
    const Rect view = Camera::GetMain()->GetView();
    for (const char* who : {"people/boy.json", "people/child.json", "people/mum.json"}) {
        auto& guest = *Bring(who, arrival).GetComponent<Draggable>();
        guest.Arrive();
        Play(1);
        // The right side of the body may reach 0.3 past the edge of the view. The guests stay, so
        // each one finds less room than the one before.
        EXPECT_LT(guest.draggableCollider->GetBounds().Max().x, view.Max().x + 0.3f) << who;
    }
    Drawing::SetScreenSize({1366, 768});
}

TEST_F(HouseScene, AWindowThatGrowsShowsNothingBeyondTheRoom) {
    GoTo("playroom");
    Drawing::SetScreenSize({1024, 768});
    Play(0.1f);
    // At 1024 by 768 the view is 10.24 wide, half of it 5.12, so 19.88 + 5.12 = 25 is just the end
    // of the room.
    LookAt(19.88f);
    EXPECT_NEAR(Camera::GetMain()->GetView().Max().x, 25, 0.01f);
    // The wider window shows 13.66. With the camera still at 19.88 its edge would be at 26.71,
    // beyond the room; to keep it at 25 the camera has to go back to 18.17.
    Drawing::SetScreenSize({1366, 768});
    Play(0.1f);
    EXPECT_NEAR(Camera::GetMain()->GetView().Max().x, 25, 0.01f);
}

TEST_F(HouseScene, PhotosAndMirrorsShowNoPanels) {
    for (const Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        const float panels = FindComponent<Canvas>(Scene::GetOpen(), false)->GetTransform().GetPosition().z;
        for (const Camera* camera : FindComponents<Camera>(Scene::GetOpen())) {
            if (camera == Camera::GetMain()) continue;
            // The panels have to lie nearer than the near plane of the other camera, as it draws
            // what lies beyond. With an eye at -10 and a near plane of 0.3, panels must be below
            // -9.7. The main camera is left out, because it is the one that shows them.
            EXPECT_LT(panels, camera->GetEye().z + camera->nearClipPlane) << room->GetName();
        }
    }
}

TEST_F(HouseScene, WhoGoesThroughADoorSeesWhereThingsArrive) {
    for (Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        // The doors are counted once, in the starting room; after a walk Doors() would give those
        // of the next one. Each round goes back first, so that the number i means a door of the
        // same room.
        for (std::size_t i = 0, count = Doors().size(); i < count; ++i) {
            GoTo(room->GetName());
            Doors().at(i)->LoadRoom(0);
            Play(1);
            // Asked after the walk, with the room that was left: it gives the place where things
            // from there will arrive, and this is what must be in view.
            const RoomSpawnPoint* arrival = RoomSpawnPoint::FindFor(room);
            ASSERT_TRUE(arrival) << "from " << room->GetName() << " to " << WhereAmI();
            EXPECT_TRUE(Camera::GetMain()->GetView().Contains(arrival->GetTransform().GetPosition()))
                << "from " << room->GetName() << " to " << WhereAmI();
        }
    }
}

// Gives the part of somebody's bounds that no other covers, from 0 to 1. Bounds are larger than
// the pictures in them, so the true share is rather higher. The callers pass lists that contain
// the one in question, who must not count as being in front of themselves.
static float GetSeenShare(const Draggable& one, const std::vector<Draggable*>& all) {
    constexpr int Steps = 20;
    const Rect body = one.draggableCollider->GetBounds();
    int seen = 0;
    for (int i = 0; i < Steps * Steps; ++i) {
        // Twenty by twenty points, each in the middle of its field. Number 45 is column 5 and row
        // 2, hence at 5.5 / 20 = 27.5 % of the width and 2.5 / 20 = 12.5 % of the height.
        const Vector2 point =
            body.Min() + Vector2{body.width * (static_cast<float>(i % Steps) + 0.5f) / Steps,
                                 body.height * (static_cast<float>(i / Steps) + 0.5f) / Steps};
        // Another one hides the point if their bounds contain it and they are drawn on top: by the
        // sorting groups or, where these decide nothing, by being drawn later.
        seen += std::ranges::none_of(all, [&](const Draggable* other) {
            return !IsInFront(*one.sortingGroup, *other->sortingGroup) &&
                   (IsInFront(*other->sortingGroup, *one.sortingGroup) ||
                    IsDrawnLater(other->GetTransform(), one.GetTransform())) &&
                   other->draggableCollider->GetBounds().Contains(point);
        });
    }
    return static_cast<float>(seen) / (Steps * Steps);
}

TEST_F(HouseScene, WhoeverArrivesStandsInSightOnTheFloor) {
    const auto ballAndGrandpa = {Assets::Load<GameObject>("things/ball.json"),
                                 Assets::Load<GameObject>("people/grandpa.json")};
    for (const Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        std::vector<Draggable*> arrived;
        for (RoomSpawnPoint* point : FindComponents<RoomSpawnPoint>(Scene::GetOpen())) {
            const auto isIsland = [](const Room& each) { return each.GetName() == "W2_SkullIsland"; };
            if (isIsland(*room) || isIsland(*point->originalRoom)) continue;  // they come by boat
            SCOPED_TRACE("from " + point->originalRoom->GetName() + " to " + room->GetName());
            // Five times a ball and a grandpa make ten arrivals at one place, and they stay until
            // the end. The last ones show whether there is still a spot in sight when it is
            // crowded.
            for (int time = 0; time < 5; ++time)
                for (GameObject* original : ballAndGrandpa) {
                    GameObject& arrival = Copy(*original);
                    room->GetSaveScene()->Take(arrival);
                    arrival.SetActive(true);
                    // The order counts: the copy must be in the room's scene and know where it
                    // comes from before TryToSpawn() can choose the right place for it.
                    arrival.AddComponent<GoToSpawnPoint>().spawnFromRoom = point->originalRoom;
                    RoomSpawnPoint::TryToSpawn(*arrival.GetComponent<GoToSpawnPoint>());
                    arrived.push_back(arrival.GetComponent<Draggable>());
                    Play(0.1f);
                }
            // The last ones need time to come down before their ground and their bounds mean
            // anything.
            Play(1.5f);
            for (const Draggable* one : arrived) {
                const Rect body = one->draggableCollider->GetBounds();
                const std::string ground = one->GetTransform().GetParent()->GetName();
                EXPECT_TRUE(ground == "Middle" || ground == "Front") << one->GetName() << " on " << ground;
                EXPECT_TRUE(body.x >= room->LeftLimit && body.Max().x <= room->RightLimit);
                const bool isPerson = one->GetComponent<CharacterController>();
                // A person must be seen for more than 35 of 100 points. For a ball one point of
                // the 400 will do.
                EXPECT_GT(GetSeenShare(*one, arrived), isPerson ? 0.35f : 0) << one->GetName();
            }
            // The exchange hands the full list to the loop and leaves an empty one behind, so the
            // next place starts with nobody and no pointer to a destroyed object remains.
            for (Draggable* one : std::exchange(arrived, {})) DestroyNow(&one->GetGameObject());
        }
    }
}

TEST_F(HouseScene, AllWhoComeAlongThroughADoorAreInThePicture) {
    Drawing::SetScreenSize({1024, 768});
    // The ways are written down as names before anybody walks, since the doors themselves are
    // other objects once the rooms have changed.
    std::vector<std::pair<std::string, std::string>> ways;
    for (const Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        for (const RoomNavigator* door : Doors()) ways.emplace_back(WhereAmI(), door->goToRoom->GetName());
    }
    for (const auto& [from, to] : ways) {
        SCOPED_TRACE("from " + from + " to " + to);
        GoTo(from);
        const auto doors = Doors();
        RoomNavigator* door =
            *std::ranges::find(doors, to, [](auto* each) { return each->goToRoom->GetName(); });
        const Vector2 before = PositionOf(door->GetGameObject());
        for (const std::string name : {"one", "two", "three", "four"}) {
            GameObject& pal = Bring("people/mum.json", before);
            pal.SetName(name);
            // Puts the four on the door's list, so that LoadRoom() takes them along without a hand
            // that carries them. Their own names let them be found on the other side.
            door->AddToTransferList(pal.GetComponent<Draggable>());
        }
        door->LoadRoom(0);
        Play(3);
        const Rect view = Camera::GetMain()->GetView();
        for (const std::string name : {"one", "two", "three", "four"}) {
            EXPECT_TRUE(view.Contains(PositionOf(Find(name)))) << name;
            // Otherwise the next way that ends here or starts here would find two of the same
            // name.
            DestroyNow(&Find(name));
        }
    }
    Drawing::SetScreenSize({1366, 768});
}

TEST_F(HouseScene, TwoWhoArriveDontHideWhoStandsBetweenThem) {
    GoTo("playroom");
    const Room* playroom = rooms->GetCurrentRoom();
    GoTo("menu");
    const Vector2 door = RoomSpawnPoint::FindFor(playroom)->GetTransform().GetPosition();
    // Steps of a half are exact in a float, so the loop does reach 6 and makes 25 rounds.
    for (float way = -6; way <= 6; way += 0.5f) {
        std::vector<Draggable*> friends;
        // The first one stands aside by the given distance and is not sent to a place of his own.
        // The two who follow both come to the door and have to choose their spots around him.
        for (const Vector2 place : {door + Vector2{way, 0}, door, door}) {
            friends.push_back(Bring("people/grandpa.json", place).GetComponent<Draggable>());
            if (friends.size() > 1) friends.back()->Arrive();
            Play(1);
        }
        EXPECT_GE(GetSeenShare(*friends.front(), friends), 0.5f) << way << " from the door";
        for (Draggable* one : friends) DestroyNow(&one->GetGameObject());
    }
}

TEST_F(HouseScene, NobodyArrivesInADoorHoweverManyStandBesideIt) {
    GoTo("playroom");
    const Room* playroom = rooms->GetCurrentRoom();
    GoTo("menu");
    const Vector2 arrival = RoomSpawnPoint::FindFor(playroom)->GetTransform().GetPosition();
    // The zone of the first door before the house. It is read once, as the door does not move
    // while the guests come.
    const Rect door = Doors().front()->GetComponent<Zone>()->zoneCollider->GetBounds();
    for (int guest = 0; guest < 12; ++guest) {
        auto& mum = *Bring("people/mum.json", arrival).GetComponent<Draggable>();
        mum.Arrive();
        Play(1);
        const Rect body = mum.draggableCollider->GetBounds();
        // The whole body has to be left or right of the zone, not just its middle. The twelve stay
        // where they are, so the free ground beside the door gets scarcer with each.
        EXPECT_TRUE(body.Max().x <= door.x || body.x >= door.Max().x) << guest << " at " << body.Center().x;
    }
}

TEST_F(HouseScene, FriendsWhoArriveTogetherStandTogether) {
    constexpr float SmallScreen = 10.24f;
    for (const Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        for (RoomSpawnPoint* point : FindComponents<RoomSpawnPoint>(Scene::GetOpen())) {
            std::vector<GameObject*> friends;
            for (int i = 0; i < 3; ++i) {
                friends.push_back(&Copy(*Assets::Load<GameObject>("people/grandpa.json")));
                room->GetSaveScene()->Take(*friends.back());
                friends.back()->AddComponent<GoToSpawnPoint>().spawnFromRoom = point->originalRoom;
                // No time is played here: the places are compared as they were chosen, before
                // anything falls or is pushed aside.
                RoomSpawnPoint::TryToSpawn(*friends.back()->GetComponent<GoToSpawnPoint>());
            }
            const auto [left, right] = std::ranges::minmax(
                friends | std::views::transform([](auto* one) { return PositionOf(*one).x; }));
            // The spread is measured between the origins of the outer two, so 1.5 is taken off for
            // their bodies: 10.24 - 1.5 = 8.74.
            EXPECT_LT(right - left, SmallScreen - 1.5f)
                << point->originalRoom->GetName() << " to " << room->GetName();
            for (GameObject* one : friends) DestroyNow(one);
        }
    }
}

TEST_F(HouseScene, WhoArrivesHasTheDoorThatLeadsBackInSight) {
    constexpr float HalfOfASmallScreen = 5.12f;
    for (const Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        for (const RoomNavigator* door : Doors()) {
            // A door beyond the right limit cannot be reached by looking around, so nobody can
            // expect to see it on arrival.
            if (PositionOf(door->GetGameObject()).x > room->RightLimit) continue;  // on a hidden path
            for (const char* what : {"people/grandpa.json", "things/pan.json"}) {
                GameObject& arrival = Copy(*Assets::Load<GameObject>(what));
                room->GetSaveScene()->Take(arrival);
                arrival.AddComponent<GoToSpawnPoint>().spawnFromRoom = door->goToRoom;
                RoomSpawnPoint::TryToSpawn(*arrival.GetComponent<GoToSpawnPoint>());
                // When a small screen has its middle on the newcomer, it shows 5.12 to either
                // side. A door within that distance is in the picture.
                EXPECT_NEAR(PositionOf(arrival).x, PositionOf(door->GetGameObject()).x, HalfOfASmallScreen)
                    << what << " from " << door->goToRoom->GetName() << " to " << room->GetName();
                DestroyNow(&arrival);
            }
        }
    }
}

TEST_F(HouseScene, WhatIsSeenFromOutsideAnswersATap) {
    const auto& weather = *ManagerRunner::Find<EnvironmentManager>();
    const auto tap = [](const std::string& thing) { Tap(PositionOf(Find(thing))); };
    EXPECT_FALSE(Find("Guest").IsActiveInHierarchy());
    tap("house-window");
    EXPECT_TRUE(Find("Guest").IsActiveInHierarchy());
    tap("leafy-tree");
    EXPECT_TRUE(Find("Leaves").GetComponent<ParticleSystemEntity>()->IsPlaying());
    tap("rain-cloud");
    EXPECT_TRUE(weather.IsRaining());
    // A second tap on the rain cloud does not end the rain. It is still raining when the snow
    // cloud is tapped, and the snow has to replace it.
    tap("rain-cloud");
    tap("snow-cloud");
    EXPECT_TRUE(weather.IsSnowing() && !weather.IsRaining());
    GoTo("playroom");
    EXPECT_FALSE(weather.IsSnowing());
    GoTo("garden");  // there stands the same house
    LookAt(0);
    // A short wait catches the sun while it is large; later it would have its old size again.
    Tap(PositionOf(Find("sun")), 0.2f);
    EXPECT_GT(Find("sun").GetTransform().GetLocalScale().x, 1.1f);
    LookAt(PositionOf(Find("house-window")).x);
    // This is the window of the garden, another object than the one before the house. After a way
    // out and back its guest must still be there.
    tap("house-window");
    GoTo("menu");
    GoTo("garden");
    EXPECT_TRUE(Find("Guest").IsActiveInHierarchy()) << "Somebody has shut the window";
}

TEST_F(HouseScene, WhoComesBackFindsTheWeatherThatTheyLeft) {
    const auto& weather = *ManagerRunner::Find<EnvironmentManager>();
    const auto tapTheCloud = [] { Tap(PositionOf(Find("rain-cloud"))); };
    const auto goInAndOut = [&] {
        GoTo("playroom");
        EXPECT_FALSE(weather.IsRaining());
        GoTo("menu");
    };
    tapTheCloud();
    goInAndOut();
    EXPECT_TRUE(weather.IsRaining());
    // A pause of the whole app must leave the weather as it was, just like a way through another
    // room.
    Engine::Pause();
    Engine::Resume();
    Play(1);
    EXPECT_TRUE(weather.IsRaining());
    GoTo("garden");
    EXPECT_TRUE(weather.IsRaining()) << "It rains only on one side of the house";
    LookAt(PositionOf(Find("rain-cloud")).x);
    // Two taps, because a cloud that switched the rain on and off would end up as it was after two
    // and be noticed after one. Here it rains after both.
    tapTheCloud();
    tapTheCloud();
    EXPECT_TRUE(weather.IsRaining());
    // The sun ends the rain, and as garden and front share one weather, it is dry there too.
    Tap(PositionOf(Find("sun")));
    GoTo("menu");
    EXPECT_FALSE(weather.IsRaining());
    tapTheCloud();
    GoTo("playroom");
    // It rains outside while everybody is in the playroom. The reset leads back to the front of
    // the house and must also forget the weather that was kept for the return.
    rooms->ResetAllRooms();
    Play(3);
    EXPECT_EQ(WhereAmI(), "menu");
    EXPECT_FALSE(weather.IsRaining());
}

TEST_F(HouseScene, NobodyStandsOnItsWall) {
    for (const auto& [room, who] : {std::pair{"menu", "neighbour-boy"}, {"garden", "teen-boy"}}) {
        GoTo(room);
        const Rect house = Find("house").GetComponent<SpriteRenderer>()->GetBounds();
        LookAt(house.Center().x);
        // He is let go 0.3 above the lower edge of the house, in front of its wall. His feet have
        // to end below that edge, on the ground before it.
        Hold(Find(who), {house.Center().x - 2, house.y + 0.3f});
        LetGo();
        EXPECT_LT(Find(who).GetComponent<Draggable>()->GetLowestPoint(), house.y) << room;
    }
}

TEST_F(HouseScene, WhoIsLetGoRightBehindADoorFalls) {
    GoTo("playroom");
    // Both lambdas look him up at each call, so they are right on either side of the door and
    // follow him while he moves.
    const auto boy = []() -> Draggable& { return *Find("boy").GetComponent<Draggable>(); };
    const auto middle = [&] { return boy().draggableCollider->GetBounds().Center(); };
    const Vector2 doorway = DoorwayTo("kitchen");
    boy().GetTransform().SetPosition({doorway.x + 2, 1});
    LookAt(doorway.x);
    Play(0.5f);
    Hold(middle(), doorway);
    // The finger stays down through the change of rooms, so he arrives in the hand. The next move,
    // 2.5 up and aside, shows that he still follows it.
    Play(3);
    ASSERT_EQ(WhereAmI(), "kitchen");
    Input::Move(0, OnScreen(middle() + Vector2{2.5f, 2.5f}));
    Play(0.1f);
    EXPECT_TRUE(boy().IsInHand());
    LetGo();
    EXPECT_LT(boy().GetLowestPoint(), 2.5f);
    // The finger was pressed in one room and lifted in another. That must count as the end of
    // carrying and not as a tap, which would open his menu.
    EXPECT_FALSE(boy().GetComponent<CharacterController>()->GetContextMenu()->isOpen)
        << "as if he were tapped";
}

TEST_F(HouseScene, WhoStandsBeforeItIsCarriedInside) {
    // He is taken 2 above his feet and held before the door of the house, until it has opened and
    // taken him in.
    Hold(PositionOf(Find("neighbour-boy")) + Vector2{0, 2}, {0, 3});
    Play(3);
    LetGo();
    for (const char* room : {"playroom", "menu", "playroom"}) {
        GoTo(room);
        const Scene* scene = rooms->GetCurrentRoom()->GetSaveScene();
        const auto boys = std::ranges::count(GetObjects(scene), "neighbour-boy", &GameObject::GetName);
        // The comparison gives the number that is expected: true is 1 for the playroom, false is 0
        // for the menu. So he is neither left behind nor doubled when the rooms are entered again.
        EXPECT_EQ(boys, room == std::string("playroom")) << room;
    }
}

TEST_F(HouseScene, AllWhoWerePutInADoorComeAlongAtATap) {
    GoTo("beach");
    const float cabin = DoorwayTo("cabin").x;
    const std::vector<std::string> family{"mum",       "dad",  "girl",  "boy",    "baby",    "teen-boy",
                                          "teen-girl", "aunt", "uncle", "sailor", "teacher", "witch"};
    for (const std::string& who : family) {
        GameObject& person =
            Copy(*Assets::Load<GameObject>("people/" + who + ".json"), &Find("Middle").GetTransform());
        person.SetName(who);
        // Each one starts 3 beside the door and is then put into it by hand. Being set there by
        // code would not make them somebody who was put in a door.
        person.GetTransform().SetPosition({cabin + 3, 0.6f});
        Play(0.1f);
        Hand::Hold(person, {cabin, 0.6f});
        LetGo(0.1f);
    }
    // The whole family must still be at the beach here, since the cabin's door is looked up in the
    // open room. LoadRoom() then does what a tap on it would.
    const auto doors = Doors();
    (*std::ranges::find(doors, "cabin", [](auto* way) { return way->goToRoom->GetName(); }))->LoadRoom(0);
    Play(3);
    EXPECT_EQ(WhereAmI(), "cabin");
    for (const std::string& who : family) EXPECT_TRUE(Find(who).IsActiveInHierarchy()) << who;
}

TEST_F(HouseScene, WhoWasPutBesideADoorGoesAlongAtATapAndWhoLivesThereStays) {
    for (const auto& [from, to, who] : {std::tuple{"garden", "beach", "friend"},
                                        {"bedroom", "playroom", "mum"},
                                        {"beach", "cabin", "grandpa"},
                                        {"playroom", "menu", "girl"}}) {
        // A new beginning for each row, so that nobody whom an earlier row moved is counted in a
        // later one.
        Start();
        GoTo(from);
        const Vector2 door = DoorwayTo(to);
        LookAt(door.x);
        // Just the friend is brought and put down by hand, 1.8 beside the door. The others are
        // where they live, near their doors, and must not be taken along.
        if (from == std::string("garden")) {
            GameObject& boy = Bring("people/boy.json", door + Vector2{3, 0});
            boy.SetName("friend");
            Play(1);
            Hand::Hold(boy, door + Vector2{1.8f, 0});
            LetGo();
        }
        Play(1);
        Tap(door, 3);
        ASSERT_EQ(WhereAmI(), to);
        const Scene* scene = rooms->GetCurrentRoom()->GetSaveScene();
        // The expected number is a truth value: 1 for the friend, who has to be in the new room
        // exactly once, and 0 for those who stay at home.
        EXPECT_EQ(std::ranges::count(GetObjects(scene), who, &GameObject::GetName),
                  who == std::string("friend"))
            << who;
    }
}

TEST_F(HouseScene, WhoIsLetGoInADoorGoesIn) {
    const struct {
        const char* how;
        float below, aside;  // of the sign, and of the middle of the view
        // A swift hand lets go without having rested. It goes in on the sign itself, but not 1.5
        // below it, where somebody might just be passing.
        bool isSwift, goesIn;
    } cases[] = {{"before the door", 2.6f, 0, false, false},
                 {"before its lower half", 2.1f, 0, false, false},
                 {"below the sign", 1.5f, 0, false, true},
                 {"below the sign, in passing", 1.5f, 0, true, false},
                 {"on the sign", 0, 0, false, true},
                 {"on the sign, without a rest", 0, 0, true, true},
                 {"at the edge of the screen", 0, 6.6f, false, true}};
    for (const auto& [how, below, aside, isSwift, goesIn] : cases) {
        SCOPED_TRACE(how);
        GoTo("playroom");
        const auto doors = Doors();
        const auto door =
            std::ranges::find(doors, "kitchen", [](auto* way) { return way->goToRoom->GetName(); });
        const Vector2 sign = PositionOf((*door)->GetGameObject());
        // With 6.6 the camera looks to the left of the door, so the sign is near the right edge:
        // half of the wide view is 6.83, which leaves 0.23.
        LookAt(sign.x - aside);
        GameObject& boy = Bring("people/boy.json", sign + Vector2{-3, -1});
        boy.SetName("brought");
        Play(1);
        const Vector2 body = boy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
        const Vector2 goal = sign - Vector2{0, below};
        if (isSwift) {
            Press(body);
            // Eight moves in eight frames take about 0.13 seconds, and the finger is lifted right
            // after. Hold() in the other branch brings him to the same goal and lets him rest
            // there.
            for (int step = 1; step <= 8; ++step) {
                Input::Move(0, OnScreen(Lerp(body, goal, static_cast<float>(step) / 8)));
                Play(1 / 60.f);
            }
        } else {
            Hold(body, goal);
        }
        LetGo();
        Play(2);
        EXPECT_EQ(WhereAmI(), goesIn ? "kitchen" : "playroom");
        // Find() throws when there is nobody of that name. Whether the door opened or not, the boy
        // must be in the room that is now open.
        EXPECT_NO_THROW(Find("brought"));
    }
}

TEST_F(HouseScene, AnEggThatIsLetGoOnASignGoesInThoughSomebodyHoldsABowlBelow) {
    GoTo("garden");
    const auto doors = Doors();
    const auto door =
        std::ranges::find(doors, "playroom", [](auto* way) { return way->goToRoom->GetName(); });
    const Vector2 sign = PositionOf((*door)->GetGameObject());
    LookAt(sign.x);
    GameObject &girl = Bring("people/girl.json", {sign.x - 1.5f, 1}),
               &bowl = Bring("things/bowl.json", {sign.x - 4, 1});
    const GameObject& egg = Bring("things/egg.json", {sign.x + 3, 1});
    Play(1);
    girl.GetComponent<CharacterController>()->socketData.handLeft->TryToReceive(&bowl);
    Play(1);
    // The egg is let go at the height of the sign, but sideways above the bowl, where it could
    // fall in. The door has to win, because the sign is where the hand was.
    Hand::Carry(BodyOf(egg).Center(), {BodyOf(bowl).Center().x + 0.4f, sign.y});
    EXPECT_EQ(WhereAmI(), "playroom");
}

TEST_F(HouseScene, WhoIsPutAtTheSideOfATentStaysThere) {
    GoTo("playroom");
    const Vector2 tent = DoorwayTo("W2_CampsiteRoom");
    LookAt(tent.x);
    const GameObject& dad = Bring("people/dad.json", tent + Vector2{-4, 0});
    Play(1);
    // The goal is 1.2 to the left of the middle of the tent. Even after two seconds the tent must
    // not take him, or nobody could be put down beside it.
    Hand::Carry(BodyOf(dad).Center(), tent + Vector2{-1.2f, 0.2f});
    Play(2);
    EXPECT_EQ(WhereAmI(), "playroom");
}

TEST_F(HouseScene, WhoIsLedThroughADoorByTheHandGoesIn) {
    GoTo("playroom");
    const Vector2 door = DoorwayTo("kitchen");
    LookAt(door.x);
    const GameObject& dad = Bring("people/dad.json", {door.x - 4, 1});
    Play(1);
    // He is held 0.62 to the left of his middle and a little below it, by the hand. If he hangs as
    // he stood, his middle is 0.92 to the right of the doorway's, so it must be the finger that
    // decides.
    Hand::Carry(BodyOf(dad).Center() - Vector2{0.62f, 0.25f}, door + Vector2{0.3f, -0.5f});
    EXPECT_EQ(WhereAmI(), "kitchen");
}

TEST_F(HouseScene, WhoIsPutBehindABabyBesideAnotherHidesNobody) {
    GoTo("kitchen");
    LookAt(20);
    const GameObject &baby = Bring("people/baby.json", {18, 0.6f}),
                     &girl = Bring("people/teen-girl.json", {22, 0.4f}),
                     &dad = Bring("people/dad.json", {25, 0.4f});
    Play(1);
    // Carries somebody so that the middle of their lower edge ends at the given point. The finger
    // takes them at 60 % of their height, and the same distance is added to the goal: somebody 2
    // tall is held 1.2 above the feet and let go 1.2 above the goal.
    const auto putFoot = [](const GameObject& who, Vector2 foot) {
        const Rect body = BodyOf(who);
        const Vector2 grip{0, body.height * 0.6f};
        Hand::Carry(Vector2{body.Center().x, body.y} + grip, foot + grip);
    };
    putFoot(baby, {20, 0.8f});
    putFoot(girl, {20.7f, 0.35f});
    putFoot(dad, {20.1f, 1.5f});
    // Two outcomes are good: the baby is drawn before him, or he has moved more than 1 aside and
    // cannot cover it.
    EXPECT_TRUE(IsInFront(*baby.GetComponent<SortingGroup>(), *dad.GetComponent<SortingGroup>()) ||
                std::abs(BodyOf(baby).Center().x - BodyOf(dad).Center().x) > 1);
}

TEST_F(HouseScene, ToysThatTwoHandsLetGoAtTwoDepthsMoveUpThere) {
    GoTo("reef");
    LookAt(0);
    std::vector<const GameObject*> ducks;
    for (const float x : {-5.f, -2.f, 1.f, 4.f}) ducks.push_back(&Bring("things/duck.json", {x, 0.5f}));
    Play(2);
    const float depths[] = {6.5f, 3};
    // The first two ducks are put down one after the other, at the heights 6.5 and 3. They are the
    // ones that the next two have to make way for.
    for (const int hand : {0, 1}) Hand::Carry(BodyOf(*ducks[hand]).Center(), {0, depths[hand]});
    for (const int hand : {0, 1}) {
        const Vector2 duck = BodyOf(*ducks[2 + hand]).Center();
        // Both of the other ducks are pressed before either is let go, and each is brought 0.2
        // beside the duck that already sits at its height.
        Hand::Press(duck, hand);
        Hand::Drag(duck, {0.2f, depths[hand]}, hand);
    }
    // Both fingers are lifted with no time between, so the two landings are worked out in the same
    // moment. Neither may end within 1 of the duck at its height.
    Input::Up(0);
    Input::Up(1);
    Play(3);
    for (const int hand : {0, 1})
        EXPECT_GT(std::abs(BodyOf(*ducks[2 + hand]).Center().x - BodyOf(*ducks[hand]).Center().x), 1);
}

TEST_F(HouseScene, WhoIsBroughtByTwoHandsGoesOnWithThem) {
    for (const bool isLetGo : {false, true}) {
        GoTo("garden");
        const Vector2 door = DoorwayTo("playroom") + Vector2{0, 0.8f};
        LookAt(door.x);
        TakeOneInEachHand(door.x);
        for (const int hand : {0, 1}) Hand::Drag(PositionOf(Find("left")), door, hand);
        // The toys are let go after 0.3 seconds, before the door has opened, and have to go in all
        // the same. In the other round the fingers stay down through the change.
        if (isLetGo) Play(0.3f), Release(0), Release(1);
        Play(3);
        ASSERT_EQ(WhereAmI(), "playroom");
        // The toys are still in the hands when a second door is opened by a direct call, and they
        // have to go through it as well.
        if (!isLetGo) {  // both hands rest, and another door is tapped
            const auto doors = Doors();
            (*std::ranges::find(doors, "kitchen", [](auto* way) {
                return way->goToRoom->GetName();
            }))->LoadRoom(0);
            Play(3);
            ASSERT_EQ(WhereAmI(), "kitchen");
            for (const int hand : {0, 1}) Release(hand);
        }
        // Clears the names for the next round. It is also a check: Find() would throw if one of
        // the two had been left behind.
        for (const char* pal : {"left", "right"}) DestroyNow(&Find(pal));
    }
}

TEST_F(HouseScene, BothHandsGoStraightToTheNextDoor) {
    GoTo("garden");
    const Vector2 door = DoorwayTo("playroom");
    LookAt(door.x);
    TakeOneInEachHand(door.x);
    for (const std::string next : {"playroom", "menu"}) {
        const Vector2 goal = DoorwayTo(next);
        // For the way to the menu the camera looks 3 to the right of the door. With the door in
        // the middle both times, the fingers would rest on the same spot of the screen and not
        // seem to move.
        LookAt(goal.x + (next == "menu" ? 3.f : 0.f));  // the fingers move on the screen
        // The hands come down to the doorway in three small steps, so that each finger is seen to
        // move. They are not lifted between the first door and the second.
        for (const float height : {1.f, 0.5f, 0.f}) {
            for (const int hand : {0, 1}) Input::Move(hand, OnScreen(goal + Vector2{0, height}));
            Play(0.1f);
        }
        Play(3);
        ASSERT_EQ(WhereAmI(), next);
        for (const char* toy : {"left", "right"}) EXPECT_NO_THROW(Find(toy)) << toy;
    }
}

TEST_F(HouseScene, WhoWasBroughtInStaysWhileMoreFriendsAreFetched) {
    GoTo("playroom");
    LookAt(DoorwayTo("kitchen").x);
    GameObject& brought = Bring("people/boy.json", DoorwayTo("kitchen") + Vector2{3, 0});
    brought.SetName("friend");
    Play(1);
    Hand::Hold(brought, DoorwayTo("kitchen"));
    Play(3);
    LetGo();
    ASSERT_EQ(WhereAmI(), "kitchen");
    const Vector2 wayBack = DoorwayTo("playroom");
    LookAt(wayBack.x);
    // A friend at this distance of 1.8 would go along if he had been put beside the door from this
    // side. Here he has just been brought in through it, and must stay.
    Hold(Find("friend"), wayBack + Vector2{1.8f, 0});
    LetGo();
    Tap(wayBack, 3);
    ASSERT_EQ(WhereAmI(), "playroom");
    const Scene* scene = rooms->GetCurrentRoom()->GetSaveScene();
    // Asked in the scene of the playroom itself: nobody of that name may have come back with the
    // tap.
    EXPECT_EQ(std::ranges::count(GetObjects(scene), "friend", &GameObject::GetName), 0);
}

TEST_F(HouseScene, WhoTapsADoorAgainAndAgainStaysInTheFirstRoom) {
    for (const auto& [from, to] :
         {std::pair{"garden", "beach"},
          {"W2_Garden", "W2_CampsiteRoom"},  // where the boat to the stars is in reach, too
          {"menu", "playroom"}})
        for (const float pause : {0.25f, 0.35f, 0.45f, 0.55f}) {
            SCOPED_TRACE(testing::Message() << to << ", every " << pause << " seconds");
            GoTo(from);
            Play(1);
            rooms->MoveCamera(DoorwayTo(to).x, false, false);
            // The point on the screen is worked out once, before the first tap. In the next room
            // the same finger may lie on a door back or on something else that leads away.
            const Vector2 finger = OnScreen(DoorwayTo(to));
            for (int tap = 0; tap < 8; ++tap) {
                Input::Down(0, finger);
                Play(0.05f);
                Input::Up(0);
                Play(pause);
            }
            Play(2);
            EXPECT_EQ(WhereAmI(), to);
            // The view is 7.68 high, so 3.84 is its middle when it starts at the ground. A camera
            // that was sent elsewhere by a late tap would stand at another height.
            EXPECT_NEAR(Camera::GetMain()->GetTransform().GetPosition().y, 3.84f, 0.01f);
        }
}
