/*
 * Hands the component types of the first world to SavedTypes in a single call. The types form one
 * list of template arguments, so the set is fixed when the program is built and nothing is looked
 * up by name here. A new type needs two entries, its header among the includes and its name in the
 * list: without the header the build stops, but a name left out of the list raises no error here.
 */
#include "content/first-world/FirstWorldTypes.h"

#include "content/first-world/DailyGiftDraggableVelmora.h"
#include "content/first-world/HairMachine.h"
#include "content/first-world/VelmoraFirstBarrelGame.h"
#include "content/first-world/VelmoraFirstBarrelWithFish.h"
#include "content/first-world/VelmoraFirstBoats.h"
#include "content/first-world/VelmoraFirstBubbleLauncher.h"
#include "content/first-world/VelmoraFirstCafeteriaFoodMachine.h"
#include "content/first-world/VelmoraFirstCastle.h"
#include "content/first-world/VelmoraFirstCatchableGhost.h"
#include "content/first-world/VelmoraFirstChnagePsColor.h"
#include "content/first-world/VelmoraFirstCodedCabinet.h"
#include "content/first-world/VelmoraFirstCounter.h"
#include "content/first-world/VelmoraFirstCrane.h"
#include "content/first-world/VelmoraFirstDoubleBed.h"
#include "content/first-world/VelmoraFirstDuelingSwords.h"
#include "content/first-world/VelmoraFirstFigureheadChanger.h"
#include "content/first-world/VelmoraFirstFoodMachine.h"
#include "content/first-world/VelmoraFirstGhostWindows.h"
#include "content/first-world/VelmoraFirstHauntingCurtain.h"
#include "content/first-world/VelmoraFirstHidingFish.h"
#include "content/first-world/VelmoraFirstHorse.h"
#include "content/first-world/VelmoraFirstMagnets.h"
#include "content/first-world/VelmoraFirstOctopus.h"
#include "content/first-world/VelmoraFirstOnClickChangeSprite.h"
#include "content/first-world/VelmoraFirstPirateChest.h"
#include "content/first-world/VelmoraFirstSeaWeed.h"
#include "content/first-world/VelmoraFirstSeeSaw.h"
#include "content/first-world/VelmoraFirstSlide.h"
#include "content/first-world/VelmoraFirstSlidingDoor.h"
#include "content/first-world/VelmoraFirstSmoothTransformMovement.h"
#include "content/first-world/VelmoraFirstSwimmingFish.h"
#include "content/first-world/VelmoraFirstTailChanger.h"
#include "content/first-world/VelmoraFirstTreasureChest.h"
#include "content/first-world/VelmoraFirstTurtle.h"
#include "content/first-world/VelmoraMGCanvasManager.h"
#include "content/first-world/VelmoraMGHookManager.h"
#include "content/first-world/VelmoraMGWaterItem.h"
#include "content/first-world/VelmoraMiniGameManager.h"
#include "serializer/SavedTypes.h"

// In an order that lasts.
// clang-format off
void RegisterFirstWorldTypes() {
    // The includes are sorted by name, but this list is not: VelmoraFirstHauntingCurtain stands
    // before VelmoraFirstChnagePsColor, and VelmoraFirstSwimmingFish before VelmoraFirstHorse. Do
    // not sort it to match, as that would move types from their places. A type added at the end
    // leaves the places of the others as they are, while one put in the middle shifts all that
    // follow. Formatting is switched off above so that the tool does not join the lines, and each
    // name keeps a line of its own.
    SavedTypes::Register<
        DailyGiftDraggableVelmora,
        HairMachine,
        VelmoraFirstBarrelGame,
        VelmoraFirstBarrelWithFish,
        VelmoraFirstBoats,
        VelmoraFirstBubbleLauncher,
        VelmoraFirstCafeteriaFoodMachine,
        VelmoraFirstCastle,
        VelmoraFirstCatchableGhost,
        VelmoraFirstHauntingCurtain,
        VelmoraFirstChnagePsColor,
        VelmoraFirstCodedCabinet,
        VelmoraFirstCounter,
        VelmoraFirstCrane,
        VelmoraFirstDoubleBed,
        VelmoraFirstDuelingSwords,
        VelmoraFirstFigureheadChanger,
        VelmoraFirstFoodMachine,
        VelmoraFirstGhostWindows,
        VelmoraFirstHidingFish,
        VelmoraFirstSwimmingFish,
        VelmoraFirstSmoothTransformMovement,
        VelmoraFirstHorse,
        VelmoraFirstMagnets,
        VelmoraFirstOctopus,
        VelmoraFirstOnClickChangeSprite,
        VelmoraFirstPirateChest,
        VelmoraFirstSeaWeed,
        VelmoraFirstSeeSaw,
        VelmoraFirstSlide,
        VelmoraFirstSlidingDoor,
        VelmoraFirstTailChanger,
        VelmoraFirstTreasureChest,
        VelmoraFirstTurtle,
        VelmoraMGCanvasManager,
        VelmoraMGHookManager,
        VelmoraMGWaterItem,
        VelmoraMiniGameManager
        >();
}
