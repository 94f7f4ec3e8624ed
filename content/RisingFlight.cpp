/*
 * Lifts a flier in fixed steps of one target frame, however long the real frames are. Move saves
 * up the time that passed and spends it in calls of Step, which adds push, drift and rise to the
 * position.
 */
#include "content/RisingFlight.h"

#include "engine/Engine.h"
#include "engine/math/Noise.h"
#include "engine/time/Time.h"

constexpr float GrowthDuration = 0.5f;
constexpr float Nearly = 0.999f;  // frames never add up to round sums

RisingFlight::RisingFlight(Transform& flier, Vector2 direction, const Powers& powers)
    : flier(&flier),
      direction(direction),
      powers(powers),
      growth(TweenLocalScale(flier, {1, 1, 1}, GrowthDuration)) {
    flier.SetLocalScale({});
}

bool RisingFlight::Move() {
    const float step = 1.f / static_cast<float>(std::max(Engine::targetFrameRate, 1));
    due = aloft == 0 ? step : due + Time::Delta();  // it leaves at once
    // At a target rate of 60, a frame of 1/30 s makes two steps. What is left stays in due for the
    // next frame, and may be a hair below zero because of Nearly.
    for (; due >= step * Nearly; due -= step) {
        if (!flier || flier->GetPosition().y > powers.ceiling) return false;
        Step(step);
    }
    return flier;
}

void RisingFlight::Step(float seconds) {
    Vector2 place(flier->GetPosition());
    if (powers.speed > 0) {
        place += direction * powers.speed;
        // The push is added whole in each step, but its loss is counted by the second. Once it is
        // at or below zero, the check above leaves it out for good.
        powers.speed -= seconds * powers.damping;
    }
    aloft += seconds;
    place.x += (Noise({Time::Now() * powers.driftRate, 0}) - 0.5f) * powers.drift;
    place.y += powers.rise * aloft;
    flier->SetPosition(Vector3(place));
}
