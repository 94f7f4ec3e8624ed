#include "content/first-world/VelmoraFirstSlide.h"

#include "content/WhileItRuns.h"
#include "framework/core/Draggable.h"
#include "framework/core/SocketHandlerBase.h"
#include "framework/sound/SoundManager.h"

constexpr float SecondsAtTheTop = 1;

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
    for (const Ref<SocketHandlerBase>& rider : std::vector(socket->elements)) {
        if (!rider) continue;
        socket->TryToRemove(*rider, true, false);
        SetWithinReach(*rider, true);
    }
}

void VelmoraFirstSlide::Socket_Received(Socket*, SocketHandlerBase* rider) {
    if (rider) riding[rider].Start(*this, Ride(rider));
}

// Its body stays in play: a finger may take the rider off at any moment.
Routine VelmoraFirstSlide::Ride(Ref<SocketHandlerBase> rider) {
    co_await Seconds(SecondsAtTheTop);
    if (!rider) co_return;
    SoundManager::PlaySound(slideSound);
    const Moving down(TweenPosition(rider->GetTransform(), endPoint->GetPosition(), duration).With(easetype));
    co_await down.End();
    if (!rider) co_return;
    socket->TryToRemove(*rider, true, false);
    rider->GetTransform().SetParent(endPoint);
}
