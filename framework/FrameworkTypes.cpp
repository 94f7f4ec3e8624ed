#include "framework/FrameworkTypes.h"

#include "engine/types/Types.h"
#include "framework/core/ClickIgnorer.h"
#include "framework/core/Clickable.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "framework/core/DraggableEventSubscriber.h"
#include "framework/core/DraggableEvents.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/MiniGameBase.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/QualitySettingsManager.h"
#include "framework/rooms/AudioController.h"
#include "framework/core/ZoneCasts.h"
#include "framework/core/ZoneSocketDistributor.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SoundManagerData.h"
#include "framework/utility/EventListener.h"
#include "framework/utility/MirrorHandler.h"
#include "framework/utility/RuntimeEventListener.h"

void RegisterFrameworkTypes() {
    Types::Register<ManagerRunner>();
    Types::Register<QualitySettingsManager>();
    Types::Register<Room>();
    Types::Register<RoomManager>();
    Types::Register<AudioController>();
    Types::Register<SoundManager>();
    Types::Register<SoundManagerData>();
    Types::Register<SoundManager::SoundData>();
    Types::Register<EventListener>();
    Types::Register<RuntimeEventListener>();
    Types::Register<MirrorHandler>();
    Types::Register<               //
        ClickIgnorer,              //
        Clickable,                 //
        ColliderMaterial,          //
        ColliderMaterialEntity,    //
        Draggable,                 //
        DraggableEventSubscriber,  //
        DraggableEvents,           //
        DraggablePointerCast,      //
        DraggableSocketHandler,    //
        DraggableTransformCast,    //
        InputManager,              //
        KeyTag,                    //
        ManagerRunner,             //
        MiniGameBase,              //
        PlacementCollider,         //
        QualitySettingsManager,    //
        Room,                      //
        RoomManager,               //
        Socket,                    //
        SocketTag,                 //
        SocketTagValues,           //
        Zone,                      //
        ZoneSocketDistributor      //
        >();
}
