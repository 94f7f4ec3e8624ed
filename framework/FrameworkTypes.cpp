#include "framework/FrameworkTypes.h"

#include "engine/types/Types.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/QualitySettingsManager.h"
#include "framework/rooms/RoomManager.h"

// One type a line.
void RegisterFrameworkTypes() {
    Types::Register<             //
        ManagerRunner,           //
        QualitySettingsManager,  //
        Room,                    //
        RoomManager              //
        >();
}
