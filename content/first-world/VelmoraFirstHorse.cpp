/*
 * Swings objectToMove from side to side with a looping sound for a set time. A rider in the socket
 * or the start button sets off StartMovement; the time running out, the rider leaving or the stop
 * button all lead to StopMovement. The shared isOn is tested before a start by hand or by rider,
 * so that no second swing runs beside the first.
 */
#include "content/first-world/VelmoraFirstHorse.h"

#include "content/WhileItRuns.h"
#include "engine/time/Time.h"
#include "framework/core/Draggable.h"
#include "framework/sound/SoundManager.h"

constexpr float SwingAngle = 20;

void VelmoraFirstHorse::Describe(Description<VelmoraFirstHorse>& type) {
    type.Extends<Component>()
        .Saved("stopButton", &VelmoraFirstHorse::stopButton)
        .Saved("startButton", &VelmoraFirstHorse::startButton)
        .Saved("isOn", &VelmoraFirstHorse::isOn)
        .Saved("objectToMove", &VelmoraFirstHorse::objectToMove)
        .Saved("secondsToAnimate", &VelmoraFirstHorse::secondsToAnimate)
        .Saved("movementSpeed", &VelmoraFirstHorse::movementSpeed)
        .Saved("easeType", &VelmoraFirstHorse::easeType)
        .Saved("sound", &VelmoraFirstHorse::sound);
}

void VelmoraFirstHorse::Begin() {
    socket = GetGameObject().GetComponentInChildren<Socket>();
    socket->onReceivedHandlerBase += {this, &VelmoraFirstHorse::Socket_Received};
    socket->onRemovedHandlerBase += {this, &VelmoraFirstHorse::Socket_Removed};
    startButton->onPointerDown += {this, &VelmoraFirstHorse::StartButton_OnPointerDown};
    stopButton->onPointerDown += {this, &VelmoraFirstHorse::StopButton_OnPointerDown};
}

void VelmoraFirstHorse::Rest() {
    KillTweens(*objectToMove);
    objectToMove->SetLocalAngle(0);
    // GoOn starts the swing on isOn alone, so a saved true survives here only with a rider.
    isOn = isOn && HasRider();
}

void VelmoraFirstHorse::GoOn() {
    if (isOn) StartRoutine(*this, StartMovement());
}

void VelmoraFirstHorse::StartButton_OnPointerDown(const DownInputData&) {
    if (HasRider() && !isOn) StartRoutine(*this, StartMovement());
}

// Toys stand on it.
bool VelmoraFirstHorse::HasRider() const {
    return objectToMove->GetGameObject().GetComponentInChildren<Draggable>();
}

void VelmoraFirstHorse::Socket_Received(Socket*, SocketHandlerBase* rider) {
    rider->GetTransform().SetLocalAngle(0);
    if (!isOn) StartRoutine(*this, StartMovement());
}

// Whole swings, so it may take a little longer.
Routine VelmoraFirstHorse::StartMovement() {
    const Sounding sounding(SoundManager::Own(ac, sound, *this, {.loop = true}));
    isOn = true;
    // Time and rider are checked once per pair of swings. With 5 seconds to animate and swings of
    // 1 second, the checks fall at about 0, 2 and 4, and it stops at about 6.
    for (const double end = Time::In(secondsToAnimate); !Time::HasCome(end) && HasRider();)
        for (const float angle : {SwingAngle, -SwingAngle}) {
            TweenLocalAngle(*objectToMove, angle, movementSpeed).With(easeType);
            co_await Seconds(movementSpeed);
        }
    StopMovement();
}

void VelmoraFirstHorse::StopMovement() {
    // The routine goes first, so that it can't start another swing over the way back to 0.
    StopRoutines(*this);
    TweenLocalAngle(*objectToMove, 0, movementSpeed).With(easeType);
    isOn = false;
}
