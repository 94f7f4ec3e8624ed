#pragma once
#include "content/Prop.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Ease.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/core/Clickable.h"

// Fishes up a chest: one tap lets its claw down, the next one brings the chest. The third puts it back.
class VelmoraFirstCrane : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstCrane"};
    static void Describe(Description<VelmoraFirstCrane>& type);

    Ref<Transform> claw;
    Ref<SpriteRenderer> hangingChest;  // on the claw; its first child is the chest that stays
    int state = 0;                     // claw up, claw down, chest landed
    Ease easeType = Ease::Linear;      // of the chest's fall
    Ref<Sprite> onGroundChest;
    Ref<AudioClip> craneSound, chestDroppedSound;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Clickable_OnPointerTap(const UpInputData&);
    void FitReach() const;
    Routine LetDown();
    Routine PullUp();

    Ref<AudioController> craneAc, chestAC;
    Ref<SortingGroup> sg;
    Ref<GameObject> realChest;
    Ref<CircleCollider2D> craneCollider;
};
