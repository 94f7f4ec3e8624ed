#include "content/first-world/FirstWorldTypes.h"

#include "content/first-world/VelmoraFirstSmoothTransformMovement.h"
#include "engine/types/Types.h"

void RegisterFirstWorldTypes() {
    Types::Register<VelmoraFirstSmoothTransformMovement>();
}
