#pragma once
#include <chrono>
#include <functional>
#include <optional>
#include <string>

#include "engine/math/Vectors.h"

// What the game runs on. Where a machine lacks something, there is still an answer. Tests set what they need.
class Machine {
public:
    static int GetMemory();  // in megabytes
    static void SetMemory(int megabytes);

    static std::string GetLanguage();  // of its owner: "de"; empty where nobody knows
    static std::string GetID();  // the same in every run, as long as the app is installed

    // By the clock on the wall. Differences and days follow from it as std::chrono tells.
    static std::chrono::local_seconds GetTime();
    static std::chrono::local_days GetDate() { return std::chrono::floor<std::chrono::days>(GetTime()); }
    static void SetTime(std::optional<std::chrono::local_seconds> time);  // none: the true one
    static std::chrono::local_seconds ToLocal(std::chrono::sys_seconds time);  // as clocks here show it

    // In multiples of gravity, to the right, to the top and out of the screen: (0, -1, 0) for one that is
    // held upright, 0 without a sensor.
    static Vector3 GetAcceleration();
    static void SetAcceleration(std::optional<Vector3> newAcceleration);  // none: the true one

    static bool IsNetworkReachable();  // by whatever way; nobody knows whether somebody answers there
    static void SetNetworkReachable(std::optional<bool> isReachable);  // none: as it truly is

    // Hands a web or store address to the system. False when that can't or mustn't open it.
    static bool OpenLink(const std::string& link);
    static void SetBrowser(std::function<void(const std::string& link)> browser);  // none: the system's
};

// "12/18/2024"
std::string ToText(std::chrono::local_days date);
std::optional<std::chrono::local_days> ParseDate(const std::string& text);
