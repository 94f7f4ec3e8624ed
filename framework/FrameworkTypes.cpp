/*
 * Registers the framework's types and the words that rules use, in one run at start. The saving
 * functions of RComponent come first, then the types that go into saves, then the remaining ones,
 * and last the words. The types in saves have a function of their own, as their order matters.
 */
#include "framework/FrameworkTypes.h"

#include "engine/types/Types.h"
#include "framework/core/DraggableEventSubscriber.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/MiniGameBase.h"
#include "framework/core/QualitySettingsManager.h"
#include "framework/core/RComponent.h"
#include "framework/effects/Reflection.h"
#include "framework/effects/TouchedScenery.h"
#include "framework/events/ButtonCalls.h"
#include "framework/menus/GiftMenu.h"
#include "framework/menus/GiftShow.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuCharacterElement.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuManager.h"
#include "framework/menus/MenuReset.h"
#include "framework/rooms/RoomInfo.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "framework/rooms/SlideManager.h"
#include "framework/sound/SoundManagerData.h"
#include "framework/utility/MirrorHandler.h"
#include "framework/wiring/RawConditions.h"
#include "framework/world/DailyGiftManager.h"
#include "framework/world/DailyGiftMenu.h"
#include "framework/world/NightPicture.h"
#include "framework/world/SkinsManager.h"
#include "serializer/SavedForm.h"

// clang-format off
void RegisterFrameworkTypes() {
    // Both functions are template arguments, so the choice is made when compiling, and a change to
    // their signatures shows up here.
    SavedForm::SetMethods<RComponent, RComponent::SerializeRComponent, RComponent::DeserializeRComponent>();
    RegisterSavedTypes();
    // Types that are registered without a place in the saved list; no type stands in both. They
    // are sorted by name, which the saved list must not be. A new type also needs its header
    // above.
    Types::Register<
        ButtonCalls,
        DailyGiftManager,
        DailyGiftManagerData,
        DailyGiftMenu,
        DraggableEventSubscriber,
        GiftItem,
        GiftMenu,
        GiftPage,
        GiftShow,
        InputManager,
        ManagerRunner,
        MenuCharacter,
        MenuCharacterElement,
        MenuMain,
        MenuManager,
        MenuManagerData,
        MenuReset,
        MenuResetButton,
        MenuResetButtonVelmora,
        MiniGameBase,
        MirrorHandler,
        NightPicture,
        QualitySettingsManager,
        Reflection,
        RoomInfo,
        RoomManager,
        SaveManager,
        SkinController,
        SkinsManager,
        SkinsManagerData,
        SlideManager,
        SoundManager,
        SoundManager::SoundData,
        SoundManagerData,
        TouchedScenery
        >();
    // The words come after the types, so whatever they refer to is already registered.
    // RegisterRuleWords is declared by one of the other headers, the two after it by
    // FrameworkTypes.h.
    RegisterRuleWords();
    RegisterItemWords();
    RegisterCharacterWords();
}
