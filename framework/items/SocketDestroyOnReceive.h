#pragma once
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"

// What its socket takes disappears: for good, or until it is back in its place.
class SocketDestroyOnReceive : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SocketDestroyOnReceive"};
    static void Describe(Description<SocketDestroyOnReceive>& type);
    void OnFirstFrame() override;

    Ref<Socket> socket;
    bool destroyForever = false;
    bool destroyInactiveChildren = true;  // what is hidden in it goes, too

private:
    void Socket_ReceivedHandler(Socket*, SocketHandlerBase* item);
};
