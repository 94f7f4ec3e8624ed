/*
 * Connects the buttons of a ring with what they do. Init pairs each button with a module of the
 * ContextMenu: the first eight open the character panel with their index as category, and the
 * others report to OptionTap, which leads to rooms, the gift book, the time of day or the skins.
 * Init also listens for loaded rooms and for presses, which close the ring.
 */
#include "framework/menus/MenuMain.h"

#include "engine/Log.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/GiftMenu.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomManager.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/SkinsManager.h"

void MenuMain::Init(MenuManager& manager) {
    menu = GetComponent<ContextMenu>();
    menuManager = &manager;
    roomManager = manager.GetManagerRunner()->GetManager<RoomManager>();
    if (roomManager) roomManager->OnRoomLoaded += {this, &MenuMain::RoomLoaded};
    if (auto* input = manager.GetManagerRunner()->GetManager<InputManager>())
        input->pointerDown += {this, &MenuMain::PointerDown};
    if (!menu || GetTransform().GetChildren().empty()) return;
    const auto buttons =
        GetTransform().GetChildren().front()->GetGameObject().GetComponentsInChildren<ContextMenuUIButton>(
            true);
    if (buttons.size() != menu->modules.size())
        Log::Error("Didn't find the same number of buttons for MenuCharacter (" +
                       std::to_string(buttons.size()) + ") as specified in its ContextMenu (" +
                       std::to_string(menu->modules.size()) + ") for Characters!",
                   this);
    // Only complete pairs are wired: with 12 buttons and 13 modules these are 0 to 11, and the
    // last module gets no button here.
    for (int i = 0; i < static_cast<int>(std::min(buttons.size(), menu->modules.size())); ++i) {
        menu->modules[i].interactionBase = buttons[i];
        if (i < CharacterCount) {
            // The assignment replaces whatever listeners the button had. Button 3 calls Open(3,
            // false), and button 7 opens MenuCharacter::Favourites.
            buttons[i]->tapped.listeners = {
                FrameworkEventListener(manager.menuCharacter, "Open", {Value(i), Value(false)})};
        } else {
            buttons[i]->OnTap += {this, &MenuMain::OptionTap};
        }
    }
}

ContextMenu::Module* MenuMain::FindButton(int index) const {
    // Null when there is no ring or it is too short, so callers must test the result. The index
    // must not be negative.
    return menu && index < static_cast<int>(menu->modules.size()) ? &menu->modules[index] : nullptr;
}

void MenuMain::RoomLoaded(Room* room) {
    // The state is false in the entrance room itself, where the button would lead nowhere new.
    if (menu) menu->ChangeButtonState(EntranceButton, room->RoomType != Room::RoomTypes::Entrance, true);
}

void MenuMain::OptionTap(ContextMenuBase*, int index) {
    if (index == EntranceButton && roomManager) roomManager->GoToEntrance();
    if (index == EntranceButton + 1 && roomManager) roomManager->GoToMainMenu();
    if (index == GiftButton && menuManager->menuGift) menuManager->menuGift->OpenBook(false);
    if (auto* environment = ManagerRunner::Find<EnvironmentManager>(); environment && index == DayNightButton)
        environment->Swap();
    if (auto* skins = ManagerRunner::Find<SkinsManager>(); skins && index == SkinsButton)
        skins->ToggleSkinIcons();
}

// Whoever plays on has no more use for it, and it lies over what hangs high up.
void MenuMain::PointerDown(Vector2, int, int) {
    // While the character panel is open the ring stays open too.
    if (menu && menu->isOpen && !menuManager->menuCharacter->IsOpen()) menu->Close();
}

void MenuMain::EnableMenu() {
    if (menu) menu->SetEnabled(true);
}

void MenuMain::DisableMenu() {
    if (!menu) return;
    menu->Close(0, true, false);
    menu->SetEnabled(false);
}
