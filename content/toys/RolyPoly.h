#pragma once
#include "framework/core/DraggableEventSubscriber.h"

// Leans over when it is poked or put down, rocks to and fro, and always stands up again.
class RolyPoly : public DraggableEventSubscriber {
public:
    static constexpr TypeName Stored{"Content", "Content.RolyPoly"};
    static void Describe(Description<RolyPoly>& type);
    void OnUpdate() override;

    Ref<Transform> look;  // what leans, about its own position

protected:
    void OnPointerTap(const UpInputData& tap) override;
    void OnGroundPlaced(PlacementCollider*) override { Push(PutDownPush); }
    void OnGroundDropped(const Collision2D&) override { Push(PutDownPush); }

private:
    static constexpr float PutDownPush = 60;
    void Push(float strength) { speed += strength; }

    float lean = 0, speed = 0;  // in degrees, and degrees per second
};
