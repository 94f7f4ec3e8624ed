#pragma once
#include <vector>

#include "engine/math/LayerMask.h"
#include "engine/math/Vectors.h"

class Collider2D;
class Component;
class DraggableBase;

// What a finger holds is out of physics, but others may fill, feed or dress it there.
std::vector<DraggableBase*> GetInOtherHands(const Component& thing);

// All colliders of these layers that reach into a circle, also of what other fingers hold.
std::vector<Collider2D*> FindAround(Vector2 center, float radius, LayerMask layers, const Component& thing);
