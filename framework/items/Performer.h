#pragma once
#include "framework/actions/modules/ActionModuleTransform.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/ModuleDraggableSnap.h"
#include "framework/sound/AudioController.h"
#include "framework/sound/SoundManager.h"

// The base of what performs over a target while a finger holds it there: its picture snaps and tilts,
// particles fly, a sound plays. It owns all of that: an end at any moment leaves nothing behind, and no save
// finds the picture away from its place.
class Performer : public Component {
public:
    void OnDisabled() override { EndPerformance(); }

    void PlaySound();  // unless it plays
    void StopSound();
    void StartParticles();  // unless they fly
    void StopParticles();

    Ref<Transform> picture;  // what of it moves
    ModuleDraggableSnap snapModule;
    ActionModuleTransformRotation rotationModule;
    Ref<ParticleSystemEntity> particleEntity;
    Ref<AudioClip> sound;

protected:
    void Prepare(Transform* moved, const OwnSound& how = {});
    void Tilt(float seconds, float delay);
    void StartEffects(float delay);
    void Play(AudioClip* clip);              // in place of what plays
    void EndPerformance(float seconds = 0);  // that the picture takes to turn back

private:
    Routine WaitForEffects(float delay);
    void ComeHome();

    OwnSound ownSound;
    Ref<AudioController> audioController;
    RoutineHandle waiting;
    bool isTilted = false;
};
