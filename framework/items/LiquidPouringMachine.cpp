/*
 * Runs a row of taps, each with a timer and a filling of its own. StartTap starts the timer, opens
 * the tap and fills the vessel under it; the timer, another press and the end of the filling all
 * lead to StopTap, which ends both routines and closes the tap. Events of the socket begin the
 * filling anew when the cup changes, while a cup that is only held there gets its liquid from
 * CupHeld.
 */
#include "framework/items/LiquidPouringMachine.h"

void LiquidPouringMachine::Describe(Description<LiquidPouringMachine>& type) {
    type.Extends<Component>()
        .Saved("juiceTaps", &LiquidPouringMachine::juiceTaps)
        .Saved("fillingSpeed", &LiquidPouringMachine::fillingSpeed)
        .Saved("workDuration", &LiquidPouringMachine::workDuration)
        .Designers("TogglePouring", &LiquidPouringMachine::TogglePouring)
        .Designers("StartAllTaps", &LiquidPouringMachine::StartAllTaps)
        .Designers("StopAllTaps", &LiquidPouringMachine::StopAllTaps);
}

void LiquidPouringMachine::JuiceTap::Describe(Description<JuiceTap>& type) {
    type.Saved("clickable", &JuiceTap::clickable)
        .Saved("socket", &JuiceTap::socket)
        .Saved("particleSystem", &JuiceTap::particleSystem)
        .Saved("color", &JuiceTap::color)
        .Saved("isOn", &JuiceTap::isOn)
        .Saved("withoutCupPouringSound", &JuiceTap::withoutCupPouringSound)
        .Saved("withCupPouringSound", &JuiceTap::withCupPouringSound)
        .Saved("soundAC", &JuiceTap::soundAC)
        .Saved("BeginPouring", &JuiceTap::BeginPouring)
        .Saved("EndPouring", &JuiceTap::EndPouring)
        .Saved("owner", &JuiceTap::owner);
}

// Taps may share a button or a place.
void LiquidPouringMachine::OnFirstFrame() {
    for (JuiceTap& tap : juiceTaps) {
        tap.owner = this;
        tap.Prepare(*this);
        if (tap.clickable) tap.clickable->onPointerDown.Toggle({this, &LiquidPouringMachine::Pressed}, true);
        if (!tap.socket) continue;
        tap.socket->onReceivedHandlerBase.Toggle({this, &LiquidPouringMachine::CupChanged}, true);
        tap.socket->onRemovedHandlerBase.Toggle({this, &LiquidPouringMachine::CupChanged}, true);
        tap.socket->onStayingOverSocket.Toggle({this, &LiquidPouringMachine::CupHeld}, true);
    }
    // StartTap leaves a tap alone that is already on, so the saved flag is cleared first. The tap
    // then runs for a whole workDuration again, whatever had passed before the save. A loop of its
    // own lets all taps be prepared by then.
    for (JuiceTap& tap : juiceTaps)
        if (std::exchange(tap.isOn, false)) StartTap(tap);  // what a save interrupted goes on
}

void LiquidPouringMachine::Pressed(const DownInputData& press) {
    // Every tap with this button toggles by its own state, so one press can stop one and start
    // another.
    for (JuiceTap& tap : juiceTaps)
        if (press.target == Ref<IInput>(tap.clickable)) ToggleTap(tap);
}

void LiquidPouringMachine::TogglePouring(int tap) {
    if (tap >= 0 && tap < static_cast<int>(juiceTaps.size())) ToggleTap(juiceTaps[tap]);
}

void LiquidPouringMachine::StartTap(JuiceTap& tap) {
    if (tap.isOn) return;
    // The timer and the callback of the filling keep a reference to the tap, so juiceTaps must not
    // move its elements while one runs.
    tap.workCoroutine = StartRoutine(*this, Work(tap));
    tap.Open();
    FillCup(tap);
}

Routine LiquidPouringMachine::Work(JuiceTap& tap) {
    co_await Seconds(workDuration);
    StopTap(tap);
}

void LiquidPouringMachine::FillCup(JuiceTap& tap) {
    // Stopped before the check, so that a cup that was taken away is not filled any further.
    tap.fillCoroutine.Stop();
    if (!tap.isOn || !tap.vessel) return;
    tap.fillCoroutine =
        StartRoutine(*this, Tap::Fill(tap.vessel, fillingSpeed, tap.color, [this, &tap] { StopTap(tap); }));
}

void LiquidPouringMachine::CupChanged(Socket* socket, SocketHandlerBase*) {
    for (JuiceTap& tap : juiceTaps) {
        if (tap.socket.Get() != socket) continue;
        // FillCup reads the tap's vessel, so that has to be brought up to date first.
        tap.VesselChanged();
        FillCup(tap);
    }
}

void LiquidPouringMachine::CupHeld(Socket* socket, SocketHandlerBase* cup, const ZoneEventData&,
                                   const DraggableEventData&) {
    auto* held = cup->GetGameObject().GetComponentInChildren<LiquidItem>();
    // Each running tap at this socket makes its own call, so two of them both add their colour.
    for (const JuiceTap& tap : juiceTaps)
        if (held && tap.isOn && tap.socket.Get() == socket)
            held->ChangeAmount(fillingSpeed, tap.color, false);
}

void LiquidPouringMachine::StopTap(JuiceTap& tap) {
    if (!tap.isOn) return;
    // With a workDuration of 5, a tap stopped after 3 seconds and started again at 4 would
    // otherwise be closed by its old timer at 5.
    tap.workCoroutine.Stop();
    tap.fillCoroutine.Stop();
    tap.Close();
}

void LiquidPouringMachine::StartAllTaps() {
    for (JuiceTap& tap : juiceTaps) StartTap(tap);
}

void LiquidPouringMachine::StopAllTaps() {
    for (JuiceTap& tap : juiceTaps) StopTap(tap);
}
