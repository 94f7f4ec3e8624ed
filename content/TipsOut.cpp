/*
 * Listens to the handler above it and, while that is held over a lower socket fit for serving,
 * hands over piece by piece what its own socket holds. A piece that finds no room is left out and
 * tried again at the next such event.
 */
#include "content/TipsOut.h"

#include "content/Sockets.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Holding.h"

void TipsOut::Describe(Description<TipsOut>& type) { type.Extends<Component>(); }

void TipsOut::OnFirstFrame() {
    auto* handler = GetGameObject().GetComponentInParent<DraggableSocketHandler>(true);
    if (handler) handler->onOverSocketStay += {this, &TipsOut::Handler_onOverSocketStay};
}

// A hand or a bag gets the bowl itself.
static bool IsForServing(const Socket& place) {
    // Either tag will do, but a socket without an owner is turned down whatever its tags are.
    return GetOwnerOf(place) && (place.HasTag("KITCHEN_PAN", true) || place.HasTag("KITCHEN_PLATE", true));
}

// An egg cup, say, takes only eggs, and a plate no drink.
static bool IsRoomFor(DraggableSocketHandler& food, Socket& below) {
    return !below.IsFull() && food.HasTag(below.tags) &&
           below.shouldReceiveSocketHandler.AllTrue(&food, nullptr, nullptr);
}

void TipsOut::Handler_onOverSocketStay(Socket* below, const ZoneEventData&, const DraggableEventData& drag) {
    const bool isBelow = below->GetTransform().GetPosition().y < GetTransform().GetPosition().y;
    if (!isBelow || !IsForServing(*below) || drag.draggable->IsInPassing()) return;
    // Room is asked for anew before each piece, because the one before may have taken the last
    // place: with two places free and three pieces, the third stays.
    for (const Ref<DraggableSocketHandler>& food : ListIn<DraggableSocketHandler>(&Need<Socket>()))
        if (food && IsRoomFor(*food, *below)) HandOver(food, below);
}
