/*
 * Collects what other fingers hold and adds it to a circle query. GetInOtherHands goes through the
 * inputs of the InputManager; FindAround starts from what physics reports and then tests the
 * colliders of those held things by hand.
 */
#include "framework/core/OtherHands.h"

#include <algorithm>

#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/DraggableBase.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"

std::vector<DraggableBase*> GetInOtherHands(const Component& thing) {
    std::vector<DraggableBase*> others;
    const auto* input = ManagerRunner::Find<InputManager>();
    for (IInput* held : input ? input->GetInputs() : std::vector<IInput*>()) {
        auto* other = dynamic_cast<DraggableBase*>(held);
        const Rigidbody2D* body = other && &other->GetGameObject() != &thing.GetGameObject()
                                      ? other->draggableRigidbody2D.Get()
                                      : nullptr;
        // A held thing whose body is still simulated is left to the physics query; listing it here
        // too could bring its colliders twice.
        if (body && !body->IsSimulated()) others.push_back(other);
    }
    return others;
}

std::vector<Collider2D*> FindAround(Vector2 center, float radius, LayerMask layers, const Component& thing) {
    const auto near = Physics2D::OverlapCircle(center, radius, {layers});
    std::vector<Collider2D*> found(near.begin(), near.end());
    for (const DraggableBase* other : GetInOtherHands(thing))
        for (auto* part : other->GetGameObject().GetComponentsInChildren<Collider2D>()) {
            const Rect body = part->GetBounds();
            // The point of the box nearest to the centre: for a centre at (0, 0) and a box from
            // (2, -1) to (4, 1) it is (2, 0), which a radius of 2.5 reaches but one of exactly 2
            // does not.
            const Vector2 nearest{std::clamp(center.x, body.x, body.Max().x),
                                  std::clamp(center.y, body.y, body.Max().y)};
            if (part->IsEnabled() && layers.Contains(part->GetGameObject().layer) &&
                (nearest - center).Length() < radius)
                found.push_back(part);
        }
    return found;
}
