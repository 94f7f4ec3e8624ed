/*
 * Fills vessels along two paths that share one color: bit by bit at each hover event while a
 * vessel is held lower than the socket, and through Fill when the socket receives one. Things
 * without a LiquidItem pass through both unchanged.
 */
#include "content/OpenWater.h"

#include "framework/items/LiquidItem.h"
#include "serializer/WithoutSavedForm.h"

constexpr float FillingSpeed = 0.8f;  // a second

void OpenWater::Describe(Description<OpenWater>& type) {
    type.Extends<Component, WithoutSavedForm>().SceneOnly("color", &OpenWater::color);
}

void OpenWater::OnCreated() {
    Need<Socket>().onStayingOverSocket += {this, &OpenWater::Socket_onStayingOverSocket};
    Need<Socket>().onReceivedHandlerBase += {this, &OpenWater::Socket_onReceivedHandlerBase};
}

void OpenWater::Socket_onStayingOverSocket(Socket* socket, SocketHandlerBase* held, const ZoneEventData&,
                                           const DraggableEventData& drag) {
    auto* vessel = held->GetComponent<LiquidItem>();
    // Heights of the two origins are compared, so a vessel level with the socket does not count as
    // dipped yet.
    const bool isDipped = held->GetTransform().GetPosition().y < socket->GetTransform().GetPosition().y;
    if (vessel && isDipped && !drag.draggable->IsInPassing())
        vessel->ChangeAmount(FillingSpeed, color, false);
}

void OpenWater::Socket_onReceivedHandlerBase(Socket*, SocketHandlerBase* item) {
    auto* vessel = item ? item->GetComponent<LiquidItem>() : nullptr;
    if (vessel) vessel->Fill(color);
}
