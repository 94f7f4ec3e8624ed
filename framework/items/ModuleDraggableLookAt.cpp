/*
 * Turns the target towards the origin by one step a call, and mirrors it when the origin lies on
 * its left. The first LookAt notes the scale that StopLookAt puts back, so the two belong together
 * as a pair.
 */
#include "framework/items/ModuleDraggableLookAt.h"

#include <algorithm>

#include "engine/time/Time.h"

constexpr float StartSpeed = 4;

void ModuleDraggableLookAt::LookAt(const Component& origin, const Component& target, Vector2 clampRotation) {
    Transform& transform = target.GetTransform();
    if (!isLookingAt) {
        turned = &transform;
        originalScale = transform.GetLocalScale();
    }
    isLookingAt = true;
    // Gathers its full speed within a quarter of a second.
    startLerp = std::min(1.f, startLerp + StartSpeed * Time::Delta());

    const Vector2 towards = origin.GetTransform().GetPosition() - transform.GetPosition();
    const Vector2 direction = towards.Normalized();
    const auto sine = [](float degrees) { return std::sin(degrees / Degrees); };
    // The limit is set on the sine, which works for angles from -90 to 90. With a range of -30 to
    // 45, an origin straight above gives 1, cut to about 0.71, and so 45 degrees.
    const float height = std::min(std::max(direction.y, sine(clampRotation.x)), sine(clampRotation.y));
    const float angle = std::asin(height) * Degrees;
    const bool isBehind = direction.x < 0;
    const Vector3 scale = transform.GetLocalScale();
    transform.SetLocalScale({isBehind ? -std::abs(scale.x) : std::abs(scale.x), scale.y, 0});

    const float present = transform.GetAngle();
    const float step = std::clamp(startLerp * animateSpeed * Time::Delta(), 0.f, 1.f);
    transform.SetAngle(present + DeltaAngle(present, isBehind ? -angle : angle) * step);
}

void ModuleDraggableLookAt::StopLookAt(Vector3 resetToRotation) {
    startLerp = 0;
    isLookingAt = false;
    if (!turned) return;
    turned->SetRotation(Quaternion::Euler(resetToRotation));
    turned->SetLocalScale(originalScale);
}
