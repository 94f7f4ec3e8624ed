/*
 * Drives a toy around the room while its remote control is out. A tap takes the toy out of its
 * socket, brings up the remote and switches off dragging, so that the two ways of moving it don't
 * mix. While isMoving is set, OnUpdate takes one step a frame in the current direction, as far as
 * the room's limits allow, and sends the camera after it. EnableDraggableComponent ends the drive:
 * dragging returns and the toy falls.
 */
#include "framework/items/RemoteControlledToy.h"

#include "engine/Log.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/Holding.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"

constexpr int InFrontOfAll = 32000;
constexpr float CameraDuration = 0.7f;  // or the toy would fly on behind its remote

using enum RemoteToyDirections::Directions;

void RemoteControlledToy::Describe(Description<RemoteControlledToy>& type) {
    type.Extends<Component>()
        .Saved("speed", &RemoteControlledToy::speed)
        .Saved("roomLimitOffset", &RemoteControlledToy::roomLimitOffset)
        .Saved("zRotationOnMove", &RemoteControlledToy::zRotationOnMove)
        .Saved("maxY", &RemoteControlledToy::maxY)
        .Saved("audioClip", &RemoteControlledToy::audioClip)
        .Saved("loopAudio", &RemoteControlledToy::loopAudio);
}

void RemoteControlledToy::OnFirstFrame() {
    roomManager = ManagerRunner::Find<RoomManager>();
    draggable = GetComponent<Draggable>();
    // The tap is heard even if no remote turns up below; OnPointerTap then does nothing.
    if (draggable) draggable->onPointerTap += {this, &RemoteControlledToy::OnPointerTap};
    remote = GetGameObject().GetComponentInChildren<IRemoteControl>(true);
    if (!remote)
        return Log::Warning(GetTypeName() + " has no accessible remote. It will act as a simple draggable.",
                            this);
    remote->Init();
}

// The remote comes

void RemoteControlledToy::OnPointerTap(const UpInputData&) {
    if (!enabled || !remote) return;
    TakeOutOfSocket(*this);
    // Only needed while the toy is driven; EnableDraggableComponent takes the handler off again.
    if (roomManager)
        roomManager->OnRoomBeforeSave.Toggle({this, &RemoteControlledToy::RoomManager_OnBeforeSave}, true);
    remote->Toggle(true);
    if (draggable->sortingGroup) draggable->sortingGroup->sortingOrder = InFrontOfAll;
    // The parent goes first: without one, the local scale is the scale in the world.
    GetTransform().SetParent(nullptr);
    GetTransform().SetLocalScale({1, 1, 1});  // a shelf may have made it smaller
    DisableDraggableComponent();
}

void RemoteControlledToy::DisableDraggableComponent() {
    if (!draggable) return;
    SetWithinReach(*draggable, false);
    draggable->SetEnabled(false);
}

// It lands on the nearest surface below.
void RemoteControlledToy::EnableDraggableComponent() {
    // Stands before the check for a draggable, so that the handler comes off in either case.
    if (roomManager)
        roomManager->OnRoomBeforeSave.Toggle({this, &RemoteControlledToy::RoomManager_OnBeforeSave}, false);
    if (!draggable) return;
    SetWithinReach(*draggable, true);
    draggable->SetEnabled(true);
    draggable->BeginFall();
}

// No save finds it on the way.
void RemoteControlledToy::RoomManager_OnBeforeSave(Room*) {
    StopMoving();
    if (remote) remote->Toggle(false);
}

// The drive

void RemoteControlledToy::StartMoving() {
    if (!enabled) return;
    isMoving = true;
    PlayAudioClip();
}

void RemoteControlledToy::StopMoving() {
    // The tilt goes, but the mirroring from Face stays, so the toy still looks the way it went.
    GetTransform().SetLocalAngle(0);
    isMoving = false;
    StopAudioClip();
}

void RemoteControlledToy::PlayAudioClip() {
    // A second StartMoving lets a running sound go on instead of beginning it anew.
    if (auto* engine =
            SoundManager::Own(audioController, audioClip, *this, {.locked = true, .loop = loopAudio}))
        engine->PlayUnlessPlaying();
}

void RemoteControlledToy::StopAudioClip() {
    if (audioController) audioController->Stop();
}

void RemoteControlledToy::OnUpdate() {
    if (!isMoving) return;
    // Up to 1 the speed is squared: 0.25 gives 0.25 * 0.25 = 0.0625 a frame. Above 1 the factor
    // stays 1, so 2 gives 2. A negative speed gives no step.
    const float step = speed * std::clamp(speed, 0.f, 1.f);
    Vector2 next(GetTransform().GetPosition());
    switch (currentDirection) {
        case Left:
            Face(1), next.x -= step;
            break;
        case Right:
            Face(-1), next.x += step;
            break;
        case Up:
            next.y += step;
            break;
        case Down:
            next.y -= step;
            break;
    }
    // The toy has turned by now. At a limit it still faces the way it was told to go, but neither
    // it nor the camera moves.
    if (!roomManager || !IsInside(next)) return;
    GetTransform().SetPosition(Vector3(next));
    roomManager->TweenCamera(next.x, true, CameraDuration, false);
}

// Drawn looking to the left.
void RemoteControlledToy::Face(float side) {
    // The tilt is for the whole toy, the mirroring for its first child only. Up and Down don't
    // come here and keep the last side.
    GetTransform().SetLocalAngle(side * zRotationOnMove);
    if (!GetTransform().GetChildren().empty())
        GetTransform().GetChildren().front()->SetLocalScale({side, 1, 1});
}

bool RemoteControlledToy::IsInside(Vector2 place) const {
    const Room* room = roomManager->GetCurrentRoom();
    if (!room) return false;
    // Only the limit ahead counts, so a toy that is beyond one can still drive back. With a right
    // limit of 20 and an offset of 1, the way to the right ends before 19.
    switch (currentDirection) {
        case Left:
            return place.x > room->LeftLimit + roomLimitOffset;
        case Right:
            return place.x < room->RightLimit - roomLimitOffset;
        case Up:
            // With the default values the toy stays below 7.5 - 1 = 6.5, and its riders' tops,
            // measured before the step, below 7.5.
            return place.y < maxY - roomLimitOffset && GetTopOfRiders() < maxY;
        case Down:
            return place.y > roomLimitOffset;
    }
    return false;
}

// They stay in the picture, too.
float RemoteControlledToy::GetTopOfRiders() const {
    // Without riders the result is 0, and only the toy's own height counts. Its own draggable is
    // left out below, as it is found among the others.
    float top = 0;
    for (const auto* rider : GetGameObject().GetComponentsInChildren<Draggable>())
        if (rider != draggable && rider->draggableCollider)
            top = std::max(top, rider->draggableCollider->GetBounds().Max().y);
    return top;
}
