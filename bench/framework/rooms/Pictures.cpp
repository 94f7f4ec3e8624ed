/*
 * Measures what the pictures of 17 rooms cost, in time and in memory. One benchmark starts the
 * game through the loader, visits each room and keeps the longest frame; the other compares the
 * memory held on a tour of the rooms with that of the largest room alone. Both open the Screen
 * before any House.
 */
#include <malloc.h>

#include <algorithm>

#include "bench/Bench.h"
#include "bench/framework/rooms/House.h"
#include "bench/framework/rooms/Screen.h"

namespace {

const std::string Rooms[] = {"garden",        "kitchen",         "menu",      "playroom",   "beach",
                             "ShipExterior",  "ShipInterior",    "reef",      "harbour",    "cabin",
                             "attic",         "W2_CampsiteRoom", "W2_Garden", "W2_Bedroom", "W2_WitchHut",
                             "W2_PirateShip", "W2_SkullIsland"};

double LongestFrame() {
    double longest = 0;
    const auto frame = [&] { longest = std::max(longest, Seconds([] { House::Play(1); })); };
    House house(frame);
    for (const std::string& room : Rooms) {
        // Not through GoTo, which would play its frames untimed.
        house.rooms->GoToRoom(room, 0.5f, 0);
        for (int i = 0; i < 60; ++i) frame();
    }
    return longest * 1000;
}

const Benchmark firstVisit{"first-visit",
                           [] {
                               Screen screen;
                               std::vector<double> runs;
                               for (int run = 0; run < 9; ++run) runs.push_back(LongestFrame());
                               // The fifth of nine by size, so one odd run can't move the result
                               // far.
                               std::ranges::nth_element(runs, runs.begin() + 4);
                               return runs[4];
                           },
                           "ms"};

double MemoryInUse() {
    const struct mallinfo2 now = mallinfo2();
    // Blocks that malloc maps on their own are missing from the first number, so both are added.
    return static_cast<double>(now.uordblks + now.hblkhd);
}

// All that the game holds in the largest of the rooms, where the device's memory is main memory too.
double MemoryOfLargest(House& house) {
    double most = 0;
    for (const std::string& room : Rooms) {
        house.GoTo(room);
        most = std::max(most, MemoryInUse());
    }
    return most;
}

const Benchmark memory{"picture-memory", [] {
                           Screen screen;
                           { House once; }  // what lasts from now on isn't for pictures
                           const double before = MemoryInUse();
                           double alone = 0;
                           for (const std::string& room : Rooms) {
                               House house(room);
                               alone = std::max(alone, MemoryInUse());
                           }
                           House house;
                           // The first tour fills whatever is kept between rooms; only the second
                           // one counts.
                           MemoryOfLargest(house);
                           // With 100 before, 160 alone and 190 on the tour, this gives 90 / 60 =
                           // 1.5. A result of 1 means that the tour holds no more than the largest
                           // room.
                           return (MemoryOfLargest(house) - before) / (alone - before);
                       }};

}  // namespace
