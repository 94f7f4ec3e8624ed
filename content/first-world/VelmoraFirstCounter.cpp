/*
 * Counts presses and opens a door at the third, with a greeting of eyes and hands. One index holds
 * both the count, 0 to 2, and the open state, 4. A press on the open door closes it and starts the
 * count anew.
 */
#include "content/first-world/VelmoraFirstCounter.h"

#include "content/WhileItRuns.h"
#include "framework/sound/SoundManager.h"

constexpr int Enough = 3, Open = 4;  // presses
constexpr float DoorDuration = 1, BlinkDuration = 0.5f, HandDuration = 0.5f;
constexpr float LeftHandUp = 95, RightHandUp = -68;  // degrees

void VelmoraFirstCounter::Describe(Description<VelmoraFirstCounter>& type) {
    using Self = VelmoraFirstCounter;
    type.Extends<Component>()
        .Saved("index", &Self::index)
        .Saved("doorPos", &Self::doorPos)
        .Saved("door", &Self::door)
        .Saved("eyeSpriteRenderer", &Self::eyeSpriteRenderer)
        .Saved("leftHand", &Self::leftHand)
        .Saved("rightHand", &Self::rightHand)
        .Saved("openSound", &Self::openSound)
        .Saved("closeSound", &Self::closeSound);
}

void VelmoraFirstCounter::Begin() {
    Need<Clickable>().onPointerDown += {this, &VelmoraFirstCounter::Clickable_OnPointerDown};
    actionModule.SetOwner(*this);
    actionModule.offset = doorPos;
}

void VelmoraFirstCounter::Rest() {
    // A saved index is either open or a count below 3, so a stray 3 becomes 2 and the next press
    // opens the door.
    if (index != Open) index = std::clamp(index, 0, Enough - 1);
    // Running tweens end first, or they would move the parts away from the positions set below.
    for (Transform* part : {door.Get(), leftHand.Get(), rightHand.Get()})
        if (part) KillTweens(*part);
    for (Transform* hand : {leftHand.Get(), rightHand.Get()})
        if (hand) hand->SetLocalAngle(0);
    if (eyeSpriteRenderer) eyeSpriteRenderer->SetEnabled(true);
    if (door) door->SetLocalPosition(index == Open ? doorPos : Vector2{});
}

void VelmoraFirstCounter::Clickable_OnPointerDown(const DownInputData&) {
    if (index == Open) {
        // The increment below turns -1 into 0, so the closing press does not count and three more
        // are needed to open.
        index = -1;
        actionModule.Revert(door, DoorDuration, 0);
        SoundManager::PlaySound(closeSound);
    }
    // From 2 the index reaches 3, which is replaced by the open state at once.
    if (++index < Enough) return;
    index = Open;
    actionModule.Execute(door, DoorDuration, 0);
    SoundManager::PlaySound(openSound);
    greeting.Start(*this, Greet());
}

Routine VelmoraFirstCounter::Greet() {
    {
        // The block ends the blink after half a second, just as long as the hands take to rise.
        // They turn back right after it.
        const SwitchedOff blinking{eyeSpriteRenderer};
        TurnHands(LeftHandUp, RightHandUp);
        co_await Seconds(BlinkDuration);
    }
    TurnHands(0, 0);
}

void VelmoraFirstCounter::TurnHands(float left, float right) {
    // A missing hand is skipped, and the other still moves.
    if (leftHand) TweenLocalAngle(*leftHand, left, HandDuration);
    if (rightHand) TweenLocalAngle(*rightHand, right, HandDuration);
}
