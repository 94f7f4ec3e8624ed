/*
 * Reads the draggables of a boat in the order of their x positions, and moves a single draggable
 * out of its present socket into the boat.
 */
#include "content/second-world/Passengers.h"

#include <algorithm>

#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"

std::vector<Ref<Draggable>> ListPassengers(const Socket& boat) {
    std::vector<Ref<Draggable>> passengers = ListIn<Draggable>(&boat);
    const auto seatOf = [](const auto& passenger) { return passenger->GetTransform().GetPosition().x; };
    // Stable, so passengers with the same x keep the order in which ListIn gave them.
    std::ranges::stable_sort(passengers, {}, seatOf);
    return passengers;
}

void TakeAboard(Socket& boat, Draggable& arrival) {
    auto* handler = arrival.GetComponent<SocketHandlerBase>();
    if (!handler) return;
    // Cleared before the boat is asked, so a refusal leaves the arrival without a socket.
    handler->SetCurrentSocket(nullptr);
    if (!boat.CanReceive(*handler)) return;
    arrival.GetTransform().SetPosition(boat.GetTransform().GetPosition());  // it had stepped aside for others
    boat.TryToReceive(*handler);
}
