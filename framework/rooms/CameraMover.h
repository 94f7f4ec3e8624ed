#pragma once
#include "engine/time/Tween.h"
#include "framework/core/Clickable.h"

class Draggable;
class Room;
class RoomManager;
class SocketHandlerBase;
class SpriteRenderer;
struct DraggableEventData;
struct ZoneEventData;

// Moves the camera through the room manager, one move at a time.
class ModuleCameraMovement {
public:
    ModuleCameraMovement() = default;
    ModuleCameraMovement(Component& owner, RoomManager* roomManager, bool ignoreRoomLimits);

    bool IsMoving() const { return tween.IsRunning(); }
    void MoveCameraX(float x, float duration);
    void MoveCameraY(float y, float duration);
    void MoveCameraXY(float x, float y, float duration);  // without a duration, at once and within the room
    void Complete() { tween.Complete(); }

    Event<> OnMoveStarted, OnMoveEnded;

private:
    Ref<Component> owner;
    Ref<RoomManager> roomManager;
    Tween tween;
    bool ignoreRoomLimits = true;
};

// Leads the view of a room up to something tall, and down again: at a tap on a button, or when something is
// held there. Who is let go on a way goes there, too. The button for it shows only where the room says
// that the camera stops.
class CameraMover : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CameraMover"};
    static void Describe(Description<CameraMover>& type);
    void OnFirstFrame() override;
    void OnDestroyed() override;

    void ToggleCamera(float duration);
    bool CheckCameraPosition(float x) const;  // whether it is a stop, to the whole unit
    bool IsUp() const { return isUp; }

    bool ignoreRoomLimits = true;
    bool disableSlideOnToggle = true;  // while it is up, nobody slides the room
    float gotoX = 0, goToY = 0;        // the view from above; 0 keeps the place along that axis
    float originalX = 0, originalY = 0;
    Ref<GameObject> upButton, downButton;

private:
    // One that is faded out takes no taps.
    struct Button {
        void Show(bool show);

        Ref<Clickable> clickable;
        Ref<SpriteRenderer> renderer;
        Tween fade;
        bool isShown = true;
    };

    void SetUp(Button& button, GameObject* object);
    void PointerDown(const DownInputData&);
    void DraggableEnter(const ZoneEventData&, const DraggableEventData&);
    void DraggableStay(const ZoneEventData& stay, const DraggableEventData& drag);
    void DraggableExit(const ZoneEventData&, const DraggableEventData&);
    bool IsWay(Vector2 finger) const;
    bool IsLed(const Transform& thing) const;
    void DraggableDrop(const ZoneEventData&, const DraggableEventData& drag);
    bool BringClimbers();
    void TakeAlong();
    bool LetRoomSlide() { return !isFingerThere; }
    bool CanBeHidden(const Blockers&) { return false; }  // who stands there is in nobody's way
    void AwaitHold();
    void EndHold();
    void CameraMoved(float x);
    void RoomLoaded(Room*);
    void RoomPresented();
    void BeforeSave(Room*);
    void Complete();
    void MoveCamera(Vector2 to, float duration);
    float GetPlaceAlong() const;
    void LockSlide();
    void UnlockSlide();

    Ref<RoomManager> roomManager;
    ModuleCameraMovement movementModule;
    Button up, down;
    bool isUp = false;
    bool isLedThere = false;  // what is held at a button came there with the view
    bool isFingerThere = false;
    std::vector<Ref<Draggable>> onWay;  // if they are let go now
    std::vector<Ref<SocketHandlerBase>> climbers;
    Ref<Room> lockedRoom;
    bool originalDisableSlideValue = false;
};
