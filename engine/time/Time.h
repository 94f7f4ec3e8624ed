#pragma once

// Game time, in seconds: scaled, and the same for everybody within a frame.
class Time {
public:
    static constexpr float FixedStep = 0.02f;  // of physics

    static float Now() { return now; }
    static float Delta() { return delta; }
    static float UnscaledDelta() { return unscaledDelta; }
    static int Frame() { return frame; }
    static float GetScale() { return scale; }
    static void SetScale(float newScale) { scale = newScale; }

private:
    friend class Engine;

    static inline double now = 0;
    static inline float delta = 0, unscaledDelta = 0, scale = 1;
    static inline int frame = 0;
};
