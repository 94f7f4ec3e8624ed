/*
 * Answers what the game asks about its device, by way of SDL, the system clock and the list of
 * network interfaces. Memory, time, acceleration, network and browser can be set from outside:
 * such a value stands in the variables at the top, without a lock, and goes before what the system
 * says. The ID is kept in a file of its own, and links are parsed by WebAddress before a browser
 * gets them.
 */
#include "engine/device/Machine.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <ctime>
#include <memory>
#include <random>

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/device/WebAddress.h"

using namespace std::chrono;

namespace {

int memory = 0;  // none was set
std::optional<local_seconds> setTime;
std::optional<Vector3> setAcceleration;
std::optional<bool> setReachable;
std::function<void(const std::string&)> setBrowser;

// The subsystem has to run before sensors can be counted. The first accelerometer is taken; null
// means that none was found or could be opened.
SDL_Sensor* OpenAccelerometer() {
    if (SDL_InitSubSystem(SDL_INIT_SENSOR) != 0) return nullptr;
    for (int i = 0; i < SDL_NumSensors(); ++i)
        if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) return SDL_SensorOpen(i);
    return nullptr;
}

// Sensors count from the way a phone is held to the ear, however the picture is turned.
Vector3 TurnWithScreen(Vector3 v) {
    // Each case turns about the axis out of the screen, so z stays. In landscape a pull of (-1, 0,
    // 0) along the phone's own side becomes (0, -1, 0), down in the picture.
    switch (SDL_GetDisplayOrientation(0)) {
        case SDL_ORIENTATION_LANDSCAPE:
            return {-v.y, v.x, v.z};
        case SDL_ORIENTATION_LANDSCAPE_FLIPPED:
            return {v.y, -v.x, v.z};
        case SDL_ORIENTATION_PORTRAIT_FLIPPED:
            return {-v.x, -v.y, v.z};
        default:
            return v;
    }
}

std::string MakeID() {
    std::random_device random;
    std::array<char, 33> text;
    // Each number gives 8 hex digits and an end mark, which the next number writes over. The last
    // mark takes the 33rd place.
    for (int i = 0; i < 4; ++i) std::snprintf(&text[i * 8], 9, "%08x", random());
    return text.data();
}

}  // namespace

int Machine::GetMemory() { return memory ? memory : SDL_GetSystemRAM(); }
void Machine::SetMemory(int megabytes) { memory = megabytes; }

std::string Machine::GetLanguage() {
    // The list ends with an entry that has no language, so an empty one shows it at once. The text
    // is copied before the list is freed.
    std::unique_ptr<SDL_Locale, void (*)(void*)> wanted(SDL_GetPreferredLocales(), SDL_free);
    return wanted && wanted->language ? wanted->language : "";
}

// Its own file: a reset of all settings doesn't make it another device.
std::string Machine::GetID() {
    const std::string path = Application::GetPersistentDataPath() + "/device";
    std::string id = Files::ReadText(path);
    // A missing file reads as empty and fails the same test as a damaged one. The assignment
    // within the call also sets what is returned.
    if (id.size() != 32) Files::ReplaceText(path, id = MakeID());
    return id;
}

local_seconds Machine::GetTime() {
    return setTime ? *setTime : ToLocal(floor<seconds>(system_clock::now()));
}

local_seconds Machine::ToLocal(sys_seconds time) {
    const std::time_t moment = time.time_since_epoch().count();
    std::tm parts;
    localtime_r(&moment, &parts);
    // The offset is the one in force at that moment, summer time included: 12:00 UTC with 3600
    // seconds becomes 13:00.
    return local_seconds(seconds(moment + parts.tm_gmtoff));
}

void Machine::SetTime(std::optional<local_seconds> time) { setTime = time; }

Vector3 Machine::GetAcceleration() {
    if (setAcceleration) return *setAcceleration;
    // Opened once, by the first call that finds no set value. A failure is kept as well: later
    // calls give 0 without another try.
    static SDL_Sensor* const sensor = OpenAccelerometer();
    std::array<float, 3> data{};
    if (!sensor || SDL_SensorGetData(sensor, data.data(), data.size()) != 0) return {};
    // The sensor feels what holds the phone up; the game wants to know where things fall.
    return TurnWithScreen(Vector3(data[0], data[1], data[2]) / -SDL_STANDARD_GRAVITY);
}

void Machine::SetAcceleration(std::optional<Vector3> newAcceleration) { setAcceleration = newAcceleration; }

static bool FindWayOut() {
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return false;
    std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(list, freeifaddrs);
    for (const ifaddrs* way = list; way; way = way->ifa_next) {
        const bool isOn = way->ifa_flags & IFF_UP && way->ifa_flags & IFF_RUNNING;
        const bool leadsOut = !(way->ifa_flags & IFF_LOOPBACK) && way->ifa_addr &&
                              (way->ifa_addr->sa_family == AF_INET || way->ifa_addr->sa_family == AF_INET6);
        if (isOn && leadsOut) return true;
    }
    return false;
}

// Others wait for it in every frame, but the system takes its time to tell.
bool Machine::IsNetworkReachable() {
    static bool isReachable = false;
    static steady_clock::time_point nextLook;
    if (setReachable) return *setReachable;
    // Looks at most once a second, by a clock that doesn't jump when somebody sets the time. A set
    // answer returns before this and leaves the last look as it was.
    if (const auto now = steady_clock::now(); now >= nextLook) {
        nextLook = now + seconds(1);
        isReachable = FindWayOut();
    }
    return isReachable;
}

void Machine::SetNetworkReachable(std::optional<bool> isReachable) { setReachable = isReachable; }

bool Machine::OpenLink(const std::string& link) {
    const std::optional<WebAddress> address = WebAddress::Parse(link);
    if (!address || !(address->IsSafe() || address->scheme == "market")) {
        Log::Warning("This is no link to a store or the safe web: " + link);
        return false;
    }
    if (!setBrowser) return SDL_OpenURL(link.c_str()) == 0;
    setBrowser(link);
    return true;
}

void Machine::SetBrowser(std::function<void(const std::string&)> browser) { setBrowser = std::move(browser); }

std::string ToText(local_days date) {
    const year_month_day day(date);
    std::array<char, 32> text;
    std::snprintf(text.data(), text.size(), "%02u/%02u/%04d", unsigned(day.month()), unsigned(day.day()),
                  int(day.year()));
    return text.data();
}

std::optional<local_days> ParseDate(const std::string& text) {
    unsigned month = 0, day = 0;
    int year = 0, length = 0;
    // The length is written only after all three numbers were read, so it proves that nothing is
    // missing or left over: "12/18/2024" gives 10, and one more letter makes the text longer than
    // that. Empty text matches with 0, but month 0 is no date; neither is 02/30.
    std::sscanf(text.c_str(), "%2u/%2u/%4d%n", &month, &day, &year, &length);
    const year_month_day date = std::chrono::year(year) / static_cast<int>(month) / static_cast<int>(day);
    if (!date.ok() || length != static_cast<int>(text.size())) return {};
    return local_days(date);
}
