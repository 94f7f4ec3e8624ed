/*
 * Answers who holds or wears what, by going from a thing to its socket and from there up to the
 * draggable that the socket is a part of. Null means no socket or no such draggable.
 */
#include "framework/core/Holding.h"

#include "framework/core/Draggable.h"

Socket* GetSocketOf(const Component& thing) {
    const auto* handler = thing.GetComponent<SocketHandlerBase>();
    return handler ? handler->GetCurrentSocket() : nullptr;
}

void TakeOutOfSocket(const Component& thing) {
    if (Socket* socket = GetSocketOf(thing))
        socket->TryToRemove(*thing.GetComponent<SocketHandlerBase>(), false, true);
}

void MakeSpare(Draggable& thing) {
    thing.destroyForever = true;
    thing.originalParent = {};
}

Draggable* GetOwnerOf(const Component& place) {
    return place.GetGameObject().GetComponentInParent<Draggable>(true);
}

Draggable* GetHolderOf(const Component& thing) {
    const Socket* hand = GetSocketOf(thing);
    return hand && hand->IsHand() ? GetOwnerOf(*hand) : nullptr;
}

// Climbs from wearer to wearer: a pin on a hat on somebody's head gives that person. A hand ends
// the climb, so a hat that is merely held gives the hat.
const Draggable& GetWearerOf(const Draggable& thing) {
    const Socket* place = GetSocketOf(thing);
    const Draggable* wearer = place && !place->IsHand() ? GetOwnerOf(*place) : nullptr;
    return wearer ? GetWearerOf(*wearer) : thing;
}

Socket* GetSocketOfSurface(const Component& surface) {
    const GameObject* place = surface.GetGameObject().GetParent();
    return place ? place->GetComponent<Socket>() : nullptr;
}
