#pragma once
#include <vector>

#include "engine/math/Vectors.h"

class Sprite;

// A closed line. Around holes it runs clockwise, around all else the other way.
using Outline = std::vector<Vector2>;

// Around all of a sprite that is at least that opaque; in world units around its pivot.
std::vector<Outline> TraceOutlines(const Sprite& sprite, float alpha);
