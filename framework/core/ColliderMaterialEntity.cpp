/*
 * Answers an object that lands on a surface with a random sound and a copied effect, both chosen
 * from a shared ColliderMaterial. The public Trigger methods pass through React, which checks the
 * material and its trigger type, plays the clip and calls SpawnEffect; the matching event is
 * raised afterwards, and not at all if React refused. The overloads with a Draggable first leave
 * it in currentDraggable, where SpawnEffect picks it up.
 */
#include "framework/core/ColliderMaterialEntity.h"

#include "engine/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/math/Random.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Transform.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/Draggable.h"
#include "framework/sound/SoundManager.h"

void ColliderMaterial::Describe(Description<ColliderMaterial>& type) {
    type.Extends<DataAsset>()
        .Saved("triggerType", &ColliderMaterial::triggerType)
        .Saved("overrideDropSound", &ColliderMaterial::overrideDropSound)
        .Saved("audioClips", &ColliderMaterial::audioClips)
        .Saved("saveSpawnedObjects", &ColliderMaterial::saveSpawnedObjects)
        .Saved("gameObjects", &ColliderMaterial::gameObjects);
}

void ColliderMaterialEntity::Describe(Description<ColliderMaterialEntity>& type) {
    type.Extends<Component>()
        .Saved("socketMaterial", &ColliderMaterialEntity::socketMaterial)
        .Saved("Dropped", &ColliderMaterialEntity::Dropped)
        .Saved("Placed", &ColliderMaterialEntity::Placed)
        .Saved("currentDraggable", &ColliderMaterialEntity::currentDraggable);
}

void ColliderMaterialEntity::TriggerDropped(Transform& target, Draggable* draggable, float volume) {
    // Has to be stored before the call below, because SpawnEffect reads the draggable from the
    // field and not from an argument.
    currentDraggable = draggable;
    TriggerDropped(target, volume);
}

void ColliderMaterialEntity::TriggerDropped(Transform& target, float volume) {
    if (React(ColliderMaterial::TriggerType::Dropped, target, volume)) Dropped();
}

void ColliderMaterialEntity::TriggerPlaced(Transform& target, Draggable* draggable, float volume) {
    currentDraggable = draggable;
    TriggerPlaced(target, volume);
}

void ColliderMaterialEntity::TriggerPlaced(Transform& target, float volume) {
    if (React(ColliderMaterial::TriggerType::Placed, target, volume)) Placed();
}

bool ColliderMaterialEntity::React(ColliderMaterial::TriggerType type, Transform& target, float volume) {
    if (!socketMaterial) {
        Log::Error("The SocketMaterial found on " + GetName() + " is NULL!");
        return false;
    }
    // DroppedAndPlaced lets both calls through; a material set to Placed stays silent on a drop,
    // and Dropped is not raised.
    if (socketMaterial->triggerType != ColliderMaterial::TriggerType::DroppedAndPlaced &&
        socketMaterial->triggerType != type)
        return false;
    if (socketMaterial->audioClips.empty()) {
        // Missing clips are logged but stop nothing: the effect still appears and the event is
        // still raised.
        Log::Error("The SocketMaterial found on " + GetName() + "is empty!");
    } else {
        SoundManager::PlaySound(Random::Pick(socketMaterial->audioClips),
                                {.volume = volume, .is3D = true, .target = &target});
    }
    SpawnEffect(target);
    return true;
}

void ColliderMaterialEntity::SpawnEffect(Transform& target) {
    GameObject* original = Random::Pick(socketMaterial->gameObjects);
    if (!original) return;
    GameObject& effect = Copy(*original, &GetTransform());
    effect.SetName(original->GetName() + " (ColliderMaterialFX)");
    // The pose is set after copying, so the effect appears where the target is, unrotated,
    // whatever pose the original had.
    effect.GetTransform().SetPosition(target.GetPosition());
    effect.GetTransform().SetRotation({});
    // Becomes a sibling of the target, not its child.
    effect.GetTransform().SetParent(target.GetParent());
    if (!socketMaterial->saveSpawnedObjects) effect.SetHideFlags(DoNotSave);
    if (!currentDraggable) return;
    // Reached when an effect was really copied and a draggable is known; without an effect the
    // object keeps its own drop sound.
    if (socketMaterial->overrideDropSound) currentDraggable->muteNextDropsound = true;
    if (SortingGroup* nearby = currentDraggable->sortingGroup) {
        auto sortLike = [&](Sorted& sorted) {
            sorted.SetSortingLayerID(nearby->GetSortingLayerID());
            sorted.sortingOrder = nearby->sortingOrder;
        };
        // A group on the effect sorts it as a whole; without one, each renderer needs the
        // draggable's layer and order.
        if (auto* group = effect.GetComponent<SortingGroup>()) {
            sortLike(*group);
        } else {
            for (auto* renderer : effect.GetComponentsInChildren<Renderer>(true)) sortLike(*renderer);
        }
    }
    // Forgotten after use, so a later trigger without a draggable does not mute or sort by this
    // one.
    currentDraggable = nullptr;
}
