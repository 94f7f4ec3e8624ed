#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSpawnPoint.h"

constexpr float HeightAfterSwitch = 3.84f;  // in every room

float RoomManager::GetCameraSize() const {
    Camera* camera = Camera::GetMain();
    return camera ? camera->GetView().width : 0;
}

// Free of the room's limits, and nobody is told

void RoomManager::FreeMoveCamera(float worldXTarget, float worldYTarget) {
    Camera* camera = Camera::GetMain();
    if (!camera) return;
    const float z = camera->GetTransform().GetPosition().z;
    camera->GetTransform().SetPosition({worldXTarget, worldYTarget, z});
}

Tween RoomManager::FreeTweenCamera(float worldXTarget, float worldYTarget, float duration) {
    Camera* camera = Camera::GetMain();
    if (!camera) return {};
    const float z = camera->GetTransform().GetPosition().z;
    return TweenPosition(camera->GetTransform(), {worldXTarget, worldYTarget, z}, duration);
}

// Within the room

Vector2 RoomManager::KeepToRoom(Vector2 target, bool ignoreRoomLimits) const {
    Camera* camera = Camera::GetMain();
    if (!camera || !currentRoom) return target;
    const Rect view = camera->GetView();
    if (!ignoreRoomLimits) {
        const Vector2 sides = currentRoom->GetViewLimits();
        target.x = KeepViewInside(target.x, view.width, sides.x, sides.y);
        target.y = KeepViewInside(target.y, view.height, currentRoom->LowerLimit, currentRoom->UpperLimit);
    }
    if (!currentRoom->enableVerticalSlide) target.y = view.Center().y;
    return target;
}

void RoomManager::MoveCamera(float worldXTarget, float worldYTarget, bool sendEvents, bool ignoreRoomLimits) {
    const Vector2 target = KeepToRoom({worldXTarget, worldYTarget}, ignoreRoomLimits);
    FreeMoveCamera(target.x + CameraMovementOffset.x, target.y + CameraMovementOffset.y);
    if (sendEvents) CameraMoved(target.x);
}

void RoomManager::MoveCamera(float worldXTarget, bool sendEvents, bool ignoreRoomLimits) {
    MoveCamera(worldXTarget, GetCameraHeight(), sendEvents, ignoreRoomLimits);
}

Tween RoomManager::TweenCamera(float worldXTarget, float worldYTarget, bool sendEvents, float duration,
                               bool ignoreRoomLimits) {
    const Vector2 target = KeepToRoom({worldXTarget, worldYTarget}, ignoreRoomLimits);
    cameraTween =
        FreeTweenCamera(target.x + CameraMovementOffset.x, target.y + CameraMovementOffset.y, duration);
    if (sendEvents) CameraMoved(target.x);
    return cameraTween;
}

Tween RoomManager::TweenCamera(float worldXTarget, bool sendEvents, float duration, bool ignoreRoomLimits) {
    return TweenCamera(worldXTarget, GetCameraHeight(), sendEvents, duration, ignoreRoomLimits);
}

float RoomManager::GetCameraHeight() const {
    Camera* camera = Camera::GetMain();
    return camera ? camera->GetTransform().GetPosition().y : 0;
}

void RoomManager::RecalculateAspectForRoom(const Room& room) {
    Camera* camera = Camera::GetMain();
    if (!camera) return;
    const Vector2Int screen = Drawing::GetScreenSize();
    const float screenRatio = static_cast<float>(screen.x) / static_cast<float>(screen.y);
    const float roomRatio = (room.RightLimit - room.LeftLimit) / (2 * camera->orthographicSize);
    const float width = roomRatio > 0 ? std::min(1.f, roomRatio / screenRatio) : 1;
    camera->viewport = {(1 - width) / 2, 0, width, 1};
}

void RoomManager::MoveCameraToInitialPosition(const Room& room) {
    RecalculateAspectForRoom(room);
    const float start = startLocationPercentage >= 0 ? startLocationPercentage : room.CameraPositionInRoom;
    float x = room.LeftLimit + (room.RightLimit - room.LeftLimit) * start;
    const RoomSpawnPoint* arrival = RoomSpawnPoint::FindFor(comesFrom);
    if (arrival && startLocationPercentage < 0) x = arrival->GetLastArrival().GetPosition().x;
    FreeMoveCamera(KeepViewInside(x, GetCameraSize(), room.LeftLimit, room.RightLimit), HeightAfterSwitch);
}

// As a share of the room's width, like a start.
float RoomManager::GetCameraLocation(const Room& room) const {
    Camera* camera = Camera::GetMain();
    const float width = room.RightLimit - room.LeftLimit;
    return camera && width > 0 ? (camera->GetTransform().GetPosition().x - room.LeftLimit) / width : -1;
}
