#include "content/ContentTypes.h"

#include "content/toys/RolyPoly.h"
#include "engine/types/Types.h"

void RegisterContentTypes() { Types::Register<RolyPoly>(); }
