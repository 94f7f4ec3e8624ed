/*
 * Listens to the input manager and, on a press that reaches the background, goes through the
 * room's renderers from the last in draw order to the first. The first picture seen under the
 * finger decides: it gets a short punch of its scale, or it ends the search. One tween is kept, so
 * at most one thing swings at a time.
 */
#include "framework/effects/TouchedScenery.h"

#include <algorithm>
#include <ranges>

#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider2D.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"

constexpr float LargestThing = 7;  // in units. What is larger is a wall or the sky
// Shares of the thing's own scale: at scale (2, 1) the punch is (0.24, -0.12).
constexpr Vector3 Squash{0.12f, -0.12f, 0};
constexpr float Duration = 0.8f;
constexpr int Swings = 2;

// What has a collider is furniture, which holds something or answers by itself. No part of it gives way
// alone.
static bool IsOnlyPicture(const SpriteRenderer& picture) {
    const Vector2 size = picture.GetBounds().Size();
    const Transform* whole = &picture.GetTransform();
    while (whole->GetParent()) whole = whole->GetParent();
    return picture.drawMode == SpriteDrawMode::Simple && std::max(size.x, size.y) < LargestThing &&
           !whole->GetGameObject().GetComponentInChildren<Collider2D>(true);
}

void TouchedScenery::OnFirstFrame() {
    auto* input = ManagerRunner::Find<InputManager>();
    if (!input) return;
    input->pointerDown += {this, &TouchedScenery::PointerDown};
    input->everythingLetGo += {this, &TouchedScenery::EndSwing};
}

void TouchedScenery::PointerDown(Vector2 at, int pointerID, int) {
    if (!ManagerRunner::Find<InputManager>()->IsOnBackground(pointerID)) return;
    for (Renderer* renderer : std::views::reverse(DrawOrder::InRoom())) {
        const auto* picture = As<SpriteRenderer>(renderer);
        if (!picture || !IsSeenAt(*picture, at)) continue;
        // What can't give way still covers what lies behind it.
        if (!IsOnlyPicture(*picture)) return;
        // Must come before the scale is read, or a second press would take a squashed scale for
        // the resting one.
        EndSwing();
        Transform& place = picture->GetTransform();
        const Vector3 scale = place.GetLocalScale();
        swing = PunchLocalScale(place, {scale.x * Squash.x, scale.y * Squash.y, 0}, Duration, Swings);
        return;
    }
}
