#pragma once
#include "content/Prop.h"
#include "content/first-world/VelmoraFirstCodedCabinet.h"
#include "engine/physics/BoxCollider2D.h"
#include "framework/actions/modules/ActionModuleTransform.h"
#include "framework/wiring/EventSequencer.h"

// A chest below a carpet. A tap on the carpet rolls it up and the chest rises; the next one sends it down
// again. Its door opens only to who has solved its code bar.
class VelmoraFirstTreasureChest : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstTreasureChest"};
    static void Describe(Description<VelmoraFirstTreasureChest>& type);

    void CarpetOpened();  // the carpet's sequence says so
    void OpenChest();

    // First the steps that uncover the chest, up to the one where it stops, then those that cover it.
    Ref<EventSequencer> carpetSequencer;
    Ref<Clickable> carpetClickable;
    Vector2 chestYPos;  // when it is down, and when it is up
    Ref<Transform> chest;
    Ref<ActionGameObjectAnimator> chestDoorAnimator;
    Ref<Clickable> chestDoorClickable;
    Ref<BoxCollider2D> openedBc2d, closedBc2d;
    bool isOpened = false;  // the carpet is off

protected:
    void Begin() override;
    void Rest() override;

private:
    void CarpetClickable_OnPointerUp(const UpInputData& touch);
    void ChestClickable_OnPointerTap(const UpInputData&);
    void StopCarpet(int step);
    void HandleChestMoverEnded();

    Ref<VelmoraFirstCodedCabinet> codeBar;
    ActionModuleTransformPosition chestMover;
    ActionBasicProperty actionBasicProperty{1, 0, -1};
};
