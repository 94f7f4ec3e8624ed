/*
 * Turns the state of the tap, and whether a dish stands under it, into two routines: one fills the
 * dish, the other fills or drains the basin. Presses, the designers' calls and the changes of the
 * socket end in Flow, which stops what ran before and starts what fits now. A dish still held over
 * the socket gets its water event by event, and OnUpdate thins what a full dish holds.
 */
#include "framework/items/Sink.h"

#include "engine/math/Paints.h"
#include "engine/time/Time.h"

constexpr float RinsingSpeed = 1;

void Sink::Describe(Description<Sink>& type) {
    type.Extends<Component>()
        .Saved("tapClickable", &Sink::clickable)
        .Saved("dishSocket", &Sink::socket)
        .Saved("psEntity", &Sink::particleSystem)
        .Saved("color", &Sink::color)
        .Saved("isOn", &Sink::isOn)
        .Saved("sinkFillingSpeed", &Sink::sinkFillingSpeed)
        .Saved("dishFillingSpeed", &Sink::dishFillingSpeed)
        .Saved("dishLiquidItem", &Sink::vessel)
        .Saved("withoutCupPouringSound", &Sink::withoutCupPouringSound)
        .Saved("withCupPouringSound", &Sink::withCupPouringSound)
        .Saved("BeginPouring", &Sink::BeginPouring)
        .Saved("EndPouring", &Sink::EndPouring)
        .Designers("StartSink", &Sink::StartSink)
        .Designers("StopSink", &Sink::StopSink)
        .Raises("OnBeginPouring", &Sink::OnBeginPouring)
        .Raises("OnEndPouring", &Sink::OnEndPouring);
}

void Sink::OnFirstFrame() {
    selfLiquidItem = GetComponent<LiquidItem>();
    Prepare(*this);
    if (clickable) clickable->onPointerDown += {this, &Sink::Pressed};
    if (socket) {
        socket->onReceivedHandlerBase += {this, &Sink::DishChanged};
        socket->onRemovedHandlerBase += {this, &Sink::DishChanged};
        socket->onStayingOverSocket += {this, &Sink::DishHeld};
    }
    // A closed tap needs only Flow, which lets the basin drain.
    isOn ? StartSink() : Flow();  // what a save interrupted goes on
}

void Sink::StartSink() {
    Open();
    Flow();
}

void Sink::StopSink() {
    Close();
    Flow();
}

void Sink::DishChanged(Socket*, SocketHandlerBase*) {
    VesselChanged();
    Flow();
}

// The water runs on into the basin, around it.
void Sink::DishHeld(Socket*, SocketHandlerBase* dish, const ZoneEventData&, const DraggableEventData&) {
    auto* held = isOn ? dish->GetGameObject().GetComponentInChildren<LiquidItem>() : nullptr;
    if (!held) return;
    held->ChangeAmount(dishFillingSpeed, color, false);
    Rinse(*held);
}

void Sink::OnUpdate() {
    if (isOn && vessel) Rinse(*vessel);
}

// What is full runs over, until there is only water in it.
void Sink::Rinse(LiquidItem& dish) const {
    // Below the brim nothing is thinned, and a liquid with constantColor keeps its colour.
    if (dish.GetPercent() < 1 || dish.constantColor) return;
    // The weight grows with the time of the frame, so the pace doesn't hang on the frame rate: a
    // frame of 0.02 passes 1 * 0.02 = 0.02.
    dish.color = MixPaints(dish.color, color, RinsingSpeed * Time::Delta());
    dish.AddAmount(0, true);
}

void Sink::Flow() {
    fillingDish.Stop();
    // A dish under the open tap catches the water, so the basin drains meanwhile: with a
    // sinkFillingSpeed of 0.2 it gets -0.2. The callback below turns this round once the dish is
    // full.
    FillBasin(isOn && !vessel ? sinkFillingSpeed : -sinkFillingSpeed);
    if (!isOn || !vessel) return;
    fillingDish = StartRoutine(
        *this, Fill(vessel, dishFillingSpeed, color, [this] { FillBasin(sinkFillingSpeed); }));  // it is full
}

void Sink::FillBasin(float speed) {
    // Only one routine may move the basin, or filling and draining would pull against each other.
    fillingSink.Stop();
    if (selfLiquidItem) fillingSink = StartRoutine(*this, Fill(selfLiquidItem, speed, color));
}
