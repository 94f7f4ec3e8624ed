#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/time/Tween.h"

// Hair, beard and their highlights, all tinted from one colour.
class CharacterHair : public Component {
public:
    enum class ColorMode { Normal, Light, Dark };

    struct OtherRenderer {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterHair+OtherRenderer",
                                         true};
        static void Describe(Description<OtherRenderer>& type);

        Ref<SpriteRenderer> renderer;
        ColorMode colorMode = ColorMode::Normal;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterHair"};
    static void Describe(Description<CharacterHair>& type);
    void OnFirstFrame() override;

    void SetColor(Color base, float duration);  // for good
    void Tint(Color base, float duration) const;
    void EndFades() const;  // each has its new shade at once

    // Under a cap that fits tightly.
    void SetSafeHair(bool safe);
    void SetSafeFacial(bool safe);
    void SetSafeHairAndFacial(bool safe);
    void LieOnPillow(bool lies);  // long hair is spread beside the head, and no beard

    Ref<Sprite> normalSprite, safeSprite;
    Ref<SpriteRenderer> front, back, shine, facialHair, facialShine;
    Array<OtherRenderer> otherRenderers;
    Color color;

private:
    void Begin();
    std::vector<std::pair<SpriteRenderer*, Color>> GetShades(Color base) const;

    bool inited = false;
};

// A colour that fades in, in place of any fade before.
template <class Target>
void FadeColor(Target* target, Color to, float duration) {
    if (!target) return;
    KillTweens(*target);
    if (duration > 0) {
        TweenColor(*target, to, duration);
    } else {
        target->color = to;
    }
}

template <>
inline constexpr auto EnumerationOf<CharacterHair::ColorMode> =
    Enumeration({"Extensions", "Framework.Extensions.CharacterHair+ColorMode"},
                {{"Normal", 0}, {"Light", 1}, {"Dark", 2}});
