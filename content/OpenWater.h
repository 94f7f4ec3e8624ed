#pragma once
#include "framework/core/Socket.h"

// Beside the socket in which things float: a vessel that is held into the water or let go in it fills with it.
class OpenWater : public Component {
public:
    static constexpr TypeName Stored{"Content", "Content.OpenWater"};
    static void Describe(Description<OpenWater>& type);
    void OnCreated() override;

    Color color = Color::White();

private:
    void Socket_onStayingOverSocket(Socket* socket, SocketHandlerBase* held, const ZoneEventData&,
                                    const DraggableEventData&);
    void Socket_onReceivedHandlerBase(Socket*, SocketHandlerBase* item);
};
