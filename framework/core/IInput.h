#pragma once
#include "engine/objects/Transform.h"

// Whatever can take a finger: the input manager gives it to the frontmost one that is there.
class IInput {
public:
    virtual ~IInput() = default;
    virtual void PointerDown(Vector2 at, int pointerID, int pointerIndex) = 0;
    // Discarded when the finger was taken away rather than lifted; then it comes from (0, 0) with index 0.
    virtual void PointerUp(Vector2 at, int pointerID, int pointerIndex, bool discarded) = 0;
    virtual void PointerHold(Vector2 at, int pointerID, int pointerIndex) = 0;
    // Whether a held finger is the target's; otherwise the background gets it.
    virtual bool ShouldIgnoreBackground(Vector2 at, int pointerID, int pointerIndex) = 0;
};

struct DownInputData {
    Vector2 worldPosition;
    int pointerIndex;
    Ref<IInput> target;
};

struct HoldInputData {
    Vector2 worldPosition;
    int pointerIndex;
    Ref<IInput> target;
};

struct UpInputData {
    Vector2 worldPosition;
    int pointerIndex;
    bool isTap;
    bool discarded;
    Ref<IInput> target;
};

struct DragInputData {
    Vector2 worldPosition;
    Vector2 worldDelta;  // since the last drag step
    int pointerIndex;
    Ref<IInput> target;
};
