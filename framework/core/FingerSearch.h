#pragma once
#include "engine/math/LayerMask.h"
#include "framework/core/IInput.h"

// What a finger finds. Toys and people answer wherever they are seen, and in gaps that are narrower than the
// finger; all others, like doors and buttons, in their outline.

std::vector<IInput*> FindUnderFinger(Vector2 finger, LayerMask layers);   // front to back
std::vector<IInput*> FindBesideFinger(Vector2 finger, LayerMask layers);  // what is narrower, nearest first
