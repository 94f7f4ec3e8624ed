#pragma once
#include "engine/math/Color.h"
#include "engine/math/Vectors.h"

class MathfExtensions {
public:
    // Rounded to so many decimal places, an exact half to the even neighbour.
    static float Simplify(float f, int decimals);
    static Vector2 Simplify(Vector2 v, int decimals);
    static Vector3 Simplify(Vector3 v, int decimals);
    static bool Approximately(float a, float b);  // but for what calculating blurs
};

class ColorExtensions {
public:
    static Color Clamp(Color color);        // each channel to 0..1
    static bool Compare(Color a, Color b);  // alike to the second decimal place
};
