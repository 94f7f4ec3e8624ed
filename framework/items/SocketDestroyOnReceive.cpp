/*
 * Takes whatever the socket receives out of it again and destroys it, together with the draggables
 * inside it. They are gathered first, then the socket lets go of the thing, and then each is freed
 * from its own socket and destroyed.
 */
#include "framework/items/SocketDestroyOnReceive.h"

#include "engine/Log.h"

void SocketDestroyOnReceive::Describe(Description<SocketDestroyOnReceive>& type) {
    type.Extends<Component>()
        .Saved("socket", &SocketDestroyOnReceive::socket)
        .Saved("destroyForever", &SocketDestroyOnReceive::destroyForever)
        .Saved("destroyInactiveChildren", &SocketDestroyOnReceive::destroyInactiveChildren);
}

void SocketDestroyOnReceive::OnFirstFrame() {
    if (!socket) socket = GetGameObject().GetComponentInChildren<Socket>();
    if (!socket) return Log::Error(GetTypeName() + " missing socket component on " + GetName(), this);
    socket->onReceivedHandlerBase += {this, &SocketDestroyOnReceive::Socket_ReceivedHandler};
}

void SocketDestroyOnReceive::Socket_ReceivedHandler(Socket*, SocketHandlerBase* item) {
    // Held as Ref and checked at each turn, since the end of one may take along others that are
    // nested in it.
    std::vector<Ref<Draggable>> doomed;
    for (auto* draggable : item->GetGameObject().GetComponentsInChildren<Draggable>(destroyInactiveChildren))
        doomed.push_back(draggable);
    socket->TryToRemove(*item, false);
    for (const Ref<Draggable>& draggable : doomed) {
        auto* handler = draggable ? draggable->GetComponent<SocketHandlerBase>() : nullptr;
        if (handler && !handler->DiscardFromCurrentSocket()) continue;  // shut in a bag, it returns with it
        // Checked once more, because leaving its socket came in between.
        if (draggable) draggable->DestroyMe(destroyForever, true, true);
    }
}
