/*
 * Walks a body from its home to a socket, takes one piece into CrabSocket, walks back and lets it
 * go, until the socket is empty. One routine, Clean, does the whole job; MoveToPosition starts it,
 * and a call during a run changes nothing, as the loop looks into the socket again after each
 * trip. Stand places the body and picks its sorting order in one go, so the order follows the
 * height along the way.
 */
#include "content/second-world/VelmoraSecondCrabMovement.h"

#include <cmath>

#include "content/Sockets.h"
#include "content/WhileItRuns.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Collider2D.h"
#include "engine/time/Blend.h"
#include "framework/core/Draggable.h"
#include "serializer/WithoutSavedForm.h"

constexpr int LowSortingOrder = 4;

void VelmoraSecondCrabMovement::Describe(Description<VelmoraSecondCrabMovement>& type) {
    using Self = VelmoraSecondCrabMovement;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("target", &Self::target)
        .SceneOnly("HeightSortingOrderSetup", &Self::HeightSortingOrderSetup)
        .SceneOnly("spriteAnimator", &Self::spriteAnimator)
        .SceneOnly("socket", &Self::socket)
        .SceneOnly("CrabSocket", &Self::CrabSocket)
        .SceneOnly("MoveSpeed", &Self::MoveSpeed)
        .Designers("MoveToPosition", &Self::MoveToPosition);
}

void VelmoraSecondCrabMovement::Begin() {
    if (target) startPos = target->GetPosition();
}

// At home, it keeps what it was given.
void VelmoraSecondCrabMovement::Rest() {
    if (!target) return;
    // Asked before Stand puts the body home, which would make the answer false each time.
    const bool isOnItsWay = Vector2(target->GetPosition()) != Vector2(startPos);
    Stand(startPos);
    if (isOnItsWay && CrabSocket) CrabSocket->TryToRemoveAll(true, true);
    Walk(false);
}

void VelmoraSecondCrabMovement::GoOn() {
    if (socket && socket->Count() > 0) MoveToPosition();
}

void VelmoraSecondCrabMovement::MoveToPosition() {
    if (target && !cleaning.IsRunning()) cleaning = StartRoutine(*this, Clean());
}

// The child may be faster: then there is nothing, or a finger rests on it.
static bool IsInHand(const SocketHandlerBase* item) {
    const auto* draggable = item ? item->GetComponent<Draggable>() : nullptr;
    return draggable && draggable->IsInHand();
}

Routine VelmoraSecondCrabMovement::Clean() {
    // A local of the routine, so it lives through all the waits until the routine ends.
    const SwitchedOff touch{target->GetComponent<Collider2D>()};
    if (CrabSocket) CrabSocket->TryToRemoveAll(true, true);  // it needs its claws
    Walk(true);
    do {
        const SocketHandlerBase* item = ContentOf(socket);
        // With an empty socket it goes to this object's own position, as the loop makes at least
        // one trip. The goal stays fixed for the trip, even if the item moves.
        const Vector3 goal = (item ? item->GetTransform() : GetTransform()).GetPosition();
        // 6 units at speed 2 take 3 seconds, each way. MoveSpeed must not be 0.
        const float duration = (goal - startPos).Length() / MoveSpeed;
        for (Blend way(duration); way.Step(); co_await NextFrame()) Stand(Lerp(startPos, goal, way));
        // The content is asked for again, since item may be gone or replaced by the time the crab
        // arrives.
        if (!IsInHand(ContentOf(socket))) HandOver(ContentOf(socket), CrabSocket);
        for (Blend way(duration); way.Step(); co_await NextFrame()) Stand(Lerp(startPos, goal, 1 - way));
        if (CrabSocket) CrabSocket->TryToRemoveAll(true, false);
    } while (socket && socket->Count() > 0);
    Walk(false);
}

void VelmoraSecondCrabMovement::Walk(bool walks) {
    using enum ActionBaseAnimator::AnimCompleteActions;
    if (!spriteAnimator) return;
    spriteAnimator->endBehaviour = walks ? Loop : Stop;
    walks ? spriteAnimator->Execute() : spriteAnimator->ResetAnimation(true);
}

void VelmoraSecondCrabMovement::Stand(Vector3 at) {
    target->SetPosition(at);
    // With (1.5, 2) a body at height 1.6 gets order 2, and one at 1.5 or lower gets
    // LowSortingOrder.
    const bool isHigh = at.y > HeightSortingOrderSetup.x;
    if (auto* group = target->GetComponent<SortingGroup>())
        group->sortingOrder =
            isHigh ? static_cast<int>(std::lround(HeightSortingOrderSetup.y)) : LowSortingOrder;
}
