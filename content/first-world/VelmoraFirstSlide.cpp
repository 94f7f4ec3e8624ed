/*
 * Takes each rider from the socket at the top down to endPoint, on to a free spot on the flat, and
 * out of the socket. Each has its own routine in riding, so taking one off stops that ride alone.
 * Rest empties the socket and doesn't let rides go on.
 */
#include "content/first-world/VelmoraFirstSlide.h"

#include "content/WhileItRuns.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Draggable.h"
#include "framework/core/DropPlace.h"
#include "framework/core/Holding.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float SecondsAtTheTop = 1;
constexpr float Apart = 0.9f, FarthestLanding = 1.8f;
constexpr float OnTheFlat = 4;  // units a second

void VelmoraFirstSlide::Describe(Description<VelmoraFirstSlide>& type) {
    type.Extends<Component>()
        .Saved("endPoint", &VelmoraFirstSlide::endPoint)
        .Saved("duration", &VelmoraFirstSlide::duration)
        .Saved("easetype", &VelmoraFirstSlide::easetype)
        .Saved("slideSound", &VelmoraFirstSlide::slideSound);
}

void VelmoraFirstSlide::Begin() {
    socket = GetGameObject().GetComponentInChildren<Socket>();
    socket->onReceivedHandlerBase += {this, &VelmoraFirstSlide::Socket_Received};
    socket->onRemovedHandlerBase += {this, &VelmoraFirstSlide::Socket_Removed};
}

void VelmoraFirstSlide::Rest() {
    // Works on a copy, as removing a rider may change elements during the loop.
    for (const Ref<SocketHandlerBase>& rider : std::vector(socket->elements)) {
        if (!rider) continue;
        socket->TryToRemove(*rider, true, false);
        SetWithinReach(*rider, true);
    }
}

void VelmoraFirstSlide::Socket_Received(Socket*, SocketHandlerBase* rider) {
    if (rider) riding[rider].Start(*this, Ride(rider));
}

// Past whoever still stands at its end, or people would step back onto the slope.
Vector3 VelmoraFirstSlide::FindLanding(const SocketHandlerBase& rider) const {
    const Vector3 end = endPoint->GetPosition();
    if (!rider.GetComponent<CharacterController>()) return end;
    const float height = rider.Need<Draggable>().draggableCollider->GetBounds().height;
    // The x of those that block a spot: standing, in no socket, and more than half as high as the
    // rider.
    std::vector<float> taken;
    for (const Draggable* other : FindComponents<Draggable>(GetGameObject().GetScene(), false))
        if (StandsThere(*other) && !GetSocketOf(*other) &&
            other->draggableCollider->GetBounds().height > height / 2)
            taken.push_back(other->GetTransform().GetPosition().x);
    const bool leadsLeft = end.x < socket->GetTransform().GetPosition().x;
    // Tries 0, 0.9 and 1.8 beyond the end. With the end at 5, a slope to the right and someone at
    // 5.1, 5 is within 0.45 of them and 5.9 is free. If all three are taken, it is the end after
    // all.
    for (float way = 0; way <= FarthestLanding; way += Apart) {
        const float place = end.x + (leadsLeft ? -way : way);
        if (std::ranges::none_of(taken, [&](float x) { return std::abs(x - place) < Apart / 2; }))
            return {place, end.y, end.z};
    }
    return end;
}

// Its body stays in play: a finger may take the rider off at any moment.
Routine VelmoraFirstSlide::Ride(Ref<SocketHandlerBase> rider) {
    co_await Seconds(SecondsAtTheTop);
    // The rider may be gone after a wait, so it is checked after each one.
    if (!rider) co_return;
    SoundManager::PlaySound(slideSound);
    const Moving down(TweenPosition(rider->GetTransform(), endPoint->GetPosition(), duration).With(easetype));
    co_await down.End();
    if (!rider) co_return;
    // The landing is looked for only now, so that it counts who stands there once the slide is
    // over.
    const Moving on(TweenPosition(rider->GetTransform(), FindLanding(*rider), AtSpeed(OnTheFlat)));
    co_await on.End();
    if (!rider) co_return;
    rider->DiscardFromCurrentSocket();  // and falls right there
    rider->GetTransform().SetParent(endPoint);
}
