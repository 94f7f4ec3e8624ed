#include "content/first-world/FirstWorldTypes.h"

#include "content/first-world/VelmoraFirstBubbleLauncher.h"
#include "content/first-world/VelmoraFirstCastle.h"
#include "content/first-world/VelmoraFirstChnagePsColor.h"
#include "content/first-world/VelmoraFirstCrane.h"
#include "content/first-world/VelmoraFirstFigureheadChanger.h"
#include "content/first-world/VelmoraFirstHidingFish.h"
#include "content/first-world/VelmoraFirstOctopus.h"
#include "content/first-world/VelmoraFirstSeaWeed.h"
#include "content/first-world/VelmoraFirstSlide.h"
#include "content/first-world/VelmoraFirstSmoothTransformMovement.h"
#include "content/first-world/VelmoraFirstSwimmingFish.h"
#include "content/first-world/VelmoraFirstTailChanger.h"
#include "content/first-world/VelmoraFirstTurtle.h"
#include "engine/types/Types.h"

void RegisterFirstWorldTypes() {
    Types::Register<VelmoraFirstBubbleLauncher>();
    Types::Register<VelmoraFirstCastle>();
    Types::Register<VelmoraFirstChnagePsColor>();
    Types::Register<VelmoraFirstCrane>();
    Types::Register<VelmoraFirstFigureheadChanger>();
    Types::Register<VelmoraFirstHidingFish>();
    Types::Register<VelmoraFirstOctopus>();
    Types::Register<VelmoraFirstSeaWeed>();
    Types::Register<VelmoraFirstSlide>();
    Types::Register<VelmoraFirstSmoothTransformMovement>();
    Types::Register<VelmoraFirstSwimmingFish>();
    Types::Register<VelmoraFirstTailChanger>();
    Types::Register<VelmoraFirstTurtle>();
}
