/*
 * Keeps started coroutines in a list and resumes each when what it awaits has come. StartRoutine
 * takes the first step itself; Run and RunEndOfFrame go through the list for the later ones.
 * Ending marks a routine as over and frees its variables, but within its own step the freeing
 * waits until that step returns. StepAll then erases what is over.
 */
#include "engine/time/Routine.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/time/Time.h"

struct RunningRoutine {
    bool IsLive() const {
        // The count is compared, not the present state, so a routine stays ended when its object
        // was switched off and on again in between.
        return !isOver && owner && owner->GetGameObject().GetDeactivations() == deactivations;
    }
    const Wait& Awaited() const { return routine.steps.promise().wait; }
    void StepIf(auto isDue) {
        isStepping = true;
        bool isWell = Guarded(owner, [&] {
            if (!isDue()) return;
            lastStep = Time::Frame();
            routine.steps.resume();
        });
        isStepping = false;
        if (!isWell || routine.steps.done() || !IsLive()) End();
    }
    void End() {
        isOver = true;
        // Moved out first, so that the member is already empty when destructors run that might
        // stop this routine again.
        if (!isStepping) Routine ended = std::move(routine);  // frees its variables, which may start others
    }

    Ref<Component> owner;
    int deactivations;
    Routine routine;
    int lastStep = 0;  // the frame it was made in
    bool isOver = false, isStepping = false;
};

namespace {

std::vector<std::shared_ptr<RunningRoutine>> running;

void ForAll(auto call) {
    for (std::size_t i = 0, count = running.size(); i < count; ++i) {  // it may start others
        // A copy, since a push_back into the list may move its elements.
        auto run = running[i];
        call(*run);
    }
}

void StepAll(auto isDue) {
    ForAll([&](RunningRoutine& run) { run.IsLive() ? run.StepIf([&] { return isDue(run); }) : run.End(); });
    std::erase_if(running, [](const auto& run) { return run->isOver; });
}

}  // namespace

Wait Seconds(float seconds) {
    return {[moment = Time::In(seconds)] { return Time::HasCome(moment); }};
}

RoutineHandle StartRoutine(Component& owner, Routine routine) {
    RoutineHandle handle;
    if (!owner.GetGameObject().IsActiveInHierarchy()) {
        Log::Warning("No routine starts on an inactive object", &owner);
        return handle;
    }
    auto run = std::make_shared<RunningRoutine>(&owner, owner.GetGameObject().GetDeactivations(),
                                                std::move(routine));
    handle.routine = run;
    running.push_back(run);
    run->StepIf([] { return true; });
    return handle;
}

void RoutineHandle::Stop() {
    if (auto run = routine.lock()) run->End();
}

bool RoutineHandle::IsRunning() const {
    auto run = routine.lock();
    return run && run->IsLive();
}

void StopRoutines(const Component& owner) {
    ForAll([&](RunningRoutine& run) {
        if (run.owner == &owner) run.End();
    });
}

void Routines::Run() {
    StepAll([](const RunningRoutine& run) {
        const Wait& wait = run.Awaited();
        // The frame test keeps a routine that has already stepped in this frame from going on
        // here, even when its wait is over at once, as with Seconds(0).
        return !wait.endOfFrame && run.lastStep < Time::Frame() && (!wait.isOver || wait.isOver());
    });
}

void Routines::RunEndOfFrame() {
    StepAll([](const RunningRoutine& run) { return run.Awaited().endOfFrame; });
}

void Routines::EndOrphans() {
    ForAll([](RunningRoutine& run) {
        if (!run.IsLive()) run.End();
    });
}

void Routines::Clear() { std::exchange(running, {}); }
