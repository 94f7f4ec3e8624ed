#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/utility/PresentRoutine.h"

// A mirror of a chain that leads sunlight on. A finger turns its gem, and where that points the light goes.
// Each tap in its middle turns it on a little. The last of the chain shows no light: its gem spins, and then
// opens a curtain.
class VelmoraSecondSunPlay : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondSunPlay"};
    static void Describe(Description<VelmoraSecondSunPlay>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    // The light goes as far as gems are aimed already. The dark goes down the whole chain.
    void TurnOn();
    void TurnOff();
    void PlayAllParticles();
    void StopAllParticles();
    bool CanPlayParticleSystem() const;  // the gem points at the next mirror

    bool playParticleOnStart = false;  // it faces the sun
    Ref<VelmoraSecondSunPlay> nextMirror;
    float minActivateAngle = 0, maxActivateAngle = 0;  // between 0 and 360
    float minRotatingAngle = -54, maxRotatingAngle = 54;
    float dragAngleOffset = 90;
    bool isEndPoint = false;
    bool particleIsBeingPlayed = false;

private:
    Vector2 WayFrom(Vector2 finger) const;
    void Clickable_onPointerHold(const HoldInputData& input);
    void Clickable_onPointerTap(const UpInputData& input);
    void TurnGem(float angle);
    void TurnGemAtEnd(float rotateAngle);
    Routine RotateAnimation(float rotateAngle);

    std::vector<Ref<ParticleSystem>> sunRay;
    Ref<SpriteRenderer> gem;
    Ref<ActionGameObjectAnimator> curtain;
    PresentRoutine rotating;
};
