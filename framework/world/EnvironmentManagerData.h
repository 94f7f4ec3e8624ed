#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/math/Gradient.h"

class EnvironmentParticles;

// How night falls, and the weather that there can be. Gradients lead from full day to full night.
class EnvironmentManagerData : public DataAsset {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.EnvironmentManagerData"};
    static void Describe(Description<EnvironmentManagerData>& type);

    Gradient indoorsGradient, outdoorsGradient;
    float indoorsTransition = 0.2f, outdoorsTransition = 3;  // seconds
    Ref<EnvironmentParticles> rain, snow;                    // templates
    Array<Ref<EnvironmentParticles>> particles;
};
