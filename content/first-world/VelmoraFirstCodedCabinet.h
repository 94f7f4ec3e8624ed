#pragma once
#include "content/Prop.h"
#include "content/first-world/VelmoraFirstOnClickChangeSprite.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/utility/PresentRoutine.h"

// A lock of picture buttons in rows. It opens when all rows show the same pictures. While nobody plays with
// it, it hides them now and then and shows them again, column by column.
class VelmoraFirstCodedCabinet : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstCodedCabinet"};
    static void Describe(Description<VelmoraFirstCodedCabinet>& type);

    void ResetCodeBar();  // one that was solved gets another code

    List<Ref<Transform>> parentsToAnimate;  // the rows
    int nrOfChilds = 0;                     // buttons in each of them
    float animationInterval = 1;            // seconds between two columns
    float resetDelay = 30;                  // seconds after a wrong button, and between two rounds
    Ref<ActionGameObjectAnimator> doorAnimator;
    List<Text> codePatterns;  // what the rows showed last
    bool unlocked = false;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override { Attract(false); }

private:
    using Button = VelmoraFirstOnClickChangeSprite;
    void Button_OnSpriteChanged();
    bool CodeIsCorrect();
    void Attract(bool useDelay);
    Routine AnimateButtons(bool useDelay);
    std::vector<Button*> GetButtons() const;  // of all rows
    void ShowColumn(int column, bool isShown);
    void DisableEverything(bool doDisable);

    PresentRoutine attracting;
};
