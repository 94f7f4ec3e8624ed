/*
 * Runs commands that change a target and can be taken back. Execute and Revert both lead to Give,
 * which settles the target, kills the tweens of the command before, records the timing and lets
 * the concrete module's Change begin new ones. End closes the command, either when a tween
 * finishes or as soon as the start has been told. Listeners may give a new command from inside an
 * event, so the code counts rounds and clears its state before it tells anyone.
 */
#include "framework/actions/modules/ActionModule.h"

#include <cmath>

#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"

// The present target, the way and the tweens are not saved. AfterLoad works from lastTarget,
// lastProperty and the sign of tweenStartTime instead.
void ActionModule::Describe(Description<ActionModule>& type) {
    type.Saved("SendActionTarget", &ActionModule::SendActionTarget)
        .Saved("ExecuteStarted", &ActionModule::ExecuteStarted)
        .Saved("ExecuteEnded", &ActionModule::ExecuteEnded)
        .Saved("RevertStarted", &ActionModule::RevertStarted)
        .Saved("RevertEnded", &ActionModule::RevertEnded)
        .Saved("subModule", &ActionModule::subModule)
        .Saved("tweenStartTime", &ActionModule::tweenStartTime)
        .Saved("initedSaveLoad", &ActionModule::initedSaveLoad)
        .Saved("tweenSavedTime", &ActionModule::tweenSavedTime)
        .Saved("lastProperty", &ActionModule::lastProperty)
        .Saved("lastTarget", &ActionModule::lastTarget)
        .Saved("noEventsNextRound", &ActionModule::noEventsNextRound)
        .Saved("debugGO", &ActionModule::debugGO);
}

void ActionModule::SetOwner(Component& component) {
    owner = &component;
    debugGO = &component.GetGameObject();
}

// Needs the owner from SetOwner. Without a RoomManager nothing is connected and initedSaveLoad
// stays false.
void ActionModule::InitSaveLoad() {
    auto* rooms = ManagerRunner::Find<RoomManager>();
    if (!rooms) return;
    rooms->OnRoomBeforeSave += {owner, this, &ActionModule::BeforeSave};
    rooms->OnRoomLoaded += {owner, this, &ActionModule::AfterLoad};
    initedSaveLoad = true;
}

// A command

void ActionModule::Execute(Transform* target, Shared<ActionBasicProperty> property) {
    Give(ActionWay::Execute, target, std::move(property));
}
void ActionModule::Execute(Transform* target, float duration, float inDelay) {
    // The -1 makes the way back wait as long as inDelay.
    Execute(target, ActionBasicProperty(duration, inDelay, -1));
}
void ActionModule::Revert(Transform* target, Shared<ActionBasicProperty> property) {
    Give(ActionWay::Revert, target, std::move(property));
}
void ActionModule::Revert(Transform* target, float duration, float outDelay) {
    Revert(target, ActionBasicProperty(duration, 0, outDelay));
}

void ActionModule::Give(ActionWay newWay, Transform* newTarget, Shared<ActionBasicProperty> property) {
    const bool executes = newWay == ActionWay::Execute;
    // Execute stores even a null target, so it cannot fall back on an earlier one; Revert can, and
    // does not store its own here.
    if (executes) lastTarget = newTarget;
    if (!newTarget) newTarget = lastTarget;
    if (!newTarget) {
        const std::string name(GetType().name.Simple()), command = executes ? "Execute" : "Revert";
        return Log::Warning(
            name + " null target parameter received at " + command +
                ". Make sure the target property of the component is set before calling method!",
            debugGO);
    }
    // Refusing here leaves the running command and its tweens untouched.
    if (!IsReady(*newTarget)) return;

    for (const Tween& tween : std::exchange(tweens, {})) tween.Kill();
    way = newWay;
    target = newTarget;
    lastProperty = std::move(property);
    // The sign keeps the way through a save: a revert at 12 stores -12, and at 0 it stores -0,
    // which signbit still tells apart.
    tweenStartTime = executes ? Time::Now() : -Time::Now();
    // Fixed for the whole command, so setting noEventsNextRound halfway affects a later one. A
    // submodule does not use up that flag.
    silence = subModule ? Silence::Part : noEventsNextRound ? Silence::Round : Silence::None;
    isStarting = true;
    endsAtOnce = false;
    const unsigned round = ++rounds;

    // False when a listener has given another command meanwhile; the outer one must then stop,
    // since the fields belong to the newer one.
    const auto tellStart = [&] {
        executes ? Tell(OnExecuteStart, ExecuteStarted) : Tell(OnRevertStart, RevertStarted);
        return round == rounds;
    };
    if (TellsFirst() && !tellStart()) return;
    Change(*newTarget, newWay);
    StepGoals(executes ? 1.f : -1.f);
    if (!TellsFirst() && !tellStart()) return;
    isStarting = false;
    // An End called during Change was put off until here, so that the end is told after the start.
    if (endsAtOnce) End();
}

const ActionBasicProperty& ActionModule::GetTiming() const {
    static const ActionBasicProperty atOnce;
    return lastProperty ? *lastProperty : atOnce;
}

// Kept in the list so that the next command can kill it and IsRunning can see it.
Tween ActionModule::Delayed(const Tween& tween) {
    tweens.push_back(tween.After(GetTiming().GetDelay(way)));
    return tween;
}

void ActionModule::EndWith(const Tween& tween) {
    tween.Then(owner.Get(), [this] { End(); });
}

void ActionModule::End() {
    endsAtOnce = isStarting;
    if (isStarting) return;
    // State is cleared before the listeners hear of the end; otherwise the start time and property
    // of a command they give would be wiped.
    tweenStartTime = 0;
    tweenSavedTime = -1;  // who is carried to another room may arrive after the end
    lastProperty.reset();
    // Cleared at the end, not the start: a silent command that is interrupted leaves the next one
    // silent too.
    if (silence == Silence::Round) noEventsNextRound = false;
    way == ActionWay::Execute ? Tell(OnExecuteEnd, ExecuteEnded) : Tell(OnRevertEnd, RevertEnded);
}

void ActionModule::Tell(const Event<>& code, const FrameworkEvent<>& designers) {
    if (silence != Silence::None) return;
    SendActionTarget(lastTarget);
    code();
    designers();
}

void ActionModule::Halt(bool finish) {
    const unsigned round = rounds;
    HaltTweens(finish);
    if (round == rounds) tweenStartTime = tweenSavedTime = -1;  // else its end led to the next command
}

void ActionModule::HaltTweens(bool finish) {
    if (target) finish ? CompleteTweens(*target) : KillTweens(*target);
}

bool ActionModule::IsRunning() const { return std::ranges::any_of(tweens, &Tween::IsRunning); }

// The total counts both delays: with duration 2 and delays of 0.5, 1.5 after the start gives 0.5.
// A total of 0 gives 0 and avoids dividing by it.
float ActionModule::GetTweenProgress() const {
    if (!lastProperty || tweenStartTime == 0) return -1;
    const float total = lastProperty->GetTotalDuration();
    return total > 0 ? std::clamp((Time::Now() - std::abs(tweenStartTime)) / total, 0.f, 1.f) : 0;
}

// Saves

void ActionModule::BeforeSave(Room*) {
    tweenSavedTime = IsRunning() ? Time::Now() - std::abs(tweenStartTime) : -1;
    if (IsRunning()) lastTarget = target;  // a way back may have had another, or be the first command
}

void ActionModule::AfterLoad(Room*) {
    // The exchange uses the saved time up, so a second load does not repeat the command. A change
    // that is still running goes on undisturbed.
    if (std::exchange(tweenSavedTime, -1) >= 0 && !IsRunning() && lastTarget)
        GiveAgain(std::signbit(tweenStartTime) ? ActionWay::Revert : ActionWay::Execute);
}

void ActionModule::GiveAgain(ActionWay lastWay) {
    // An execute steps the goals by -1 here and by 1 in Give, so they end where they were.
    StepGoals(lastWay == ActionWay::Execute ? -1.f : 1.f);  // the command is about to take that step anew
    Give(lastWay, lastTarget, lastProperty);
}
