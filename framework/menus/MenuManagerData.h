#pragma once
#include "engine/assets/DataAsset.h"

class AudioClip;
class CharacterController;
class ContextMenu;
class GiftMenu;
class GiftShow;
class MenuCharacter;
class MenuMain;
class MenuManager;
class MenuReset;
class MenuResetButton;
class Sprite;

// What the menus look and sound like.
class MenuManagerData : public DataAsset {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.MenuManagerData"};
    static void Describe(Description<MenuManagerData>& type);

    // They dress what they are given, and log what is missing.
    void SetupMainMenu(MenuMain* menuMain, MenuManager& menuManager) const;
    void SetupMainMenuMedia(ContextMenu& menu, const std::vector<Sprite*>& sprites,
                            const std::vector<AudioClip*>& clips) const;
    void SetupResetMenu(MenuReset* menuReset, MenuResetButton* button) const;
    void SetupCharacterMenu(MenuCharacter* menuCharacter) const;
    GiftMenu* SetupGiftMenu(MenuMain* menuMain) const;
    void SetupCharacterContextMenu(CharacterController& character) const;

    Ref<Sprite> mainMenuSprite;
    // The thirteen buttons of the main menu, in this order. Without a picture, a button stays hidden.
    Ref<Sprite> charMaleAdult, charFemaleAdult, charMaleTeen, charFemaleTeen, charMaleChild, charFemaleChild,
        charBaby, charFav, backSprite, hubSprite, giftSprite, darkSprite, skinsSprite;
    Ref<Sprite> lightSprite;  // by night, in place of the dark one
    Ref<Sprite> favOnSprite, favOffSprite, resetTimerSprite, charMenuBackgroundSprite;
    Ref<AudioClip> mainMenuOpen, mainMenuClose, mainMenuClick, characterMenuOpen, characterMenuClick;
    Ref<GiftMenu> giftMenu;
    Ref<GiftShow> giftShow;
    float giftDelay = 300;
    // Of a person's ring of buttons: of men, and of women.
    Ref<Sprite> laughSpriteM, laughSpriteF, smileSpriteM, smileSpriteF, normalSpriteM, normalSpriteF,
        wonderSpriteM, wonderSpriteF, angrySpriteM, angrySpriteF, crySpriteM, crySpriteF;
    Ref<Sprite> babySprite, shirtSprite, jacketSprite, pantsSprite;
};
