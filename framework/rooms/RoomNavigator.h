#pragma once
#include <optional>
#include <set>

#include "engine/math/AnimationCurve.h"
#include "engine/time/Routine.h"
#include "engine/time/Tween.h"
#include "framework/core/IInput.h"
#include "framework/rooms/Room.h"

class Clickable;
class Draggable;
class Zone;
struct DraggableEventData;
struct ZoneEventData;

// A door. A press leads to another room once the finger is lifted, unless it pulled the room along. Holding
// something in the door for a moment leads there, too, and so does letting go of it there. What the child has
// in hand then goes along, and so does who was just put there.
class RoomNavigator : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomNavigator"};
    static void Describe(Description<RoomNavigator>& type);
    void OnCreated() override;
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnDisabled() override;

    void LoadRoom();
    void LoadRoom(float customDelay);
    void CancelLoadRoom();

    bool IsOnSign(Vector2 finger) const;

    // Others send things along that no finger holds.
    void AddToTransferList(IInput* input) { savedInputs.emplace_back(input); }
    void RemoveFromTransferList(IInput* input) { std::erase(savedInputs, Ref<IInput>(input)); }
    void ClearItemsTransferList() { savedInputs.clear(); }

    // Right before a room is saved: what leaves it appears where things from there arrive.
    static void Send(Draggable& item, Room& from, const Room& to);

    Ref<Room> goToRoom;
    bool overrideRoomStartLocation = true;  // else the view begins where one arrives
    float startLocation = 0;                // of the camera, as a share of the room's width
    AnimationCurve idleCurve;

private:
    struct Held {
        Ref<Draggable> who;
        std::optional<Vector2> rest;  // of the hand, in the picture, since the door came to it
    };

    void OnPointerDown(const DownInputData& press);
    void OnPointerUp(const UpInputData& release);
    void OnDraggableEnter(const ZoneEventData& stay, const DraggableEventData& drag);
    void OnDraggableStay(const ZoneEventData& stay, const DraggableEventData& drag);
    void OnDraggableExit(const ZoneEventData& stay, const DraggableEventData& drag);
    void OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag);
    void OnCameraMoved(float x);
    bool LetRoomSlide() { return !isFingerInDoor; }
    bool IsInDoor(Vector2 finger) const;
    bool IsWayIn(Vector2 finger) const;
    bool IsMeantElsewhere(const ZoneEventData& stay, const DraggableEventData& drag) const;
    void AwaitCompany(float duration);
    bool CheckForErrors() const;
    void GoToRoom();
    Routine PrepareRoomChange();
    void TakeAlongWhatIsHeld();
    void TakeAlongWhoWasPutHere();
    void FingerCameDown(Vector2 at, int, int);
    void FingerWentUp(Vector2, int, int);
    void GoWithWhoIsPressed();
    void CarryItems(Room* room);

    void BeginIdleLoop();

    Ref<RoomManager> roomManager;
    Ref<Room> currentRoom;  // in which the door is
    Ref<Clickable> clickable;
    Vector2 pressed;  // seen from the middle of the view
    Ref<Zone> zone;
    std::vector<Ref<IInput>> savedInputs;
    std::vector<Held> heldInDoor;
    std::set<const Draggable*> entering;  // if they are let go now
    Ref<Draggable> tappedBeside;
    bool isFingerInDoor = true;
    float patience = 0;  // how long somebody has to be held in the door
    float view = 0;      // where the camera was last
    double departure = 0;

    Ref<Transform> circleTransform;  // the door's look: its first child,
    Ref<Transform> arrowTransform;   // and the first child of that
    Vector3 circlePosition;
    Tween scaleTweener;
};
