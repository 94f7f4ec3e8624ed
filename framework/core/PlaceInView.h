#pragma once
#include "engine/math/Rect.h"

// The lower left corner of the nearest place for it that is wholly in view and not under a panel, or of the
// one where panels hide least.
Vector2 FindPlaceInView(Rect wanted);
