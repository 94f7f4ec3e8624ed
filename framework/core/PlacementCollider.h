#pragma once
#include "engine/objects/Transform.h"
#include "framework/core/IHoldGameObject.h"
#include "framework/events/Interogation.h"

class Collider2D;
class Draggable;

// A surface that things are put down on or fall onto. It keeps them as children and draws them in order.
class PlacementCollider : public Component, public IHoldGameObject {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.PlacementCollider"};
    static void Describe(Description<PlacementCollider>& type);
    void OnFirstFrame() override { UpdateOrder(); }
    void OnChildrenChanged() override { UpdateOrder(); }

    bool CanHoldCollider(Collider2D* collider) const { return canHoldCollider.AllTrue(collider); }
    bool CanHold(GameObject& object) override;
    bool IsHoldingMe(GameObject& object) override;
    void HoldMe(GameObject& object) override;

    Collider2D* GetEventCollider();
    std::vector<Draggable*> GetChildDraggables() const;
    void UpdateOrder();
    void UpdateOrder(Draggable& draggable);

    Interogation<Collider2D*> canHoldCollider;

private:
    Ref<Collider2D> eventCollider;
};
