/*
 * Moves currentIndex through numbered states in a routine, shows them and tells listeners in code
 * as well as those set by designers. Execute and Revert prepare index and direction and, if no
 * pass is running, start Play, which waits, steps and calls Show until the index leaves the range.
 * HandleAnimationComplete then prepares the next pass and, unless endBehaviour is Stop, gives the
 * next command itself. lastCommand links these parts: it selects the end events and lets
 * OnFirstFrame repeat a command.
 */
#include "framework/actions/ActionBaseAnimator.h"

#include "engine/Log.h"
#include "framework/core/Draggable.h"

void ActionBaseAnimator::Describe(Description<ActionBaseAnimator>& type) {
    using Self = ActionBaseAnimator;
    type.Extends<ActionBase>()
        .Saved("lastCommand", &Self::lastCommand)
        .Saved("changeInterval", &Self::changeInterval)
        .Saved("endBehaviour", &Self::endBehaviour)
        .Saved("rewindOnStart", &Self::rewindOnStart)
        .Saved("serializeStateOnSave", &Self::serializeStateOnSave)
        .Saved("stepByStep", &Self::stepByStep)
        .Saved("random", &Self::random)
        .Saved("updateColliders", &Self::updateColliders)
        .Saved("currentIndex", &Self::currentIndex)
        .Saved("direction", &Self::direction)
        .Saved("animationStart", &Self::animationStart)
        .Saved("animationEnd", &Self::animationEnd)
        .Saved("animationPause", &Self::animationPause)
        .Saved("animationChange", &Self::animationChange)
        .Saved("animationExecute", &Self::animationExecute)
        .Saved("animationExecuteEnd", &Self::animationExecuteEnd)
        .Saved("animationRevert", &Self::animationRevert)
        .Saved("animationRevertEnd", &Self::animationRevertEnd)
        .Designers("Toggle", &Self::Toggle)
        .Designers("Pause", &Self::Pause)
        .Designers("Resume", &Self::Resume)
        .Designers("SwitchDirection", &Self::SwitchDirection)
        .Designers("SetDirection", &Self::SetDirection)
        .Designers("ResetAnimation", &Self::ResetAnimation)
        .Designers("Display", &Self::Display)
        .Raises("OnAnimationStart", &Self::OnAnimationStart)
        .Raises("OnAnimationEnd", &Self::OnAnimationEnd)
        .Raises("OnAnimationPause", &Self::OnAnimationPause)
        .Raises("OnAnimationChange", &Self::OnAnimationChange)
        .Raises("OnAnimationExecute", &Self::OnAnimationExecute)
        .Raises("OnAnimationExecuteEnd", &Self::OnAnimationExecuteEnd)
        .Raises("OnAnimationRevert", &Self::OnAnimationRevert)
        .Raises("OnAnimationRevertEnd", &Self::OnAnimationRevertEnd);
}

// A save was read into an animator that plays.
void ActionBaseAnimator::OnAfterDeserialize() {
    if (!routine.IsRunning()) return;
    if (serializeStateOnSave) return Init();
    currentIndex = direction >= 0 ? AnimationStatesCount() - 1 : 0;  // as if it had finished
}

void ActionBaseAnimator::OnFirstFrame() {
    // A reverted pass that has ended leaves -1, which is no state to show.
    if (!IsAt(currentIndex)) currentIndex = 0;
    Init();
    if (lastCommand == LastCommand::Execute) Execute();
    if (lastCommand == LastCommand::Revert) Revert();
}

// Commands

void ActionBaseAnimator::Execute() {
    if (!enabled) return;
    // Play steps before it shows, so starting from -1 makes state 0 the first one shown.
    if (rewindOnStart) currentIndex = -1;
    if (!routine.IsRunning()) {
        // PingPong keeps the direction that the last pass left, so Execute may then play
        // backwards.
        if (endBehaviour != AnimCompleteActions::PingPong) direction = 1;
        Start();
    }
    isOn = true;
    Tell(OnAnimationExecute, animationExecute);
    lastCommand = stepByStep ? LastCommand::None : LastCommand::Execute;
}

void ActionBaseAnimator::Revert() {
    if (!enabled) return;
    if (rewindOnStart) currentIndex = AnimationStatesCount() - 1;
    // A running pass read its step when it began, so it doesn't turn round here.
    direction = -1;
    if (!routine.IsRunning()) Start();
    isOn = false;
    Tell(OnAnimationRevert, animationRevert);
    lastCommand = stepByStep ? LastCommand::None : LastCommand::Revert;
}

void ActionBaseAnimator::ExecuteRevert() {
    // A direction of 0, which SetDirection lets in, gives no command.
    if (direction > 0) {
        Execute();
    } else if (direction < 0) {
        Revert();
    }
}

void ActionBaseAnimator::Toggle() {
    if (!enabled) return;
    if (!routine.IsRunning()) return Start();
    routine.Stop();
    isOn = false;
    Tell(OnAnimationPause, animationPause);
    // Forgotten, so that OnFirstFrame doesn't restart a paused animator. A pass resumed by Toggle
    // ends without the execute or revert end events, unless a new command comes first.
    lastCommand = LastCommand::None;
}

void ActionBaseAnimator::Pause() {
    if (routine.IsRunning()) Toggle();
}

void ActionBaseAnimator::Resume() {
    if (!routine.IsRunning()) Toggle();
}

void ActionBaseAnimator::ResetAnimation(bool updateVisualState) {
    currentIndex = 0;
    direction = 1;
    if (routine.IsRunning()) {
        routine.Stop();
        // The end is told only if a pass was cut off, and listeners then get index 0.
        EndPass();
    }
    if (updateVisualState) Display(0, 1);
}

void ActionBaseAnimator::Display(int newIndex, int newDirection) {
    if (newIndex != -1) currentIndex = newIndex;
    if (newDirection != 0) direction = newDirection;
    Show();
}

// A pass

void ActionBaseAnimator::Tell(const AnimationEvent& code, const FrameworkEvent<>& designers) {
    code(this, currentIndex, AnimationStatesCount());
    designers();
}

void ActionBaseAnimator::Start() {
    if (!IsActiveAndEnabled()) return;
    RoutineHandle started = StartRoutine(*this, Play());
    // While StartRoutine ran, HandleAnimationComplete may have stored a follow-up pass in routine;
    // a finished handle must not replace it.
    if (started.IsRunning()) routine = started;  // one that ended at once may have started the next
}

Routine ActionBaseAnimator::Play() {
    Tell(OnAnimationStart, animationStart);
    const int step = direction < 0 ? -1 : 1;
    // With random the index doesn't move, so a left-over -1 would end a backward pass before it
    // showed a state.
    if (step < 0) currentIndex = std::max(currentIndex, 0);
    while (step < 0 || currentIndex < AnimationStatesCount()) {
        if (!animationCycleEnded) co_await Seconds(changeInterval);
        if (!random) currentIndex += step;
        // With three states and a start at -1, a forward pass shows 0, 1 and 2, and the step to 3
        // ends it one interval later.
        if (step < 0 ? currentIndex < 0 : currentIndex >= AnimationStatesCount()) {
            HandleAnimationComplete();
            break;
        }
        animationCycleEnded = false;
        Show();
        Tell(OnAnimationChange, animationChange);
        if (stepByStep) break;
    }
}

void ActionBaseAnimator::HandleAnimationComplete() {
    // Execute and Revert below start a pass only when none is running.
    routine.Stop();
    if (lastCommand == LastCommand::Revert) {
        animationRevertEnd();
        OnAnimationRevertEnd(this, currentIndex, AnimationStatesCount());
    } else if (lastCommand == LastCommand::Execute) {
        animationExecuteEnd();
        OnAnimationExecuteEnd(this, currentIndex, AnimationStatesCount());
    }
    if (updateColliders) {
        if (auto* draggable = GetComponent<Draggable>()) {
            draggable->CalculateColliders(true, true);
        } else {
            Log::Warning(GetTypeName() + " no draggable found to update colliders on: " + Object::Describe());
        }
    }
    animationCycleEnded = false;  // a pass that follows by itself always waits
    if (endBehaviour != AnimCompleteActions::Loop) direction = -direction;
    // With three states, a forward pass under Stop or PingPong ends at 3 and leaves direction -1
    // and index 2, so the next backward step shows 1.
    currentIndex = direction < 0 ? AnimationStatesCount() - 1 : -1;
    if (endBehaviour == AnimCompleteActions::Stop) {
        lastCommand = LastCommand::None;
    } else if (direction < 0) {
        Revert();
    } else {
        // State 0 is still on show after the backward pass, so PingPong goes on with 1, unless
        // rewindOnStart makes Execute begin at -1 again.
        if (endBehaviour == AnimCompleteActions::PingPong) currentIndex = 0;
        Execute();
    }
    // A follow-up pass is already waiting for its interval by now, so the flag set here doesn't
    // spare it the wait.
    EndPass();
}

void ActionBaseAnimator::EndPass() {
    Tell(OnAnimationEnd, animationEnd);
    animationCycleEnded = true;
}
