#include <fstream>
#include <iostream>
#include <regex>
#include <set>
#include <sstream>

#include "engine/particles/ParticleSystem.h"
#include "engine/physics/Physics2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "serializer/engine/RuntimePrefab.h"
#include "tests/SceneText.h"
#include "tests/assets/BusyHouse.h"

// Rooms that were written to bytes and read back, beside the real ones.
class SavedRooms : public BusyHouse {
protected:
    SerializationWriter Save(const Scene& room) {
        SerializationWriter save;
        SerializationTree tree(save, rooms->GetSavedWorld().assets, rooms->GetSavedWorld().identifiers);
        RuntimePrefab::SerializeGameObjects(tree, room.GetRoots());
        return save;
    }
    // In place of what is there.
    void Load(Scene& room, SerializationWriter& save) {
        for (GameObject* root : room.GetRoots()) DestroyNow(root);
        Play(0.1f);
        Scene::SetActive(room);
        SerializationReader reader = save.GetReader();
        DeserializationTree tree(reader, rooms->GetSavedWorld().assets, rooms->GetSavedWorld().identifiers);
        RuntimePrefab::DeserializeGameObjects(tree);
        Physics2D::OverlapPoint({});  // bodies that weigh what their colliders do get to know them
    }

    std::string TakePicture() const {
        Drawing::Open({Drawing::Place::Memory, 1366, 768});
        Drawing::Draw();
        Drawing::Screenshot(saves / "picture.png");
        Drawing::Close();
        std::ifstream file(saves / "picture.png");
        return {std::istreambuf_iterator<char>(file), {}};
    }

    // The moments of last commands and of waits that go on differ, the settings of particles come from the
    // room's own scene, whoever closes a socket or a ring does so again in the first frame, people blink when
    // they like, and the mirror ball's spots wander.
    static bool Counts(const std::string& line) {
        const auto has = [&](const char* part) { return line.find(part) != std::string::npos; };
        return !has(".tweenStartTime") && !has(".startTime") && !has("#ParticleSystem") &&
               !((has("#Socket") || has("#Clickable")) && has(".enabled")) && !has("/Eyes:") &&
               !has("/Spots:");
    }
    static void ExpectSame(const std::string& a, const std::string& b) {
        std::istringstream first(a), second(b);
        for (std::string line, other; std::getline(first, line);) {
            std::getline(second, other);
            if (Counts(line)) {
                ASSERT_EQ(line, other);
            }
        }
        EXPECT_TRUE(second.peek() == EOF);
    }

    // Of a room.
    struct State {
        std::set<std::string> lines;
        std::multiset<std::string> toys;  // without what grows
    };
    static State StateOf(const Room& room) {
        State state;
        std::istringstream text(TextOf(*room.GetSaveScene()));
        for (std::string line; std::getline(text, line);) state.lines.insert(line);
        for (const Draggable* toy : FindComponents<Draggable>(room.GetSaveScene()))
            if (!toy->GetName().ends_with("(Clone)")) state.toys.insert(toy->GetName());
        return state;
    }

    // Tells what the room was like when it was written.
    State LeaveThroughADoor(Room& left) {
        static State written;
        left.OnBeforeSave.Once(Event<Room*>::Handler(AnyListener{&left, [](Object& saved, auto) {
                                                                     Objects::CarryOutDue();
                                                                     written =
                                                                         StateOf(static_cast<Room&>(saved));
                                                                 }}));
        usedUp.clear();
        NoteWhatIsUsedUp();
        std::vector<RoomNavigator*> doors;
        for (const Scene* scene : Scene::GetOpen())
            std::ranges::copy(FindComponents<RoomNavigator>(scene, false), std::back_inserter(doors));
        Random::Pick(doors)->LoadRoom();
        Play(2);
        return std::exchange(written, {});
    }

    void NoteWhatIsUsedUp() {
        for (const Draggable* toy : FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene()))
            if (toy->IsRespawning()) usedUp.push_back(toy->GetName());
    }

    // Tells what it is like when it was just read, and when all have woken. No time passes meanwhile.
    State Return(Room& to) {
        NoteWhatIsUsedUp();  // it was taken along, and goes home now
        rooms->GoToRoom(&to);
        while (!to.GetSaveScene()) Engine::Step(rooms->GetCurrentRoom() == &to ? 0 : Frame);
        const State read = StateOf(to);
        std::vector<std::pair<Ref<Draggable>, std::string>> toys;
        for (Draggable* toy : FindComponents<Draggable>(to.GetSaveScene()))
            toys.emplace_back(toy, toy->GetName());
        Engine::Step(0);
        Engine::Step(0);
        State state = StateOf(to);
        state.lines.insert(read.lines.begin(), read.lines.end());
        NoteWhatIsUsedUp();  // a plate that broke as the door opened
        for (const auto& [toy, name] : toys)
            if (!toy) usedUp.push_back(name);  // and a bottle that doesn't come back
        Play(1);
        return state;
    }

    bool BeginsAnew(const std::string& line) const {
        static const std::regex anew(
            R"(\.(tweenStartTime|startTime|savedTime) )"  // moments, from which waits go on
            R"(|\.snapper\.|\.runtimeIdentifier )"        // where it last hovered; found out by the next save
            R"(|#Rigidbody2D\d+\.mass )"                  // found out when the body moves
            R"(|#ClickIgnorer\d+\.inputs)"                // looked up at each touch
            R"(|#Action\w+\.target = none)"               // whose last one is gone is its own
            R"(|#Socket\d+\.enabled )"                    // whoever closes one does so again
            R"(|^Hanging Boat:0/Boat:0( |#Socket))"       // whoever went by it comes back in it
            R"(|^mannequin.*\.sortingOrder )"             // what it wears is counted anew
            R"(|/Eyes:)"                                  // people blink when they like
            R"(|/Shadow:0( sleeps|\.active |$))"          // who was caught in mid-air stands or lies by now
            R"(|/Fairy:0#BoxCollider2D)"                  // she waits again until she rests
            R"(|/Caught:0#EventDelayer)"                  // and until she flies on
            R"(|/egg.*:0(#BoxCollider2D|/Shadow))"        // a broken one is measured anew
            R"(|/Mouse:0#)"                               // it looks out from the beginning
            R"(|^scales:0/Dial:0)"                        // whatever lies there is weighed again
            R"(|^nest:0/Rise:0#.*lastProperty )"          // whoever looked out rises again
            R"(|/Menu Emotions:0/.*\.enabled )"           // a ring sees to its buttons when it opens
            R"(|#DraggableSocketHandler\d+\.enabled = 0)"  // who hangs on the panel gets it when taken out
            R"(|\.originalParent\.component = none)"       // a home that was away is found again
            // and games that saves have no form for begin anew
            R"(|\.(totems|totemList|allItems)\[|\.(acceptedItems|sendCharacters|pageNumber) )");
        static const std::regex places(R"( holds|\.elements)");
        return std::regex_search(line, anew) || (!usedUp.empty() && std::regex_search(line, places)) ||
               std::ranges::any_of(usedUp, [&](const std::string& toy) {
                   return line.find(toy) != line.npos;  // it may be back, and wherever there is room
               });
    }

    std::vector<std::string> usedUp;
};

// Another game with --gtest_random_seed.
TEST_F(SavedRooms, SayTheSameOfThemselves) {
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "Rooms are left and entered again, seed " << seed << std::endl;
    Random::Seed(seed);
    for (Room* each : rooms->Rooms) {
        SCOPED_TRACE(each->GetName());
        GoTo(each->GetName());
        if (!each->GetSaveScene()) continue;
        TouchEverything(60);
        LiftFingers();
        Play(2);
        for (int time = 0; time < 3 && (rooms->IsSwitching() || rooms->GetCurrentRoom() != each); ++time)
            GoTo(each->GetName());  // they found a door, or a boat takes them away
        const State before = LeaveThroughADoor(*each), after = Return(*each);
        EXPECT_FALSE(before.lines.empty());
        for (const std::string& line : before.lines)
            EXPECT_TRUE(after.lines.contains(line) || BeginsAnew(line)) << line;
        for (const std::string& toy : before.toys)
            EXPECT_TRUE(after.toys.count(toy) <= before.toys.count(toy) || BeginsAnew(toy))
                << "Two of " << toy;
    }
}

TEST_F(SavedRooms, LookAndPlayTheSame) {
    GoTo("playroom");
    Scene& room = *rooms->GetCurrentRoom()->GetSaveScene();
    for (auto* restless : FindComponents<CharacterController>(&room)) DestroyNow(&restless->GetGameObject());
    Find("UICanvas").SetActive(false);  // a gift may come at any time
    LookAt(0);
    Tap({6, 4.9f});                   // the lamp
    Tap({5, 2.9f});                   // the drawer
    Carry({2.4f, 2.2f}, {-0.5f, 4});  // the bunny into the box
    Carry({0.8f, 1.1f}, {2, 6});      // the ball falls
    SerializationWriter save = Save(room);

    std::vector<std::string> texts, pictures;
    auto playOn = [&] {
        auto look = [&] {
            LookAt(0);
            texts.push_back(TextOf(room));
            pictures.push_back(TakePicture());
        };
        look();
        Tap({6, 4.9f});
        Carry({-0.3f, 3.5f}, {-2, 2});     // the bunny out again
        Carry({-2.9f, 5.7f}, {-0.5f, 4});  // a book into the box
        look();
    };
    playOn();
    Load(room, save);
    playOn();
    EXPECT_NE(texts[0], texts[1]);
    ExpectSame(texts[0], texts[2]);
    ExpectSame(texts[1], texts[3]);
    EXPECT_TRUE(pictures[0] == pictures[2]);
    EXPECT_TRUE(pictures[1] == pictures[3]);
}

TEST_F(SavedRooms, ARoomThatBeginsAnewMakesNobodyTwice) {
    errorsExpected = true;
    const auto everybody = [] {
        std::multiset<std::string> names;
        for (const Scene* scene : Scene::GetOpen())
            for (const auto* person : FindComponents<CharacterController>(scene, true))
                names.insert(person->GetName());
        return names;
    };
    GoTo("harbour");
    const int harbour = rooms->GetCurrentRoom()->GetRoomIdentifier();
    GoTo("beach");
    const auto before = everybody();
    ASSERT_EQ(before.count("grandpa"), 1u);
    const std::string beach =
        ManagerRunner::Find<SaveManager>()->GetRoomFilePath(rooms->GetCurrentRoom()->GetRoomIdentifier());
    Find("grandpa").AddComponent<GoToSpawnPoint>().spawnFromRoom = rooms->GetCurrentRoom();
    rooms->GetCurrentRoom()->GetRoomSaver().MoveGameObjectToRoom(Find("grandpa"), harbour);
    GoTo("harbour");
    std::filesystem::resize_file(beach, std::filesystem::file_size(beach) / 2);
    GoTo("beach");
    EXPECT_EQ(everybody(), before);
}

// Saves lack these settings, and the kitchen's own scene has no elephant.
TEST_F(SavedRooms, AGuestSpraysTheWaterThatItHadAtHome) {
    GoTo("playroom");
    const auto water = [] {
        return Find("elephant")
            .GetTransform()
            .Find("Look/Picture/Water")
            ->GetGameObject()
            .GetComponentInChildren<ParticleSystem>();
    };
    const Vector2 lifetime = water()->startLifetime;
    const std::string drop = water()->sprite->GetTexture()->GetName();
    const auto kitchen =
        std::ranges::find(rooms->Rooms, "kitchen", [](Room* room) { return room->GetName(); });
    Find("elephant").AddComponent<GoToSpawnPoint>().spawnFromRoom = rooms->GetCurrentRoom();
    rooms->GetCurrentRoom()->GetRoomSaver().MoveGameObjectToRoom(Find("elephant"),
                                                                 (*kitchen)->GetRoomIdentifier());
    for (int visit = 0; visit < 2; ++visit) {
        GoTo("kitchen");
        EXPECT_EQ(water()->startLifetime, lifetime);
        EXPECT_EQ(water()->sprite->GetTexture()->GetName(), drop);
        GoTo("garden");
    }
}
