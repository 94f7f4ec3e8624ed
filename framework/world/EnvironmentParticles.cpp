/*
 * Drives several particle systems as one weather effect. They are gathered once at creation, so a
 * system added later takes no part, and each loop skips those that have since gone.
 */
#include "framework/world/EnvironmentParticles.h"

#include "engine/particles/ParticleSystem.h"

void EnvironmentParticles::Describe(Description<EnvironmentParticles>& type) {
    type.Extends<Component>()
        .Saved("settings", &EnvironmentParticles::settings)
        .Designers("Play", &EnvironmentParticles::Play)
        .Designers("Stop", &EnvironmentParticles::Stop)
        .Designers("ChangeVelocity", &EnvironmentParticles::ChangeVelocity);
}

void EnvironmentParticles::OnCreated() {
    for (auto* system : GetGameObject().GetComponentsInChildren<ParticleSystem>()) systems.push_back(system);
}

void EnvironmentParticles::Play() {
    isOn = true;
    for (ParticleSystem* system : systems)
        if (system) system->Play();
}

void EnvironmentParticles::Stop() {
    isOn = false;
    for (ParticleSystem* system : systems)
        if (system) system->Stop();
}

void EnvironmentParticles::Clear() {
    for (ParticleSystem* system : systems)
        if (system) system->Clear();
}

void EnvironmentParticles::ChangeVelocity(float velocity) {
    // The range is the full width around the velocity: with 10 set, a velocity of 20 gives limits
    // of 15 and 25.
    const float spread = settings.velocityRange / 2;
    for (ParticleSystem* system : systems)
        if (system) system->velocityLimit = {velocity - spread, velocity + spread};
}
