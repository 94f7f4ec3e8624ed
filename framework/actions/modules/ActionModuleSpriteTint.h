#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/modules/ActionModule.h"

// Colours the sprites of its target.
class ActionModuleSpriteTint : public ActionModule {
public:
    enum class Mode { ColorAndAlpha, ColorOnly, AlphaOnly };

    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleSpriteTint"};
    static void Describe(Description<ActionModuleSpriteTint>& type);
    ActionModuleSpriteTint() = default;
    ActionModuleSpriteTint(Color executeColor, Color revertColor, bool recursive)
        : executeValue(executeColor),
          revertValue(revertColor),
          recursive(recursive) {}

    void Tint(Color color, float duration, float delay);  // the present target, without a command

    Mode mode = Mode::ColorAndAlpha;
    Color executeValue{0, 1, 0, 1}, revertValue = Color::White();
    bool recursive = false;  // all sprites below the target, not only the first

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleSpriteTint>(); }
    bool IsReady(Transform& newTarget) override;
    void Change(Transform& target, ActionWay way) override;
    void HaltTweens(bool finish) override;  // its own: they belong to the renderers

private:
    std::vector<Ref<SpriteRenderer>> renderers;  // of the present target
};

template <>
inline constexpr auto EnumerationOf<ActionModuleSpriteTint::Mode> =
    Enumeration({"Modules", "Framework.ActionModules.ActionModuleSpriteTint+Mode"},
                {{"ColorAndAlpha", 0}, {"ColorOnly", 1}, {"AlphaOnly", 2}});
