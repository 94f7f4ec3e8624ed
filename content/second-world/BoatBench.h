#pragma once
#include "framework/core/Socket.h"

// Beside a boat's socket: who sits in it moves up for the next one.
class BoatBench : public Component {
public:
    static constexpr TypeName Stored{"Content", "Content.BoatBench"};
    static void Describe(Description<BoatBench>& type);
    void OnCreated() override;

    float width = 2;  // from the first seat to the last

private:
    void Socket_onReceivedHandlerBase(Socket* socket, SocketHandlerBase*);
};
