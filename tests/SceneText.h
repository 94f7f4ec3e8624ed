#pragma once
#include <string>

#include "engine/objects/Scene.h"

// All that a scene's objects say of themselves, a line for each value, but for those that saves leave out.
// Whatever it refers to is told by where it is, so two scenes that are alike have the same text.
std::string TextOf(const Scene& scene);
