/*
 * Makes the menu types known to the type registry in one call.
 */
#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/menus/ContextMenu.h"
#include "framework/menus/GiftMenu.h"
#include "framework/menus/GiftShow.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuCharacterElement.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuManager.h"
#include "framework/menus/MenuReset.h"

// clang-format off
void RegisterMenuTypes() {
    // Register gets its types through these template arguments alone, so a new menu type has to be
    // added here by hand, with its header included above.
    Types::Register<
        ContextMenu,
        ContextMenuClickable,
        ContextMenuUIButton,
        GiftItem,
        GiftMenu,
        GiftPage,
        GiftShow,
        MenuCharacter,
        MenuCharacterElement,
        MenuMain,
        MenuManager,
        MenuManagerData,
        MenuReset,
        MenuResetButton,
        MenuResetButtonVelmora
        >();
}
