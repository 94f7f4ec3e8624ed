#include "content/ContentTypes.h"

#include "content/first-world/FirstWorldTypes.h"
#include "content/second-world/SecondWorldTypes.h"
#include "content/toys/RolyPoly.h"
#include "engine/types/Types.h"

void RegisterContentTypes() {
    RegisterFirstWorldTypes();
    RegisterSecondWorldTypes();
    Types::Register<RolyPoly>();
}
