#pragma once
#include "engine/math/Vectors.h"

// A finger on a panel.
struct Pointer {
    int fingerId;      // the same as that of the touch
    Vector2 position;  // screen pixels, from the lower left
};

// What components on panels hear. An event goes to the graphic under the finger, or to the nearest object
// above it with a component that wants it. What began there ends there, wherever the finger is by then.
class IPointerPress {
public:
    virtual ~IPointerPress() = default;
    virtual void OnPointerDown(const Pointer& pointer) = 0;
    virtual void OnPointerUp(const Pointer& pointer) = 0;
};
class IPointerClick {  // down and up on the same thing, without a drag
public:
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const Pointer& pointer) = 0;
};
class IPointerDrag {
public:
    virtual ~IPointerDrag() = default;
    virtual void OnDragBegan(const Pointer& pointer) = 0;  // where the finger went down
    virtual void OnDragged(const Pointer& pointer) = 0;
    virtual void OnDragEnded(const Pointer& pointer) = 0;
};

// Tells the panels of the fingers that went down on them. A finger has one owner, a panel or the world.
class Pointers {
public:
    static bool IsOnPanel(int fingerId);  // it went down there, and was not let go
    static void LetGo(int fingerId);  // the world takes it over: for the panel it ends here, without a click

private:
    friend class Engine;

    static void Run();
    static void Clear();
};
