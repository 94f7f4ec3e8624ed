#pragma once
#include "engine/math/LayerMask.h"
#include "framework/core/IInput.h"

class Draggable;

// What a finger finds. Toys and people answer wherever they are seen, and in gaps that are narrower than the
// finger; all others, like doors and buttons, in their outline.

std::vector<IInput*> FindUnderFinger(Vector2 finger, LayerMask layers);   // front to back
std::vector<IInput*> FindBesideFinger(Vector2 finger, LayerMask layers);  // what is narrower, nearest first

// Whether others, or the front of what somebody is in, are drawn over them there. What the finger holds
// doesn't count.
bool IsCovered(const Draggable& somebody, Vector2 at, const Draggable* held = nullptr);

// Whether somebody is shown or given what the finger holds: they are larger, and seen there. Another
// finger that holds them carries them along.
bool IsHeldToSomebody(const Draggable& thing, Vector2 finger);
