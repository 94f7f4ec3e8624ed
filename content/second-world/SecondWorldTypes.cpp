#include "content/second-world/SecondWorldTypes.h"

#include "engine/types/Types.h"

void RegisterSecondWorldTypes() {}
