/*
 * Plays a list of steps as one routine: a step waits, raises its events, waits again, and then
 * decides which step comes next. Play starts the routine anew, while the other calls leave their
 * wishes in shared fields such as current, isRewound and isPlaying. The routine reads these after
 * a frame, after the events and at the end of a step.
 */
#include "framework/wiring/EventSequencer.h"

#include "engine/time/Time.h"
#include "framework/wiring/EventDelayer.h"

void EventSequencer::Describe(Description<EventSequencer>& type) {
    using Self = EventSequencer;
    type.Extends<Component>()
        .Saved("current", &Self::current)
        .Saved("modules", &Self::modules)
        .Saved("endBehaviour", &Self::endBehaviour)
        .Saved("endValue", &Self::endValue)
        .Saved("last", &Self::last)
        .Saved("isPlaying", &Self::isPlaying)
        .Saved("timer", &Self::timer)
        .Designers("Play", &Self::Play)
        .Designers("Stop", &Self::Stop)
        .Designers("RewindAndPlay", &Self::RewindAndPlay)
        .Designers("RewindAndStop", &Self::RewindAndStop)
        .Designers("Rewind", &Self::Rewind)
        .Designers("GoTo", &Self::GoTo)
        .Designers("ResetTimer", &Self::ResetTimer);
}

void EventSequencer::Module::Describe(Description<Module>& type) {
    type.Saved("enabled", &Module::enabled)
        .Saved("events", &Module::events)
        .Saved("endBehaviour", &Module::endBehaviour)
        .Saved("endValue", &Module::endValue)
        .Saved("startDelay", &Module::startDelay)
        .Saved("endDelay", &Module::endDelay)
        .Saved("startDelay2", &Module::startDelay2)
        .Saved("endDelay2", &Module::endDelay2);
}

void EventSequencer::OnFirstFrame() {
    // A sequence saved while it played has the flag but no routine. Play clears the timer, so an
    // interrupted wait begins anew.
    if (isPlaying && !routine.IsRunning()) Play(true);
}

void EventSequencer::Play(bool rewind) {
    if (modules.empty() || !GetGameObject().IsActive()) return;
    // With three steps, a current of 2 goes back to 0, while 1 stays and is played next.
    if (rewind && current >= static_cast<int>(modules.size()) - 1) current = 0;
    timer = 0;
    isRewound = false;
    // A step's own events may call Play from inside Run. The new number tells the older run to end
    // once they return.
    ++runs;
    routine.Stop();
    routine = StartRoutine(*this, Run());
}

void EventSequencer::Stop(bool rewind) {
    if (modules.empty()) return;
    // The routine isn't cut off here, it ends itself when it sees the flag. A step stopped in its
    // delays leaves current as it was, so Play(false) begins that step again.
    isPlaying = false;
    if (rewind) Rewind();
}

void EventSequencer::Rewind() {
    current = 0;
    isRewound = true;
}

void EventSequencer::GoTo(int index) {
    // During a run, GoTo(3) continues with 4 if the present step ends with Next, and a Jump
    // overrides it. At rest, Play(false) begins with 3 itself.
    current = index;
    isRewound = false;
}

void EventSequencer::RewindAndPlay() {
    Rewind();
    Play(true);
}

void EventSequencer::RewindAndStop() {
    Rewind();
    Stop(false);
}

Routine EventSequencer::Run() {
    isPlaying = true;
    const int run = runs;
    std::size_t steps = 0;  // without a wait
    while (SelectStep()) {
        const int index = current, frame = Time::Frame();
        const float start = DrawBetween(modules[index].startDelay, modules[index].startDelay2);
        const float end = DrawBetween(modules[index].endDelay, modules[index].endDelay2);
        if (modules[index].enabled) {
            for (; timer < start; timer += Time::Delta()) {
                co_await NextFrame();
                if (!isPlaying) co_return;
            }
            timer = 0;
            modules[index].events();
            modules[index].onEvents();
            if (run != runs || !isPlaying) co_return;  // it began another run, or ended this one
            for (; timer < end; timer += Time::Delta()) {
                co_await NextFrame();
                if (!isPlaying) co_return;
            }
        }
        // A disabled step skips its delays, so a list of such steps could circle within one frame
        // for good. After as many steps as the list has without a new frame, the routine waits for
        // one.
        steps = Time::Frame() == frame ? steps + 1 : 0;
        if ((start == 0 && end == 0) || steps >= modules.size()) {
            co_await NextFrame();
            steps = 0;
        }
        timer = 0;
        last = index;
        GoOn(modules[index]);
    }
}

// False when the sequence is over.
bool EventSequencer::SelectStep() {
    current = std::max(current, 0);
    const int count = static_cast<int>(modules.size());
    if (current >= count) {
        // With three steps and a current of 3, Stop leaves 2, RewindAndStop leaves 0, and
        // RewindAndPlay goes on from 0.
        current = endBehaviour == EndBehaviour::Stop ? count - 1 : 0;
        if (endBehaviour != EndBehaviour::RewindAndPlay) isPlaying = false;
    }
    return isPlaying;
}

void EventSequencer::GoOn(const Module& step) {
    using enum Module::EndBehaviour;
    if (std::exchange(isRewound, false)) {
        current = 0;
    } else if (step.endBehaviour == Jump) {
        current = step.endValue;
    } else {
        current += step.endBehaviour == Shift ? step.endValue : 1;
    }
    // current has moved on already: stopping after step 1 with a Stop leaves 2, from which
    // Play(false) goes on.
    if (step.endBehaviour == Module::EndBehaviour::Stop) isPlaying = false;
}
