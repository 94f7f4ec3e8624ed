#pragma once
#include <vector>

#include "framework/core/ManagerBase.h"

class InputManager;
class RoomManager;

// A finger on the background pulls the room along. Let go, the view glides on and slows down.
class SlideManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.SlideManager"};
    static void Describe(Description<SlideManager>& type) { type.Extends<ManagerBase>(); }

    int GetOrder() const override { return ManagerOrder::SLIDE_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;
    void HandleUpdate(ManagerRunner& runner) override;

private:
    struct Pointer {
        int id;
        Vector2 position;  // in the view, which others may move, too
    };

    void PointerDrag(Vector2 worldPosition, int pointerId, int pointerIndex);
    void Glide();
    void Drag();
    Vector2 GetMove(const Pointer& finger) const;
    void MoveCamera(Vector2 by) const;

    Ref<InputManager> inputManager;
    Ref<RoomManager> roomManager;
    std::vector<Pointer> positions, lastPositions;  // on the background in this frame, and in the last one
    int puller = -1;                                // the finger that the room follows
    Vector2 velocity;                               // world units in a frame
};
