#pragma once
#include "content/Prop.h"
#include "framework/core/Clickable.h"

class VelmoraMGWaterItem;
class VelmoraMiniGameManager;

// The water in which the fish swim. Where it is tapped, there the hook goes, and back with what it touched. A
// fish that is tapped has it after itself. A finger can also take the hook and pull it to a fish.
class VelmoraMGHookManager : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraMGHookManager"};
    static void Describe(Description<VelmoraMGHookManager>& type);
    void OnLateUpdate() override;  // the string follows the hook

    void ResetHook();
    void EnableHook(bool doEnable);                       // whether the water can be tapped
    bool CanCatch(const VelmoraMGWaterItem& item) const;  // whatever else is in its way
    void CaughtSomething(Transform& item);

    Ref<Transform> onHookItem;
    Ref<AudioClip> somethingCaughtSound;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Water_OnTap(const DownInputData& tap);
    void InputManager_pointerDown(Vector2 at, int pointerID, int pointerIndex);
    VelmoraMGWaterItem* FindTouched(Vector2 at) const;
    Routine Throw(Vector2 to);
    Routine Pull(int finger);
    Routine TakeBack();
    void Swing(float angle);

    Ref<VelmoraMiniGameManager> mGManager;
    Ref<Transform> rod, hook, hookPosition, rodString;
    Ref<VelmoraMGWaterItem> touched;  // while the hook is on its way to it
    RoutineHandle flight;
};
