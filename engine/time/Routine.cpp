#include "engine/time/Routine.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/time/Time.h"

struct RunningRoutine {
    bool IsLive() const {
        return !isOver && owner && owner->GetGameObject().GetDeactivations() == deactivations;
    }
    const Wait& Awaited() const { return routine.steps.promise().wait; }
    void Step() {
        lastStep = Time::Frame();
        routine.steps.resume();
    }
    void StepIf(auto isDue) {
        bool isWell = Guarded(owner, [&] {
            if (isDue()) Step();
        });
        if (!isWell || routine.steps.done()) isOver = true;
    }

    Ref<Component> owner;
    int deactivations;
    Routine routine;
    int lastStep = 0;  // the frame it was made in
    bool isOver = false;
};

namespace {

std::vector<std::shared_ptr<RunningRoutine>> running;

void StepAll(auto isDue) {
    for (std::size_t i = 0, count = running.size(); i < count; ++i)  // a step may start others
        if (auto run = running[i]; run->IsLive()) run->StepIf([&] { return isDue(*run); });
    // What is over leaves the list before it is freed: its variables may start others as they end.
    auto over = std::ranges::stable_partition(running, &RunningRoutine::IsLive);
    std::vector freed(std::move_iterator(over.begin()), std::move_iterator(over.end()));
    running.erase(over.begin(), over.end());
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
    if (auto run = routine.lock()) run->isOver = true;
}

bool RoutineHandle::IsRunning() const {
    auto run = routine.lock();
    return run && run->IsLive();
}

void StopRoutines(const Component& owner) {
    for (const auto& run : running)
        if (run->owner == &owner) run->isOver = true;
}

void Routines::Run() {
    StepAll([](const RunningRoutine& run) {
        const Wait& wait = run.Awaited();
        return !wait.endOfFrame && run.lastStep < Time::Frame() && (!wait.isOver || wait.isOver());
    });
}

void Routines::RunEndOfFrame() {
    StepAll([](const RunningRoutine& run) { return run.Awaited().endOfFrame; });
}

void Routines::Clear() { std::exchange(running, {}); }
