/*
 * Empties a vessel that is held over the pan: food with the right tag moves from the vessel's
 * sockets into the pan's own one.
 */
#include "content/toys/FryingPan.h"

#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Holding.h"

void FryingPan::OnCreated() { Need<Socket>().onEnteringOverSocket += {this, &FryingPan::Entered}; }

// No biscuit that is only carried past.
void FryingPan::Entered(Socket*, SocketHandlerBase* vessel, const ZoneEventData&, const DraggableEventData&) {
    for (const Socket* inside : vessel->GetGameObject().GetComponentsInChildren<Socket>())
        for (const Ref<DraggableSocketHandler>& food : ListIn<DraggableSocketHandler>(inside)) {
            // Room is checked for each piece, since the one before may have filled the pan.
            if (!food || !food->HasTag("KITCHEN_PAN", true) || Need<Socket>().IsFull()) continue;
            TakeOutOfSocket(*food);
            Need<Socket>().TryToReceive(*food);
        }
}
