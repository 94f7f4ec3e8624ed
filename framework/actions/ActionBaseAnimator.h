#pragma once
#include "engine/time/Routine.h"
#include "framework/actions/ActionBase.h"
#include "framework/events/FrameworkEvent.h"

// Steps through numbered states: executed it plays forwards, reverted backwards. What a state is, subclasses
// say.
class ActionBaseAnimator : public ActionBase {
public:
    enum class LastCommand { None, Execute, Revert };
    enum class AnimCompleteActions { Stop, Loop, PingPong };

    static constexpr TypeName Stored{"Extensions", "ActionBaseAnimator"};
    static void Describe(Description<ActionBaseAnimator>& type);
    void OnAfterDeserialize();
    void OnFirstFrame() override;

    void Execute() override;
    void Revert() override;
    void ExecuteRevert() override;  // by the direction that the last pass left
    void Toggle();                  // pauses, and goes on
    void Pause();
    void Resume();
    void SwitchDirection() { direction = -direction; }
    void SetDirection(int value) { direction = value; }  // counts from the next pass on
    void ResetAnimation(bool updateVisualState);
    virtual void Display(int newIndex, int newDirection);  // -1 and 0 leave them as they are

    virtual int AnimationStatesCount() const = 0;

    // With this animator, the state shown and the number of states.
    using AnimationEvent = Event<ActionBaseAnimator*, int, int>;
    AnimationEvent OnAnimationStart, OnAnimationEnd, OnAnimationPause, OnAnimationChange, OnAnimationExecute,
        OnAnimationExecuteEnd, OnAnimationRevert, OnAnimationRevertEnd;
    FrameworkEvent<> animationStart, animationEnd, animationPause, animationChange, animationExecute,
        animationExecuteEnd, animationRevert, animationRevertEnd;

    float changeInterval = 1;  // seconds between two steps
    AnimCompleteActions endBehaviour = AnimCompleteActions::Stop;
    bool rewindOnStart = false;
    bool serializeStateOnSave = false;
    bool stepByStep = false;       // a command takes one step only
    bool random = false;           // shows any state, and never ends
    bool updateColliders = false;  // of the draggable here, after each pass
    int currentIndex = 0;          // -1: before the first
    int direction = 1;

protected:
    virtual void Init() { Display(-1, 0); }
    virtual void Show() = 0;  // the current state

private:
    void Tell(const AnimationEvent& code, const FrameworkEvent<>& designers);
    void Start();
    Routine Play();
    bool IsAt(int index) const { return index >= 0 && index < AnimationStatesCount(); }
    void HandleAnimationComplete();
    void EndPass();

    LastCommand lastCommand = LastCommand::None;  // given again when the room is loaded
    RoutineHandle routine;
    bool animationCycleEnded = false;  // the next pass takes its first step at once
};

template <>
inline constexpr auto EnumerationOf<ActionBaseAnimator::LastCommand> = Enumeration(
    {"Extensions", "ActionBaseAnimator+LastCommand"}, {{"None", 0}, {"Execute", 1}, {"Revert", 2}});
template <>
inline constexpr auto EnumerationOf<ActionBaseAnimator::AnimCompleteActions> = Enumeration(
    {"Extensions", "ActionBaseAnimator+AnimCompleteActions"}, {{"Stop", 0}, {"Loop", 1}, {"PingPong", 2}});
