/*
 * A button for one answer: the first tap for each sum counts, and its verdict reaches the gate
 * after the shake.
 */
#pragma once
#include "services/screens/UIClickable.h"

// One answer to the sum on the board.
class MathBoardAnswers : public UIClickable {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.MathBoardAnswers"};
    static void Describe(Description<MathBoardAnswers>& type) { type.Extends<UIClickable>(); }
    void OnPointerClick(const Pointer& pointer) override;

    void SetText(const std::string& text);

    // Set by the board together with the text.
    bool IsCorrect = false;
};
