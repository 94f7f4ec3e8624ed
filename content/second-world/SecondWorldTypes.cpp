#include "content/second-world/SecondWorldTypes.h"

#include "content/second-world/VelmoraSecondBunnyHopp.h"
#include "content/second-world/VelmoraSecondBushFlowers.h"
#include "content/second-world/VelmoraSecondCanvasManagerMG.h"
#include "content/second-world/VelmoraSecondChamelionMovement.h"
#include "content/second-world/VelmoraSecondCrabMovement.h"
#include "content/second-world/VelmoraSecondFairyStore.h"
#include "content/second-world/VelmoraSecondPeriscope.h"
#include "content/second-world/VelmoraSecondPeriscopeNavigator.h"
#include "content/second-world/VelmoraTwoCaterpillar.h"
#include "engine/types/Types.h"

void RegisterSecondWorldTypes() {
    Types::Register<VelmoraSecondBunnyHopp>();
    Types::Register<VelmoraSecondBushFlowers>();
    Types::Register<VelmoraSecondCanvasManagerMG>();
    Types::Register<VelmoraSecondChamelionMovement>();
    Types::Register<VelmoraSecondCrabMovement>();
    Types::Register<VelmoraSecondFairyStore>();
    Types::Register<VelmoraSecondPeriscope>();
    Types::Register<VelmoraSecondPeriscopeNavigator>();
    Types::Register<VelmoraTwoCaterpillar>();
}
