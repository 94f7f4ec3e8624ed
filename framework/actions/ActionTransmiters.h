#pragma once
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Socket.h"

// Points an action at what came to a socket, or left it, and raises the event that gives the command. An
// event without an action is never raised.
class SocketActionTransmiter : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.SocketActionTransmiter"};
    static void Describe(Description<SocketActionTransmiter>& type);
    void OnFirstFrame() override;

    Ref<Socket> socket;          // its own, when nothing else is said
    Array<Ref<SocketTag>> tags;  // only a socket with one of these counts, unless it is empty
    FrameworkEvent<> OnSocketReceiving, OnSocketReceived, OnSocketRemoved;

private:
    void Receiving(Socket*, SocketHandlerBase* handler, ReceiveData&) { Raise(OnSocketReceiving, handler); }
    void Received(Socket*, SocketHandlerBase* handler) { Raise(OnSocketReceived, handler); }
    void Removed(Socket*, SocketHandlerBase* handler) { Raise(OnSocketRemoved, handler); }
    void Raise(const FrameworkEvent<>& event, SocketHandlerBase* handler);
};

// The same for what is carried into a zone and out of it.
class ZoneActionTransmiter : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ZoneActionTransmiter"};
    static void Describe(Description<ZoneActionTransmiter>& type);
    void OnFirstFrame() override;

    Ref<Zone> zone;
    Array<Ref<SocketTag>> tags;                // of the draggable
    bool ignoreAfterRemovedFromSocket = true;  // what is taken out of a socket in the zone was there before
    FrameworkEvent<> OnZoneEnter, OnZoneExit;

private:
    void Enter(const ZoneEventData&, const DraggableEventData& drag);
    void Exit(const ZoneEventData&, const DraggableEventData& drag);
    void Removed(Socket*) { removingFromSocket = true; }
    bool Aim(const FrameworkEvent<>& event, DraggableSocketHandler* handler) const;

    bool removingFromSocket = false;  // whoever it was
};
