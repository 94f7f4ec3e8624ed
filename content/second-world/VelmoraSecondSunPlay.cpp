/*
 * Passes light along a chain of mirrors linked by nextMirror, as far as each gem's angle allows.
 * Input turns a gem through TurnGem, which then lights or darkens what follows. TurnOn and TurnOff
 * walk the chain in a loop and treat the end point apart: it plays no rays but turns its gem and
 * then moves the curtain. The chain must not lead back into itself, or TurnOff would have no end.
 */
#include "content/second-world/VelmoraSecondSunPlay.h"

#include "engine/time/Blend.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr float TwoTurns = 720, TurnDuration = 1;
constexpr float Middle = 0.35f;  // from there, a finger shows no direction
constexpr int Steps = 3;         // by taps, through all that a gem can turn

void VelmoraSecondSunPlay::Describe(Description<VelmoraSecondSunPlay>& type) {
    using Self = VelmoraSecondSunPlay;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("playParticleOnStart", &Self::playParticleOnStart)
        .SceneOnly("nextMirror", &Self::nextMirror)
        .SceneOnly("minActivateAngle", &Self::minActivateAngle)
        .SceneOnly("maxActivateAngle", &Self::maxActivateAngle)
        .SceneOnly("minRotatingAngle", &Self::minRotatingAngle)
        .SceneOnly("maxRotatingAngle", &Self::maxRotatingAngle)
        .SceneOnly("dragAngleOffset", &Self::dragAngleOffset)
        .SceneOnly("isEndPoint", &Self::isEndPoint);
}

void VelmoraSecondSunPlay::OnCreated() {
    const auto rays = GetGameObject().GetComponentsInChildren<ParticleSystem>();
    sunRay.assign(rays.begin(), rays.end());
    gem = GetGameObject().GetComponentInChildren<SpriteRenderer>();
    curtain = GetGameObject().GetComponentInChildren<ActionGameObjectAnimator>();
    auto* clickable = GetComponent<Clickable>();
    if (!clickable || !gem) return;  // where the light ends
    clickable->onPointerHold += {this, &VelmoraSecondSunPlay::Clickable_onPointerHold};
    clickable->onPointerTap += {this, &VelmoraSecondSunPlay::Clickable_onPointerTap};
}

// The others are aimed as the child left them.
void VelmoraSecondSunPlay::OnFirstFrame() {
    // TurnOn needs the rays and gems of the other mirrors too, which each of them collects in
    // OnCreated.
    if (playParticleOnStart) TurnOn();
}

// The finger

Vector2 VelmoraSecondSunPlay::WayFrom(Vector2 finger) const {
    return Vector2(gem->GetTransform().GetPosition()) - finger;
}

void VelmoraSecondSunPlay::Clickable_onPointerHold(const HoldInputData& input) {
    const Vector2 away = WayFrom(input.worldPosition);
    // Too near the middle, a tiny movement would swing the gem wildly. With the offset of 90, a
    // finger straight above gives -90 + 90 = 0, and one to the upper right gives -135 + 90 = -45.
    if (away.Length() > Middle) TurnGem(std::atan2(away.y, away.x) * Degrees + dragAngleOffset);
}

void VelmoraSecondSunPlay::Clickable_onPointerTap(const UpInputData& input) {
    if (WayFrom(input.worldPosition).Length() > Middle) return;
    const float step = (maxRotatingAngle - minRotatingAngle) / Steps;
    // An angle of 330 must count as -30 to fit a range that begins below zero.
    const float angle = std::remainder(gem->GetTransform().GetLocalAngle(), 360.f);
    // With -54 to 54 a step is 36, and the gem stops in the middle of each: -36, 0, 36. From -30
    // it is in step 0 and goes to 0, then to 36, then around to -36.
    const int next = (static_cast<int>((angle - minRotatingAngle) / step) + 1) % Steps;
    TurnGem(minRotatingAngle + (next + 0.5f) * step);
}

void VelmoraSecondSunPlay::TurnGem(float angle) {
    SetLocalRotation(*gem, std::clamp(angle, minRotatingAngle, maxRotatingAngle));
    if (!nextMirror) return;
    // Aimed away, it darkens all that follows. Aimed right, it passes light on only if it has some
    // itself and the next has none yet.
    if (!CanPlayParticleSystem()) {
        nextMirror->TurnOff();
    } else if (particleIsBeingPlayed && !nextMirror->particleIsBeingPlayed) {
        nextMirror->TurnOn();
    }
}

bool VelmoraSecondSunPlay::CanPlayParticleSystem() const {
    const float angle = gem ? gem->GetTransform().GetLocalAngle() : 0;
    // Both bounds are exclusive, and the range cannot cross zero: from 350 to 10 no angle would
    // fit.
    return minActivateAngle < angle && angle < maxActivateAngle;
}

// The light

void VelmoraSecondSunPlay::TurnOn() {
    VelmoraSecondSunPlay* mirror = this;
    for (; mirror && !mirror->isEndPoint; mirror = mirror->nextMirror) {
        mirror->PlayAllParticles();
        // A mirror without rays never counts as lit, so the light stops there as it does at a
        // badly aimed gem.
        if (!mirror->particleIsBeingPlayed || !mirror->CanPlayParticleSystem()) return;
    }
    if (mirror) mirror->TurnGemAtEnd(TwoTurns);
}

void VelmoraSecondSunPlay::TurnOff() {
    VelmoraSecondSunPlay* mirror = this;
    // Aim does not matter here, so mirrors behind a gem that was turned away go dark as well.
    for (; mirror && !mirror->isEndPoint; mirror = mirror->nextMirror) mirror->StopAllParticles();
    if (mirror) mirror->TurnGemAtEnd(0);
}

void VelmoraSecondSunPlay::PlayAllParticles() {
    for (ParticleSystem* ray : sunRay)
        if (ray) ray->Play();
    if (!sunRay.empty()) particleIsBeingPlayed = true;
}

void VelmoraSecondSunPlay::StopAllParticles() {
    for (ParticleSystem* ray : sunRay)
        if (ray) ray->StopAndClear();
    if (!sunRay.empty()) particleIsBeingPlayed = false;
}

// The end

void VelmoraSecondSunPlay::TurnGemAtEnd(float rotateAngle) {
    rotating.Start(*this, RotateAnimation(rotateAngle));
}

Routine VelmoraSecondSunPlay::RotateAnimation(float rotateAngle) {
    if (!gem) co_return;
    // The angles are blended as numbers, because as rotations 720 and 0 are the same and the gem
    // would not spin.
    const Vector3 begin = gem->GetTransform().GetLocalRotation().EulerAngles(), end{0, 0, rotateAngle};
    for (Blend way(TurnDuration); gem && way.Step(); co_await NextFrame())
        gem->GetTransform().SetLocalRotation(Quaternion::Euler(Lerp(begin, end, way)));
    // The curtain waits for the turn to end. An angle of 0 means the light is gone, and closes it
    // again.
    if (curtain) rotateAngle != 0 ? curtain->Execute() : curtain->Revert();
}
