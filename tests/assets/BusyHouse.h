#pragma once
#include "tests/assets/Fingers.h"
#include "tests/assets/RealHouse.h"

// The real house, where ten fingers play with whatever is there.
class BusyHouse : public RealHouse, protected BusyFingers {
protected:
    void LookAround() { BusyFingers::LookAround(*rooms->GetCurrentRoom()); }

    void TouchEverything(float seconds) {
        for (float played = 0; played < seconds; played += Frame) {
            Touch(rooms->GetCurrentRoom());
            Engine::Step(Frame);
        }
    }

    static constexpr float Frame = 1 / 30.f;
};
