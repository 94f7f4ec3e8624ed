#pragma once
#include "content/Prop.h"
#include "framework/core/Draggable.h"
#include "framework/effects/ParticleSystemEntity.h"

// Fireflies glow in the horn's colour while a finger carries it about, and when somebody blows it once more.
class VelmoraSecondHorn : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondHorn"};
    static void Describe(Description<VelmoraSecondHorn>& type);

    List<Ref<ParticleSystemEntity>> fireflies;
    bool particleStartedPlaying = false;

protected:
    void Rest() override { StopParticles(); }
    void GoOn() override {
        if (!hornDraggable) StartRoutine(*this, WaitForHorn());
    }

private:
    Routine WaitForHorn();
    static Draggable* FindHorn();
    void HornDraggable_OnPointerDrag(const DragInputData&);
    void HornDraggable_OnPointerUp(const UpInputData& release);
    void StartParticles();
    void StopParticles();

    Ref<Draggable> hornDraggable;
};
