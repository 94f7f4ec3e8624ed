/*
 * Starts or stops a particle system once the command's delay is over. IsReady finds the system
 * through Init, and Change then waits on a tween that writes nothing.
 */
#include "framework/actions/modules/ActionModuleParticleSystemControl.h"

#include "framework/effects/ParticleSystemEntity.h"

// Changes nothing: it only takes its time.
constexpr TweenedValue Waiting{.write = [](Object&, const TweenedValue::Numbers&) {}};

void ActionModuleParticleSystemControl::Describe(Description<ActionModuleParticleSystemControl>& type) {
    type.Extends<ActionModule>()
        .Saved("controlChildren", &ActionModuleParticleSystemControl::controlChildren)
        .Saved("inversed", &ActionModuleParticleSystemControl::inversed);
}

// IsReady calls this while no system is held, so a command on another target keeps the first
// system.
bool ActionModuleParticleSystemControl::Init(Transform* target) {
    if (!target) return false;
    ps = target->GetGameObject().GetComponentInChildren<ParticleSystem>();
    if (!ps)  // it may be made later in this frame
        if (auto* entity = target->GetGameObject().GetComponentInChildren<ParticleSystemEntity>())
            ps = &entity->GetParticleSystem();
    return ps;
}

void ActionModuleParticleSystemControl::Change(Transform&, ActionWay way) {
    const bool starts = (way == ActionWay::Execute) != inversed;
    // Lasts 0 plus the delay: the duration of the timing is not used.
    const Tween delay = Delayed(Tweens::Start(*ps, Waiting, {}, 0));
    delay.Then(owner.Get(),
               [this, starts] { starts ? ps->Play(controlChildren) : ps->Stop(controlChildren); });
    // The command ends with the delay, not with the particles.
    EndWith(delay);
}

void ActionModuleParticleSystemControl::Clear() {
    if (ps) ps->Clear();
}
