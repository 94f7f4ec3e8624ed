#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/TextBox.h"
#include "services/screens/UIObject.h"

class MathBoardAnswers;

// Asks a sum, with three answers to choose from.
class CPMathBoard : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPMathBoard"};
    static void Describe(Description<CPMathBoard>& type);

    void Show() override;
    void Hide() override;
    void Retry();
    bool TakeAnswer() { return !std::exchange(isAnswered, true); }  // the first one to each sum

    Ref<::Image> Image;
    Ref<TextBox> Equation, TryAgain;
    Array<Ref<MathBoardAnswers>> Answers;

private:
    void Setup();

    Ref<Texture2D> _resourceImage;
    bool isAnswered = false;
};
