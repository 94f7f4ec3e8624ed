#pragma once
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/core/Draggable.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/sound/AudioController.h"

class EventDelayer;
class SpriteRenderer;

// A pot. What is sown there grows picture by picture, bears fruit, and bears it again when it is picked. A
// tap uproots it.
class SeedPlant : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SeedPlant"};
    static void Describe(Description<SeedPlant>& type);
    void OnFirstFrame() override;

    void SetupPlant(const Array<Ref<Sprite>>& states, GameObject* newFruit, const Array<Vector3>& positions);
    void SetupPlant(const Array<Ref<GameObject>>& states, GameObject* newFruit,
                    const Array<Vector3>& positions);
    void StartGrowing();
    void CreateFruits();
    void CreateFruit(Vector3 position);
    void ResetPlant();
    void PlaySound();
    void StopSound();

    float stateChangeInterval = 2;
    float generateItemsInterval = 10;  // until what was picked grows again
    Ref<SpriteRenderer> plantSpriteRenderer;
    Ref<AudioClip> growSound;
    bool destroyOnTap = true;
    Ref<ParticleSystemEntity> destroyParticleEntity;
    bool growStarted = false, grown = false;
    Array<Ref<Sprite>> plantSpriteStates;  // these come with the seed
    Array<Ref<GameObject>> plantGameObjectStates;
    Ref<GameObject> fruit;
    Array<Vector3> fruitPositions;

private:
    void SetFruit(GameObject* newFruit, const Array<Vector3>& positions);
    void GrowOn();
    void ChangeState();
    void Animator_OnAnimationEnd(ActionBaseAnimator*, int, int);
    void Fruit_OnPointerDown(const DownInputData& input);
    void Fruit_OnPointerMoved(const DragInputData& input);
    EventDelayer& Give(Draggable& fruit);
    void DropFruits();
    void Windfall_OnPointerMoved(const DragInputData& input);
    void CreateFruitInvoke();
    void CancelInvokes();
    std::vector<Draggable*> GetFruits() const;

    void Handler_OnReceiving(Socket* socket);
    void Handler_OnRemoved(Socket* socket);
    void Draggable_OnDestroyed(Draggable*) { ResetPlant(); }
    void Draggable_OnPointerTap(const UpInputData&);

    Ref<ActionBaseAnimator> animator;
    std::vector<Vector3> queuedPositions;     // of what was picked, in that order
    std::vector<Ref<EventDelayer>> windfall;  // the ends of what lies where it fell
    Ref<AudioController> audioController;
};
