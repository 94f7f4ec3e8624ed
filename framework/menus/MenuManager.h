#pragma once
#include "engine/math/AnimationCurve.h"
#include "framework/core/ManagerBase.h"
#include "framework/menus/MenuManagerData.h"
#include "framework/rooms/Room.h"

// Owns the menus on the screen: dresses them at start, and shows those that a room asks for.
class MenuManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.MenuManager"};
    static void Describe(Description<MenuManager>& type);

    int GetOrder() const override { return ManagerOrder::MENU_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;
    void HandleStart(ManagerRunner& runner) override;

    void AwakeAllMenus();
    void ChangeMenuToPreset(MenuPreset preset);
    void ChangeToGamePlay();
    void ChangeToResetOnly();
    void ChangeToOptionsOnly();
    void ChangeToDisabled();
    void SaveAll();
    void LoadAll();
    void SaveAndHideAll();

    Ref<MenuManagerData> menuManagerData;
    Ref<GameObject> loadingScreen;  // a template
    Ref<MenuResetButton> resetButton;
    AnimationCurve defaultAnimationWoble;
    Ref<MenuMain> menuMain;
    Ref<MenuReset> menuReset;
    Ref<MenuCharacter> menuCharacter;
    Ref<GiftMenu> menuGift;

private:
    void CreateLoadingScreen();
    void RoomLoaded(Room* room);
    void RoomResumed(Room*) { EnvironmentDateTimeChange(); }  // the pause may have cut a change short
    void EnvironmentDateTimeChange();
    void SkinsManager_OnSkinCheck(Room* room);
    void Show(bool reset, bool main);

    bool savedMenuReset = false;  // whether it was seen
};
