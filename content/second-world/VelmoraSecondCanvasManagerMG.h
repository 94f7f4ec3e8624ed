#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "framework/utility/PresentRoutine.h"

// Covers the screen while the view changes to a game and back. Its button leads out of the game.
class VelmoraSecondCanvasManagerMG : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondCanvasManagerMG"};
    static void Describe(Description<VelmoraSecondCanvasManagerMG>& type);
    void OnFirstFrame() override;

    // Covers the screen, on the way into the game, or uncovers it again.
    void FadeTransition(bool b);

    Event<> on_EnterMiniGame;  // the screen is covered, on the way in or out

    Ref<Image> transitionIMG;
    float TransitionTime = 2;
    Color color1, color2;  // of the cover: when it is not seen, and when nothing else is
    Ref<Button> exitButton;

private:
    void ExitButton_OnClick() { BeginCover(false); }
    void BeginCover(bool intoGame);
    Routine Cover();
    Routine Uncover();

    bool isInGame = false;
    PresentRoutine fade;
};
