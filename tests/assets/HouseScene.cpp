#include <map>

#include "engine/drawing/SpriteRenderer.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/utility/ComponentExtensions.h"
#include "tests/assets/RealHouse.h"

namespace {

class HouseScene : public RealHouse {
protected:
    static std::vector<RoomNavigator*> Doors() {
        std::vector<RoomNavigator*> doors;
        for (Scene* scene : Scene::GetOpen())
            for (RoomNavigator* door : FindComponents<RoomNavigator>(scene)) doors.push_back(door);
        return doors;
    }

    // Every toy of the house, and how often there is one. All must lie where a finger can reach them.
    std::map<std::string, int> TakeStock() {
        std::map<std::string, int> toys;
        Play(3);  // a finger may have been on its way through a door
        for (const char* name : {"playroom", "kitchen", "garden"}) {
            GoTo(name);
            const Room& room = *rooms->GetCurrentRoom();
            for (Draggable* toy : FindComponents<Draggable>(room.GetSaveScene(), true)) {
                ++toys[toy->GetName()];
                const Rect place = toy->draggableCollider->GetBounds();
                EXPECT_TRUE(place.Max().x > room.LeftLimit && place.x < room.RightLimit &&
                            place.Max().y > 0 && place.y < room.UpperLimit)
                    << toy->GetName() << " in the " << name << " is out of reach";
            }
        }
        return toys;
    }
};

// Each finger wanders about, and comes down or up by chance.
void PlayWithTenFingers(int frames) {
    struct Finger {
        bool isDown = false;
        Vector2 at;
    } fingers[10];
    for (int frame = 0; frame < frames; ++frame) {
        for (int id = 0; id < 10; ++id) {
            Finger& finger = fingers[id];
            if (Random::Range(0, 60) == 0) {
                finger.isDown = !finger.isDown;
                finger.at = {Random::Range(0.f, 1366.f), Random::Range(0.f, 768.f)};
                finger.isDown ? Input::Down(id, finger.at) : Input::Up(id);
            } else if (finger.isDown) {
                finger.at = finger.at + Vector2{Random::Range(-30.f, 30.f), Random::Range(-30.f, 30.f)};
                Input::Move(id, finger.at);
            }
        }
        Engine::Step(1 / 30.f);
    }
    for (int id = 0; id < 10; ++id) Input::Up(id);
}

}  // namespace

TEST_F(HouseScene, EveryDoorLeadsWhereItsSignSays) {
    std::string way;
    for (const auto& [room, sign] : {std::pair{"playroom", "ball"},
                                     {"kitchen", "apple"},
                                     {"playroom", "ball"},
                                     {"garden", "flower"},
                                     {"playroom", "ball"}}) {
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
    for (const LogLine& line : log.lines) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
}

TEST_F(HouseScene, TenFingersPausesAndKillsLoseNoToy) {
    const std::map<std::string, int> all = TakeStock();
    const char* turns = std::getenv("HOUSE_TURNS");
    for (int turn = 0; turn < (turns ? std::atoi(turns) : 4); ++turn) {
        PlayWithTenFingers(Random::Range(30, 300));
        if (turn % 3 == 0) Engine::Pause(), Engine::Resume();
        if (turn % 2 == 0) Start();
        EXPECT_EQ(TakeStock(), all) << "after turn " << turn;
        if (HasFailure()) break;
    }
}
