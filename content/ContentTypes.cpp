#include "content/ContentTypes.h"

#include "content/first-world/FirstWorldTypes.h"
#include "content/toys/RolyPoly.h"
#include "engine/types/Types.h"

void RegisterContentTypes() {
    RegisterFirstWorldTypes();
    Types::Register<RolyPoly>();
}
