#include "services/ServiceTypes.h"

#include "engine/types/Types.h"
#include "services/screens/UIPopup.h"
#include "services/start/GameInformations.h"
#include "services/start/ServicesManager.h"
#include "services/start/TaskManager.h"

void RegisterServiceTypes() {
    Types::Register<GameInformations>();
    Types::Register<ServicesManager>();
    Types::Register<TaskManager>();
    Types::Register<UIObject>();
    Types::Register<UIPopup>();
    Types::Register<UITextureSelector>();
}
