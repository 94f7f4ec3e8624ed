/*
 * Shows a popup with a store link that is kept until a button opens it. The other button hides the
 * popup and lets the services go on with their start.
 */
#include "services/screens/UIPopupUpdate.h"

#include "engine/Log.h"
#include "engine/device/Machine.h"
#include "services/start/ServicesManager.h"

void UIPopupUpdate::Describe(Description<UIPopupUpdate>& type) {
    type.Extends<UIPopup>()
        .Designers("OpenStore", &UIPopupUpdate::OpenStore)
        .Designers("ContinueRunning", &UIPopupUpdate::ContinueRunning);
}

void UIPopupUpdate::Show(const std::string& storeURL) {
    Show();
    _storeUrl = storeURL;
}

void UIPopupUpdate::OpenStore() const {
    // Without a link the popup stays as it is.
    if (_storeUrl.empty()) return Log::Info("### Update popup: empty store url");
    Machine::OpenLink(_storeUrl);
}

void UIPopupUpdate::ContinueRunning() {
    Hide();
    ServicesManager::ContinueRunning();
}
