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

void TipsOut::Handler_onOverSocketStay(Socket* below, const ZoneEventData&, const DraggableEventData& drag) {
    if (!GetOwnerOf(*below) || drag.draggable->IsInPassing()) return;
    for (const Ref<DraggableSocketHandler>& food : ListIn<DraggableSocketHandler>(&Need<Socket>()))
        if (food && !below->IsFull() && food->HasTag(below->tags)) HandOver(food, below);
}
