#pragma once

// Game time, in seconds: scaled, and the same for everybody within a frame.
class Time {
public:
    static constexpr float FixedStep = 0.02f;  // of physics

    static float Now() { return static_cast<float>(now); }
    static float Delta() { return delta; }
    static float UnscaledDelta() { return unscaledDelta; }
    static int Frame() { return frame; }
    static float GetScale() { return scale; }
    static void SetScale(float newScale) { scale = newScale; }

    // Moments to wait for are kept exactly, so that hours of play blur nothing.
    static double In(float seconds) { return now + seconds; }
    static float Since(double moment) { return static_cast<float>(now - moment); }
    // Frames never add up to round sums.
    static bool HasCome(double moment) { return Since(moment) > -1e-5f; }

private:
    friend class Engine;

    static inline double now = 0;
    static inline float delta = 0, unscaledDelta = 0, scale = 1;
    static inline int frame = 0;
};
