#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/AnimationCurve.h"
#include "engine/objects/Transform.h"

// How full something looks. Who keeps one says how full it is, and updates it in every frame.

// The surface: it tilts a little, and comes nearer to the camera's near plane the less there is.
struct ModuleLiquidLevels {
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ModuleLiquidLevels"};
    static void Describe(Description<ModuleLiquidLevels>& type);

    void Update(float angle);
    void Tint(Color color);

    Ref<Transform> target;
    float amount = 0;       // 0 to 1
    float height = 0;       // from empty to full
    float orientation = 0;  // where it tilts to: 2 is once around
    Vector2 scale, move;    // only stored
};

// The body: it grows, rises and fades in.
class ModuleLiquidTransform {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ModuleLiquidTransform"};
    static void Describe(Description<ModuleLiquidTransform>& type);

    void Update();
    void Tint(Color color);

    Ref<Transform> target;
    Vector2 minPosition, maxPosition;
    AnimationCurve scale = AnimationCurve::Linear(0, 0, 1, 1), alpha = AnimationCurve::Linear(0, 1, 1, 1);
    float amount = 0;  // 0 to 1

private:
    struct Part {
        Ref<SpriteRenderer> renderer;
        float alpha;  // that it had at first
    };
    const std::vector<Part>& GetParts();

    std::vector<Part> parts;
};
