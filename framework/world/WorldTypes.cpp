/*
 * Hands the types listed below to the type registry in a single call.
 */
#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/world/DailyGiftManager.h"
#include "framework/world/DailyGiftMenu.h"
#include "framework/world/DailyGiftSkin.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/EnvironmentParticles.h"
#include "framework/world/FakeLight2D.h"
#include "framework/world/SkinsManager.h"

// clang-format off
void RegisterWorldTypes() {
    // A type that is left out is not registered by this call. Plain structs such as SkinData,
    // which are held inside a listed type, are not entries of their own.
    Types::Register<
        DailyGiftDraggable,
        DailyGiftManager,
        DailyGiftManagerData,
        DailyGiftMenu,
        DailyGiftSkin,
        EnvironmentManager,
        EnvironmentManagerData,
        EnvironmentParticles,
        FakeLight2D,
        Skin,
        SkinController,
        SkinTag,
        SkinsManager,
        SkinsManagerData
        >();
}
