#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/actions/TransformActions.h"

struct UpInputData;

// Jumps from one hiding place to another, and takes on its colour there.
class VelmoraSecondChamelionMovement : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondChamelionMovement"};
    static void Describe(Description<VelmoraSecondChamelionMovement>& type);
    void OnFirstFrame() override;

    void MoveToNewPosition();  // any other
    void MoveTo(int place);
    void LerpColor();

    Color BaseColor = Color::White();
    Array<Ref<ActionTransform>> TransformPositions;  // one for each place, and the places' colours
    Array<Color> Colors;
    Ref<ActionSpriteAnimator> SpriteAnimator, EyeSpriteAnimator;  // after a jump

private:
    void SettleDown(int place);
    bool IsPlace(int place) const {
        return place >= 0 && place < static_cast<int>(TransformPositions.size());
    }
    void FingerLeaves(const UpInputData& finger);
    void SpawnDellay();
    void LerpColor2();

    Ref<SpriteRenderer> spriteRenderer;
    int positionIndex = 4;
    int colorCounter = 0;  // steps to the place's colour; below 0 when it has been there
};
