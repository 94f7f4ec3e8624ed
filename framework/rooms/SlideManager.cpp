/*
 * Moves the camera as fingers drag the background, and lets it glide on afterwards. Drag events
 * fill positions between updates; each update uses them up, in Drag when there are some and the
 * room allows sliding, otherwise in Glide. The two share velocity, which Drag builds up and Glide
 * wears down.
 */
#include "framework/rooms/SlideManager.h"

#include <algorithm>
#include <utility>

#include "engine/drawing/Camera.h"
#include "engine/time/Time.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"

constexpr float VelocityMinLimit = 0.01f, VelocityRise = 1, VelocitySlow = 1;
constexpr float Trembling = 0.03f;  // units in a frame, of a finger that rests

static float MoveTowards(float current, float target, float maxStep) {
    // The step is clamped, so the value lands on the target and never passes it.
    return current + std::clamp(target - current, -maxStep, maxStep);
}
static Vector2 MoveTowards(Vector2 current, Vector2 target, float maxStep) {
    return {MoveTowards(current.x, target.x, maxStep), MoveTowards(current.y, target.y, maxStep)};
}

void SlideManager::HandleAwake(ManagerRunner& runner) {
    ManagerBase::HandleAwake(runner);
    runner.FillManager(roomManager);
    if (runner.FillManager(inputManager))
        inputManager->pointerBackground += {this, &SlideManager::PointerDrag};
}

void SlideManager::PointerDrag(Vector2 worldPosition, int pointerId, int) {
    if (worldPosition.y > 0) positions.push_back({pointerId, InputManager::InView(worldPosition)});
}

void SlideManager::HandleUpdate(ManagerRunner& runner) {
    const Room* room = roomManager ? roomManager->GetCurrentRoom() : nullptr;
    if (positions.empty() || !room || room->disableSlide) {
        Glide();
    } else {
        Drag();
    }
    positions.clear();
    ManagerBase::HandleUpdate(runner);
}

void SlideManager::Glide() {
    // Without old positions the next touch counts as a new pull and starts from velocity zero.
    lastPositions.clear();
    if (std::max(std::abs(velocity.x), std::abs(velocity.y)) <= VelocityMinLimit) return;
    MoveCamera(velocity);
    // At 50 frames a second each axis loses 0.02 a frame, so a speed of 0.2 lasts about ten
    // frames.
    velocity = MoveTowards(velocity, {}, Time::Delta() * VelocitySlow);
}

// A thumb that only holds the tablet leaves the room to a finger that moves.
void SlideManager::Drag() {
    // HandleUpdate comes here only with at least one position, so begin() and max_element give a
    // real finger.
    auto finger = std::ranges::find(positions, puller, &Pointer::id);
    if (finger == positions.end() || lastPositions.empty()) {
        finger = positions.begin();
        velocity = {};
    } else if (GetMove(*finger).Length() < Trembling) {
        finger = std::ranges::max_element(positions, {},
                                          [this](const Pointer& other) { return GetMove(other).Length(); });
    }
    puller = finger->id;
    const Vector2 delta = GetMove(*finger);
    // Only after the delta is taken, as GetMove compares with the positions of the last frame.
    lastPositions = positions;
    MoveCamera(delta);
    velocity = MoveTowards(velocity, delta, Time::Delta() * VelocityRise);
}

Vector2 SlideManager::GetMove(const Pointer& finger) const {
    const auto before = std::ranges::find(lastPositions, finger.id, &Pointer::id);
    // Old minus new, so the camera goes against the finger and the room with it: from 2 to 5 gives
    // -3. A finger that wasn't there before counts as resting, which avoids a jump.
    return before == lastPositions.end() ? Vector2() : before->position - finger.position;
}

void SlideManager::MoveCamera(Vector2 by) const {
    const Camera* camera = Camera::GetMain();
    if (!camera || !roomManager) return;
    const Vector2 target = Vector2(camera->GetTransform().GetPosition()) + by;
    roomManager->MoveCamera(target.x, target.y, true, false);
}
