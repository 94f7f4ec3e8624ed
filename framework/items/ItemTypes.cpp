#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/wiring/RawConditions.h"

void RegisterItemTypes() {
    // One line for each component, in alphabetical order, and the words that rules may ask about it.
}
