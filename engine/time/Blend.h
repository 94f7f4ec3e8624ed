#pragma once
#include <algorithm>

#include "engine/time/Time.h"

// The way from 0 to 1 in some seconds, for a routine: for (Blend way(2); way.Step(); co_await NextFrame())
// Show(way); Its first step is taken at once. It adds up the frames, and its last step is exactly at 1.
class Blend {
public:
    explicit Blend(float seconds) : seconds(seconds) {}

    bool Step() {
        if (share >= 1) return false;
        share = seconds > 0 ? std::min(share + Time::Delta() / seconds, 1.f) : 1;
        return true;
    }
    operator float() const { return share; }

private:
    float seconds, share = 0;
};

// The same by the clock: it ends with its time, wherever it is by then.
class TimedBlend {
public:
    explicit TimedBlend(float seconds) : seconds(seconds), end(Time::In(seconds)) {}

    bool Step() const { return Time::Since(end) <= 0; }
    operator float() const { return seconds > 0 ? std::clamp(1 + Time::Since(end) / seconds, 0.f, 1.f) : 1; }

private:
    float seconds;
    double end;
};
