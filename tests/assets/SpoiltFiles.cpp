/*
 * Plays a house, keeps a whole copy of its saved data, then damages random files in the working
 * copy and starts the game again to see whether people and toys survive. The damage is drawn from
 * a seeded generator, and its description goes into the trace, so a failing round can be told and
 * repeated. A second test cuts one room's file short after a boot was carried out of that room.
 */
#include <iostream>

#include "engine/device/Files.h"
#include "tests/assets/PlayedHouse.h"

namespace fs = std::filesystem;

class SpoiltFiles : public PlayedHouse {
protected:
    SpoiltFiles() { errorsExpected = true; }

    static std::vector<fs::path> ListFiles(const fs::path& folder) {
        std::vector<fs::path> all;
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && entry.path().extension() != ".lock") all.push_back(entry);
        // Directory iteration has no fixed order; unsorted, the same seed could pick a different
        // file.
        std::ranges::sort(all);
        return all;
    }

    // Tells what it did.
    static std::string Spoil(const fs::path& folder) {
        const std::vector<fs::path> all = ListFiles(folder);
        const fs::path file = Random::Pick(all);
        const std::uintmax_t size = fs::file_size(file);
        // An offset within the file, or 0 for an empty one, where there is no range to draw from.
        const auto place = [&] { return size ? Random::Range(0, static_cast<int>(size)) : 0; };
        // The map is ordered by its keys, so a drawn index means the same damage in each run.
        // "zeroed" cuts the file to nothing and grows it back, which fills the old length with
        // zero bytes.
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
                 // The list still holds the file itself, so there is something to pick, but the
                 // pick may be that file, and then nothing changes.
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
        // Damage doesn't add up from round to round, because the data is first replaced by the
        // whole copy.
        fs::remove_all(data);
        fs::copy(whole, data, fs::copy_options::recursive);
        const fs::path folder = fs::path(FrameworkDirectories::GetSharingPath("")).lexically_normal();
        std::string what = Spoil(folder);
        // Rounds 2, 5, 8 and so on are spoilt twice, perhaps in the same file; with the default of
        // three rounds that is just the last.
        if (time % 3 == 2) what += Spoil(folder);
        SCOPED_TRACE(what);
        Start();
        const Stock after = TakeStock();
        Stock lost = Without(after, stock), added = Without(stock, after);
        // Whoever has a name then that nobody had before is one of the lost, with other bits in it.
        const auto isUnknown = [&](const std::string& name) { return !stock.contains(name); };
        // If one flipped bit turns "ball" into "bell", ball is lost and bell is added: one unknown
        // name for one loss, so both are forgiven. An added name that was known before stays in
        // the list and fails the test as a duplicate.
        if (what.find("flipped") != std::string::npos &&
            std::ranges::count_if(added, isUnknown) == std::ssize(lost)) {
            std::erase_if(added, isUnknown);
            lost.clear();
        }
        EXPECT_EQ(lost, Stock());
        EXPECT_EQ(added, Stock());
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
    // Asked for while the bathroom is still the current room; after the move to the kitchen the
    // same call would give the kitchen's file.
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
