/*
 * Holds the pictures, sounds and templates of the menus and puts them on the objects found in a
 * scene. MenuManager calls the setups for the main, reset and character menus when it wakes and
 * the one for the gift menu when it starts, while SetupCharacterContextMenu dresses the ring of a
 * single person. Sprites are matched to buttons by position, so the order of the lists here must
 * agree with the order of the modules in each ring. Where a menu is missing, the setup logs it and
 * leaves off.
 */
#include "framework/menus/MenuManagerData.h"

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/sound/AudioClip.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/ContextMenu.h"
#include "framework/menus/GiftMenu.h"
#include "framework/menus/GiftShow.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuReset.h"

void MenuManagerData::Describe(Description<MenuManagerData>& type) {
    using Self = MenuManagerData;
    type.Extends<DataAsset>()
        .SceneOnly("mainMenuSprite", &Self::mainMenuSprite)
        .SceneOnly("charMaleAdult", &Self::charMaleAdult)
        .SceneOnly("charFemaleAdult", &Self::charFemaleAdult)
        .SceneOnly("charMaleTeen", &Self::charMaleTeen)
        .SceneOnly("charFemaleTeen", &Self::charFemaleTeen)
        .SceneOnly("charMaleChild", &Self::charMaleChild)
        .SceneOnly("charFemaleChild", &Self::charFemaleChild)
        .SceneOnly("charBaby", &Self::charBaby)
        .SceneOnly("charFav", &Self::charFav)
        .SceneOnly("favOnSprite", &Self::favOnSprite)
        .SceneOnly("favOffSprite", &Self::favOffSprite)
        .SceneOnly("mainMenuOpen", &Self::mainMenuOpen)
        .SceneOnly("mainMenuClose", &Self::mainMenuClose)
        .SceneOnly("mainMenuClick", &Self::mainMenuClick)
        .SceneOnly("backSprite", &Self::backSprite)
        .SceneOnly("hubSprite", &Self::hubSprite)
        .SceneOnly("giftSprite", &Self::giftSprite)
        .SceneOnly("lightSprite", &Self::lightSprite)
        .SceneOnly("darkSprite", &Self::darkSprite)
        .SceneOnly("skinsSprite", &Self::skinsSprite)
        .SceneOnly("resetTimerSprite", &Self::resetTimerSprite)
        .SceneOnly("giftMenu", &Self::giftMenu)
        .SceneOnly("giftShow", &Self::giftShow)
        .SceneOnly("giftDelay", &Self::giftDelay)
        .SceneOnly("charMenuBackgroundSprite", &Self::charMenuBackgroundSprite)
        .SceneOnly("laughSpriteM", &Self::laughSpriteM)
        .SceneOnly("laughSpriteF", &Self::laughSpriteF)
        .SceneOnly("smileSpriteM", &Self::smileSpriteM)
        .SceneOnly("smileSpriteF", &Self::smileSpriteF)
        .SceneOnly("normalSpriteM", &Self::normalSpriteM)
        .SceneOnly("normalSpriteF", &Self::normalSpriteF)
        .SceneOnly("wonderSpriteM", &Self::wonderSpriteM)
        .SceneOnly("wonderSpriteF", &Self::wonderSpriteF)
        .SceneOnly("angrySpriteM", &Self::angrySpriteM)
        .SceneOnly("angrySpriteF", &Self::angrySpriteF)
        .SceneOnly("crySpriteM", &Self::crySpriteM)
        .SceneOnly("crySpriteF", &Self::crySpriteF)
        .SceneOnly("shirtSprite", &Self::shirtSprite)
        .SceneOnly("jacketSprite", &Self::jacketSprite)
        .SceneOnly("pantsSprite", &Self::pantsSprite)
        .SceneOnly("babySprite", &Self::babySprite)
        .SceneOnly("characterMenuOpen", &Self::characterMenuOpen)
        .SceneOnly("characterMenuClick", &Self::characterMenuClick);
}

static void Show(Image* image, Sprite* sprite) {
    if (!image) return;
    // White removes any tint, so the sprite appears in its own colours, and an image that was
    // disabled becomes visible.
    image->sprite = sprite;
    image->color = Color::White();
    image->SetEnabled(true);
}

static Image* ImageOf(const std::vector<Transform*>& children, bool last) {
    // The result is null without children or when the child has no Image, which Show accepts.
    return children.empty() ? nullptr : (last ? children.back() : children.front())->GetComponent<Image>();
}

static void ReportMissing(const char* menu) {
    Log::Error(std::string("<color=red>No <b>") + menu +
               "</b> found on the Scene for the MenuManager!</color>");
}

// The main menu

void MenuManagerData::SetupMainMenu(MenuMain* menuMain, MenuManager& menuManager) const {
    if (!menuMain) return ReportMissing("MenuMain");
    // Init must come first: it gives each module its button, and SetupMainMenuMedia puts the
    // sprites on those buttons.
    menuMain->Init(menuManager);
    // The main picture belongs to the last child, whereas MenuMain::Init looks for the buttons
    // under the first.
    Show(ImageOf(menuMain->GetTransform().GetChildren(), true), mainMenuSprite);
    // The place in the list is the index of the button: charFav is 7, backSprite 8 like
    // MenuMain::EntranceButton, giftSprite 10, darkSprite 11 and skinsSprite 12. Inserting one in
    // the middle would shift all that follow.
    if (auto* menu = menuMain->GetGameObject().GetComponentInChildren<ContextMenu>())
        SetupMainMenuMedia(
            *menu,
            {charMaleAdult, charFemaleAdult, charMaleTeen, charFemaleTeen, charMaleChild, charFemaleChild,
             charBaby, charFav, backSprite, hubSprite, giftSprite, darkSprite, skinsSprite},
            {mainMenuOpen, mainMenuClose, mainMenuClick});
}

void MenuManagerData::SetupMainMenuMedia(ContextMenu& menu, const std::vector<Sprite*>& sprites,
                                         const std::vector<AudioClip*>& clips) const {
    // These stand in the same order as the clips that are passed: open, close, click. With fewer
    // than three clips the remaining sounds stay as they were.
    Ref<AudioClip>* const sounds[] = {&menu.openClip, &menu.closeClip, &menu.clickClip};
    for (std::size_t i = 0; i < std::min<std::size_t>(clips.size(), 3); ++i) *sounds[i] = clips[i];
    for (std::size_t i = 0; i < std::min(menu.modules.size(), sprites.size()); ++i) {
        ContextMenu::Module& module = menu.modules[i];
        // Leaving a sprite out of the data is a way to remove its button: without a giftSprite,
        // module 10 is switched off.
        if (!sprites[i]) {
            module.enabled = module.active = false;
        } else if (module.interactionBase) {
            Show(module.interactionBase->GetComponent<Image>(), sprites[i]);
        }
    }
    // A difference is only reported. With 14 modules and 13 sprites the last module keeps what it
    // had.
    if (menu.modules.size() != sprites.size())
        Log::Warning("Different number of buttons found in the MainMenu (" +
                     std::to_string(menu.modules.size()) +
                     ") and Sprites  in the MenuManagerData MainMenuSprites (" +
                     std::to_string(sprites.size()) + ") for Options!");
}

// The other menus

void MenuManagerData::SetupResetMenu(MenuReset* menuReset, MenuResetButton* button) const {
    if (!menuReset) return ReportMissing("MenuReset");
    // A missing button or sprite is logged, but the setup goes on with the rest.
    if (!button) Log::Error("Null resetClickableButton given in Menu Manager!");
    if (!resetTimerSprite) Log::Error("Null sprite given for <b>ResetTimerSprite</b> in Menu Manager!");
    // Buttons that the scene brought along go immediately, before the copy is added, or the loop
    // would have to tell old from new.
    for (auto* old : menuReset->GetGameObject().GetComponentsInChildren<MenuResetButton>())
        DestroyNow(&old->GetGameObject());
    if (button) {
        menuReset->resetButton = &Copy(*button, &menuReset->GetTransform());
        menuReset->resetButton->SetName(button->GetName());
    }
    if (auto* ring = menuReset->GetGameObject().GetComponentInChildren<Image>())
        ring->sprite = resetTimerSprite;
}

void MenuManagerData::SetupCharacterMenu(MenuCharacter* menuCharacter) const {
    if (!menuCharacter) return ReportMissing("MenuCharacter");
    // Here the background is the first child, not the last as in the main menu.
    Show(ImageOf(menuCharacter->GetTransform().GetChildren(), false), charMenuBackgroundSprite);
    menuCharacter->favOnSprite = favOnSprite;
    menuCharacter->favOffSprite = favOffSprite;
}

GiftMenu* MenuManagerData::SetupGiftMenu(MenuMain* menuMain) const {
    // On each null returned from here MenuManager switches the gift button off, so these cases are
    // warnings and not errors.
    if (!giftMenu) {
        Log::Warning("No GiftMenu found for this game group!");
        return nullptr;
    }
    auto* canvas = menuMain ? menuMain->GetGameObject().GetComponentInParent<Canvas>(true) : nullptr;
    // The holder is found by this exact name below the canvas of the main menu.
    Transform* holder = canvas ? canvas->GetTransform().Find("Gift Menu Holder") : nullptr;
    if (!holder) {
        Log::Warning("Couldn't find parent folder for GiftMenu!");
        return nullptr;
    }
    // The loop runs over a copy of the list, because destroying a child changes the holder's own
    // list.
    for (Transform* old : std::vector(holder->GetChildren())) DestroyNow(&old->GetGameObject());
    GiftMenu& book = Copy(*giftMenu, holder);
    // menuMain cannot be null here, since the canvas, and with it the holder, was reached through
    // it.
    book.Init(*menuMain, giftShow, giftDelay);
    return &book;
}

// A person's ring of buttons

void MenuManagerData::SetupCharacterContextMenu(CharacterController& character) const {
    auto* menu = character.GetGameObject().GetComponentInChildren<ContextMenu>(true);
    // The sprites below are assigned by fixed places from 0 to 9, so a ring of another size is
    // left entirely as it is.
    if (!menu || menu->modules.size() != 10)
        return Log::Warning(
            "Emotions ContextMenu not found or with incorrect number of modules on Character " +
                character.GetName() + "!",
            &character);
    menu->openClip = characterMenuOpen;
    menu->clickClip = characterMenuClick;
    // Any gender other than Female gets the pictures ending in M.
    const bool isFemale = character.GetGender() == CharacterGender::Female;
    const bool isBaby = character.GetAge() == CharacterAge::Baby;
    // Places 0 to 5 are the moods, chosen by gender; 6 is for babies and 7 to 9 are the clothes.
    // The loop below relies on this division.
    Sprite* const sprites[] = {isFemale ? laughSpriteF : laughSpriteM,
                               isFemale ? smileSpriteF : smileSpriteM,
                               isFemale ? normalSpriteF : normalSpriteM,
                               isFemale ? wonderSpriteF : wonderSpriteM,
                               isFemale ? angrySpriteF : angrySpriteM,
                               isFemale ? crySpriteF : crySpriteM,
                               babySprite,
                               shirtSprite,
                               jacketSprite,
                               pantsSprite};
    for (int i = 0; i < 10; ++i) {
        ContextMenu::Module& module = menu->modules[i];
        // A module without a button is passed over completely, so its enabled and active states do
        // not change either.
        if (!module.interactionBase) continue;
        // These buttons are drawn by a SpriteRenderer, unlike those of the main menu, which carry
        // an Image.
        if (auto* renderer = module.interactionBase->GetComponent<SpriteRenderer>())
            renderer->sprite = sprites[i];
        // A baby has place 6 and not 7 to 9, everybody else the reverse: for a baby, i = 6
        // compares true with true and i = 7 true with false. The moods below 6 keep their state.
        if (i >= 6) module.enabled = module.active = isBaby == (i == 6);
    }
}
