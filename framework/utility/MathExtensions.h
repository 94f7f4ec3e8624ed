#pragma once
#include "engine/math/Color.h"
#include "engine/math/Vectors.h"

// Rounded to so many decimal places, an exact half to the even neighbour.
float Simplify(float f, int decimals);
Vector2 Simplify(Vector2 v, int decimals);
Vector3 Simplify(Vector3 v, int decimals);

Color Clamp(Color color);        // each channel to 0..1
bool Compare(Color a, Color b);  // alike to the second decimal place
