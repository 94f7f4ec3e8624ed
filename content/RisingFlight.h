#pragma once
#include "content/WhileItRuns.h"

// Up and away: a push that dies away, a rise that grows, and a drift to the sides. It begins small. Its
// numbers are made for frames of the target rate, whatever the real ones are.
class RisingFlight {
public:
    struct Powers {
        float speed, damping;  // of the push, for each frame, and what it loses in a second
        float rise;
        float drift, driftRate;
        float ceiling;
    };
    RisingFlight(Transform& flier, Vector2 direction, const Powers& powers);

    bool Move();  // once in each frame; false above the ceiling

private:
    void Step(float seconds);

    Ref<Transform> flier;
    Vector2 direction;
    Powers powers;
    float aloft = 0, due = 0;  // seconds
    Moving growth;
};
