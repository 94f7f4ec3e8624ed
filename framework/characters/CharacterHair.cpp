/*
 * Colours all parts of a character's hair from one base colour and flattens them under a cap.
 * GetShades pairs each renderer with the base, a lighter or a darker shade, and both tinting and
 * the ending of fades go through that list. SetColor stores the base, while Tint just shows one,
 * so the stored colour stays available for going back. Begin has to remember the normal sprite
 * before a cap replaces it.
 */
#include "framework/characters/CharacterHair.h"

#include "engine/drawing/Sprite.h"
#include "framework/characters/HidingGroup.h"

constexpr float Contrast = 0.15f;  // between the base and the lighter shade
constexpr float LeastContrast = 0.2f;
constexpr float LyingLength = 0.6f;  // of what falls down the back

void CharacterHair::OtherRenderer::Describe(Description<OtherRenderer>& type) {
    type.Saved("renderer", &OtherRenderer::renderer).Saved("colorMode", &OtherRenderer::colorMode);
}

void CharacterHair::Describe(Description<CharacterHair>& type) {
    using Self = CharacterHair;
    type.Extends<Component>()
        .Saved("normalSprite", &Self::normalSprite)
        .Saved("safeSprite", &Self::safeSprite)
        .Saved("front", &Self::front)
        .Saved("back", &Self::back)
        .Saved("shine", &Self::shine)
        .Saved("facialHair", &Self::facialHair)
        .Saved("facialShine", &Self::facialShine)
        .Saved("otherRenderers", &Self::otherRenderers)
        .Saved("inited", &Self::inited)
        .Saved("color", &Self::color)
        .Designers("SetSafeHair", &Self::SetSafeHair)
        .Designers("SetSafeFacial", &Self::SetSafeFacial)
        .Designers("SetSafeHairAndFacial", &Self::SetSafeHairAndFacial);
}

void CharacterHair::OnFirstFrame() {
    // Higher orders are drawn in front: each shine lies one above its hair, the beard below the
    // front hair, and the back hair behind them all.
    const std::pair<SpriteRenderer*, int> orders[] = {
        {front, 200}, {back, -200}, {shine, 201}, {facialHair, 198}, {facialShine, 199}};
    for (auto [renderer, order] : orders)
        if (renderer) renderer->sortingOrder = order;
    Begin();
}

// Before anything flattens it: whoever comes with a cap on wears it before the first frame.
void CharacterHair::Begin() {
    // The flag is saved, so hair loaded with a cap on does not take the flat sprite for its normal
    // one.
    if (inited || !front) return;
    inited = true;
    normalSprite = front->sprite;
    Tint(color, 0);
}

static float GreyOf(Color color) {
    // Raising the brightness can push a part above 1, which would count as contrast that nobody
    // sees.
    auto part = [](float value) { return std::clamp(value, 0.f, 1.f); };
    return 0.299f * part(color.r) + 0.587f * part(color.g) + 0.114f * part(color.b);
}

// Lighter, so much that it is seen also on light hair.
static Color LightOf(Color base) {
    HSV shade = HSV::Of(base);
    shade.v += Contrast;
    Color light = shade.ToColor();
    // Grey 0.5 becomes 0.65 and lacks 0.05, so 4 * 0.0025 = 0.01 is added. White cannot get
    // lighter, lacks the full 0.2 and gets 0.16. The square keeps small corrections small.
    const float lacking = LeastContrast - (GreyOf(light) - GreyOf(base));
    const float more = lacking > 0 ? 4 * lacking * lacking : 0;
    return {light.r + more, light.g + more, light.b + more, light.a + more};
}

static Color DarkOf(Color base) {
    HSV shade = HSV::Of(base);
    // Takes 0.225 off the brightness, so 0.6 becomes 0.375.
    shade.v -= 1.5f * Contrast;
    return shade.ToColor();
}

void CharacterHair::SetColor(Color base, float duration) {
    color = base;
    Tint(base, duration);
}

std::vector<std::pair<SpriteRenderer*, Color>> CharacterHair::GetShades(Color base) const {
    const Color light = LightOf(base), dark = DarkOf(base);
    std::vector<std::pair<SpriteRenderer*, Color>> shades = {
        {front, base}, {back, dark}, {shine, light}, {facialHair, base}, {facialShine, light}};
    for (const OtherRenderer& other : otherRenderers)
        shades.emplace_back(other.renderer, other.colorMode == ColorMode::Normal  ? base
                                            : other.colorMode == ColorMode::Light ? light
                                            : other.colorMode == ColorMode::Dark  ? dark
                                                                                  : Color::Clear());
    // Callers may use the renderers without a check, since empty ones are dropped here.
    std::erase_if(shades, [](const auto& shade) { return !shade.first; });
    return shades;
}

void CharacterHair::Tint(Color base, float duration) const {
    for (auto [part, shade] : GetShades(base)) FadeColor(part, shade, duration);
}

void CharacterHair::EndFades() const {
    // The shades are ignored here; the list just supplies the parts. Each fade ends at its own
    // target, even if Tint was given another colour than the stored one.
    for (auto [part, shade] : GetShades(color)) CompleteTweens(*part);
}

// Several reasons may hide the same parts, such as a wig: they show when none is left.
static void Hide(std::initializer_list<SpriteRenderer*> parts, Transform& reason, bool hidden) {
    for (SpriteRenderer* part : parts) {
        // The reason is the key: the same transform must be passed to hide a part and to show it
        // again.
        if (part && hidden) HidingGroup::AddTransformToHidingGroup(part->GetTransform(), reason);
        if (part && !hidden)
            for (HidingGroup* group : part->GetGameObject().GetComponents<HidingGroup>())
                group->Remove(reason);
    }
}

void CharacterHair::SetSafeHair(bool safe) {
    // A cap may come before the first frame. Without this call normalSprite would not be set yet,
    // and taking the cap off could not bring the hair back.
    Begin();
    if (front) front->sprite = safe ? safeSprite : normalSprite;
    Hide({shine}, GetTransform(), safe);  // what hangs down behind is still seen
}

void CharacterHair::SetSafeFacial(bool safe) { Hide({facialHair, facialShine}, GetTransform(), safe); }

void CharacterHair::SetSafeHairAndFacial(bool safe) {
    SetSafeHair(safe);
    SetSafeFacial(safe);
}

void CharacterHair::LieOnPillow(bool lies) {
    if (!back) return;
    // The reason is the back hair's own transform, so a wig or another reason that hides it stays
    // in force.
    Hide({back}, back->GetTransform(), false);  // as earlier versions did, and saved
    back->GetTransform().SetLocalScale({1, lies ? LyingLength : 1, 1});
}
