#include <fstream>
#include <sstream>

#include "engine/particles/ParticleSystem.h"
#include "engine/physics/Physics2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "serializer/WithoutSavedForm.h"
#include "serializer/engine/RuntimePrefab.h"
#include "tests/SceneText.h"
#include "tests/assets/RealHouse.h"

// Rooms that were written to bytes and read back, beside the real ones.
class SavedRooms : public RealHouse {
protected:
    SerializationWriter Save(const Scene& room) {
        SerializationWriter save;
        SerializationTree tree(save, rooms->GetAssetDatabase(), rooms->GetIdentifierManager());
        RuntimePrefab::SerializeGameObjects(tree, room.GetRoots());
        return save;
    }
    // In place of what is there.
    void Load(Scene& room, SerializationWriter& save) {
        for (GameObject* root : room.GetRoots()) DestroyNow(root);
        Play(0.1f);
        Scene::SetActive(room);
        SerializationReader reader = save.GetReader();
        DeserializationTree tree(reader, rooms->GetAssetDatabase(), rooms->GetIdentifierManager());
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
    // room's own scene, whoever closes a socket or a ring does so again in the first frame, and people blink
    // when they like.
    static bool Counts(const std::string& line) {
        const auto has = [&](const char* part) { return line.find(part) != std::string::npos; };
        return !has(".tweenStartTime") && !has(".startTime") && !has("#ParticleSystem") &&
               !((has("#Socket") || has("#Clickable")) && has(".enabled")) && !has("/Eyes:");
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
};

TEST_F(SavedRooms, SayTheSameOfThemselves) {
    for (Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        if (!room->GetSaveScene()) continue;
        Scene& scene = *room->GetSaveScene();
        for (Component* authored : FindComponents<Component>(&scene))  // no save holds it
            if (authored->GetType().Offers(TypeOf<WithoutSavedForm>())) DestroyNow(authored);
        std::string before = TextOf(scene);
        SerializationWriter save = Save(scene);
        Load(scene, save);
        ExpectSame(before, TextOf(scene));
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

// Saves lack these settings, and the kitchen's own scene has no elephant.
TEST_F(SavedRooms, AGuestSpraysTheWaterThatItHadAtHome) {
    GoTo("playroom");
    const auto water = [] {
        return Find("elephant").GetTransform().Find("Look/Picture/Water")->GetComponent<ParticleSystem>();
    };
    const Vector2 lifetime = water()->startLifetime;
    const Ref<Sprite> drop = water()->sprite;
    const auto kitchen =
        std::ranges::find(rooms->Rooms, "kitchen", [](Room* room) { return room->GetName(); });
    Find("elephant").AddComponent<GoToSpawnPoint>().spawnFromRoom = rooms->GetCurrentRoom();
    rooms->GetCurrentRoom()->GetRoomSaver().MoveGameObjectToRoom(Find("elephant"),
                                                                 (*kitchen)->GetRoomIdentifier());
    for (int visit = 0; visit < 2; ++visit) {
        GoTo("kitchen");
        EXPECT_EQ(water()->startLifetime, lifetime);
        EXPECT_EQ(water()->sprite, drop);
        GoTo("garden");
    }
}
