#pragma once
#include "engine/particles/ParticleSystem.h"

// Gives three layers of particles new colours that go together.
class VelmoraFirstChnagePsColor : public Component {
public:
    struct Module {
        static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstChnagePsColor+Module"};
        static void Describe(Description<Module>& type);

        Color mainColor1{0, 0, 0, 0}, mainColor2{0, 0, 0, 0};  // an invisible second one: all have the first
        Color brightColor1{0, 0, 0, 0}, brightColor2{0, 0, 0, 0};
        Color sparkColor{0, 0, 0, 0};
    };

    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstChnagePsColor"};
    static void Describe(Description<VelmoraFirstChnagePsColor>& type);

    void ChangeAllColors();

    Ref<ParticleSystem> mainPs, brightPs, sparkPs;
    Array<Module> colorSets;

private:
    int shown = 0;  // of the sets
};
