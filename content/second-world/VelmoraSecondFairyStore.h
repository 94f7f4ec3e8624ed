#pragma once
#include "content/Prop.h"
#include "content/Road.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/core/Draggable.h"
#include "framework/effects/ParticleSystemEntity.h"

// Lets a fairy out of a chest. While she flies about, all that lies on the floors of the room floats.
class VelmoraSecondFairyStore : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondFairyStore"};
    static void Describe(Description<VelmoraSecondFairyStore>& type);

    void FlyAround();  // or home at once
    void ClearFloatingItems();

    Vector2 minMaxX, minMaxY;  // of her road, each from one end to the other
    Ref<ActionGameObjectAnimator> chest;
    Ref<Transform> fairy;
    Ref<ParticleSystemEntity> magicEndPouf;

protected:
    void Rest() override;

private:
    struct DraggableWithCoroutines {
        RoutineHandle floatingCoroutine;
        Ref<Draggable> floatingDraggable;
    };

    Routine FlyAnimation();
    void DrawTrail(std::size_t leg, float share) const;
    void EndFlight();
    static void ShowInside(bool isOpen);
    void StartFloatingItems(bool alsoFalling);
    Routine FloatingAnimation(Ref<Draggable> item);

    Road road;  // of the fairy's flight
    std::vector<DraggableWithCoroutines> floatingItemList;
};
