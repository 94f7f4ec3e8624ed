/*
 * Rocks a picture like a damped spring: pushes change the speed, and every frame pulls the lean
 * back towards zero.
 */
#include "content/toys/RolyPoly.h"

#include "engine/time/Time.h"

constexpr float PokePush = 130;
constexpr float Stiffness = 60, Damping = 1.6f;
constexpr float RestingLean = 0.2f, RestingSpeed = 2;

void RolyPoly::Describe(Description<RolyPoly>& type) {
    type.Extends<DraggableEventSubscriber>().Saved("look", &RolyPoly::look);
}

// It gives way to the finger. Angles grow to the left.
void RolyPoly::OnPointerTap(const UpInputData& tap) {
    Push(tap.worldPosition.x > GetTransform().GetPosition().x ? PokePush : -PokePush);
}

void RolyPoly::OnUpdate() {
    if (!look) return;
    // The new speed is used for the lean at once, which keeps the swing from building up.
    speed -= (lean * Stiffness + speed * Damping) * Time::Delta();
    lean += speed * Time::Delta();
    // Both must be small, as a swing passes zero at high speed.
    if (std::abs(lean) < RestingLean && std::abs(speed) < RestingSpeed) lean = speed = 0;
    look->SetLocalAngle(lean);
}
