#pragma once
#include "engine/objects/Component.h"

class ParticleSystem;

// Weather: the particle systems on its object and below it, as one.
class EnvironmentParticles : public Component {
public:
    struct Settings {
        static constexpr TypeName Stored{"Core", "Framework.Core.EnvironmentParticles+Settings"};
        static void Describe(Description<Settings>& type) {
            type.Saved("velocityRange", &Settings::velocityRange);
        }
        float velocityRange = 10;
    };

    static constexpr TypeName Stored{"Core", "Framework.Core.EnvironmentParticles"};
    static void Describe(Description<EnvironmentParticles>& type);
    void OnCreated() override;

    bool IsOn() const { return isOn; }
    void Play();
    void Stop();   // what falls already falls on
    void Clear();  // at once
    void ChangeVelocity(float velocity);

    Settings settings;

private:
    std::vector<Ref<ParticleSystem>> systems;
    bool isOn = false;
};
