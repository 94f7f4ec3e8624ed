#pragma once
#include "engine/math/Color.h"

// As paints mix: red and blue give violet, blue and yellow green. The mix is as bright as they are, and
// depends on how much there is of each, not on the steps in which it was made. All three become muddy.
Color MixPaints(Color from, Color to, float t);
