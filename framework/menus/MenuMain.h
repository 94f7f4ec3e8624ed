#pragma once
#include "framework/core/ContextMenu.h"

class MenuManager;
class Room;
class RoomManager;

// The ring of buttons in the corner: persons by their kind, ways to other rooms, gifts.
class MenuMain : public Component {
public:
    static constexpr int CharacterCount = 8;  // the first buttons open the characters' menu
    static constexpr int EntranceButton = 8, GiftButton = 10, DayNightButton = 11, SkinsButton = 12;

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MenuMain"};
    static void Describe(Description<MenuMain>& type) { type.Extends<Component>(); }

    void Init(MenuManager& manager);
    void EnableMenu();
    void DisableMenu();
    ContextMenu::Module* FindButton(int index) const;  // by its place in the ring

    Ref<ContextMenu> menu;

private:
    void RoomLoaded(Room* room);
    void OptionTap(ContextMenuBase*, int index);
    void PointerDown(Vector2, int, int);

    Ref<RoomManager> roomManager;
    Ref<MenuManager> menuManager;
};
