#include "engine/drawing/SpriteRenderer.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSpawnPoint.h"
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
};

}  // namespace

TEST_F(HouseScene, EveryDoorLeadsWhereItsSignSays) {
    std::string way;
    for (const auto& [room, sign] : {std::pair{"playroom", "ball"},
                                     {"bedroom", "sign-bed"},
                                     {"playroom", "ball"},
                                     {"kitchen", "apple"},
                                     {"bathroom", "shampoo"},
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

TEST_F(HouseScene, WhoGoesThroughADoorSeesWhereThingsArrive) {
    for (Room* room : rooms->Rooms) {
        GoTo(room->GetName());
        for (std::size_t i = 0, count = Doors().size(); i < count; ++i) {
            GoTo(room->GetName());
            Doors().at(i)->LoadRoom(0);
            Play(1);
            const RoomSpawnPoint* arrival = RoomSpawnPoint::FindFor(room);
            if (!arrival) continue;  // nobody carries anything out of the menu
            EXPECT_TRUE(Camera::GetMain()->GetView().Contains(arrival->GetTransform().GetPosition()))
                << "from " << room->GetName() << " to " << WhereAmI();
        }
    }
}
