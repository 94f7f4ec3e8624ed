#include "content/first-world/FirstWorldTypes.h"

#include "engine/types/Types.h"

void RegisterFirstWorldTypes() {}
