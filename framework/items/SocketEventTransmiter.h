#pragma once
#include "framework/core/DraggableSocketHandler.h"

// On a tray: what lies on it meets the sockets that the tray is held over, as if it were held there itself.
class SocketEventTransmiter : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SocketEventTransmiter"};
    static void Describe(Description<SocketEventTransmiter>& type) { type.Extends<Component>(); }
    void OnFirstFrame() override;

private:
    bool IsHeldTo(Socket* over, const ZoneEventData* stay, const DraggableEventData* drag);

    using Step = void (SocketHandlerBase::*)(Socket&, const ZoneEventData&, const DraggableEventData&);
    template <Step Tell>
    void Pass(Socket* over, const ZoneEventData& stay, const DraggableEventData& drag);

    Ref<Socket> targetSocket;
};
