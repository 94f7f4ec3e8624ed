#pragma once
#include <limits>

#include "engine/input/Input.h"

// Tells a tap from a longer press, and how long the next tap has to wait. Counts what the finger did, not the
// frames in which the game heard of it.
class TapTimer {
public:
    static constexpr float LongestTap = 1.5f;  // small fingers take their time

    // Nobody taps with a finger that something is handed to on its way.
    void Press(int finger) { pressed = Input::WasDown(finger) ? Never : Input::GetMoment(finger); }
    bool IsTap(int finger) const { return Since(pressed, finger) < LongestTap; }
    void CoolDown(float seconds, int finger) {
        if (seconds > 0) ready = Input::GetMoment(finger) + seconds;
    }
    bool IsCoolingDown(int finger) const { return Since(ready, finger) < -Rounding; }

private:
    static constexpr float Rounding = 1e-5f;
    static constexpr double Never = -std::numeric_limits<double>::infinity();

    static float Since(double moment, int finger) {
        return static_cast<float>(Input::GetMoment(finger) - moment);
    }

    double pressed = 0, ready = Never;  // moments
};
