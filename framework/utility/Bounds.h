#pragma once
#include "framework/utility/ComponentExtensions.h"

class Collider2D;
class SpriteRenderer;

// What the colliders on and below it cover, those that are switched off included. Without any: next to
// nothing, where it stands. Of a component it is measured as if its object had a scale of one.
Rect GetPhysicsBounds(const Component& component, const ComponentFilter<Collider2D>& isOk = {});
Rect GetPhysicsBounds(const GameObject& gameObject, const ComponentFilter<Collider2D>& isOk = {});

// What the sprites on and below it cover at a scale of one, or only the custom one.
// Of a scene object only renderers count that are switched on.
Rect CalculateBoundsFromRenderers(const Component& component, const SpriteRenderer* custom = nullptr);
Rect CalculateBoundsFromRenderers(const Component& component, const std::vector<SpriteRenderer*>& renderers);
Rect CalculateBoundsFromRenderers(const GameObject& gameObject, const SpriteRenderer* custom = nullptr);

float GetSharedArea(Rect a, Rect b);

Rect CalculateMainCameraBounds();  // what the player sees of the world
