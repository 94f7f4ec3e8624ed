/*
 * Runs a carpet and a chest in turn, so that the carpet comes back after the chest is down. A
 * touch on the covered carpet plays its sequence, and CarpetOpened sends the chest up; the next
 * touch sends the chest down, and the end of that move plays the sequence on. isOpened and the
 * sequence's current step together tell the phase, and Rest puts everything at once into the state
 * that isOpened names.
 */
#include "content/first-world/VelmoraFirstTreasureChest.h"

constexpr int Covered = 0, Uncovered = 3;  // steps of the carpet's sequence

void VelmoraFirstTreasureChest::Describe(Description<VelmoraFirstTreasureChest>& type) {
    using Self = VelmoraFirstTreasureChest;
    type.Extends<Component>()
        .Saved("carpetSequencer", &Self::carpetSequencer)
        .Saved("carpetClickable", &Self::carpetClickable)
        .Saved("chestYPos", &Self::chestYPos)
        .Saved("chest", &Self::chest)
        .Saved("chestDoorAnimator", &Self::chestDoorAnimator)
        .Saved("chestDoorClickable", &Self::chestDoorClickable)
        .Saved("openedBc2d", &Self::openedBc2d)
        .Saved("closedBc2d", &Self::closedBc2d)
        .Saved("isOpened", &Self::isOpened)
        .Designers("CarpetOpened", &Self::CarpetOpened)
        .Designers("OpenChest", &Self::OpenChest);
}

void VelmoraFirstTreasureChest::Begin() {
    codeBar = GetGameObject().GetComponentInChildren<VelmoraFirstCodedCabinet>();
    carpetClickable->onPointerUp += {this, &VelmoraFirstTreasureChest::CarpetClickable_OnPointerUp};
    chestDoorClickable->onPointerTap += {this, &VelmoraFirstTreasureChest::ChestClickable_OnPointerTap};

    actionBasicProperty.inEase = actionBasicProperty.outEase = ActionBasicProperty::EaseType::BackOut;
    chestMover.SetOwner(*this);
    chestMover.OnRevertEnd += {this, &VelmoraFirstTreasureChest::HandleChestMoverEnded};
    // The chest keeps its x and changes its height. These are local positions, which Rest also
    // sets directly: offset is the raised place, origin the lowered one.
    chestMover.offset = {chest->GetLocalPosition().x, chestYPos.y};
    chestMover.origin = {chest->GetLocalPosition().x, chestYPos.x};
}

void VelmoraFirstTreasureChest::Rest() {
    if (openedBc2d) openedBc2d->SetEnabled(isOpened);
    if (closedBc2d) closedBc2d->SetEnabled(!isOpened);
    if (carpetSequencer) {
        StopCarpet(isOpened ? Uncovered : Covered);
        if (auto* carpet = carpetSequencer->GetComponent<ActionBaseAnimator>())
            carpet->Display(isOpened ? carpet->AnimationStatesCount() - 1 : 0, 1);
    }
    if (chest) {
        KillTweens(*chest);
        chest->SetLocalPosition(isOpened ? chestMover.offset : chestMover.origin);
    }
    // The door is reset along with a lowered chest; a raised one keeps its door as it is.
    if (chestDoorAnimator && !isOpened) chestDoorAnimator->ResetAnimation(true);
}

// Whoever pulls it rather than taps it moves it, too.
void VelmoraFirstTreasureChest::CarpetClickable_OnPointerUp(const UpInputData& touch) {
    if (!carpetSequencer || touch.discarded) return;
    // At step 0 a touch opens; past it with isOpened set, a touch closes; past it with isOpened
    // cleared, something is still moving and the touch is dropped.
    const bool isCovered = carpetSequencer->current == Covered;
    if (!isCovered && !isOpened) return;  // the chest is on its way down, or the carpet on its way back
    if (codeBar) codeBar->ResetCodeBar();
    // Set before anything moves, so that the next touch already sees the new phase.
    isOpened = isCovered;
    if (isCovered) return carpetSequencer->Play(true);

    StopCarpet(Uncovered);  // it may still uncover the chest
    if (openedBc2d) openedBc2d->SetEnabled(false);
    chestMover.Revert(chest, actionBasicProperty);
    if (chestDoorAnimator) chestDoorAnimator->Revert();
}

// At once: a sequence that finishes its step would still go on to the next one.
void VelmoraFirstTreasureChest::StopCarpet(int step) {
    StopRoutines(*carpetSequencer);
    carpetSequencer->Stop(false);
    // The sequence goes on from this step, so 3 leaves the covering half for HandleChestMoverEnded
    // to play.
    carpetSequencer->GoTo(step);
}

// It is down: the carpet comes back.
void VelmoraFirstTreasureChest::HandleChestMoverEnded() {
    if (carpetSequencer) carpetSequencer->Play(true);
}

void VelmoraFirstTreasureChest::CarpetOpened() { chestMover.Execute(chest, actionBasicProperty); }

void VelmoraFirstTreasureChest::ChestClickable_OnPointerTap(const UpInputData&) {
    if (codeBar && codeBar->unlocked && chestDoorAnimator) chestDoorAnimator->ExecuteRevert();
}

// Unlike a tap on the door, this does not ask the code bar; the caller decides.
void VelmoraFirstTreasureChest::OpenChest() {
    if (chestDoorAnimator) chestDoorAnimator->Execute();
}
