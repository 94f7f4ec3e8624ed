/*
 * Finds the menus in the open scene, has the data asset dress them and switches them according to
 * the preset of each loaded room. HandleAwake finds them and makes the loading screen; HandleStart
 * then subscribes to the other managers and sets up the gift menu. After that, events drive the
 * rest: a loaded room prepares the character panel and picks a preset, while changes of daytime
 * and skins adjust single buttons of the ring. A scene may lack some of the menus, so their
 * pointers are tested before use.
 */
#include "framework/menus/MenuManager.h"

#include "engine/Log.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/GiftMenu.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuReset.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/SkinsManager.h"

void MenuManager::Describe(Description<MenuManager>& type) {
    using Self = MenuManager;
    type.Extends<ManagerBase>()
        .SceneOnly("menuManagerData", &Self::menuManagerData)
        .SceneOnly("loadingScreen", &Self::loadingScreen)
        .SceneOnly("resetButton", &Self::resetButton)
        .SceneOnly("defaultAnimationWoble", &Self::defaultAnimationWoble)
        .Designers("ChangeMenuToPreset", &Self::ChangeMenuToPreset)
        .Designers("ChangeToGamePlay", &Self::ChangeToGamePlay)
        .Designers("ChangeToResetOnly", &Self::ChangeToResetOnly)
        .Designers("ChangeToOptionsOnly", &Self::ChangeToOptionsOnly)
        .Designers("ChangeToDisabled", &Self::ChangeToDisabled)
        .Designers("SaveAll", &Self::SaveAll)
        .Designers("LoadAll", &Self::LoadAll)
        .Designers("SaveAndHideAll", &Self::SaveAndHideAll);
}

void MenuManager::HandleAwake(ManagerRunner& runner) {
    ManagerBase::HandleAwake(runner);
    // This has to come first, because the loading screen is placed on the canvas of the main menu
    // found here. The gameplay preset then holds until a room names its own.
    AwakeAllMenus();
    CreateLoadingScreen();  // the room manager wants it as soon as it wakes
    ChangeToGamePlay();
}

void MenuManager::AwakeAllMenus() {
    menuMain = FindComponent<MenuMain>(Scene::GetOpen(), false);
    menuReset = FindComponent<MenuReset>(Scene::GetOpen(), false);
    menuCharacter = FindComponent<MenuCharacter>(Scene::GetOpen(), false);
    // Without the data the menus are found but not set up, and the ring is not wired either, as
    // MenuMain::Init is called from SetupMainMenu.
    if (!menuManagerData)
        return Log::Error("<color=red>No <b>MenuManager</b> Data was given to the Menu Manager!</color>");
    menuManagerData->SetupMainMenu(menuMain, *this);
    menuManagerData->SetupResetMenu(menuReset, resetButton);
    menuManagerData->SetupCharacterMenu(menuCharacter);
}

void MenuManager::CreateLoadingScreen() {
    if (!menuManagerData || !loadingScreen)
        return Log::Error("No loading screen found in the MenuManagerData!");
    auto* canvas = menuMain ? menuMain->GetGameObject().GetComponentInParent<Canvas>(true) : nullptr;
    auto* rooms = GetManagerRunner()->GetManager<RoomManager>();
    if (!canvas || !rooms) return;
    // The template itself stays untouched; the room manager gets the copy, at scale 1 under the
    // canvas.
    GameObject& screen = Copy(*loadingScreen, &canvas->GetTransform());
    screen.SetName("Dynamic Loading Screen");
    screen.GetTransform().SetLocalScale({1, 1, 1});
    rooms->LoadingScreen = &screen;
}

void MenuManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    if (auto* rooms = runner.GetManager<RoomManager>()) {
        rooms->OnRoomLoaded += {this, &MenuManager::RoomLoaded};
        rooms->OnRoomResumed += {this, &MenuManager::RoomResumed};
    }
    if (auto* environment = runner.GetManager<EnvironmentManager>())
        environment->onDaytimeChanged += {this, &MenuManager::EnvironmentDateTimeChange};
    if (auto* skins = runner.GetManager<SkinsManager>())
        skins->OnSkinCheck += {this, &MenuManager::SkinsManager_OnSkinCheck};
    if (menuManagerData && menuManagerData->giftMenu) menuGift = menuManagerData->SetupGiftMenu(menuMain);
    // SetupGiftMenu may also return null, for want of a canvas or a holder. Either way a button
    // without a book behind it is switched off.
    if (auto* button = menuMain && !menuGift ? menuMain->FindButton(MenuMain::GiftButton) : nullptr)
        button->enabled = button->active = false;
}

void MenuManager::RoomLoaded(Room* room) {
    // The panel is initialised before the preset is applied, since the preset may close it
    // straight away.
    if (menuCharacter) menuCharacter->Init(*this);
    ChangeMenuToPreset(room->menuPreset);
}

void MenuManager::EnvironmentDateTimeChange() {
    const auto* environment = GetManagerRunner()->GetManager<EnvironmentManager>();
    const auto* button = menuMain ? menuMain->FindButton(MenuMain::DayNightButton) : nullptr;
    if (!environment || !menuManagerData || !button || !button->interactionBase) return;
    // By day the button gets the dark picture and by night the light one, so it shows the other
    // time of day and not the present one.
    if (auto* image = button->interactionBase->GetComponent<Image>())
        image->sprite = environment->isDaytime ? menuManagerData->darkSprite : menuManagerData->lightSprite;
}

// It holds from the next time on that the menu shows its buttons.
void MenuManager::SkinsManager_OnSkinCheck(Room* room) {
    ContextMenu* menu = menuMain ? menuMain->menu.Get() : nullptr;
    if (!menu) return;
    for (ContextMenu::Module& module : menu->modules) {
        // The button is recognised by "Skin" in its object's name, with a capital S; renaming it
        // would break this. The search ends at the first match.
        if (!module.interactionBase || module.interactionBase->GetName().find("Skin") == std::string::npos)
            continue;
        // A room with skins is not enough, there must be a choice as well. The manager exists
        // here, for it is the one that raises this event.
        module.enabled = room->hasSkins && GetManagerRunner()->GetManager<SkinsManager>()->HasChoice();
        return;
    }
}

// What a room wants to show

void MenuManager::ChangeMenuToPreset(MenuPreset preset) {
    switch (preset) {
        case MenuPreset::GamePlay:
            return ChangeToGamePlay();
        case MenuPreset::ResetOnly:
            return ChangeToResetOnly();
        case MenuPreset::OptionsOnly:
            return ChangeToOptionsOnly();
        case MenuPreset::Disabled:
            return ChangeToDisabled();
    }
}

void MenuManager::Show(bool reset, bool main) {
    // This switches whole objects. Whether the ring is open or enabled is a separate state, which
    // the callers set themselves.
    if (menuReset) menuReset->GetGameObject().SetActive(reset);
    if (menuMain) menuMain->GetGameObject().SetActive(main);
}

void MenuManager::ChangeToGamePlay() {
    Show(false, true);
    if (!menuMain) return;
    // This undoes the DisableMenu of an earlier options-only room.
    menuMain->EnableMenu();
    if (menuMain->menu && menuMain->menu->isOpen) menuMain->menu->Open(0, false, false);  // which closes it
}

void MenuManager::ChangeToResetOnly() {
    Show(true, false);
    // The panel is closed at once and by force, unlike in ChangeToDisabled, where Close() passes
    // false for force.
    if (menuCharacter) menuCharacter->CloseInstant(true);
    if (!menuMain) return;
    // Although out of sight, the ring is enabled and closed, so that it does not come back
    // disabled or open.
    menuMain->EnableMenu();
    if (menuMain->menu) menuMain->menu->Close(0, false, true);
}

void MenuManager::ChangeToOptionsOnly() {
    Show(false, true);
    // The main menu's object stays active here; only its ring is closed and disabled.
    if (menuMain) menuMain->DisableMenu();
}

void MenuManager::ChangeToDisabled() {
    Show(false, false);
    if (menuCharacter) menuCharacter->Close();
    if (menuMain && menuMain->menu) menuMain->menu->Close(0, false, true);
}

// Only the reset menu is remembered, and a missing one counts as hidden. LoadAll without an
// earlier save hides it, as the field starts as false.
void MenuManager::SaveAll() { savedMenuReset = menuReset && menuReset->GetGameObject().IsActive(); }
void MenuManager::LoadAll() {
    if (menuReset) menuReset->GetGameObject().SetActive(savedMenuReset);
}
void MenuManager::SaveAndHideAll() {
    // The state must be read before the menu is hidden. A second call without LoadAll in between
    // would store false.
    SaveAll();
    if (menuReset) menuReset->GetGameObject().SetActive(false);
}
