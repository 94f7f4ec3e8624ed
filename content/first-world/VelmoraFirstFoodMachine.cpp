/*
 * Carries food along a belt after a pull at the lever. The pull blocks the lever, starts Work for
 * the hum and the blinking, and hands the food to the socket `here`, whose event starts one Carry
 * routine per piece. Food stays in that socket for its whole ride; only its position moves. Rest
 * lays out the food already there, GoOn gives it its routines again, and Stop makes the machine
 * ready for the next pull.
 */
#include "content/first-world/VelmoraFirstFoodMachine.h"

#include "content/Frames.h"
#include "content/WhileItRuns.h"
#include "engine/drawing/Sprite.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/time/Time.h"
#include "framework/actions/TransformActions.h"

constexpr float BeltLength = 1.8f, BeltDuration = 0.95f;
// The belt runs at 1.8 / 0.95, about 1.9 units a second, the push at 0.5 / 0.475, about 1.05.
constexpr float PushLength = 0.5f, PushDuration = 0.475f;  // over the end

void VelmoraFirstFoodMachine::Describe(Description<VelmoraFirstFoodMachine>& type) {
    using Self = VelmoraFirstFoodMachine;
    type.Extends<Component>()
        .Saved("leverParent", &Self::leverParent)
        .Saved("bulbSprites", &Self::bulbSprites)
        .Saved("conveyorSprites", &Self::conveyorSprites)
        .Saved("bulbSR", &Self::bulbSR)
        .Saved("conveyorSR", &Self::conveyorSR)
        .Saved("lever", &Self::lever)
        .Saved("clickable", &Self::clickable)
        .Saved("isOn", &Self::isOn)
        .Saved("here", &Self::here)
        .Saved("isInAnimation", &Self::isInAnimation)
        .Saved("loopSound", &Self::loopSound)
        .Saved("dingSound", &Self::dingSound)
        .Designers("Stop", &Self::Stop);
}

void VelmoraFirstFoodMachine::Begin() {
    // leverParent, clickable, here and lever are used unchecked, so the stored data must set them.
    LockShelf(*leverParent);
    clickable->onPointerDown += {this, &VelmoraFirstFoodMachine::Clickable_OnPointerDown};
    here->onReceivedHandlerBase += {this, &VelmoraFirstFoodMachine::Here_OnReceived};
    lever->Need<ActionTransform>().module.OnRevertEnd += {this, &VelmoraFirstFoodMachine::Lever_OnReverted};
}

void VelmoraFirstFoodMachine::Rest() {
    isOn = false;
    LetLeverBePulled(true);
    ShowStill();
    // Stored food is laid at the belt's end, wherever it was on its way; GoOn starts from the same
    // place.
    for (const SocketHandlerBase* food : here->elements)
        if (food) PutOnBelt(*food, BeltLength);
}

void VelmoraFirstFoodMachine::GoOn() {
    // Walks over a copy, because Carry can take food out of the socket's own list.
    for (const Ref<SocketHandlerBase>& food : List<Ref<SocketHandlerBase>>(here->elements))
        StartRoutine(*this, Carry(food, BeltLength));
}

void VelmoraFirstFoodMachine::Clickable_OnPointerDown(const DownInputData&) {
    if (isOn) return;
    isOn = true;
    LetLeverBePulled(false);
    working = StartRoutine(*this, Work());
    // Comes after Work has started, so the machine also runs when no food is made.
    if (auto* food = MakeShownFood()) here->TryToReceive(*food);
}

void VelmoraFirstFoodMachine::LetLeverBePulled(bool can) const {
    lever->Need<BoxCollider2D>().SetEnabled(can);
}

// As long as food needs to the end of the belt, also when there was none.
Routine VelmoraFirstFoodMachine::Work() {
    const Sounding hum(SoundManager::Own(ac, loopSound, *this, {.loop = true}));
    const double arrival = Time::In(BeltDuration);
    for (int frame = 0; Time::Since(arrival) < 0; ++frame) {
        co_await Seconds(FrameTime);
        ShowFrameInTurn(bulbSR, bulbSprites, frame);
        ShowFrameInTurn(conveyorSR, conveyorSprites, frame);
    }
    ShowStill();
}

void VelmoraFirstFoodMachine::ShowStill() const {
    ShowFrame(bulbSR, bulbSprites, 0);
    ShowFrame(conveyorSR, conveyorSprites, 0);
}

void VelmoraFirstFoodMachine::Here_OnReceived(Socket*, SocketHandlerBase* food) {
    StartRoutine(*this, Carry(food, 0));
}

// For as long as it lies there. A finger on it holds it back.
Routine VelmoraFirstFoodMachine::Carry(Ref<SocketHandlerBase> food, float way) {
    // The wait is in the loop's step, so `continue` also lets a frame pass. Taking the food into
    // another socket ends the loop.
    for (; food && here && food->GetCurrentSocket() == here.Get(); co_await NextFrame()) {
        // Only the front piece gives way, and only when another has come. Lying at 1.8, it then
        // gets 2.3 as its new end and moves on, while the newcomer stops at 1.8.
        const bool isPushed = here->Count() > 1 && here->elements.front() == food;
        const float end = isPushed ? BeltLength + PushLength : BeltLength;
        const auto* draggable = food->GetComponent<Draggable>();
        if (way >= end || (draggable && draggable->IsInHand())) continue;
        const float speed = way < BeltLength ? BeltLength / BeltDuration : PushLength / PushDuration;
        // Because of the cap, the last step lands exactly on 1.8 or 2.3, so the comparisons with
        // the end hold without a tolerance.
        way = std::min(way + speed * Time::Delta(), end);
        PutOnBelt(*food, way);
        // Food is noted as pushed off only if the socket really let it go.
        if (way >= BeltLength + PushLength && here->TryToRemove(*food, true, true))
            pushedOff.Add(food->Need<Draggable>());
    }
}

void VelmoraFirstFoodMachine::PutOnBelt(const SocketHandlerBase& food, float way) const {
    // The way is added along the world's x axis, so a turned machine would not turn its belt.
    food.GetTransform().SetPosition(here->GetTransform().GetPosition() + Vector3{way, 0, 0});
}

void VelmoraFirstFoodMachine::Stop() {
    SoundManager::PlaySound(dingSound);
    isOn = false;
    working.Stop();
    LetLeverBePulled(true);
}
