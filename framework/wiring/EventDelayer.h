#pragma once
#include "engine/math/Random.h"
#include "engine/time/Routine.h"
#include "framework/events/FrameworkEvent.h"
#include "framework/events/Interogation.h"

class Draggable;
class Room;

// One of the two, or anything between them when the second is larger.
inline float DrawBetween(float value, float value2) {
    return value < value2 ? Random::Range(value, value2) : value;
}

// Raises events after a while, and destroys something then, if wanted. What a save interrupts goes on after
// the load with the time that was left.
class EventDelayer : public Component {
public:
    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.EventDelayer+Module"};
        static void Describe(Description<Module>& type);

        float delay = 0, delay2 = 0;
        FrameworkEvent<> events;
        bool active = false;  // under way
        bool destroy = false;
        Ref<Component> component;  // a transform stands for its object, whose time begins once it lies about
        float savedTime = 0;       // that had passed when it was saved
        float startTime = 0;
        float savedDelay = 0;  // of the present run
        bool enabled = true;
        RoutineHandle countdown;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.EventDelayer"};
    static void Describe(Description<EventDelayer>& type);
    void OnFirstFrame() override;

    void StartDelay(int index) { StartDelayExtra(index, 0, 0); }
    void StartDelayExtra(int index, float delay, float delay2);  // not above 0: the module's own
    void StopDelay(int index);
    static EventDelayer& EndAfter(GameObject& thing, float seconds);  // unless somebody or something keeps it

    Array<Module> modules;

private:
    bool Has(int index) const { return index >= 0 && index < static_cast<int>(modules.size()); }
    void Start(int index, float delay, float passed);
    Routine Countdown(int index, float seconds);
    void Clear(Module& module);
    void BeforeSave(Room*);
    void RoomIsLeft(Room*);
    void DraggableDestroyed(Draggable*);
};
