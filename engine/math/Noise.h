#pragma once
#include "engine/math/Vectors.h"

// Hills and valleys that are the same in every run: from 0 to 1, smooth, about one for each unit of the
// plane.
float Noise(Vector2 at);
