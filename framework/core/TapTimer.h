#pragma once
#include "engine/time/Time.h"

// Tells a tap from a longer press, and how long the next tap has to wait.
class TapTimer {
public:
    void Press() { pressed = Time::In(0); }
    bool IsTap() const { return Time::Since(pressed) < LongestTap; }
    void CoolDown(float seconds) { ready = Time::In(seconds); }
    bool IsCoolingDown() const { return !Time::HasCome(ready); }

private:
    static constexpr float LongestTap = 0.15f;

    double pressed = 0, ready = 0;  // moments
};
