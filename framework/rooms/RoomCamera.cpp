/*
 * Moves the main camera through the current room, at once or as a tween, freely or held between
 * the room's limits. The held moves clamp the target first, then hand it to the free ones or to a
 * tween, and raise CameraMoved on request. When a room is entered, its viewport is fitted first
 * and the camera placed afterwards; later the fit is repeated only when the screen size differs
 * from the remembered one. Without a main camera nothing is moved, and size and place read as
 * zero.
 */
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
    // Depth is kept as it is, since callers choose only x and y.
    const float z = camera->GetTransform().GetPosition().z;
    camera->GetTransform().SetPosition({worldXTarget, worldYTarget, z});
}

Tween RoomManager::FreeTweenCamera(float worldXTarget, float worldYTarget, float duration) {
    Camera* camera = Camera::GetMain();
    if (!camera) return {};
    const float z = camera->GetTransform().GetPosition().z;
    return TweenPosition(camera->GetTransform(), {worldXTarget, worldYTarget, z}, duration);
}

// Within the room. The height is the room's own: a move to the side leaves it alone, whatever else is under
// way, and a way up or down is only for rooms that slide there.

bool RoomManager::SlidesUpAndDown() const { return currentRoom && currentRoom->enableVerticalSlide; }

float RoomManager::KeepToSides(float x, bool ignoreRoomLimits) const {
    if (!currentRoom || ignoreRoomLimits) return x;
    // x holds the left limit and y the right one.
    const Vector2 sides = currentRoom->GetViewLimits();
    return KeepViewInside(x, GetCameraSize(), sides.x, sides.y);
}

// Needs a current room unless the limits are ignored. Both callers ask SlidesUpAndDown() first,
// which is false without a room.
float RoomManager::KeepToHeights(float y, bool ignoreRoomLimits) const {
    const Camera* camera = Camera::GetMain();
    if (!camera || ignoreRoomLimits) return y;
    // orthographicSize is half the view's height: at 5 the view is 10 high.
    return KeepViewInside(y, 2 * camera->orthographicSize, currentRoom->LowerLimit, currentRoom->UpperLimit);
}

void RoomManager::MoveCamera(float worldXTarget, bool sendEvents, bool ignoreRoomLimits) {
    const float x = KeepToSides(worldXTarget, ignoreRoomLimits);
    FreeMoveCamera(x, GetCameraPlace().y);
    // Listeners get x after clamping, not the x that was asked for.
    if (sendEvents) CameraMoved(x);
}

void RoomManager::MoveCamera(float worldXTarget, float worldYTarget, bool sendEvents, bool ignoreRoomLimits) {
    // The height goes first: the sideways move reads it back through GetCameraPlace(), and raises
    // the event once, when both are done.
    if (SlidesUpAndDown()) FreeMoveCamera(GetCameraPlace().x, KeepToHeights(worldYTarget, ignoreRoomLimits));
    MoveCamera(worldXTarget, sendEvents, ignoreRoomLimits);
}

Tween RoomManager::TweenCamera(float worldXTarget, bool sendEvents, float duration, bool ignoreRoomLimits) {
    const float x = KeepToSides(worldXTarget, ignoreRoomLimits);
    Camera* camera = Camera::GetMain();
    const Tween way = camera ? TweenPositionX(camera->GetTransform(), x, duration) : Tween();
    // Told at the start of the tween, with the x where it will end.
    if (sendEvents) CameraMoved(x);
    return way;
}

Tween RoomManager::TweenCamera(float worldXTarget, float worldYTarget, bool sendEvents, float duration,
                               bool ignoreRoomLimits) {
    // The tween for the height runs beside the other for the same duration, but only the sideways
    // one is returned.
    if (Camera* camera = Camera::GetMain(); camera && SlidesUpAndDown())
        TweenPositionY(camera->GetTransform(), KeepToHeights(worldYTarget, ignoreRoomLimits), duration);
    return TweenCamera(worldXTarget, sendEvents, duration, ignoreRoomLimits);
}

Vector2 RoomManager::GetCameraPlace() const {
    Camera* camera = Camera::GetMain();
    return camera ? Vector2(camera->GetTransform().GetPosition()) : Vector2();
}

void RoomManager::RecalculateAspectForRoom(const Room& room) {
    Camera* camera = Camera::GetMain();
    if (!camera) return;
    // Remembered so that FollowWindow() can tell when the size has changed.
    const Vector2Int screen = fittedScreen = Drawing::GetScreenSize();
    const float screenRatio = static_cast<float>(screen.x) / static_cast<float>(screen.y);
    // A room 12 wide with an orthographicSize of 5 gives 12 / 10 = 1.2. On a screen of 1600 x
    // 1000, with a ratio of 1.6, the viewport takes 0.75 of the width and leaves 0.125 at either
    // side. A wider room is capped at 1, and one without width gets the full screen.
    const float roomRatio = (room.RightLimit - room.LeftLimit) / (2 * camera->orthographicSize);
    const float width = roomRatio > 0 ? std::min(1.f, roomRatio / screenRatio) : 1;
    camera->viewport = {(1 - width) / 2, 0, width, 1};
}

// A window that grows at the room's end would show what lies beyond.
void RoomManager::FollowWindow() {
    if (!currentRoom || !Camera::GetMain() || fittedScreen == Drawing::GetScreenSize()) return;
    RecalculateAspectForRoom(*currentRoom);
    const Vector2 sides = currentRoom->GetViewLimits();
    const float x = GetCameraPlace().x;
    if (x > sides.x && x < sides.y) MoveCamera(x, false, false);  // and not somewhere else, as in a game
}

void RoomManager::MoveCameraToInitialPosition() {
    const Room& room = *currentRoom;
    // A tween left over from the last room would pull the camera away from its new place.
    if (const Camera* camera = Camera::GetMain()) KillTweens(camera->GetTransform());
    RecalculateAspectForRoom(room);
    // A negative share means that the caller chose none. A share of 0.25 in a room from -10 to 30
    // gives x = 0. A chosen share also wins over the spawn point below.
    const float start = startLocationPercentage >= 0 ? startLocationPercentage : room.CameraPositionInRoom;
    float x = room.LeftLimit + (room.RightLimit - room.LeftLimit) * start;
    // Whoever comes before the house sees all of it.
    const bool isTitle = room.RoomType == Room::RoomTypes::MainMenu;
    const RoomSpawnPoint* arrival = isTitle ? nullptr : RoomSpawnPoint::FindFor(comesFrom);
    if (arrival && startLocationPercentage < 0) x = arrival->GetMiddleOfArrivals();
    FreeMoveCamera(KeepViewInside(x, GetCameraSize(), room.LeftLimit, room.RightLimit), HeightAfterSwitch);
}

// As a share of the room's width, like a start.
float RoomManager::GetCameraLocation(const Room& room) const {
    Camera* camera = Camera::GetMain();
    const float width = room.RightLimit - room.LeftLimit;
    // The reverse of the sum in MoveCameraToInitialPosition(): x = 0 in a room from -10 to 30
    // gives 10 / 40 = 0.25. The -1 reads there as no choice.
    return camera && width > 0 ? (camera->GetTransform().GetPosition().x - room.LeftLimit) / width : -1;
}
