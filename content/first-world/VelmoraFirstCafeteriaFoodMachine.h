#pragma once
#include "content/first-world/FoodMachine.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/effects/ParticleSystemEntity.h"

// Cooks the food that is shown, behind its door, and serves it there.
class VelmoraFirstCafeteriaFoodMachine : public FoodMachine {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstCafeteriaFoodMachine"};
    static void Describe(Description<VelmoraFirstCafeteriaFoodMachine>& type);

    Routine Cook();
    void CloseOpenDoor();  // only opens it
    void PutBackFood() {}  // scenes may call it

    Ref<Clickable> cookButton;
    Ref<BoxCollider2D> topClickable;
    float cookDuration = 0;
    Ref<Transform> here;  // where it serves
    Ref<CircleCollider2D> leftButton, rightButton;
    Ref<AudioClip> loopSound, dingSound;
    Ref<ParticleSystemEntity> psEntity;

protected:
    void Begin() override;
    void Rest() override;

private:
    Draggable* GetServedFood() const;
    Socket* GetInside() const;  // what children put in lies there
    bool IsFull() const;
    void MakeRoom();
    void Serve(Draggable& food);
    void Food_OnPointerMoved(const DragInputData& input);
    void Release(Draggable& food);
    void CookButton_OnPointerDown(const DownInputData&);
    void MoveDoor(bool open);

    Ref<ActionSpriteAnimator> door;  // its first state is closed
    RoutineHandle cooking;
    List<Ref<SocketHandlerBase>> done;  // what it made and baked
    Ref<AudioController> ac;
};
