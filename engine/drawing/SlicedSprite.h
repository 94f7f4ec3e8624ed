#pragma once
#include <vector>

#include "engine/math/Rect.h"

// A part of a sprite, and where it is drawn.
struct SpritePiece {
    Rect area, texels;
};

// Fills a rectangle from (0, 0) with a sprite whose border keeps its size as long as there is room; what lies
// between is stretched or repeated. The border is the left, bottom, right and top one, in texels.
std::vector<SpritePiece> SliceSprite(Vector2 size, Vector2 texels, Vector4 border, float texelSize,
                                     bool isTiled = false);
