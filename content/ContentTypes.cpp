/*
 * Registers the classes of the things in the rooms: those of each world through a function of its
 * own, and the shared ones here, two as saved types and four as plain types.
 */
#include "content/ContentTypes.h"

#include "content/MakesRoom.h"
#include "content/OpenWater.h"
#include "content/TipsOut.h"
#include "content/first-world/FirstWorldTypes.h"
#include "content/second-world/SecondWorldTypes.h"
#include "content/toys/PictureFrames.h"
#include "content/toys/RolyPoly.h"
#include "content/toys/Scales.h"
#include "engine/types/Types.h"
#include "serializer/SavedTypes.h"

void RegisterContentTypes() {
    RegisterFirstWorldTypes();
    SavedTypes::Register<RolyPoly, TipsOut>();
    Types::Register<PictureFrames, Scales, MakesRoom, OpenWater>();
    RegisterSecondWorldTypes();
}
