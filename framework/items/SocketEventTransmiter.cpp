/*
 * Passes what a carried handler meets over a socket on to each thing in the socket beside this
 * component. One template, Pass, serves entering, leaving, dragging and staying alike. IsHeldTo
 * answers the handler's question whether a socket may receive it, and wants a closer aim at a
 * mouth.
 */
#include "framework/items/SocketEventTransmiter.h"

#include <algorithm>

#include "engine/Log.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"

using Self = SocketEventTransmiter;

void Self::OnFirstFrame() {
    auto* handler = GetGameObject().GetComponentInParent<DraggableSocketHandler>(true);
    targetSocket = GetComponent<Socket>();
    const std::string me = GetName() + " " + GetTypeName();
    if (!handler) return Log::Error(me + " Requires a DraggableSocketHandler!", this);
    if (!targetSocket) return Log::Error(me + " Requires a Socket!", this);
    handler->onOverSocketEnter += {this, &Self::Pass<&SocketHandlerBase::OnOverSocketEnter>};
    handler->onOverSocketExit += {this, &Self::Pass<&SocketHandlerBase::OnOverSocketExit>};
    handler->onOverSocketDrag += {this, &Self::Pass<&SocketHandlerBase::OnOverSocketDrag>};
    handler->onOverSocketStay += {this, &Self::Pass<&SocketHandlerBase::OnOverSocketStay>};
    handler->shouldBeReceivedBySocket += {this, &Self::IsHeldTo};
}

// It may be wide, and touches mouths past which food is only carried. Drinks need no such care.
bool Self::IsHeldTo(Socket* over, const ZoneEventData* stay, const DraggableEventData* drag) {
    // Only a loaded tray over a mouth is measured; an empty one, another kind of socket or a
    // missing event passes at once.
    if (!stay || !drag || !targetSocket || targetSocket->Count() == 0 || !over->IsFor("CHARACTER_MOUTH"))
        return true;
    const Collider2D& mouth = *over->zone->zoneCollider;
    // Either the finger is in the mouth, or something on the tray covers the middle of it.
    return mouth.OverlapPoint(drag->worldPointerPosition) ||
           std::ranges::any_of(ListIn<Draggable>(targetSocket), [&](const Draggable* load) {
               return load->draggableCollider->OverlapPoint(mouth.GetBounds().Center());
           });
}

template <Self::Step Tell>
void Self::Pass(Socket* over, const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled || !targetSocket) return;
    // A copy is walked, since a thing may leave the tray or vanish when it is told.
    for (const Ref<SocketHandlerBase>& element : std::vector(targetSocket->elements))
        if (element) (element.Get()->*Tell)(*over, stay, drag);
}
