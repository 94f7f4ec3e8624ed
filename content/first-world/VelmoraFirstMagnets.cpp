/*
 * Drags its object by the point where the finger took hold: the press stores the distance in grip,
 * and holding or letting go moves the object through MoveTo, which keeps it between two corners.
 */
#include "content/first-world/VelmoraFirstMagnets.h"

#include <algorithm>
#include <limits>

void VelmoraFirstMagnets::Describe(Description<VelmoraFirstMagnets>& type) {
    type.Extends<Component>().Saved("min", &VelmoraFirstMagnets::min).Saved("max", &VelmoraFirstMagnets::max);
}

void VelmoraFirstMagnets::OnFirstFrame() {
    auto& clickable = Need<Clickable>();
    clickable.onPointerDown += {this, &VelmoraFirstMagnets::Clickable_OnPointerDown};
    clickable.onPointerHold += {this, &VelmoraFirstMagnets::Clickable_OnPointerHold};
    clickable.onPointerUp += {this, &VelmoraFirstMagnets::Clickable_OnPointerUp};
}

void VelmoraFirstMagnets::Clickable_OnPointerDown(const DownInputData& data) {
    // Pressed at x = 4 with its middle at 5, it keeps a grip of 1, so a finger at 6 puts it at 7
    // and it doesn't jump.
    grip = Vector2(GetTransform().GetPosition()) - data.worldPosition;
    GetTransform().SetSiblingIndex(std::numeric_limits<int>::max());  // before all others
}

void VelmoraFirstMagnets::Clickable_OnPointerHold(const HoldInputData& data) { MoveTo(data.worldPosition); }

// A discarded release comes from nowhere.
void VelmoraFirstMagnets::Clickable_OnPointerUp(const UpInputData& data) {
    if (!data.discarded) MoveTo(data.worldPosition);
}

void VelmoraFirstMagnets::MoveTo(Vector2 finger) {
    const Vector2 at = finger + grip;
    const Vector3 low = min->GetPosition(), high = max->GetPosition();
    // std::clamp needs a low bound that is not above the high one. If min.x is 4 and max.x is 1, x
    // is held at 4.
    GetTransform().SetPosition({std::clamp(at.x, low.x, std::max(low.x, high.x)),
                                std::clamp(at.y, low.y, std::max(low.y, high.y)),
                                GetTransform().GetPosition().z});
}
