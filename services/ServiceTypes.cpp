#include "services/ServiceTypes.h"

#include "engine/types/Types.h"
#include "services/reports/AnalyticsManager.h"
#include "services/reports/DebuggerPanel.h"
#include "services/reports/NotificationManager.h"
#include "services/reports/RatingPopupManager.h"
#include "services/screens/PaletteColorizerHelper.h"
#include "services/screens/UIPopup.h"
#include "services/screens/VelmoraLoadingScreenBubbles.h"
#include "services/start/GameInformations.h"
#include "services/start/LoadGame.h"
#include "services/start/PermissionHandler.h"
#include "services/start/ServicesManager.h"
#include "services/start/TaskManager.h"
#include "services/start/UITextureSetter.h"

void RegisterServiceTypes() {
    Types::Register<AnalyticsManager>();
    Types::Register<DebuggerPanel>();
    Types::Register<GameInformations>();
    Types::Register<LoadGame>();
    Types::Register<NotificationManager>();
    Types::Register<PaletteColorizerHelper>();
    Types::Register<PermissionHandler>();
    Types::Register<PermissionHelper>();
    Types::Register<RatingPopupManager>();
    Types::Register<ServicesManager>();
    Types::Register<TaskManager>();
    Types::Register<UIObject>();
    Types::Register<UIPopup>();
    Types::Register<UIPopupPermission>();
    Types::Register<UITextureSelector>();
    Types::Register<UITextureSetter>();
    Types::Register<VelmoraLoadingScreenBubbles>();
}
