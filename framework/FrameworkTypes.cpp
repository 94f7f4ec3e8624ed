#include "framework/FrameworkTypes.h"

#include "engine/types/Types.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/QualitySettingsManager.h"
#include "framework/rooms/AudioController.h"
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
}
