#pragma once
#include "framework/core/Zone.h"
#include "framework/events/FrameworkEvent.h"
#include "framework/events/Interogation.h"

class Socket;
struct ReceiveData;

// What makes an object receivable by sockets. It has its say, knows the socket that holds it, and tells all
// steps.
class SocketHandlerBase : public Component {
public:
    struct FrameworkSocketDelegate : FrameworkEvent<Socket*> {
        static constexpr TypeName Stored{"Core",
                                         "Framework.Core.Sockets.SocketHandlerBase+FrameworkSocketDelegate"};
    };

    static constexpr TypeName Stored{"Core", "Framework.Core.Sockets.SocketHandlerBase"};
    static void Describe(Description<SocketHandlerBase>& type);

    // The socket asks. Without zone and drag data, nobody is dropping: code hands the object over.
    virtual bool ShouldBeReceivedBySocket(Socket& socket, const ZoneEventData* stay,
                                          const DraggableEventData* drag);
    virtual bool ShouldBeRemovedFromSocket(Socket& socket) {
        return shouldBeRemovedFromSocket.AllTrue(&socket);
    }
    virtual bool OnlyHoverAndDontReceive(Socket&) { return false; }

    // The socket tells, in this order.
    virtual void OnOverSocketEnter(Socket& socket, const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void OnOverSocketStay(Socket& socket, const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void OnOverSocketDrag(Socket& socket, const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void OnOverSocketExit(Socket& socket, const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void ReceivingBySocket(Socket& socket, const ZoneEventData* stay, const ReceiveData& data);
    // Among its elements, it sets out for its place. Whoever overrides this tells of the arrival: here by
    // calling this one, and on the socket by DispatchReceivedEvent.
    virtual void ReceivedBySocket(Socket& socket, const ZoneEventData* stay, const ReceiveData& data);
    virtual void RemovingFromSocket(Socket&) {}
    virtual void RemovedFromSocket(Socket& socket, bool setNullParent);
    virtual void DropInFront(Zone*) {}

    virtual bool DiscardFromCurrentSocket() = 0;  // it drops in front of it; true when it ends in no socket

    // From the moment in which the socket takes it, before it is there.
    Socket* GetCurrentSocket() const { return currentSocket; }
    bool InSocket() const { return currentSocket; }
    // Both sides of the holding change here and nowhere else.
    void SetCurrentSocket(Socket* socket, bool isElement = false);

    Interogation<Socket*, const ZoneEventData*, const DraggableEventData*> shouldBeReceivedBySocket;
    Interogation<Socket*> shouldBeRemovedFromSocket;

    // Another object comes or goes in the same socket.
    Event<SocketHandlerBase*> onSocketRemovingAction, onSocketReceivingAction, onSocketRemovedAction,
        onSocketReceivedAction;
    Event<Socket*> onReceivingBySocket, onReceivedBySocket, onRemovedFromSocket;
    Event<Socket*, const ZoneEventData&, const DraggableEventData&> onOverSocketEnter, onOverSocketExit,
        onOverSocketStay, onOverSocketDrag;
    FrameworkSocketDelegate socketEnter, socketExit, socketReceiving, socketReceived, socketRemove;
    FrameworkEventTransform SendEnterExitTarget, SendReceiveRemoveTarget;  // with the socket's transform

protected:
    void BeforeDestruction() override;

private:
    Ref<Socket> currentSocket;
};
