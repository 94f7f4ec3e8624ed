#pragma once
#include "content/Prop.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/sound/SoundManager.h"

// Ghosts fly out of a window that is opened, if the last ones have been gone for a while.
class VelmoraFirstGhostWindows : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstGhostWindows"};
    static void Describe(Description<VelmoraFirstGhostWindows>& type);

    Routine Launch(Ref<Transform> ghost);

    float launchForce = 10, randomLaunchForce = 2, forceDamping = 0.1f;
    float ceiling = 9;
    Vector2 risingForce{0.01f, 0.04f}, noiseForce{0.1f, 0.4f}, noiseFrequency{2, 3};  // from x to y
    Ref<AudioClip> sound;
    List<Ref<ActionGameObjectAnimator>> windows;
    List<Ref<Transform>> ghosts, launchers;
    Ref<Transform> launcherParent;  // lies beside the windows

protected:
    void Begin() override;
    void Rest() override;

private:
    void GoAnimator_OnAnimationExecute(ActionBaseAnimator* window, int, int);
    void RandomizeGhostsParent();
    void ResetCoolDown() { onCoolDown = false; }
    static void ResetGhost(Transform& ghost);

    Ref<AudioController> soundAc;
    bool onCoolDown = false;
};
