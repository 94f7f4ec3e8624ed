#pragma once
#include "engine/physics/BoxCollider2D.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/actions/TransformActions.h"

struct DownInputData;
struct HoldInputData;

// Flies a few paths in a row, as chance has them, and rests. Who taps it often enough on its way, or holds on to
// it, gets it into the hand. Designers wire when it does what.
class VelmoraSecondFairy : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondFairy"};
    static void Describe(Description<VelmoraSecondFairy>& type);
    void OnCreated() override { fairyCollider = GetComponent<BoxCollider2D>(); }
    void OnFirstFrame() override;
    void OnEnabled() override { ResetFairy(); }

    void StartMovement();
    void MoveTo();      // the next path, or the end of the series
    void MoveToNext();  // after a path
    void MoveToExistingPosition();
    void CancelMovement() {}  // scenes may call it

    void TapCount();
    void StopMovement();  // it is caught
    void ResetFairy();
    void ResetAnimations();
    void EnableCollider2D(bool val);  // of the present path

    int RandomNumber();  // the next path, which is then the present one
    ActionTransformCurves* CheckEnabledComponent();

    int MoveSteps = 3;
    // Each path has one of each.
    Array<Ref<ActionSpriteAnimator>> actionAnimators;
    Array<Ref<ActionTransformCurves>> actionTransforms;
    Array<Ref<Collider2D>> colliders;
    Ref<GameObject> DraggableFairy;

private:
    void FingerTouches(const DownInputData& finger);
    void FingerHolds(const HoldInputData& finger);

    int curentIndex = 0;
    int counter = 0;  // of the paths in this series
    int tapCount = 0;
    bool canMove = false;
    Ref<BoxCollider2D> fairyCollider;  // while it rests
    Vector2 grip;                      // where the finger touched it, seen from its middle
};
