/*
 * Carries the events of a draggable and of its socket handler to virtual methods that a behaviour
 * can override. On creation, Route ties each event to its own instance of Listen, the gate that
 * decides whether the hook is called. Collisions come in from the engine and go through the same
 * gate.
 */
#include "framework/core/DraggableEventSubscriber.h"

#include "engine/physics/Physics2D.h"

using Self = DraggableEventSubscriber;

void Self::Describe(Description<Self>& type) {
    type.Extends<Component>().Saved("forceNextEvent", &Self::forceNextEvent);
}

template <auto Hook, class... Arguments>
void Self::Listen(Arguments... arguments) {
    if (!enabled && !forceNextEvent) return;
    (this->*Hook)(arguments...);
    // Cleared after the hook, whether enabled or not: a request is used up by the next event, of
    // whatever kind.
    forceNextEvent = false;
}

template <auto Hook, class... Arguments>
void Self::Route(Event<Arguments...>& event) {
    event += {this, &Self::Listen<Hook, Arguments...>};
}

void Self::OnCreated() {
    if (Draggable* source = GetOwner()) {
        Route<&Self::OnPointerDown>(source->onPointerDown);
        Route<&Self::OnPointerUp>(source->onPointerUp);
        Route<&Self::OnPointerTap>(source->onPointerTap);
        Route<&Self::OnPointerHold>(source->onPointerHold);
        Route<&Self::OnPointerDrag>(source->onPointerDrag);
        Route<&Self::OnPointerMoved>(source->onPointerMoved);
        Route<&Self::OnZoneEnter>(source->onZoneEnter);
        Route<&Self::OnZoneExit>(source->onZoneExit);
        Route<&Self::OnZoneStay>(source->onZoneStay);
        Route<&Self::OnZoneDrag>(source->onZoneDrag);
        Route<&Self::OnZoneDrop>(source->onZoneDrop);
        Route<&Self::OnGroundPlaced>(source->placedOnGround);
        Route<&Self::OnDroppedInAir>(source->droppedInAir);
    }
    if (DraggableSocketHandler* source = GetHandler()) {
        Route<&Self::OnSocketEnter>(source->onOverSocketEnter);
        Route<&Self::OnSocketStay>(source->onOverSocketStay);
        Route<&Self::OnSocketExit>(source->onOverSocketExit);
        Route<&Self::OnSocketReceiving>(source->onReceivingBySocket);
        Route<&Self::OnSocketReceived>(source->onReceivedBySocket);
        Route<&Self::OnSocketRemove>(source->onRemovedFromSocket);
        Route<&Self::OnSnappedToSocket>(source->onSnappedToSocket);
    }
}

void Self::OnCollisionBegan(const Collision2D& collision) {
    // The type is spelled out because deduction would make the argument a copy instead of a
    // reference.
    Listen<&Self::OnGroundDropped, const Collision2D&>(collision);
}

Draggable* Self::GetOwner() {
    // Kept once found, so a later change of parent changes neither the owner nor the
    // subscriptions.
    if (!owner) owner = GetGameObject().GetComponentInParent<Draggable>(true);
    return owner;
}

DraggableSocketHandler* Self::GetHandler() {
    if (!handler) handler = GetGameObject().GetComponentInParent<DraggableSocketHandler>(true);
    return handler;
}
