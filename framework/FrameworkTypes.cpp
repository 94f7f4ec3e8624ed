#include "framework/FrameworkTypes.h"

#include "engine/types/Types.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/QualitySettingsManager.h"
#include "framework/rooms/RoomManager.h"

void RegisterFrameworkTypes() {
    Types::Register<ManagerRunner>();
    Types::Register<QualitySettingsManager>();
    Types::Register<Room>();
    Types::Register<RoomManager>();
}
