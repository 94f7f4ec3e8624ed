/*
 * Makes the types of the services known to Types, with one Register call for each. The calls stand
 * in alphabetical order, which makes a missing type easy to spot. A new type needs its header
 * above and a line below; the compiler doesn't notice when the line is forgotten.
 */
#include "services/ServiceTypes.h"

#include "engine/types/Types.h"
#include "services/reports/AnalyticsManager.h"
#include "services/reports/DebuggerPanel.h"
#include "services/reports/NotificationManager.h"
#include "services/reports/RatingPopupManager.h"
#include "services/screens/CPBanner.h"
#include "services/screens/CPMainScreen.h"
#include "services/screens/CPMathBoard.h"
#include "services/screens/CPMiddleContent.h"
#include "services/screens/CPParentalControl.h"
#include "services/screens/CPTopContent.h"
#include "services/screens/MathBoardAnswers.h"
#include "services/screens/PaletteColorizerHelper.h"
#include "services/screens/UICloseButton.h"
#include "services/screens/UIPopup.h"
#include "services/screens/UIPopupMessage.h"
#include "services/screens/UIPopupUpdate.h"
#include "services/screens/UIScreenManager.h"
#include "services/screens/VelmoraLoadingScreenBubbles.h"
#include "services/start/GameInformations.h"
#include "services/start/LoadGame.h"
#include "services/start/PermissionHandler.h"
#include "services/start/ServicesManager.h"
#include "services/start/TaskManager.h"
#include "services/start/UITextureSetter.h"
#include "services/web/AppsflyerManager.h"
#include "services/web/AuthenticationManager.h"
#include "services/web/CrossPromoManager.h"
#include "services/web/DatabaseManager.h"
#include "services/web/FirebaseManager.h"
#include "services/web/StorageManager.h"

void RegisterServiceTypes() {
    Types::Register<AnalyticsManager>();
    Types::Register<AppsflyerManager>();
    Types::Register<AuthenticationManager>();
    Types::Register<CPBanner>();
    // No header above bears this name. The same goes for CPIcon, CPTopImage, PermissionHelper,
    // UILoading, UIObject, UIPopupPermission and UITextureSelector: they come in with the headers
    // of other types, so taking out an include that seems unneeded can break their lines.
    Types::Register<CPDownloadButton>();
    Types::Register<CPIcon>();
    Types::Register<CPMainScreen>();
    Types::Register<CPMathBoard>();
    Types::Register<CPMiddleContent>();
    Types::Register<CPParentalControl>();
    Types::Register<CPTopContent>();
    Types::Register<CPTopImage>();
    Types::Register<CrossPromoManager>();
    Types::Register<DatabaseManager>();
    // Registered like the others, although each panel destroys itself as soon as it is created.
    // What it offers are static functions, which need no instance.
    Types::Register<DebuggerPanel>();
    Types::Register<FirebaseManager>();
    Types::Register<GameInformations>();
    Types::Register<LoadGame>();
    Types::Register<MathBoardAnswers>();
    Types::Register<NotificationManager>();
    Types::Register<PaletteColorizerHelper>();
    Types::Register<PermissionHandler>();
    Types::Register<PermissionHelper>();
    // RatingPopup from the same header has no line, as it consists of static functions and is no
    // component.
    Types::Register<RatingPopupManager>();
    Types::Register<ServicesManager>();
    Types::Register<StorageManager>();
    Types::Register<TaskManager>();
    Types::Register<UICloseButton>();
    Types::Register<UILoading>();
    Types::Register<UIObject>();
    Types::Register<UIPopup>();
    Types::Register<UIPopupMessage>();
    Types::Register<UIPopupPermission>();
    Types::Register<UIPopupUpdate>();
    Types::Register<UIScreenManager>();
    Types::Register<UITextureSelector>();
    Types::Register<UITextureSetter>();
    Types::Register<VelmoraLoadingScreenBubbles>();
}
