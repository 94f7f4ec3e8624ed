/*
 * Opens a sum as a gate before one of two actions: the store link of the selected app, or the
 * reset of the house. isForReset remembers which is waiting. A right answer reaches LetThrough,
 * which closes the gate and then acts; a wrong one reaches ReTry, which asks again or, for a
 * reset, closes.
 */
#include "services/screens/CPParentalControl.h"

#include "framework/menus/MenuManager.h"
#include "framework/menus/MenuReset.h"
#include "services/screens/CPMathBoard.h"
#include "services/screens/UIContentBase.h"
#include "services/screens/UIScreenManager.h"
#include "services/start/BaseManager.h"
#include "services/start/TaskManager.h"

void CPParentalControl::Describe(Description<CPParentalControl>& type) {
    type.Extends<UIObject>().SceneOnly("MathBoard", &CPParentalControl::MathBoard);
}

void CPParentalControl::OnCreated() {
    UIObject::OnCreated();
    Survive(GetGameObject());
    if (!Instance) Instance = this;
}

void CPParentalControl::OnFirstFrame() { WhenThere(*this, &CPParentalControl::GuardHouse); }

void CPParentalControl::GuardHouse(MenuManager& menus) {
    houseReset = menus.menuReset;
    if (houseReset) houseReset->shouldReset += {this, &CPParentalControl::AskBeforeReset};
}

// Gaining focus closes it just as losing it does, and a waiting reset is forgotten.
void CPParentalControl::OnApplicationFocus(bool) { Hide(); }

bool CPParentalControl::AskBeforeReset() {
    Show();
    isForReset = true;
    // The reset is not done on this answer; LetThrough completes it after the sum is solved.
    return false;
}

void CPParentalControl::Show() {
    UIObject::Show();
    MathBoard->Show();
}

void CPParentalControl::Hide() {
    UIObject::Hide();
    MathBoard->Hide();
    isForReset = false;
}

// Who only wants to know what comes would try all answers.
void CPParentalControl::ReTry() { isForReset ? Hide() : MathBoard->Retry(); }

// It closes also where the store takes no focus from the game.
void CPParentalControl::LetThrough() {
    // The answer arrives only after the button's shake, and a change of focus may have closed the
    // gate meanwhile.
    if (IsHidden()) return;
    // Read before Hide, which clears it.
    const bool resets = isForReset;
    Hide();
    if (resets && houseReset) return houseReset->Complete();
    const UIContentBase* selected = UIScreenManager::Instance->Selected;
    if (!resets && selected) selected->OpenStoreLink();
}
