#pragma once
#include <vector>

#include "engine/math/Vectors.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int fingerId;
    TouchPhase phase;
    Vector2 position;  // screen pixels, y up from the lower left
    double moment;     // when that phase came, which may be long before the frame that shows it
};

// The fingers on the screen, the same for everybody within a frame. Every touch that began ends, in a later
// frame, however short it was.
class Input {
public:
    static const std::vector<Touch>& GetTouches();  // in the order in which the fingers came down
    static bool WasBackPressed();
    // When the finger did what this frame shows, in real seconds. For one that does nothing, that is now.
    static double GetMoment(int fingerId);
    static bool WasDown(int fingerId);  // before this frame

    // The window tells what happened since the last frame, and how many seconds after it.
    static void Down(int fingerId, Vector2 position, float sinceFrame = 0);
    static void Move(int fingerId, Vector2 position);
    static void Up(int fingerId, float sinceFrame = 0);
    static void CancelAll();  // focus was lost
    static void Back();

private:
    friend class Engine;

    static void BeginFrame(float seconds);
    static void Clear();
};
