#pragma once
#include "framework/actions/modules/ActionModule.h"
#include "framework/sound/AudioController.h"

// Plays a sound, and stops it. One player, which follows the first target, serves all its commands.
class ActionModuleAudioControl : public ActionModule {
public:
    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleAudioControl"};
    static void Describe(Description<ActionModuleAudioControl>& type);

    // The two halves of a command, without one.
    void PlaySound(Transform& target);
    void StopSound(Transform& target);
    void SetAudioClip(Transform* target, AudioClip* newClip);

    Ref<AudioClip> clip;
    float volume = 1;
    bool loop = false;
    bool lockController = false;  // nobody else gets the player
    bool is3D = true;
    bool inversed = false;  // plays when it is reverted
    bool fade = false;      // comes and goes softly
    float fadeDuration = 0;
    float delay = 0;  // before a start that is not soft

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleAudioControl>(); }
    bool IsReady(Transform& target) override;
    void Change(Transform& target, ActionWay way) override;

private:
    Ref<AudioController> controller;
};
