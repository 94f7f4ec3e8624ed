/*
 * Picks one set of colours and hands it to the three particle systems, so that they change
 * together. Each system gets either a single colour or a range between two.
 */
#include "content/first-world/VelmoraFirstChnagePsColor.h"

#include "engine/math/Random.h"

constexpr float Invisible = 1e-5f;

void VelmoraFirstChnagePsColor::Module::Describe(Description<Module>& type) {
    type.Saved("mainColor1", &Module::mainColor1)
        .Saved("mainColor2", &Module::mainColor2)
        .Saved("brightColor1", &Module::brightColor1)
        .Saved("brightColor2", &Module::brightColor2)
        .Saved("sparkColor", &Module::sparkColor);
}

void VelmoraFirstChnagePsColor::Describe(Description<VelmoraFirstChnagePsColor>& type) {
    using Self = VelmoraFirstChnagePsColor;
    type.Extends<Component>()
        .Saved("mainPs", &Self::mainPs)
        .Saved("brightPs", &Self::brightPs)
        .Saved("sparkPs", &Self::sparkPs)
        .Saved("colorSets", &Self::colorSets)
        .Designers("ChangeAllColors", &Self::ChangeAllColors);
}

static void ChangeColor(ParticleSystem* particles, Color from, Color to) {
    // The alpha of the second colour decides: at 0, its default, all particles take the first
    // colour, while at 1 they get a range between both. A missing system is skipped.
    if (particles) particles->startColor = to.a < Invisible ? ColorRange(from) : ColorRange(from, to);
}

void VelmoraFirstChnagePsColor::ChangeAllColors() {
    // Without sets there is nothing to pick, and the index below would point nowhere.
    if (colorSets.empty()) return;
    shown = Random::Another(shown, static_cast<int>(colorSets.size()));
    const Module& colors = colorSets[shown];
    ChangeColor(mainPs, colors.mainColor1, colors.mainColor2);
    ChangeColor(brightPs, colors.brightColor1, colors.brightColor2);
    // Sparks have one colour per set, so a clear second one selects the single-colour case.
    ChangeColor(sparkPs, colors.sparkColor, Color::Clear());
}
