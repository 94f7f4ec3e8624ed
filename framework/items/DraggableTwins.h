#pragma once
#include "framework/core/Socket.h"
#include "framework/items/HiddenThings.h"

// Things that come in sets, like shoes: put into one socket, the thing stands in those beside it, too.
// Whichever is picked up, the finger holds the real one, and the others are gone.
class DraggableTwins : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DraggableTwins"};
    static void Describe(Description<DraggableTwins>& type);
    void OnCreated() override;

    void DestroyClones();

    Array<Ref<SocketTag>> cloneSockets;
    Array<Ref<SocketTag>> originalSocketTags;  // where the real one makes others; empty: anywhere
    int nthSocketParent = 0;                   // below which the other sockets are
    Ref<SocketHandlerBase> socketHandlerBase;
    List<Ref<DraggableTwins>> clones;
    Ref<DraggableTwins> original;  // of a copy

private:
    void Draggable_ReceivedBySocket(Socket* socket);
    void Draggable_RemovedFromSocket(Socket* socket);
    void Listen(bool received, bool removed);
    void MakeClone(Socket& sibling);
    void HandOverToOriginal();
    bool IsPreview() const;

    HiddenThings hidden;
};
