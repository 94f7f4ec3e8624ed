#pragma once
#include "framework/items/Tap.h"

// A drinks machine. Each of its taps runs for a while when its button is pressed, and stops early when the
// cup under it is full.
class LiquidPouringMachine final : public Component {
public:
    struct JuiceTap : Tap {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.LiquidPouringMachine+JuiceTap"};
        static void Describe(Description<JuiceTap>& type);

        Ref<LiquidPouringMachine> owner;
        RoutineHandle fillCoroutine, workCoroutine;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.LiquidPouringMachine"};
    static void Describe(Description<LiquidPouringMachine>& type);
    void OnFirstFrame() override;

    void StartTap(JuiceTap& tap);
    void StopTap(JuiceTap& tap);
    void ToggleTap(JuiceTap& tap) { tap.isOn ? StopTap(tap) : StartTap(tap); }
    void TogglePouring(int tap);  // by its place in the machine
    void StartAllTaps();
    void StopAllTaps();

    Array<JuiceTap> juiceTaps;
    float fillingSpeed = 0;  // a second
    float workDuration = 5;

private:
    void Pressed(const DownInputData& press);
    void CupChanged(Socket* socket, SocketHandlerBase*);
    void CupHeld(Socket* socket, SocketHandlerBase* cup, const ZoneEventData&, const DraggableEventData&);
    Routine Work(JuiceTap& tap);
    void FillCup(JuiceTap& tap);
};
