/*
 * Registers the types whose objects are recorded in saves, through a single call whose template
 * arguments are the list itself. RegisterFrameworkTypes calls it after it has set the saving
 * functions of RComponent and before it registers the remaining types. The includes are there
 * because each type in the list has to be declared. Some headers bring several types, so a name
 * such as DataHolderBool has no include of its own.
 */
#include "framework/FrameworkTypes.h"

#include "engine/assets/TextAsset.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/physics/Collider2D.h"
#include "framework/actions/ActionConditions.h"
#include "framework/actions/ActionGameObjectActivator.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/actions/ActionGameObjectSwap.h"
#include "framework/actions/ActionPhysics2D.h"
#include "framework/actions/ActionReaction.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/actions/ActionSpriteSwap.h"
#include "framework/actions/ActionTransmiters.h"
#include "framework/actions/DraggableAction.h"
#include "framework/actions/EffectActions.h"
#include "framework/actions/TransformActions.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterData.h"
#include "framework/characters/CharacterFace.h"
#include "framework/characters/CharacterFishTail.h"
#include "framework/characters/CharacterHair.h"
#include "framework/characters/CharacterHolder.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/characters/EmotionsUI.h"
#include "framework/characters/HidingGroup.h"
#include "framework/characters/HidingGroupMember.h"
#include "framework/characters/Limbs.h"
#include "framework/characters/Outfit.h"
#include "framework/characters/VelmoraManager.h"
#include "framework/core/ClickIgnorer.h"
#include "framework/core/Clickable.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/ContextMenuBase.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableEvents.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/FitToPicture.h"
#include "framework/core/GroundShadow.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/core/SocketTag.h"
#include "framework/core/Zone.h"
#include "framework/core/ZoneCasts.h"
#include "framework/core/ZoneSocketDistributor.h"
#include "framework/effects/CameraCapture.h"
#include "framework/effects/Paralax.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/events/EventListener.h"
#include "framework/events/RuntimeEventListener.h"
#include "framework/items/Bag.h"
#include "framework/items/DraggableBreaker.h"
#include "framework/items/DraggableContextualObject.h"
#include "framework/items/DraggableInteractionsCustomizer.h"
#include "framework/items/DraggableLookAt.h"
#include "framework/items/DraggablePreview.h"
#include "framework/items/DraggableStackable.h"
#include "framework/items/DraggableTwins.h"
#include "framework/items/FoodItem.h"
#include "framework/items/LiquidItem.h"
#include "framework/items/LiquidPouringMachine.h"
#include "framework/items/Oven.h"
#include "framework/items/RemoteControl.h"
#include "framework/items/RemoteControlledToy.h"
#include "framework/items/Scrollable.h"
#include "framework/items/SeedBag.h"
#include "framework/items/SeedPlant.h"
#include "framework/items/Shampoo.h"
#include "framework/items/ShampooReceiver.h"
#include "framework/items/SimpleSpawner.h"
#include "framework/items/Sink.h"
#include "framework/items/SocketCustomDisplay.h"
#include "framework/items/SocketDestroyOnReceive.h"
#include "framework/items/SocketElementsHandler.h"
#include "framework/items/SocketEventTransmiter.h"
#include "framework/items/SocketQueueDisplay.h"
#include "framework/items/Stove.h"
#include "framework/items/Trashcan.h"
#include "framework/rooms/CameraMover.h"
#include "framework/rooms/GameObjectIdentifier.h"
#include "framework/rooms/Room.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/rooms/RoomUnlinkedHandler.h"
#include "framework/rooms/Shareable.h"
#include "framework/rooms/StaticReference.h"
#include "framework/sound/AudioController.h"
#include "framework/texts/LocalizationSettings.h"
#include "framework/texts/LocalizedText.h"
#include "framework/texts/LocalizedTextException.h"
#include "framework/utility/Logger.h"
#include "framework/utility/PersistentIdentifier.h"
#include "framework/wiring/DataHolders.h"
#include "framework/wiring/DynamicGetters.h"
#include "framework/wiring/EventDelayer.h"
#include "framework/wiring/EventSequencer.h"
#include "framework/wiring/ManagerEvents.h"
#include "framework/wiring/MonoBehaviourEvents.h"
#include "framework/wiring/MultiColliderData.h"
#include "framework/wiring/Samples.h"
#include "framework/wiring/SocketLimiter.h"
#include "framework/wiring/StructureData.h"
#include "framework/wiring/TriggerEvents.h"
#include "framework/world/DailyGift.h"
#include "framework/world/DailyGiftSkin.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/EnvironmentManagerData.h"
#include "framework/world/EnvironmentParticles.h"
#include "framework/world/FakeLight2D.h"
#include "framework/world/Skin.h"
#include "serializer/SavedTypes.h"

// In an order that lasts, with the engine's types among them.
// clang-format off
void RegisterSavedTypes() {
    // The order of the arguments is the order of registration, so sorting them, or moving one to a
    // group that seems to suit it better, changes it. Object is the fourth; a type put in front of
    // AudioController would make it the fifth and shift each one after it as well. Taking a type
    // out shifts those behind it in the same way. A new type therefore goes after GroundShadow,
    // where the others keep their places. The headings between the groups are mere comments and
    // count for nothing, while samples such as SceneListSample take up a place like any other
    // type.
    SavedTypes::Register<
        // Core
        AudioController,
        ColliderMaterial,
        ColliderMaterialEntity,
        Object,
        Draggable,
        Collider2D,
        StaticReference,
        EnvironmentManager,
        EnvironmentManagerData,
        EnvironmentParticles,
        FakeLight2D,
        GameObjectIdentifier,
        DailyGiftDraggable,
        DailyGiftSkin,
        SkinTag,
        Skin,
        Clickable,
        ClickIgnorer,
        Socket,
        Zone,
        SocketTag,
        DraggableEvents,
        DraggablePointerCast,
        DraggableTransformCast,
        PlacementCollider,
        Shareable,
        ShareableTag,
        DraggableSocketHandler,
        SocketTagValues,
        ZoneSocketDistributor,
        GoToSpawnPoint,
        Room,
        RoomNavigationHandler,
        RoomNavigator,
        RoomSpawnPoint,
        RoomRespawnHandler,
        CharacterTag,
        KeyTag,
        // Extensions
        ActionAudioControl,
        ActionConditions,
        Component,
        ActionGameObjectActivator,
        ActionGameObjectAnimator,
        ActionGameObjectSwap,
        ActionParticleSystemControl,
        ActionPhysics2D,
        ActionReaction,
        ActionSpriteAnimator,
        ActionSpriteSwap,
        ActionSpriteTint,
        ActionTransform,
        ActionTransformCurves,
        DraggableAction,
        DraggableActionAudioControl,
        DraggableActionParticleSystemControl,
        DraggableActionSpriteTint,
        DraggableActionTransform,
        DraggableActionTransformCurves,
        DraggableActionTransformPosition,
        DraggableActionTransformRotation,
        DraggableActionTransformScale,
        CharacterController,
        CharacterData,
        CharacterFace,
        CharacterHair,
        CharacterFishTail,
        CharacterHolder,
        CharacterMannequin,
        Outfit,
        EmotionsUI,
        DataHolderAudio,
        DataHolderBool,
        DataHolderColor,
        DataHolderFloat,
        DataHolderInt,
        DataHolderKeyTag,
        DataHolderString,
        DataHolderTransform,
        DataHolderVector2,
        DraggableBreaker,
        DraggableContextualObject,
        DraggableInteractionsCustomizer,
        ParticleSystemEntity,
        ParticleSystem,
        DraggableLookAt,
        DraggablePreview,
        DraggableStackable,
        DraggableTwins,
        ManagerEvents,
        MonoBehaviourEvents,
        TriggerEvents,
        VelmoraManager,
        VelmoraManagerData,
        CameraCapture,
        Camera,
        CameraMover,
        ConstantSimpleSpawner,
        ContextMenu,
        ContextMenuClickable,
        ContextMenuUIButton,
        DynamicGetComponent,
        DynamicGetObject,
        DynamicGetReference,
        EventDelayer,
        EventSequencer,
        HidingGroup,
        HidingGroupMember,
        Limbs,
        MultiColliderData,
        Scrollable,
        SimpleSpawner,
        Bag,
        FoodItem,
        LiquidItem,
        LiquidPouringMachine,
        Oven,
        Paralax,
        RemoteControl,
        RemoteControlledToy,
        SeedBag,
        SeedPlant,
        Shampoo,
        ShampooReceiver,
        Sink,
        Stove,
        Trashcan,
        SocketQueueDisplay,
        StructureBase,
        StructureData,
        Wearable,
        WearableHat,
        SocketActionTransmiter,
        SocketCustomDisplay,
        SocketDestroyOnReceive,
        SocketElementsHandler,
        SocketEventTransmiter,
        SocketLimiter,
        ZoneActionTransmiter,
        // FrameworkUtility
        PersistentIdentifier,
        SceneListSample,
        CrossSceneSample,
        EventListener,
        FrawmeworkEventMonoBehaviourTest,
        LocalizedText,
        LocalizedTextException,
        LocalizationSettings,
        TextAsset,
        Logger,
        RuntimeEventListener,
        DictionarySample,
        // Ours alone
        FitToPicture,
        GroundShadow
        >();
}
