#include "services/screens/MathBoardAnswers.h"

#include "engine/ui/TextBox.h"
#include "services/screens/CPMathBoard.h"
#include "services/screens/CPParentalControl.h"

void MathBoardAnswers::SetText(const std::string& text) {
    Ref(GetGameObject().GetComponentInChildren<TextBox>(true))->text = text;
}

// It is judged now: after the shake the board may ask something else.
void MathBoardAnswers::OnPointerClick(const Pointer&) {
    CPParentalControl& gate = *CPParentalControl::Instance;
    if (!gate.MathBoard->TakeAnswer()) return;
    if (IsCorrect) {
        OnClick([&gate] { gate.LetThrough(); });
    } else {
        OnClick([&gate] { gate.ReTry(); });
    }
}
