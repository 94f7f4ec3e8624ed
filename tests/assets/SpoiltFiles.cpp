#include <fstream>
#include <iostream>
#include <set>

#include "engine/device/Files.h"
#include "framework/characters/CharacterController.h"
#include "framework/items/DraggableTwins.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "tests/assets/RealHouse.h"

namespace fs = std::filesystem;

class SpoiltFiles : public RealHouse {
protected:
    using Stock = std::multiset<std::string>;

    // All toys and people, after a visit to each room.
    Stock TakeStock() {
        Stock stock;
        for (const Room* room : rooms->Rooms) {
            GoTo(room->GetName());
            EXPECT_EQ(WhereAmI(), room->GetName());
            if (!room->GetSaveScene()) continue;
            for (const Draggable* thing : FindComponents<Draggable>(room->GetSaveScene(), true)) {
                const auto* twin = thing->GetComponent<DraggableTwins>();
                if (!thing->destroyForever && !(twin && twin->original)) stock.insert(thing->GetName());
            }
        }
        return stock;
    }

    void Carry(Draggable& thing, const Room& to) {
        const Ref<Draggable> carried = &thing;
        auto* handler = thing.GetComponent<SocketHandlerBase>();
        if (handler && !handler->DiscardFromCurrentSocket()) return;
        Objects::CarryOutDue();
        if (!carried) return;  // the twin of a boot
        Room* from = rooms->GetCurrentRoom();
        thing.GetGameObject().AddComponent<GoToSpawnPoint>().spawnFromRoom = from;
        from->GetRoomSaver().MoveGameObjectToRoom(thing.GetGameObject(), to.GetRoomIdentifier());
    }

    // Somebody waits in the menu of people, and toys and people lie in rooms where they don't belong.
    void MoveAbout() {
        const std::vector<Room*> all(rooms->Rooms.begin(), rooms->Rooms.end());
        for (Room* room : all) {
            GoTo(room->GetName());
            if (!room->GetSaveScene() || room->menuPreset != MenuPreset::GamePlay) continue;
            const auto things = FindComponents<Draggable>(room->GetSaveScene(), false);
            bool hasPutAway = false;
            for (const Ref<Draggable>& thing : std::vector<Ref<Draggable>>(things.begin(), things.end())) {
                if (!thing || thing->destroyForever || Random::Value() > 0.3f) continue;
                if (auto* person = thing->GetComponent<CharacterController>(); person && !hasPutAway) {
                    hasPutAway = true;
                    ManagerRunner::Find<MenuManager>()->menuCharacter->PutAway(*person);
                    continue;
                }
                const Room* to = Random::Pick(all);
                if (to != room && to->menuPreset == MenuPreset::GamePlay) Carry(*thing, *to);
            }
        }
    }

    static std::vector<fs::path> ListFiles(const fs::path& folder) {
        std::vector<fs::path> all;
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && entry.path().extension() != ".lock") all.push_back(entry);
        std::ranges::sort(all);
        return all;
    }

    // Tells what it did.
    static std::string Spoil(const fs::path& folder) {
        const std::vector<fs::path> all = ListFiles(folder);
        const fs::path file = Random::Pick(all);
        const std::uintmax_t size = fs::file_size(file);
        const auto place = [&] { return size ? Random::Range(0, static_cast<int>(size)) : 0; };
        const std::map<std::string, std::function<void()>> ways{
            {"cut", [&] { fs::resize_file(file, static_cast<std::uintmax_t>(place())); }},
            {"emptied", [&] { fs::resize_file(file, 0); }},
            {"zeroed", [&] { fs::resize_file(file, 0), fs::resize_file(file, size); }},
            {"flipped",
             [&] {
                 Bytes content = Files::Read(file).value_or(Bytes());
                 for (int bit = 0; bit < 30 && size; ++bit) content[place()] ^= 1 << Random::Range(0, 8);
                 Files::Replace(file, content);
             }},
            {"deleted", [&] { fs::remove(file); }},
            {"unreadable", [&] { fs::remove(file), fs::create_directory(file); }},
            {"another's", [&] {
                 std::vector<fs::path> alike = all;
                 std::erase_if(alike,
                               [&](const auto& other) { return other.extension() != file.extension(); });
                 if (const fs::path other = Random::Pick(alike); other != file)
                     fs::copy_file(other, file, fs::copy_options::overwrite_existing);
             }}};
        const auto way = std::next(ways.begin(), Random::Range(0, static_cast<int>(ways.size())));
        way->second();
        return way->first + " " + file.string() + " ";
    }
};

// More of them with SPOILT_FILES=60, others with --gtest_random_seed.
TEST_F(SpoiltFiles, CostNoPersonAndNoToy) {
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "Files are spoilt, seed " << seed << std::endl;
    errorsExpected = true;  // not every room has a place for what comes from all others
    Random::Seed(seed);
    MoveAbout();
    TakeStock();  // what no room was ready for goes home meanwhile
    const Stock stock = TakeStock();
    Engine::Pause();
    const fs::path data = saves / "data", whole = saves / "whole";
    fs::copy(data, whole, fs::copy_options::recursive);
    const char* wanted = std::getenv("SPOILT_FILES");
    for (int time = 0, times = wanted ? std::atoi(wanted) : 3; time < times; ++time) {
        Engine::Reset();
        fs::remove_all(data);
        fs::copy(whole, data, fs::copy_options::recursive);
        const fs::path folder = fs::path(FrameworkDirectories::GetSharingPath("")).lexically_normal();
        std::string what = Spoil(folder);
        if (time % 3 == 2) what += Spoil(folder);
        SCOPED_TRACE(what);
        Start();
        const Stock after = TakeStock();
        std::string lost, doubled;
        for (const std::string& name : std::set(stock.begin(), stock.end()))
            if (after.count(name) < stock.count(name)) lost += name + " ";
        for (const std::string& name : std::set(after.begin(), after.end()))
            if (after.count(name) > stock.count(name)) doubled += name + " ";
        EXPECT_EQ(lost, "");
        EXPECT_EQ(doubled, "");
        Engine::Pause();
    }
}

TEST_F(SpoiltFiles, LeaveNoTwinOfABootThatWentElsewhere) {
    const auto countBoots = [this] {
        return std::ranges::count_if(GetObjects(rooms->GetCurrentRoom()->GetSaveScene()),
                                     [](auto* object) { return object->GetName().starts_with("boot-red"); });
    };
    GoTo("bathroom");
    ASSERT_EQ(countBoots(), 2);
    const std::string file =
        ManagerRunner::Find<SaveManager>()->GetRoomFilePath(rooms->GetCurrentRoom()->GetRoomIdentifier());
    Carry(*Find("boot-red").GetComponent<Draggable>(),
          **std::ranges::find(rooms->Rooms, "kitchen", &Room::GetName));
    GoTo("kitchen");
    EXPECT_EQ(countBoots(), 1);
    fs::resize_file(file, 99);
    GoTo("bathroom");
    EXPECT_EQ(countBoots(), 0);
}
