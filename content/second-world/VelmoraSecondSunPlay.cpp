#include "content/second-world/VelmoraSecondSunPlay.h"

#include "engine/time/Blend.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr float TwoTurns = 720, TurnDuration = 1;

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
    if (auto* clickable = GetComponent<Clickable>())  // none where the light ends
        clickable->onPointerHold += {this, &VelmoraSecondSunPlay::Clickable_onPointerHold};
}

// The others are aimed as the child left them.
void VelmoraSecondSunPlay::OnFirstFrame() {
    if (playParticleOnStart) TurnOn();
}

// The finger

void VelmoraSecondSunPlay::Clickable_onPointerHold(const HoldInputData& input) {
    if (!gem) return;
    const Vector2 away = Vector2(gem->GetTransform().GetPosition()) - input.worldPosition;
    const float angle = std::atan2(away.y, away.x) * Degrees + dragAngleOffset;
    SetLocalRotation(*gem, std::clamp(angle, minRotatingAngle, maxRotatingAngle));
    if (!nextMirror) return;
    if (!CanPlayParticleSystem()) {
        nextMirror->TurnOff();
    } else if (particleIsBeingPlayed && !nextMirror->particleIsBeingPlayed) {
        nextMirror->TurnOn();
    }
}

bool VelmoraSecondSunPlay::CanPlayParticleSystem() const {
    const float angle = gem ? gem->GetTransform().GetLocalAngle() : 0;
    return minActivateAngle < angle && angle < maxActivateAngle;
}

// The light

void VelmoraSecondSunPlay::TurnOn() {
    VelmoraSecondSunPlay* mirror = this;
    for (; mirror && !mirror->isEndPoint; mirror = mirror->nextMirror) {
        mirror->PlayAllParticles();
        if (!mirror->particleIsBeingPlayed || !mirror->CanPlayParticleSystem()) return;
    }
    if (mirror) mirror->TurnGemAtEnd(TwoTurns);
}

void VelmoraSecondSunPlay::TurnOff() {
    VelmoraSecondSunPlay* mirror = this;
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
    const Vector3 begin = gem->GetTransform().GetLocalRotation().EulerAngles(), end{0, 0, rotateAngle};
    for (Blend way(TurnDuration); gem && way.Step(); co_await NextFrame())
        gem->GetTransform().SetLocalRotation(Quaternion::Euler(Lerp(begin, end, way)));
    if (curtain) rotateAngle != 0 ? curtain->Execute() : curtain->Revert();
}
