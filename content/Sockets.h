#pragma once
#include "framework/core/Socket.h"

// Takes something out of the socket that holds it, and gives it to another, also while one of them tells its
// listeners of it. None when either refuses.
SocketHandlerBase* HandOver(SocketHandlerBase* what, Socket* to);

// The first thing, or the first of a kind, that is in it.
template <class T = SocketHandlerBase>
T* ContentOf(const Socket* socket) {
    return socket ? socket->GetGameObject().GetComponentInChildren<T>() : nullptr;
}
