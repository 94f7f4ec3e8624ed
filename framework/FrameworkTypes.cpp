#include "framework/FrameworkTypes.h"

#include "engine/types/Types.h"
#include "framework/core/ClickIgnorer.h"
#include "framework/core/Clickable.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "framework/core/DraggableEventSubscriber.h"
#include "framework/core/DraggableEvents.h"
#include "framework/core/FitToPicture.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/MiniGameBase.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/QualitySettingsManager.h"
#include "framework/core/ZoneCasts.h"
#include "framework/core/ZoneSocketDistributor.h"
#include "framework/rooms/AudioController.h"
#include "framework/rooms/GameObjectIdentifier.h"
#include "framework/rooms/RComponent.h"
#include "framework/rooms/RoomInfo.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomUnlinkedHandler.h"
#include "framework/rooms/SaveManager.h"
#include "framework/rooms/Shareable.h"
#include "framework/rooms/SlideManager.h"
#include "framework/rooms/SoundManagerData.h"
#include "framework/rooms/StaticReference.h"
#include "framework/utility/ButtonCalls.h"
#include "framework/utility/EventListener.h"
#include "framework/utility/MirrorHandler.h"
#include "framework/utility/RuntimeEventListener.h"
#include "serializer/SavedForm.h"

void RegisterFrameworkTypes() {
    SavedForm::SetMethods<RComponent, RComponent::SerializeRComponent, RComponent::DeserializeRComponent>();

    RegisterActionTypes();
    RegisterWiringTypes();
    RegisterEffectTypes();
    RegisterItemTypes();
    RegisterCharacterTypes();
    RegisterMenuTypes();
    RegisterWorldTypes();
    Types::Register<AudioController>();
    Types::Register<ButtonCalls>();
    Types::Register<ClickIgnorer>();
    Types::Register<Clickable>();
    Types::Register<ColliderMaterial>();
    Types::Register<ColliderMaterialEntity>();
    Types::Register<Draggable>();
    Types::Register<DraggableEventSubscriber>();
    Types::Register<DraggableEvents>();
    Types::Register<DraggablePointerCast>();
    Types::Register<DraggableSocketHandler>();
    Types::Register<DraggableTransformCast>();
    Types::Register<EventListener>();
    Types::Register<FitToPicture>();
    Types::Register<GameObjectIdentifier>();
    Types::Register<InputManager>();
    Types::Register<KeyTag>();
    Types::Register<ManagerRunner>();
    Types::Register<MiniGameBase>();
    Types::Register<MirrorHandler>();
    Types::Register<PlacementCollider>();
    Types::Register<QualitySettingsManager>();
    Types::Register<GoToSpawnPoint>();
    Types::Register<Room>();
    Types::Register<RoomInfo>();
    Types::Register<RoomManager>();
    Types::Register<RoomNavigationHandler>();
    Types::Register<RoomNavigator>();
    Types::Register<RoomRespawnHandler>();
    Types::Register<RoomSpawnPoint>();
    Types::Register<RuntimeEventListener>();
    Types::Register<CharacterTag>();
    Types::Register<SaveManager>();
    Types::Register<Shareable>();
    Types::Register<ShareableTag>();
    Types::Register<Socket>();
    Types::Register<SocketTag>();
    Types::Register<SocketTagValues>();
    Types::Register<SoundManager>();
    Types::Register<SoundManager::SoundData>();
    Types::Register<SoundManagerData>();
    Types::Register<SlideManager>();
    Types::Register<StaticReference>();
    Types::Register<Zone>();
    Types::Register<ZoneSocketDistributor>();
}
