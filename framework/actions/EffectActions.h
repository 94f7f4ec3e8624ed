/*
 * Builds sound, particle and tint actions from three templates over ModuleAction, each taking
 * ActionBase or DraggableActionBase as its base. ModuleAction passes Execute and Revert through
 * Command to the module; the templates add what the effect needs at the start and a few methods
 * for designers. OnCreated gives the module its owner, and OnFirstFrame, for sound and particles,
 * brings the effect in line with isOn.
 */
#pragma once
#include "framework/actions/ModuleAction.h"
#include "framework/actions/modules/ActionModuleAudioControl.h"
#include "framework/actions/modules/ActionModuleParticleSystemControl.h"
#include "framework/actions/modules/ActionModuleSpriteTint.h"
#include "framework/sound/SoundManager.h"

// Sounds have no timing but their own. On its first frame, an action gives its last command once more.
template <class Base>
class AudioAction : public ModuleAction<Base, ActionModuleAudioControl> {
public:
    // The module gets an empty property with its commands, unless SetDuration or SetProperties
    // fills it again.
    AudioAction() { this->property.reset(); }
    void OnFirstFrame() override {
        // Without a SoundManager the first command is left out, but isOn keeps its value.
        if (SoundManager::GetSoundManager()) this->Command(this->isOn);
    }
    void SetAudioClip(AudioClip* clip) { this->module.SetAudioClip(this->GetTarget(), clip); }

protected:
    // Draggable actions do so anyway; this changes ActionAudioControl, whose isOn is thereby set
    // before the module runs.
    bool IsOnFirst() const override { return true; }
};

// The same, but in silence.
template <class Base>
class ParticleAction : public ModuleAction<Base, ActionModuleParticleSystemControl> {
public:
    void OnFirstFrame() override {
        this->module.Init(this->GetTarget());
        // The value true holds for this one command alone, and later ones find subModule as it
        // was.
        const bool wasSubModule = std::exchange(this->module.subModule, true);
        // Execute is virtual, so ActionParticleSystemControl's own one runs here too and clears
        // isOn for an effect without a loop.
        this->isOn ? this->Execute() : this->Revert();
        this->module.subModule = wasSubModule;
    }
    void Clear() { this->module.Clear(); }
};

template <class Base>
class TintAction : public ModuleAction<Base, ActionModuleSpriteTint> {
public:
    void OnCreated() override {
        // The base comes first so that the module has its owner when InitSaveLoad runs.
        ModuleAction<Base, ActionModuleSpriteTint>::OnCreated();
        this->module.InitSaveLoad();
    }
    void SetExecuteColor(Color color) { this->module.executeValue = color; }
    void SetRevertColor(Color color) { this->module.revertValue = color; }
};

class ActionAudioControl : public AudioAction<ActionBase> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionAudioControl"};
    static void Describe(Description<ActionAudioControl>& type);
};

class DraggableActionAudioControl : public AudioAction<DraggableActionBase> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.DraggableActions.DraggableActionAudioControl"};
    static void Describe(Description<DraggableActionAudioControl>& type);
};

class ActionParticleSystemControl final : public ParticleAction<ActionBase> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionParticleSystemControl"};
    static void Describe(Description<ActionParticleSystemControl>& type);
    void Execute() override;
};

class DraggableActionParticleSystemControl : public ParticleAction<DraggableActionBase> {
public:
    static constexpr TypeName Stored{"Extensions",
                                     "Framework.DraggableActions.DraggableActionParticleSystemControl"};
    static void Describe(Description<DraggableActionParticleSystemControl>& type);
};

class ActionSpriteTint : public TintAction<ActionBase> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionSpriteTint"};
    static void Describe(Description<ActionSpriteTint>& type);
};

class DraggableActionSpriteTint : public TintAction<DraggableActionBase> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.DraggableActions.DraggableActionSpriteTint"};
    static void Describe(Description<DraggableActionSpriteTint>& type);
    void OnFirstFrame() override;  // begins in its revert colour
};
