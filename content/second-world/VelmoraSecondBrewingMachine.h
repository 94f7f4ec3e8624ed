#pragma once
#include "content/Prop.h"
#include "engine/physics/BoxCollider2D.h"
#include "framework/core/Clickable.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/LiquidPouringMachine.h"

// Its tap serves a brew from a tank. Who turns the valve gets a new one, of another colour.
class VelmoraSecondBrewingMachine : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondBrewingMachine"};
    static void Describe(Description<VelmoraSecondBrewingMachine>& type);

    Ref<Clickable> valve;
    float maxLiquidLevel = 0, minLiquidLevel = 0;  // heights in the world
    Ref<Transform> liquid;
    bool isFull = false;
    Ref<BoxCollider2D> tap;  // nobody pours while the level moves
    Ref<ParticleSystemEntity> pouringPs;
    Ref<AudioClip> pouringSound;
    Ref<LiquidPouringMachine> machine;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Valve_onPointerDown(const DownInputData&);
    Routine RotateValve(float rotation, bool refill);
    Routine RiseLiquidLevel(bool isDraining);
    void SetLevel(float height) const;
    void PickBrew() const;
    void ChangeColor(Color color) const;

    RoutineHandle liquidCoroutine;
    Ref<AudioController> pouringAc;
    bool hasMoved = false;  // the level
};
