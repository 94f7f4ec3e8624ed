/*
 * Joins a toy and its remote control through two interfaces, so that neither needs the other's
 * class. The toy sets up the remote and toggles it; the remote's side gets the calls to steer the
 * toy, to start and stop it, and to switch its dragging on and off.
 */
#pragma once
#include "framework/core/Draggable.h"
#include "framework/sound/AudioController.h"

struct RemoteToyDirections {
    enum class Directions { Left, Right, Up, Down };
};

class IRemoteControl {
public:
    virtual ~IRemoteControl() = default;
    virtual void Init() = 0;
    virtual void Toggle(bool enable) = 0;
    virtual Vector3 GetPosition() const = 0;  // in the world
    virtual void SetPosition(Vector3 position) = 0;
};

class IRemoteControlledToy {
public:
    virtual ~IRemoteControlledToy() = default;
    virtual void StartMoving() = 0;
    virtual void StopMoving() = 0;
    virtual Transform& GetTransform() const = 0;
    virtual void SetDirection(RemoteToyDirections::Directions direction) = 0;
    virtual void EnableDraggableComponent() = 0;
    virtual void DisableDraggableComponent() = 0;
};

// A car. A tap brings up its remote control; while that is there, the car is driven and can't be lifted.
class RemoteControlledToy : public Component, public IRemoteControlledToy {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.RemoteControlledToy"};
    static void Describe(Description<RemoteControlledToy>& type);
    void OnFirstFrame() override;
    void OnUpdate() override;

    bool IsMoving() const { return isMoving; }
    void StartMoving() override;
    void StopMoving() override;
    // Component is named outright, as a plain GetTransform() would call this override again
    // without end.
    Transform& GetTransform() const override { return Component::GetTransform(); }
    // Only stored. The next OnUpdate reads it, so the direction can change in the middle of a
    // drive.
    void SetDirection(RemoteToyDirections::Directions direction) override { currentDirection = direction; }
    void EnableDraggableComponent() override;
    void DisableDraggableComponent() override;
    void PlayAudioClip();
    void StopAudioClip();

    float speed = 0.25f;        // squared, the way of one frame
    float roomLimitOffset = 1;  // that it keeps from all sides
    float zRotationOnMove = 0;  // sideways
    // The riders' tops must be below this height, the toy's own position lower still by
    // roomLimitOffset.
    float maxY = 7.5f;
    Ref<AudioClip> audioClip;
    bool loopAudio = true;

private:
    void OnPointerTap(const UpInputData&);
    void RoomManager_OnBeforeSave(Room*);
    void Face(float side);
    bool IsInside(Vector2 place) const;
    float GetTopOfRiders() const;

    Ref<Draggable> draggable;
    Ref<RoomManager> roomManager;
    // Null if none was found; the toy can then be dragged but not driven.
    Ref<IRemoteControl> remote;
    // Not among the saved fields, so a loaded toy stands still.
    bool isMoving = false;
    RemoteToyDirections::Directions currentDirection = RemoteToyDirections::Directions::Left;
    Ref<AudioController> audioController;
};
