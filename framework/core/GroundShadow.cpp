#include "framework/core/GroundShadow.h"

constexpr const char* StandingPlaces[] = {"SHELF", "KITCHEN_PLATE", "KITCHEN_STOVE", "KITCHEN_TRAY"};

void GroundShadow::Describe(Description<GroundShadow>& type) {
    type.Extends<DraggableEventSubscriber>().Saved("shadow", &GroundShadow::shadow);
}

void GroundShadow::OnCreated() {
    DraggableEventSubscriber::OnCreated();
    if (Draggable* draggable = GetOwner()) draggable->fellDown += {this, &GroundShadow::OnFell};
}

void GroundShadow::OnSocketReceived(Socket* socket) {
    Show(std::ranges::any_of(StandingPlaces, [&](const char* use) { return socket->IsFor(use); }));
}
