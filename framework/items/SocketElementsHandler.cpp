/*
 * Watches the socket beside it and acts on the sockets carried by what comes there: their content
 * is thrown out or hidden, and the sockets may be switched off. The context picks the event that
 * starts this, and the handlers filter by it before they call Receive or Remove. The list of
 * affected sockets ties the two together: Receive notes there what it did, and Remove undoes it
 * for those under the thing that leaves.
 */
#include "framework/items/SocketElementsHandler.h"

#include "engine/Log.h"

void SocketElementsHandler::Module::Describe(Description<Module>& type) {
    type.Saved("tags", &Module::tags)
        .Saved("effectType", &Module::effectType)
        .Saved("disable", &Module::disable);
}

void SocketElementsHandler::Describe(Description<SocketElementsHandler>& type) {
    type.Extends<Component>()
        .Saved("context", &SocketElementsHandler::context)
        .Saved("activatingTags", &SocketElementsHandler::activatingTags)
        .Saved("modules", &SocketElementsHandler::modules);
}

void SocketElementsHandler::OnFirstFrame() {
    socket = GetComponent<Socket>();
    if (!socket) {
        Log::Error("SocketElementsHandler needs to be put next to a Socket to function on " + GetName() + "!",
                   this);
        return SetEnabled(false);
    }
    socket->onEnteringOverSocket += {this, &SocketElementsHandler::Entered};
    socket->onExitingFromSocket += {this, &SocketElementsHandler::Exited};
    socket->onReceivingHandlerBase += {this, &SocketElementsHandler::Receiving};
    socket->onReceivedHandlerBase += {this, &SocketElementsHandler::Received};
    socket->onRemovedHandlerBase += {this, &SocketElementsHandler::Removed};
    if (context == ContextType::OnEnter) return;
    // What lies in the socket from the start is treated once, as if it had come. A copy is walked,
    // as Receive may empty or switch off sockets on the way.
    for (const Ref<SocketHandlerBase>& element : std::vector(socket->elements)) Receive(element, true);
}

// What happens on the socket

void SocketElementsHandler::Entered(Socket*, SocketHandlerBase* item, const ZoneEventData&,
                                    const DraggableEventData&) {
    if (context == ContextType::OnEnter) Receive(item);
}
void SocketElementsHandler::Exited(Socket*, SocketHandlerBase* item, const ZoneEventData&,
                                   const DraggableEventData&) {
    if (context == ContextType::OnEnter) Remove(item);
}
void SocketElementsHandler::Receiving(Socket*, SocketHandlerBase* item, ReceiveData&) {
    if (context == ContextType::OnReceiving) Receive(item);
}
void SocketElementsHandler::Received(Socket*, SocketHandlerBase* item) {
    if (context == ContextType::OnReceived) Receive(item);
}
void SocketElementsHandler::Removed(Socket*, SocketHandlerBase* item) {
    // OnReceiving and OnReceived share this end; with OnEnter, it is Exited that ends it.
    if (context != ContextType::OnEnter) Remove(item);
}

// What it does to the sockets that come along

void SocketElementsHandler::Receive(SocketHandlerBase* item, bool wasHere) {
    auto* handler = As<DraggableSocketHandler>(item);
    if (!enabled || !handler || !handler->HasTag(activatingTags)) return;
    for (Socket* carried : handler->GetGameObject().GetComponentsInChildren<Socket>()) {
        auto fits = [&](const Module& module) { return carried->HasTag(module.tags); };
        const auto module = std::ranges::find_if(modules, fits);
        // The watched socket itself is left out, and so is one that is already noted: a repeated
        // event must not hide or empty it twice.
        if (carried == socket || module == modules.end() || IsAffected(*carried)) continue;
        // The note carries its own copy of the disable flag, so Remove can undo this without
        // looking for the module again.
        affected.push_back({carried, module->disable, {}});
        if (module->effectType == EffectType::Hide) {
            if (wasHere) affected.back().hidden.TakeUpContent(*carried);
            affected.back().hidden.HideContent(*carried);
        } else if (!wasHere) {  // else what lies there came later
            carried->TryToRemoveAll(true, false);
        }
        if (affected.back().disabled) carried->SetEnabled(false);
    }
}

bool SocketElementsHandler::IsAffected(const Socket& carried) const {
    return std::ranges::any_of(affected, [&](const Affected& other) { return other.socket == &carried; });
}

void SocketElementsHandler::Remove(SocketHandlerBase* item) {
    if (!enabled || !item) return;
    // What stays goes to the front; what lies under the leaving thing, or has lost its socket,
    // goes to the back. Of A, B and C with only B on the tray, A and C stay and B is released.
    auto end = std::partition(affected.begin(), affected.end(), [&](const Affected& other) {
        return other.socket && !other.socket->GetTransform().IsChildOf(item->GetTransform());
    });
    // Moved out of the list before anything is undone, so that events raised by showing and
    // enabling may change the list without upsetting this loop.
    std::vector<Affected> released(std::make_move_iterator(end), std::make_move_iterator(affected.end()));
    affected.erase(end, affected.end());
    for (Affected& other : released) {
        other.hidden.ShowAgain();
        // The socket may be gone by now, but what was hidden is shown all the same.
        if (other.socket && other.disabled) other.socket->SetEnabled(true);
    }
}
