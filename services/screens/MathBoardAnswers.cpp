#include "services/screens/MathBoardAnswers.h"

#include "engine/ui/TextBox.h"
#include "services/screens/CPMathBoard.h"
#include "services/screens/CPParentalControl.h"
#include "services/screens/UIContentBase.h"
#include "services/screens/UIScreenManager.h"

void MathBoardAnswers::SetText(const std::string& text) {
    Ref(GetGameObject().GetComponentInChildren<TextBox>(true))->text = text;
}

// It is judged now: after the shake the board may ask something else.
void MathBoardAnswers::OnPointerClick(const Pointer&) {
    CPParentalControl& gate = *CPParentalControl::Instance;
    if (!gate.MathBoard->TakeAnswer()) return;
    if (IsCorrect) {
        OnClick([] { OpenStore(); });
    } else {
        OnClick([&gate] { gate.ReTry(); });
    }
}

// The gate closes also where the store takes no focus from the game.
void MathBoardAnswers::OpenStore() {
    CPParentalControl& gate = *CPParentalControl::Instance;
    if (gate.IsHidden()) return;
    gate.Hide();
    if (const UIContentBase* selected = UIScreenManager::Instance->Selected) selected->OpenStoreLink();
}
