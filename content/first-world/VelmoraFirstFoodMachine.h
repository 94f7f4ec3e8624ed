#pragma once
#include "content/first-world/FoodMachine.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"

// Its lever puts the food that is shown onto a belt. At the end it waits to be taken, until the next one
// pushes it off.
class VelmoraFirstFoodMachine : public FoodMachine {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstFoodMachine"};
    static void Describe(Description<VelmoraFirstFoodMachine>& type);

    void Stop();  // when the lever is back

    Ref<Transform> leverParent;  // what the sockets of the shelf lie in
    List<Ref<Sprite>> bulbSprites, conveyorSprites;
    Ref<SpriteRenderer> bulbSR, conveyorSR;
    Ref<Transform> lever;
    Ref<Clickable> clickable;
    bool isOn = false;           // from the pull to the stop
    Ref<Socket> here;            // the start of the belt
    bool isInAnimation = false;  // only stored
    Ref<AudioClip> loopSound, dingSound;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void Clickable_OnPointerDown(const DownInputData&);
    void Here_OnReceived(Socket*, SocketHandlerBase* food);
    Routine Work();
    void ShowStill() const;
    Routine Carry(Ref<SocketHandlerBase> food, float way);
    void PutOnBelt(const SocketHandlerBase& food, float way) const;
    void LetLeverBePulled(bool can) const;
    void Lever_OnReverted() { LetLeverBePulled(true); }

    RoutineHandle working;
    Ref<AudioController> ac;
};
