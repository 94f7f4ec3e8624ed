/*
 * Shows the fullness that an owner has written into amount, once as a surface and once as a body.
 * Each Update carries it into the target's transform, and the body's also into the alpha of its
 * sprites. The body notes what alpha they had before it first writes to them, and both its Update
 * and its Tint start from that.
 */
#include "framework/items/LiquidModules.h"

#include "engine/drawing/Camera.h"

constexpr float Tilt = 5;  // degrees

void ModuleLiquidLevels::Describe(Description<ModuleLiquidLevels>& type) {
    type.Saved("target", &ModuleLiquidLevels::target)
        .Saved("amount", &ModuleLiquidLevels::amount)
        .Saved("height", &ModuleLiquidLevels::height)
        .Saved("orientation", &ModuleLiquidLevels::orientation)
        .Saved("scale", &ModuleLiquidLevels::scale)
        .Saved("move", &ModuleLiquidLevels::move);
}

void ModuleLiquidLevels::Update(float angle) {
    const Camera* camera = Camera::GetMain();
    if (!target || !camera) return;
    // An orientation of 0 tilts by -5 degrees about x, 0.5 by -5 about y, and 2 is back at the
    // first.
    const float around = Pi * orientation;
    target->SetRotation(
        Quaternion::Euler({Tilt * std::cos(around + Pi), Tilt * std::sin(around - Pi), angle}));
    const float nearest = camera->GetTransform().GetPosition().z + camera->nearClipPlane;
    const Vector2 place = target->GetLocalPosition();  // in the world, a vessel that has shrunk has none
    // With a height of 2 the depth runs from 1 less than the near plane's when empty to 1 more
    // when full.
    target->SetPosition({Vector2(target->GetPosition()), nearest + Lerp(-height / 2, height / 2, amount)});
    // Setting the world position also rewrites the local x and y, so these are put back and only
    // the depth stays.
    target->SetLocalPosition({place, target->GetLocalPosition().z});
}

void ModuleLiquidLevels::Tint(Color color) {
    if (!target) return;
    for (auto* renderer : target->GetGameObject().GetComponentsInChildren<SpriteRenderer>(true))
        renderer->color = color;
}

void ModuleLiquidTransform::Describe(Description<ModuleLiquidTransform>& type) {
    type.Saved("target", &ModuleLiquidTransform::target)
        .Saved("minPosition", &ModuleLiquidTransform::minPosition)
        .Saved("maxPosition", &ModuleLiquidTransform::maxPosition)
        .Saved("scale", &ModuleLiquidTransform::scale)
        .Saved("alpha", &ModuleLiquidTransform::alpha)
        .Saved("amount", &ModuleLiquidTransform::amount);
}

const std::vector<ModuleLiquidTransform::Part>& ModuleLiquidTransform::GetParts() {
    if (parts.empty() && target)
        for (auto* renderer : target->GetGameObject().GetComponentsInChildren<SpriteRenderer>())
            parts.push_back({renderer, renderer->color.a});
    return parts;
}

void ModuleLiquidTransform::Update() {
    if (!target) return;
    // A sprite that began at 0.5 gets 0.4 where the curve gives 0.8. Starting from its present
    // alpha would fade it further in every frame.
    for (const Part& part : GetParts())
        if (part.renderer) part.renderer->color.a = part.alpha * alpha.Evaluate(amount);
    const float size = scale.Evaluate(amount);
    target->SetLocalScale({size, size, 1});  // what stands in it keeps its depth
    target->SetLocalPosition(Lerp(minPosition, maxPosition, amount));
}

void ModuleLiquidTransform::Tint(Color color) {
    const float opacity = color.a * alpha.Evaluate(amount);
    for (const Part& part : GetParts())
        if (part.renderer) part.renderer->color = {color.r, color.g, color.b, opacity * part.alpha};
}
