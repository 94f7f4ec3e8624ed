#pragma once
#include "framework/core/DraggableEventSubscriber.h"

// The shadow below a draggable. Only what stands has one, be it on the floor, on a shelf or on a plate: not
// what is carried, hangs on a hook, or is held or worn by somebody.
class GroundShadow final : public DraggableEventSubscriber {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.GroundShadow"};
    static void Describe(Description<GroundShadow>& type);
    void OnCreated() override;

    Ref<GameObject> shadow;

private:
    void OnPointerMoved(const DragInputData&) override { Show(false); }
    void OnFell(const Collision2D&) { Show(true); }
    void OnGroundPlaced(PlacementCollider*) override { Show(true); }
    void OnSocketReceived(Socket* socket) override;
    void Show(bool isStanding) {
        if (shadow) shadow->SetActive(isStanding);
    }
};
