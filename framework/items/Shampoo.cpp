/*
 * Tips a dragged item over a socket that matches socketTags and has the receiver beside that
 * socket play its particles. Entering the socket finds the receiver and starts the tilt; the end
 * of the tilt starts the particles and a cooldown. The cooldown, leaving the socket or letting go
 * all lead to RotateBack. The receiver is kept between these steps because the foam comes only
 * after the tilt, and may be null.
 */
#include "framework/items/Shampoo.h"

#include "engine/time/Calls.h"
#include "framework/utility/ComponentExtensions.h"

void Shampoo::Describe(Description<Shampoo>& type) {
    type.Extends<Component>()
        .Saved("rotate", &Shampoo::rotate)
        .Saved("rotationDuration", &Shampoo::rotationDuration)
        .Saved("rotationAngle", &Shampoo::rotationAngle)
        .Saved("rotatedCooldown", &Shampoo::rotatedCooldown)
        .Saved("particleSystemEntity", &Shampoo::particleSystemEntity)
        .Saved("socketTags", &Shampoo::socketTags)
        .Saved("animationStart", &Shampoo::animationStart)
        .Saved("animationEnd", &Shampoo::animationEnd)
        .Saved("shampooAdded", &Shampoo::shampooAdded)
        .Raises("onAnimationStart", &Shampoo::onAnimationStart)
        .Raises("onAnimationEnd", &Shampoo::onAnimationEnd)
        .Raises("onShampooAdded", &Shampoo::onShampooAdded);
}

void Shampoo::OnFirstFrame() {
    auto& draggable = Need<Draggable>();
    auto& handler = Need<DraggableSocketHandler>();
    Prepare(&NeedChild(*this, 0));
    rotationModule.OnExecuteEnd += {this, &Shampoo::Rotated};
    handler.shouldBeReceivedBySocket += {this, &Shampoo::ShouldBeReceivedBySocket};
    handler.onOverSocketEnter += {this, &Shampoo::OverSocketEnter};
    handler.onOverSocketExit += {this, &Shampoo::OverSocketExit};
    draggable.onPointerUp += {this, &Shampoo::Released};
}

// Searches from the socket's parent, so that what sits beside the socket is found too. A socket
// without a parent gives null.
static IShampooInteractor* ReceiverAt(const Socket& socket) {
    const GameObject* parent = socket.GetGameObject().GetParent();
    return parent ? parent->GetComponentInChildren<IShampooInteractor>() : nullptr;
}

// A wig keeps it from the hair, and not from the face.
bool Shampoo::ShouldBeReceivedBySocket(Socket* socket, const ZoneEventData*, const DraggableEventData*) {
    IShampooInteractor* receiver = socket->HasTag(socketTags) ? ReceiverAt(*socket) : nullptr;
    // Only a receiver that refuses foam blocks the socket. One with other tags, or with no
    // receiver, is let through.
    return !receiver || receiver->CanApplyShampoo();
}

void Shampoo::OverSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    if (!socket->HasTag(socketTags)) return;
    shampooInteractor = ReceiverAt(*socket);
    if (!rotate) return StartControllerParticles();
    const bool isLeft = socket->GetTransform().GetPosition().x < GetTransform().GetPosition().x;
    Rotate(isLeft ? rotationAngle : -rotationAngle);
}

void Shampoo::OverSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    if (!socket->HasTag(socketTags)) return;
    if (shampooInteractor && shampooInteractor != ReceiverAt(*socket)) return;  // it is over the next one
    shampooInteractor = nullptr;
    RotateBack();
}

// On top of what it is tilted already.
void Shampoo::Rotate(float degrees) {
    // A return still pending from the last cooldown would cut the new tilt short.
    CancelCalls(this, &Shampoo::RotateBack);
    EndRotation();
    isRotating = true;
    // With the picture at 10 and the socket to the left, 45 degrees more give a rotation of -55.
    rotationModule.rotation = -(picture->GetLocalAngle() + degrees);
    Tilt(rotationDuration, 0);
    onAnimationStart();
    animationStart();
}

void Shampoo::Rotated() {
    EndRotation();
    StartControllerParticles();
    CallLater(this, &Shampoo::RotateBack, rotatedCooldown);
}

// Who heard of a start hears of the end, also of one that comes early.
void Shampoo::EndRotation() {
    // The flag is cleared before the events go out, so a listener that ends the rotation again
    // does not raise them twice.
    if (!std::exchange(isRotating, false)) return;
    onAnimationEnd();
    animationEnd();
}

// Comes after the tilt, or straight from OverSocketEnter when rotate is off. The events go out
// even without a receiver.
void Shampoo::StartControllerParticles() {
    if (shampooInteractor) shampooInteractor->PlayShampooParticles(particleSystemEntity);
    onShampooAdded();
    shampooAdded();
}

void Shampoo::RotateBack() {
    CancelCalls(this, &Shampoo::RotateBack);
    EndRotation();
    EndPerformance(rotationDuration);
}
