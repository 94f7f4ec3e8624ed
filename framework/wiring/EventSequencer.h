#pragma once
#include "engine/time/Routine.h"
#include "framework/events/FrameworkEvent.h"

// Raises one event after the other, each with a wait before and after it. A sequence that a save interrupts
// plays on from the step where it was.
class EventSequencer : public Component {
public:
    enum class EndBehaviour { Stop, RewindAndStop, RewindAndPlay };

    struct Module {
        enum class EndBehaviour { Next, Shift, Jump, Stop };  // by its end value, or to it
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.EventSequencer+Module"};
        static void Describe(Description<Module>& type);

        bool enabled = true;
        FrameworkEvent<> events;
        Event<> onEvents;
        EndBehaviour endBehaviour = EndBehaviour::Next;
        int endValue = 0;
        float startDelay = 0, endDelay = 0, startDelay2 = 0, endDelay2 = 0;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.EventSequencer"};
    static void Describe(Description<EventSequencer>& type);
    void OnFirstFrame() override;

    void Play(bool rewind);  // a sequence that runs already gives way
    void Stop(bool rewind);
    void RewindAndPlay();
    void RewindAndStop();
    void Rewind();         // one that runs ends its present step first
    void GoTo(int index);  // one that runs goes on behind that step
    void ResetTimer() { timer = 0; }

    int current = 0;
    Array<Module> modules;
    EndBehaviour endBehaviour = EndBehaviour::Stop;
    int last = -1;
    bool isPlaying = false;

private:
    Routine Run();
    bool SelectStep();
    void GoOn(const Module& step);

    int endValue = 0;  // only stored
    bool isRewound = false;
    float timer = 0;  // of the present wait
    RoutineHandle routine;
    int runs = 0;
};

template <>
inline constexpr auto EnumerationOf<EventSequencer::EndBehaviour> =
    Enumeration({"Extensions", "Framework.Extensions.EventSequencer+EndBehaviour"},
                {{"Stop", 0}, {"RewindAndStop", 1}, {"RewindAndPlay", 2}});
template <>
inline constexpr auto EnumerationOf<EventSequencer::Module::EndBehaviour> =
    Enumeration({"Extensions", "Framework.Extensions.EventSequencer+Module+EndBehaviour"},
                {{"Next", 0}, {"Shift", 1}, {"Jump", 2}, {"Stop", 3}});
