/*
 * Keeps the link between an object and its socket, and passes on what the socket tells. The link
 * has two ends, currentSocket here and elements in the socket, and SetCurrentSocket changes both
 * without raising an event. The methods that tell of hovering, receiving and removal only forward
 * to listeners and leave the link as it is, so calling them does not move the object into or out
 * of a socket.
 */
#include "framework/core/SocketHandlerBase.h"

#include "framework/core/Socket.h"

void SocketHandlerBase::Describe(Description<SocketHandlerBase>& type) {
    type.Extends<Component>()
        .Saved("socketEnter", &SocketHandlerBase::socketEnter)
        .Saved("socketExit", &SocketHandlerBase::socketExit)
        .Saved("socketReceiving", &SocketHandlerBase::socketReceiving)
        .Saved("socketReceived", &SocketHandlerBase::socketReceived)
        .Saved("socketRemove", &SocketHandlerBase::socketRemove)
        .Saved("SendEnterExitTarget", &SocketHandlerBase::SendEnterExitTarget)
        .Saved("SendReceiveRemoveTarget", &SocketHandlerBase::SendReceiveRemoveTarget)
        .Saved("currentSocket", &SocketHandlerBase::currentSocket)
        .Designers("DiscardFromCurrentSocket", &SocketHandlerBase::DiscardFromCurrentSocket)
        .Raises("onSocketReceivingAction", &SocketHandlerBase::onSocketReceivingAction)
        .Raises("onSocketReceivedAction", &SocketHandlerBase::onSocketReceivedAction)
        .Raises("onSocketRemovingAction", &SocketHandlerBase::onSocketRemovingAction)
        .Raises("onSocketRemovedAction", &SocketHandlerBase::onSocketRemovedAction)
        .Raises("onOverSocketEnter", &SocketHandlerBase::onOverSocketEnter)
        .Raises("onOverSocketExit", &SocketHandlerBase::onOverSocketExit)
        .Raises("onOverSocketStay", &SocketHandlerBase::onOverSocketStay)
        .Raises("onOverSocketDrag", &SocketHandlerBase::onOverSocketDrag)
        .Raises("onReceivingBySocket", &SocketHandlerBase::onReceivingBySocket)
        .Raises("onReceivedBySocket", &SocketHandlerBase::onReceivedBySocket)
        .Raises("onRemovedFromSocket", &SocketHandlerBase::onRemovedFromSocket);
}

// Takes the object out of its socket's elements, so that no entry for it stays behind. This raises
// none of the removal events.
void SocketHandlerBase::BeforeDestruction() {
    Component::BeforeDestruction();
    SetCurrentSocket(nullptr);
}

// Stay and drag reach the listeners as they are, so these must expect null when code hands the
// object over.
bool SocketHandlerBase::ShouldBeReceivedBySocket(Socket& socket, const ZoneEventData* stay,
                                                 const DraggableEventData* drag) {
    return shouldBeReceivedBySocket.AllTrue(&socket, stay, drag);
}

void SocketHandlerBase::SetCurrentSocket(Socket* socket, bool isElement) {
    // The list holds Refs, so a Ref to this object is what the search and the erasing compare
    // with.
    const Ref<SocketHandlerBase> me = this;
    // Leaves the old list before the pointer to it is overwritten. For the same socket nothing is
    // erased, so the object keeps its rank by age: in A, B, setting A again leaves A, B.
    if (currentSocket && currentSocket != socket) std::erase(currentSocket->elements, me);
    currentSocket = socket;
    // The count prevents a second entry, which would make the socket seem fuller than it is.
    // Passing the same socket with isElement false does not take an existing entry out.
    if (socket && isElement && !std::ranges::count(socket->elements, me)) socket->elements.push_back(me);
}

// The event with the full data goes first, then the saved one with the socket alone, and the
// transform last. Exit keeps the same order.
void SocketHandlerBase::OnOverSocketEnter(Socket& socket, const ZoneEventData& stay,
                                          const DraggableEventData& drag) {
    onOverSocketEnter(&socket, stay, drag);
    socketEnter(&socket);
    SendEnterExitTarget(&socket.GetTransform());
}

void SocketHandlerBase::OnOverSocketStay(Socket& socket, const ZoneEventData& stay,
                                         const DraggableEventData& drag) {
    onOverSocketStay(&socket, stay, drag);
}

void SocketHandlerBase::OnOverSocketDrag(Socket& socket, const ZoneEventData& stay,
                                         const DraggableEventData& drag) {
    onOverSocketDrag(&socket, stay, drag);
}

void SocketHandlerBase::OnOverSocketExit(Socket& socket, const ZoneEventData& stay,
                                         const DraggableEventData& drag) {
    onOverSocketExit(&socket, stay, drag);
    socketExit(&socket);
    SendEnterExitTarget(&socket.GetTransform());
}

// Here the transform goes out first, before both events, the reverse of hovering. The stay and
// receive data are not passed on, so whoever needs them has to override this.
void SocketHandlerBase::ReceivingBySocket(Socket& socket, const ZoneEventData*, const ReceiveData&) {
    SendReceiveRemoveTarget(&socket.GetTransform());
    onReceivingBySocket(&socket);
    socketReceiving(&socket);
}

void SocketHandlerBase::ReceivedBySocket(Socket& socket, const ZoneEventData*, const ReceiveData&) {
    SendReceiveRemoveTarget(&socket.GetTransform());
    onReceivedBySocket(&socket);
    socketReceived(&socket);
}

// The flag for the parent is ignored here, and the object's transform is left alone.
void SocketHandlerBase::RemovedFromSocket(Socket& socket, bool) {
    SendReceiveRemoveTarget(&socket.GetTransform());
    onRemovedFromSocket(&socket);
    socketRemove(&socket);
}
