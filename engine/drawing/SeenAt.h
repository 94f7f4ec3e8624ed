#pragma once
#include "engine/math/Vectors.h"

class SpriteRenderer;

// Whether anything of the picture is drawn there, be it as clear as glass. Masks count for nothing.
bool IsSeenAt(const SpriteRenderer& picture, Vector2 at);
