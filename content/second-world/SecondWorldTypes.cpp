/*
 * Makes the component classes of the second world known to the type registry, with one call of
 * Types::Register for each class. The class is the template argument and nothing else is passed,
 * so what describes a class stays with it: VelmoraSecondBushFlowers, for example, carries its
 * Stored name and a Describe function that lists its scene fields. The function keeps no state of
 * its own.
 */
#include "content/second-world/SecondWorldTypes.h"

#include "content/second-world/VelmoraSecodTotemsv2.h"
#include "content/second-world/VelmoraSecondBrewingMachine.h"
#include "content/second-world/VelmoraSecondBunnyHopp.h"
#include "content/second-world/VelmoraSecondBushFlowers.h"
#include "content/second-world/VelmoraSecondCanvasManagerMG.h"
#include "content/second-world/VelmoraSecondCauldron.h"
#include "content/second-world/VelmoraSecondChamelionMovement.h"
#include "content/second-world/VelmoraSecondConstelations.h"
#include "content/second-world/VelmoraSecondCrabMovement.h"
#include "content/second-world/VelmoraSecondCrocodile.h"
#include "content/second-world/VelmoraSecondCrocodilePirateShip.h"
#include "content/second-world/VelmoraSecondFairy.h"
#include "content/second-world/VelmoraSecondFairyStore.h"
#include "content/second-world/VelmoraSecondHorn.h"
#include "content/second-world/VelmoraSecondParrot.h"
#include "content/second-world/VelmoraSecondPeriscope.h"
#include "content/second-world/VelmoraSecondPeriscopeNavigator.h"
#include "content/second-world/VelmoraSecondPirateShipBoat.h"
#include "content/second-world/VelmoraSecondPirateShipFloating.h"
#include "content/second-world/VelmoraSecondProjectile.h"
#include "content/second-world/VelmoraSecondRocks.h"
#include "content/second-world/VelmoraSecondSecretPath.h"
#include "content/second-world/VelmoraSecondSkullIslandTraver.h"
#include "content/second-world/VelmoraSecondStarDrawerv2.h"
#include "content/second-world/VelmoraSecondSunPlay.h"
#include "content/second-world/VelmoraSecondTotems.h"
#include "content/second-world/VelmoraTwoCaterpillar.h"
#include "content/second-world/VelmoraTwoPeterPanShadow.h"
#include "engine/types/Types.h"

// A new component class needs its header among the includes and a line of its own here. Both lists
// run in the same alphabetical order, so a gap shows when they are held side by side.
void RegisterSecondWorldTypes() {
    // Not the same class as VelmoraSecondTotems further down, and both need their line. The nested
    // ColorWithEnum and Totem have descriptions of their own, but no line here.
    Types::Register<VelmoraSecodTotemsv2>();
    Types::Register<VelmoraSecondBrewingMachine>();
    Types::Register<VelmoraSecondBunnyHopp>();
    // StringWithFlowerType comes with the same header. It is a plain struct that this class holds
    // in an array, and has no line here either.
    Types::Register<VelmoraSecondBushFlowers>();
    Types::Register<VelmoraSecondCanvasManagerMG>();
    Types::Register<VelmoraSecondCauldron>();
    Types::Register<VelmoraSecondChamelionMovement>();
    Types::Register<VelmoraSecondConstelations>();
    Types::Register<VelmoraSecondCrabMovement>();
    Types::Register<VelmoraSecondCrocodile>();
    Types::Register<VelmoraSecondCrocodilePirateShip>();
    Types::Register<VelmoraSecondFairy>();
    Types::Register<VelmoraSecondFairyStore>();
    Types::Register<VelmoraSecondHorn>();
    Types::Register<VelmoraSecondParrot>();
    Types::Register<VelmoraSecondPeriscope>();
    Types::Register<VelmoraSecondPeriscopeNavigator>();
    Types::Register<VelmoraSecondPirateShipBoat>();
    Types::Register<VelmoraSecondPirateShipFloating>();
    Types::Register<VelmoraSecondProjectile>();
    Types::Register<VelmoraSecondRocks>();
    Types::Register<VelmoraSecondSecretPath>();
    Types::Register<VelmoraSecondSkullIslandTraver>();
    Types::Register<VelmoraSecondStarDrawerv2>();
    Types::Register<VelmoraSecondSunPlay>();
    Types::Register<VelmoraSecondTotems>();
    Types::Register<VelmoraTwoCaterpillar>();
    Types::Register<VelmoraTwoPeterPanShadow>();
}
