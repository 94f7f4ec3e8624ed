#pragma once
#include "services/screens/UIObject.h"

class CPMathBoard;
class MenuManager;
class MenuReset;

// Stands before all links that lead out of the game, and before the reset of the whole house: a sum that
// small children can't do yet.
class CPParentalControl : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPParentalControl"};
    static void Describe(Description<CPParentalControl>& type);
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnApplicationFocus(bool hasFocus) override;

    void Show() override;
    void Hide() override;
    void ReTry();
    void LetThrough();

    static inline Ref<CPParentalControl> Instance;
    Ref<CPMathBoard> MathBoard;

private:
    void GuardHouse(MenuManager& menus);
    bool AskBeforeReset();

    Ref<MenuReset> houseReset;
    bool isForReset = false;
};
