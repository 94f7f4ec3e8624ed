#pragma once
#include <vector>

#include "engine/math/Vectors.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int fingerId;
    TouchPhase phase;
    Vector2 position;  // screen pixels, y up from the lower left
};

// The fingers on the screen, the same for everybody within a frame. Every touch that began ends, in a later
// frame, however short it was.
class Input {
public:
    static const std::vector<Touch>& GetTouches();  // in the order in which the fingers came down
    static bool WasBackPressed();

    // The window tells what happened since the last frame.
    static void Down(int fingerId, Vector2 position);
    static void Move(int fingerId, Vector2 position);
    static void Up(int fingerId);
    static void CancelAll();  // focus was lost
    static void Back();

private:
    friend class Engine;

    static void BeginFrame();
    static void Clear();
};
