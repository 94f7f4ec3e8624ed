/*
 * Pairs a shareable asset, which holds the sounds and effects of a surface, with the component
 * that plays them on a scene object. Several entities can refer to one ColliderMaterial; what
 * belongs to a single landing, such as currentDraggable, is kept in the entity.
 */
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/objects/Transform.h"
#include "framework/events/FrameworkEvent.h"

class AudioClip;
class Draggable;

// What a surface is made of: how it sounds when something lands there, and what flies up.
class ColliderMaterial : public DataAsset {
public:
    enum class TriggerType { DroppedAndPlaced, Dropped, Placed };

    static constexpr TypeName Stored{"Core", "Framework.Core.ColliderMaterial"};
    static void Describe(Description<ColliderMaterial>& type);

    // Compared with Dropped or Placed, whichever the caller triggered; the default accepts both.
    TriggerType triggerType = TriggerType::DroppedAndPlaced;
    bool overrideDropSound = false;  // with an effect, the object itself is silent
    Array<Ref<AudioClip>> audioClips;
    // When off, the copied effects are flagged DoNotSave.
    bool saveSpawnedObjects = false;
    Array<Ref<GameObject>> gameObjects;  // effects; one of them is copied
};

class ColliderMaterialEntity : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.ColliderMaterialEntity"};
    static void Describe(Description<ColliderMaterialEntity>& type);

    void TriggerDropped(Transform& target, Draggable* draggable, float volume);
    void TriggerDropped(Transform& target, float volume);
    void TriggerPlaced(Transform& target, Draggable* draggable, float volume);
    void TriggerPlaced(Transform& target, float volume);

    // Without a material, a trigger logs an error and raises neither event.
    Ref<ColliderMaterial> socketMaterial;
    FrameworkEvent<> Dropped, Placed;
    Ref<Draggable> currentDraggable;

private:
    bool React(ColliderMaterial::TriggerType type, Transform& target, float volume);
    void SpawnEffect(Transform& target);
};

// The stored name places the enum under ColliderMaterialEntity, although in code it is nested in
// ColliderMaterial.
template <>
inline constexpr auto EnumerationOf<ColliderMaterial::TriggerType> =
    Enumeration({"Core", "Framework.Core.ColliderMaterialEntity+TriggerType"},
                {{"DroppedAndPlaced", 0}, {"Dropped", 1}, {"Placed", 2}});
