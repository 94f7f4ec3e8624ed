/*
 * Measures rectangles in the world: around colliders, around sprites, and the view of the main
 * camera. Sprite bounds all go through Measure, which collects points in an Extent. It and the
 * collider version for components set the object's scale to one while they measure, so the
 * transform does change for a moment, even though the component comes as const.
 */
#include "framework/utility/Bounds.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider2D.h"
#include "engine/physics/Layers.h"
#include "framework/utility/PoseKept.h"

namespace {

// The smallest rectangle around all that was added.
class Extent {
public:
    // The corners start at opposite infinities, so the first point replaces both: after (2, 3)
    // alone, min and max are (2, 3).
    void Add(Vector2 point) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    // True only before the first point, while min is still at plus infinity. A single point is not
    // empty, just without size.
    bool IsEmpty() const { return min.x > max.x; }
    Rect ToRect() const { return Rect::Between(min, max); }

private:
    static constexpr float Infinity = std::numeric_limits<float>::infinity();
    Vector2 min{Infinity, Infinity}, max{-Infinity, -Infinity};
};

// The renderer must have a sprite. The object's position is added too, so the rectangle reaches it
// even if no vertex does.
void AddSprite(const SpriteRenderer& renderer, Extent& extent) {
    const Transform& transform = renderer.GetTransform();
    // Flipping is not part of the transform, so it is applied to the vertices first: with flipX,
    // (2, 1) becomes (-2, 1).
    Vector2 mirror{renderer.flipX ? -1.f : 1.f, renderer.flipY ? -1.f : 1.f};
    extent.Add(transform.GetPosition());
    for (Vector2 vertex : renderer.sprite->GetVertices())
        extent.Add(transform.TransformPoint(vertex * mirror));
}

std::vector<SpriteRenderer*> RenderersOf(TransformOf object) {
    return object->GetGameObject().GetComponentsInChildren<SpriteRenderer>();
}

// Checks for a sprite first, because AddSprite reads it.
bool CountsForBounds(const SpriteRenderer& renderer) {
    int layer = renderer.GetGameObject().layer;
    return renderer.sprite && layer != 1 && layer != Layers::Find("L_IGNOREBOUNDS");
}

Rect Measure(Transform& transform, const std::vector<SpriteRenderer*>& renderers,
             const SpriteRenderer* custom, bool onlyEnabled = false) {
    // This comes before custom is looked at, so an empty list gives an empty rectangle even with a
    // custom renderer.
    if (renderers.empty()) return {};
    // Has to be made before the scale changes, as it holds the pose from before.
    PoseKept pose(transform);
    // Only the object's own scale is set to one; those of its parents and children still count.
    transform.SetLocalScale({1, 1, 1});
    Extent extent;
    if (custom) AddSprite(*custom, extent);
    for (const SpriteRenderer* renderer : renderers)
        if (!custom && CountsForBounds(*renderer) && (renderer->IsEnabled() || !onlyEnabled))
            AddSprite(*renderer, extent);
    // When no renderer counted, the corners are still infinite and would make no usable rectangle.
    return extent.IsEmpty() ? Rect() : extent.ToRect();
}

}  // namespace

Rect GetPhysicsBounds(const GameObject& gameObject, const ComponentFilter<Collider2D>& isOk) {
    std::vector<Collider2D*> colliders = FindAllComponentsOfTypeRecursive(gameObject, isOk);
    if (colliders.empty()) return Rect::Around(gameObject.GetTransform().GetPosition(), {0.01f, 0.01f});
    // Starts from a real collider, because an empty rectangle would pull the origin into the
    // union. Joining the first one again in the loop changes nothing.
    Rect bounds = colliders[0]->GetBounds();
    for (const Collider2D* collider : colliders) bounds = bounds.Union(collider->GetBounds());
    return bounds;
}

Rect GetPhysicsBounds(const Component& component, const ComponentFilter<Collider2D>& isOk) {
    // Lives until the result has been worked out, so the colliders are measured at the scale of
    // one.
    PoseKept pose(component.GetTransform());
    component.GetTransform().SetLocalScale({1, 1, 1});
    return GetPhysicsBounds(component.GetGameObject(), isOk);
}

Rect CalculateBoundsFromRenderers(const Component& component, const SpriteRenderer* custom) {
    return Measure(component.GetTransform(), RenderersOf(component), custom);
}
Rect CalculateBoundsFromRenderers(const GameObject& gameObject, const SpriteRenderer* custom) {
    return Measure(gameObject.GetTransform(), RenderersOf(gameObject), custom, true);
}
// Measures just the given renderers, which need not be below the component, though it is the
// component whose scale is set to one.
Rect CalculateBoundsFromRenderers(const Component& component, const std::vector<SpriteRenderer*>& renderers) {
    return Measure(component.GetTransform(), renderers, nullptr);
}

float GetSharedArea(Rect a, Rect b) {
    const float width = std::min(a.Max().x, b.Max().x) - std::max(a.x, b.x);
    const float height = std::min(a.Max().y, b.Max().y) - std::max(a.y, b.y);
    // Both sides are tested, since two negative ones would multiply to a positive area. Spans 0 to
    // 4 and 3 to 6 overlap by 1; with a height of 2 that is 2. Rectangles that only touch share 0.
    return width > 0 && height > 0 ? width * height : 0;
}

Rect CalculateMainCameraBounds() {
    const Camera* camera = Camera::GetMain();
    if (!camera) throw std::logic_error("There is no main camera");
    return camera->GetView();
}
