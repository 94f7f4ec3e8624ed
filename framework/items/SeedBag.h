#pragma once
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/items/DraggableInteractionsCustomizer.h"

class SeedPlant;

// Held over a pot for long enough, or let go there, it plants a seed: its own kind of plant grows there.
class SeedBag : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SeedBag"};
    static void Describe(Description<SeedBag>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    Array<Ref<Sprite>> plantStates;
    Array<Vector3> fruitPositions;
    float pourDuration = 2;
    int seedsCount = 5;
    bool startPlantGrowth = true;
    Ref<GameObject> fruit;
    Ref<DraggableInteractionsCustomizer> interactionsCustomizer;  // the gesture
    int usedCount = 0;

private:
    void InteractionCustomizer_OnStart(Component* target);
    void InteractionCustomizer_OnEnd(Component* target);
    SeedPlant* FindEmptyPot() const;
    void ChangeState();
    void Draggable_OnPointerUp(const UpInputData&);
    void Replace();
    void Draggable_OnDestroyed(Draggable*) { Refill(); }  // it comes back full
    void Refill();

    Ref<ActionBaseAnimator> animator;  // a picture for each seed that is gone
    Ref<SeedPlant> seedPlant;
};
