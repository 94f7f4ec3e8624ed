#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/modules/ActionModuleTransform.h"
#include "framework/core/Clickable.h"
#include "framework/utility/PresentRoutine.h"

// A toy that counts: at the third press its door opens, and it blinks and waves. The next press closes it,
// and is the first of the next three.
class VelmoraFirstCounter : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstCounter"};
    static void Describe(Description<VelmoraFirstCounter>& type);

    int index = 0;    // presses so far; 4 while the door is open
    Vector2 doorPos;  // of the open door
    Ref<Transform> door;
    Ref<SpriteRenderer> eyeSpriteRenderer;
    Ref<Transform> leftHand, rightHand;
    Ref<AudioClip> openSound, closeSound;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Clickable_OnPointerDown(const DownInputData&);
    Routine Greet();
    void TurnHands(float left, float right);

    ActionModuleTransformPosition actionModule;  // moves the door
    PresentRoutine greeting;
};
