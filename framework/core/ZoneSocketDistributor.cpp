/*
 * Turns a drop on the zone into an offer to the sockets gathered at the first frame. The drop
 * handler takes the draggable's handler out of its present socket if that is one of these, puts
 * the sockets in the order that distributeSettings asks for, and offers it to one after another
 * until one takes it.
 */
#include "framework/core/ZoneSocketDistributor.h"

#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Holding.h"
#include "framework/utility/ListExtensions.h"

constexpr float Reach = 100, ElbowRoom = 0.6f;

void ZoneSocketDistributor::Describe(Description<ZoneSocketDistributor>& type) {
    type.Extends<Zone>().Saved("distributeSettings", &ZoneSocketDistributor::distributeSettings);
}

// Whoever sits there since an earlier visit has sockets, too, and so have bags.
void ZoneSocketDistributor::OnFirstFrame() {
    const Draggable* own = GetOwnerOf(*this);
    for (Socket* socket : GetGameObject().GetComponentsInChildren<Socket>(true))
        if (GetOwnerOf(*socket) == own) Sockets.push_back(socket);
}

bool ZoneSocketDistributor::Distributes(const Socket& socket) {
    return socket.zone && socket.zone->GetComponent<ZoneSocketDistributor>();
}

// The sockets in reach that have room, nearest first. The more stands in one, the farther it seems.
static std::vector<Ref<Socket>> ByDistance(std::vector<Ref<Socket>> sockets,
                                           DraggableSocketHandler* handler) {
    if (!handler) return {};
    auto distance = [&](const Ref<Socket>& socket) {
        return (socket->GetTransform().GetPosition() - handler->GetTransform().GetPosition()).Length();
    };
    // This must come before the sort, whose key dereferences every socket it is given.
    std::erase_if(sockets, [&](const Ref<Socket>& socket) {
        return !socket || !socket->CanReceive(*handler) || distance(socket) >= Reach;
    });
    std::ranges::stable_sort(sockets, {}, [&](const Ref<Socket>& socket) {
        // A count of 3 adds 3 * 3 * 0.6 = 5.4 to the distance, so an empty socket less than 5.4
        // farther away comes first.
        return distance(socket) + socket->Count() * socket->Count() * ElbowRoom;
    });
    return sockets;
}

void ZoneSocketDistributor::OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag) {
    auto* handler = enabled && drag.draggable ? drag.draggable->GetComponent<SocketHandlerBase>() : nullptr;
    if (!handler) return;
    Ref<Socket> current = handler->GetCurrentSocket();
    // The handler leaves its old socket before room and counts are looked at below.
    if (current && std::ranges::find(Sockets, current) != Sockets.end())
        current->TryToRemove(*handler, false);

    // Sorting and shuffling work on this copy, because FirstFree relies on Sockets keeping its
    // order.
    std::vector<Ref<Socket>> order = Sockets;
    if (distributeSettings == DistributeSettings::Closest)
        order = ByDistance(Sockets, drag.draggable->GetComponent<DraggableSocketHandler>());
    if (distributeSettings == DistributeSettings::Random) Shuffle(order);
    for (const Ref<Socket>& socket : order)
        if (socket && socket->TryToReceive(*handler, &stay, &drag)) return;
}
