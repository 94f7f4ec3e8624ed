#include "content/ContentTypes.h"

#include "content/first-world/FirstWorldTypes.h"
#include "content/second-world/SecondWorldTypes.h"
#include "content/toys/RolyPoly.h"
#include "serializer/SavedTypes.h"

void RegisterContentTypes() {
    RegisterFirstWorldTypes();
    SavedTypes::Register<RolyPoly>();
    RegisterSecondWorldTypes();
}
