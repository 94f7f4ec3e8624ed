#pragma once
#include "framework/core/Draggable.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/Heap.h"
#include "framework/sound/AudioController.h"

// Makes things: in their place, in one of several places, or right under the finger that presses it.
class SimpleSpawner : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SimpleSpawner"};
    static void Describe(Description<SimpleSpawner>& type);

    void OnFirstFrame() override;

    void SpawnItem();
    void PlaySound();
    void PlayParticle();
    GameObject* GetLastSpawned() const { return lastSpawned; }

    Event<GameObject*> OnItemSpawned;
    FrameworkEventTransform ItemSpawned;

    Ref<GameObject> item;
    Ref<Transform> spawnTransform;
    Array<Ref<GameObject>> items;  // without an item of its own, one of these
    Array<Ref<Transform>> spawnTransforms;
    bool linkedRandom = false;  // each of them has its place
    bool onlySpawnInEmptyTransforms = true;
    float spawnTimeLimit = 10;  // between two
    bool generateInPointer = false;
    Vector2 offset;
    bool destroyForever = true;
    float destroyAfterSeconds = 180;  // -1: never
    bool beginFallAfter = true;       // others hang until they are touched
    Ref<AudioClip> spawnAudio;
    Ref<ParticleSystemEntity> spawnParticle;

protected:
    virtual void LastSpawned_onPointerDown(const DownInputData& input);

    Ref<GameObject> lastSpawned;

private:
    GameObject* Make();
    Transform* ChoosePlace(int chosenItem) const;
    bool IsFree(const Transform* place) const;
    void GenerateInPointer(GameObject& spawned);
    void Release(GameObject& spawned);
    void Await(Draggable& spawned);  // its first touch
    void Spawned_onPointerUp(const UpInputData& input);

    Heap fallen;
    float lastSpawnedTime = std::numeric_limits<float>::lowest();
    Ref<AudioController> audioController;
};

// Keeps the supply going: the next thing comes as soon as the last was taken, or one every now and then.
class ConstantSimpleSpawner : public SimpleSpawner {
public:
    enum class SpawnOptions { InstantSpawn, AutoSpawn };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ConstantSimpleSpawner"};
    static void Describe(Description<ConstantSimpleSpawner>& type);
    void OnFirstFrame() override;
    void OnUpdate() override;

    Event<GameObject*> OnLastSpawnedRemoved;
    FrameworkEventTransform LastSpawnedRemoved;

    SpawnOptions spawnOptions = SpawnOptions::InstantSpawn;

protected:
    void LastSpawned_onPointerDown(const DownInputData& input) override;
};

template <>
inline constexpr auto EnumerationOf<ConstantSimpleSpawner::SpawnOptions> =
    Enumeration({"Extensions", "Framework.Extensions.ConstantSimpleSpawner+SpawnOptions"},
                {{"InstantSpawn", 0}, {"AutoSpawn", 1}});
