/*
 * Draws a sum of two small numbers and deals the right answer and two wrong ones to three buttons
 * in random places. Show loads the board's picture and asks; Retry asks anew on the same board;
 * Hide frees the picture. Each new sum also reopens the board for one answer.
 */
#include "services/screens/CPMathBoard.h"

#include "engine/assets/Assets.h"
#include "services/screens/MathBoardAnswers.h"
#include "services/screens/Randomizer.h"

constexpr std::string_view Board = "art/ui/math_question_board.svg";
constexpr int HighestNumber = 8, HighestSum = 9;

void CPMathBoard::Describe(Description<CPMathBoard>& type) {
    type.Extends<UIObject>()
        .SceneOnly("Image", &CPMathBoard::Image)
        .SceneOnly("Equation", &CPMathBoard::Equation)
        .SceneOnly("TryAgain", &CPMathBoard::TryAgain)
        .SceneOnly("Answers", &CPMathBoard::Answers);
}

// Its picture is large and seldom seen, so it is in memory only meanwhile.
void CPMathBoard::Show() {
    // Showing a board whose picture is still loaded does not load it twice.
    if (!_resourceImage && (_resourceImage = Assets::Load<Texture2D>(Board)))
        Image->sprite = Sprite::Make(*_resourceImage);
    UIObject::Show();
    Setup();
}

void CPMathBoard::Hide() {
    DestroyNow(Image->sprite);
    if (_resourceImage) Assets::Unload(*_resourceImage);
    UIObject::Hide();
}

void CPMathBoard::Retry() {
    TryAgain->SetEnabled(true);
    Setup();
}

void CPMathBoard::Setup() {
    Randomizer numbers(1, HighestNumber), others(1, HighestNumber), places(0, 2);
    const auto drawUntil = [](Randomizer& from, auto isWanted) {
        int number = from.GetRandom();
        while (!isWanted(number)) number = from.GetRandom();
        return number;
    };
    const int first = numbers.GetRandom();
    // Numbers are drawn without repeats, so the second differs from the first. After 8 only 1
    // fits, after 5 anything from 1 to 4.
    const int second = drawUntil(numbers, [&](int number) { return first + number <= HighestSum; });
    const int sum = first + second;
    const auto isWrong = [&](int number) { return number != sum; };
    // The wrong answers share one source without repeats, so they differ from each other as well
    // as from the sum. For 3+4, a drawn 7 is skipped and perhaps 2 and 5 remain.
    for (int answer : {sum, drawUntil(others, isWrong), drawUntil(others, isWrong)}) {
        MathBoardAnswers& button = *Answers[places.GetRandom()];
        button.SetText(std::to_string(answer));
        button.IsCorrect = answer == sum;
    }
    Equation->text = std::to_string(first) + "+" + std::to_string(second) + " = ?";
    isAnswered = false;
}
