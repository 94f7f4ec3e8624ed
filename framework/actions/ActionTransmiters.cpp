/*
 * Links sockets and zones to actions that do not know beforehand what they will act on. On the
 * first frame each component subscribes to its socket or zone; when something arrives or leaves,
 * PointAction writes it into an action among the event's listeners, and the event is raised to run
 * it. Tags and enabled are checked before the target is touched, so an unwanted object leaves the
 * action as it was.
 */
#include "framework/actions/ActionTransmiters.h"

#include "engine/Log.h"
#include "framework/actions/ActionBase.h"

// The first action among the listeners gets the target. False when there is none.
static bool PointAction(const FrameworkEvent<>& event, Transform& target) {
    for (const FrameworkEventListener& listener : event.listeners)
        if (auto* action = As<ActionBase>(listener.targetObject)) {
            // Later actions in the same event keep their own target, though the event goes to them
            // too.
            action->target = &target;
            return true;
        }
    return false;
}

void SocketActionTransmiter::Describe(Description<SocketActionTransmiter>& type) {
    type.Extends<Component>()
        .Saved("socket", &SocketActionTransmiter::socket)
        .Saved("tags", &SocketActionTransmiter::tags)
        .Saved("OnSocketReceiving", &SocketActionTransmiter::OnSocketReceiving)
        .Saved("OnSocketReceived", &SocketActionTransmiter::OnSocketReceived)
        .Saved("OnSocketRemoved", &SocketActionTransmiter::OnSocketRemoved);
}

void SocketActionTransmiter::OnFirstFrame() {
    if (!socket) socket = GetComponent<Socket>();
    if (!socket) return Log::Error(GetTypeName() + " required socket missing from " + GetName(), this);
    socket->onReceivingHandlerBase += {this, &SocketActionTransmiter::Receiving};
    socket->onReceivedHandlerBase += {this, &SocketActionTransmiter::Received};
    socket->onRemovedHandlerBase += {this, &SocketActionTransmiter::Removed};
}

void SocketActionTransmiter::Raise(const FrameworkEvent<>& event, SocketHandlerBase* handler) {
    // It is the socket that must carry a tag here, while the zone's Aim asks the handler.
    if (!enabled || (!tags.empty() && !socket->HasTag(tags))) return;
    if (PointAction(event, handler->GetTransform())) event();
}

void ZoneActionTransmiter::Describe(Description<ZoneActionTransmiter>& type) {
    type.Extends<Component>()
        .Saved("zone", &ZoneActionTransmiter::zone)
        .Saved("tags", &ZoneActionTransmiter::tags)
        .Saved("ignoreAfterRemovedFromSocket", &ZoneActionTransmiter::ignoreAfterRemovedFromSocket)
        .Saved("OnZoneEnter", &ZoneActionTransmiter::OnZoneEnter)
        .Saved("OnZoneExit", &ZoneActionTransmiter::OnZoneExit);
}

void ZoneActionTransmiter::OnFirstFrame() {
    if (!zone) zone = GetComponent<Zone>();
    if (!zone) return Log::Error(GetTypeName() + " required zone missing from " + GetName(), this);
    zone->onDraggableEnter += {this, &ZoneActionTransmiter::Enter};
    zone->onDraggableExit += {this, &ZoneActionTransmiter::Exit};
}

bool ZoneActionTransmiter::Aim(const FrameworkEvent<>& event, DraggableSocketHandler* handler) const {
    // What is carried may have no handler; it then counts as unwanted and sets no target.
    if (!handler || (!tags.empty() && !handler->HasTag(tags))) return false;
    return PointAction(event, handler->GetTransform());
}

void ZoneActionTransmiter::Enter(const ZoneEventData&, const DraggableEventData& drag) {
    // After a removal from a socket, entries are passed over until an Exit clears the flag.
    if (!enabled || (ignoreAfterRemovedFromSocket && removingFromSocket)) return;
    auto* handler = drag.draggable->GetComponent<DraggableSocketHandler>();
    if (!Aim(OnZoneEnter, handler)) return;
    if (ignoreAfterRemovedFromSocket) {
        // Taking the handler off first keeps one subscription for a draggable that enters again
        // and again.
        handler->onRemovedFromSocket -= {this, &ZoneActionTransmiter::Removed};
        handler->onRemovedFromSocket += {this, &ZoneActionTransmiter::Removed};
    }
    OnZoneEnter();
}

void ZoneActionTransmiter::Exit(const ZoneEventData&, const DraggableEventData& drag) {
    if (!enabled) return;
    // Cleared before the tags are asked, so a draggable that they refuse ends the wait as well.
    removingFromSocket = false;
    if (Aim(OnZoneExit, drag.draggable->GetComponent<DraggableSocketHandler>())) OnZoneExit();
}
