/*
 * Smooths the device's sideways acceleration into a tilt and slides the layers towards places that
 * follow from it.
 */
#include "framework/effects/Paralax.h"

#include "engine/device/Machine.h"
#include "engine/objects/Transform.h"
#include "engine/time/Time.h"

constexpr float FullTilt = 0.4f;
constexpr float TiltRate = 6, Speed = 14;
constexpr float Distance = 0.2f;  // from one layer to the next

void Paralax::OnUpdate() {
    const float tilt = std::clamp(Machine::GetAcceleration().x, -FullTilt, FullTilt) / FullTilt;
    acceleration = Lerp(acceleration, tilt, std::min(Time::Delta() * TiltRate, 1.f));
    // Capped at 1, so that a long frame ends on the goal and not beyond it.
    const float step = std::min(Time::Delta() * Speed, 1.f);
    for (std::size_t i = 0; i < layers.size(); ++i) {
        if (!layers[i]) continue;
        Vector3 position = layers[i]->GetTransform().GetLocalPosition();
        // At full tilt layer 3 heads for 3 * 0.2 * 1 = 0.6.
        position.x = Lerp(position.x, static_cast<float>(i) * Distance * acceleration, step);
        layers[i]->GetTransform().SetLocalPosition(position);
    }
}
