/*
 * Swings limbs according to how far their owner moved since the last frame. OnUpdate turns that
 * way into one angle and one speed for all limbs, and each Module applies its own mirroring,
 * offset, limits and speed. At rest the limbs drift back to their default rotation. Positions are
 * compared between frames, so the last one must be reset when the component is enabled, or the
 * distance covered meanwhile would count as a swing.
 */
#include "framework/characters/Limbs.h"

#include <numbers>

#include "engine/Log.h"
#include "engine/time/Time.h"

constexpr float Still = 0.1f;  // degrees
constexpr float FramesPerSecond = 60;

void Limbs::Module::Describe(Description<Module>& type) {
    type.Saved("active", &Module::active)
        .Saved("transform", &Module::transform)
        .Saved("defaultRotation", &Module::defaultRotation)
        .Saved("capturedRotation", &Module::capturedRotation)
        .Saved("lowerLimit", &Module::lowerLimit)
        .Saved("upperLimit", &Module::upperLimit)
        .Saved("discreetUpdate", &Module::discreetUpdate)
        .Saved("rotationSpeed", &Module::rotationSpeed)
        .Saved("horizontalBalance", &Module::horizontalBalance)
        .Saved("mirrorInertia", &Module::mirrorInertia)
        .Saved("offset", &Module::offset)
        .Saved("lookAtTransform", &Module::lookAtTransform);
}

void Limbs::Describe(Description<Limbs>& type) {
    type.Extends<Component>()
        .Saved("limbs", &Limbs::limbs)
        .Saved("minSpeedFactor", &Limbs::minSpeedFactor)
        .Saved("maxSpeedFactor", &Limbs::maxSpeedFactor)
        .Saved("isMoving", &Limbs::isMoving)
        .Saved("moveDelta", &Limbs::moveDelta)
        .Designers("SetToDefaults", &Limbs::SetToDefaults)
        .Designers("CapturePose", &Limbs::CapturePose)
        .Designers("SetFromCapture", &Limbs::SetFromCapture);
}

// Limbs without a transform are reported here and skipped by the other methods. The pose is not
// captured, so a stored capture survives the start.
void Limbs::OnFirstFrame() {
    BeginHere();
    const GameObject* parent = GetGameObject().GetParent();
    for (std::size_t i = 0; i < limbs.size(); ++i)
        if (!limbs[i].transform)
            Log::Error("Limb #" + std::to_string(i) + " is not assigned on " +
                           (parent ? parent->GetName() + "/" : "") + GetName() + ".",
                       this);
    SetToDefaults(false);
}

void Limbs::OnUpdate() {
    const Vector2 way(GetTransform().GetPosition() - lastPosition);
    lastPosition = GetTransform().GetPosition();
    isMoving = way.Length() >= minSpeedFactor;
    if (!isMoving) {
        // Here the speed is the bare frame time, without the factor of 60, so limbs return far
        // more gently than they swing: at 60 frames a second and a rotationSpeed of 1, by a
        // sixtieth of the remaining way each frame.
        for (Module& limb : limbs) limb.Rotate(Time::Delta(), false);
        return;
    }
    moveDelta = way;
    const bool isFalling = std::abs(way.x) <= minSpeedFactor && way.y < -minSpeedFactor;
    // Movement to the right asks for -90 degrees and to the left for 90, so limbs trail behind;
    // straight up asks for 0. The limits of each limb cut this down, by default to 45 either way.
    const float angle = way.x > minSpeedFactor ? -90.f : way.x < -minSpeedFactor ? 90.f : 0.f;
    // Scaled so that 60 frames a second give a factor of one. A way of 1.5 with a maxSpeedFactor
    // of 3 gives 0.5 in a sixtieth of a second, and longer ways than maxSpeedFactor add nothing.
    const float speed = std::clamp(way.Length() / maxSpeedFactor, 0.f, 1.f) * Time::Delta() * FramesPerSecond;
    for (Module& limb : limbs) limb.Rotate(speed, isFalling ? limb.horizontalBalance * 90 : angle, true);
}

// Moves a share of the way towards the angle and tells whether it turned. A target to look at
// replaces the angle, even a mirrored one.
bool Limbs::Module::Rotate(float speed, float angle, bool relativeInertia) {
    if (!active || !transform) return false;
    if (relativeInertia && mirrorInertia) angle = -angle;
    if (lookAtTransform) {
        const Vector3 way = lookAtTransform->GetPosition() - transform->GetPosition();
        angle = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    }
    if (discreetUpdate && std::abs(lastAngle - angle) < Still) return false;
    // Brought into -180 to 180, so that 350 counts as -10 and the limb takes the short way round.
    const float now = std::remainder(transform->GetAngle(), 360.f);
    // Offset and limits apply to the goal. From -30, with 90 asked for and limits of 45, the goal
    // is 45; a share of 0.5 covers 37.5 of the 75 degrees and ends at 7.5. The share never exceeds
    // one, so the limb cannot overshoot.
    transform->SetAngle(now + std::remainder(SafeAngle(angle) - now, 360.f) *
                                  std::clamp(rotationSpeed * speed, 0.f, 1.f));
    lastAngle = std::remainder(transform->GetAngle(), 360.f);
    return true;
}

void Limbs::SetToDefaults(bool capturePose) {
    // Must come before the loop, which overwrites the pose to be captured.
    if (capturePose) CapturePose();
    for (const Module& limb : limbs)
        if (limb.transform) limb.transform->SetAngle(limb.defaultRotation);
}

void Limbs::CapturePose() {
    for (Module& limb : limbs)
        if (limb.transform) limb.capturedRotation = limb.transform->GetAngle();
}

// The counterpart of CapturePose; the angles are set directly, without offset or limits.
void Limbs::SetFromCapture() {
    for (const Module& limb : limbs)
        if (limb.transform) limb.transform->SetAngle(limb.capturedRotation);
}
