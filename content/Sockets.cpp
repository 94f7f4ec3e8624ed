/*
 * Moves a thing between sockets in a fixed order: the old one lets go, the thing is put at the new
 * one's middle, and only then is the new one asked to take it.
 */
#include "content/Sockets.h"

SocketHandlerBase* HandOver(SocketHandlerBase* what, Socket* to) {
    if (!what || !to) return nullptr;
    Socket* from = what->GetCurrentSocket();
    if (from == to) return what;
    // A refusal here returns before parent or position is touched.
    if (from && !from->TryToRemove(*what, false, true)) return nullptr;
    what->GetTransform().SetParent(&to->GetTransform());
    what->GetTransform().SetLocalPosition({});
    return to->TryToReceive(*what) ? what : nullptr;
}
