/*
 * Describes the sound, particle and tint actions to the type system, and holds two exceptions to
 * their shared behaviour. Each effect has a plain and a draggable class with the same members, so
 * one Offer template per effect serves both.
 */
#include "framework/actions/EffectActions.h"

template <class Self>
void OfferAudio(Description<Self>& type) {
    type.Saved("control", &Self::module).Designers("SetAudioClip", &Self::SetAudioClip);
}
template <class Self>
void OfferParticles(Description<Self>& type) {
    type.Saved("control", &Self::module).Saved("property", &Self::property).Designers("Clear", &Self::Clear);
}
template <class Self>
void OfferTint(Description<Self>& type) {
    OfferTiming(type.Saved("tint", &Self::module).Saved("property", &Self::property))
        .Designers("Halt", &Self::Halt)
        .Designers("SetExecuteColor", &Self::SetExecuteColor)
        .Designers("SetRevertColor", &Self::SetRevertColor);
}

void ActionAudioControl::Describe(Description<ActionAudioControl>& type) {
    OfferAudio(type.Extends<ActionBase>());
}
void DraggableActionAudioControl::Describe(Description<DraggableActionAudioControl>& type) {
    OfferAudio(type.Extends<DraggableActionBase>());
}
void ActionParticleSystemControl::Describe(Description<ActionParticleSystemControl>& type) {
    OfferParticles(type.Extends<ActionBase>());
}
void DraggableActionParticleSystemControl::Describe(Description<DraggableActionParticleSystemControl>& type) {
    OfferParticles(type.Extends<DraggableActionBase>());
}
void ActionSpriteTint::Describe(Description<ActionSpriteTint>& type) {
    OfferTint(type.Extends<ActionBase>());
}
void DraggableActionSpriteTint::Describe(Description<DraggableActionSpriteTint>& type) {
    OfferTint(type.Extends<DraggableActionBase>());
}

// An effect that ends by itself is off again at once, so that the next tap starts another.
void ActionParticleSystemControl::Execute() {
    ParticleAction::Execute();
    // Command sets isOn as its last step for this base, so the reset has to come after it.
    if (enabled && !module.HasLoop()) isOn = false;
}

// This goes to the module directly: neither enabled nor isOn is asked, and a fresh
// ActionBasicProperty is used instead of the saved one, whose duration does not apply.
void DraggableActionSpriteTint::OnFirstFrame() { module.Revert(GetTarget(), ActionBasicProperty()); }
