#include <algorithm>

#include "bench/Bench.h"
#include "bench/framework/rooms/House.h"
#include "bench/framework/rooms/Screen.h"
#include "tests/assets/Fingers.h"

namespace {

constexpr int Minutes = 10, FramesInSecond = 30, Games = 3;

// How long each frame takes while ten fingers play through all rooms, a third of the time with the menus.
// What a screen covers takes no time.
std::vector<double> Play() {
    House house;
    BusyFingers fingers;
    Random::Seed(1);
    std::vector<double> frames;
    const int inRoom = Minutes * 60 * FramesInSecond / static_cast<int>(house.rooms->Rooms.size());
    for (Room* room : house.rooms->Rooms) {
        house.rooms->GoToRoom(room);
        for (int frame = 0; frame < inRoom; ++frame) {
            Finger::lovesMenus = frame < inRoom / 3;
            fingers.Touch(house.rooms->GetCurrentRoom());
            const bool isCovered = house.rooms->IsSwitching();
            const double seconds = Seconds([] { House::Play(1); });
            frames.push_back(isCovered ? 0 : seconds);
        }
    }
    return frames;
}

// The same game some times over: whatever else the machine does troubles other frames each time.
double LongestFrame() {
    Screen screen;
    std::vector<double> frames = Play();
    for (int game = 1; game < Games; ++game)
        std::ranges::transform(frames, Play(), frames.begin(),
                               [](double one, double other) { return std::min(one, other); });
    return std::ranges::max(frames) * 1000;
}

const Benchmark longestFrame{"longest-frame", LongestFrame, "ms"};

}  // namespace
