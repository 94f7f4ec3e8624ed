#pragma once
#include "engine/time/Routine.h"

// Of all that are started here, only the last one runs.
class PresentRoutine {
public:
    void Start(Component& owner, Routine routine) {
        handle.Stop();
        handle = StartRoutine(owner, std::move(routine));
    }
    void Stop() { handle.Stop(); }
    bool IsRunning() const { return handle.IsRunning(); }

private:
    RoutineHandle handle;
};
