#pragma once
#include "services/screens/UIPopup.h"

// Offers the next version of the app, or to go on without it.
class UIPopupUpdate : public UIPopup {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UIPopupUpdate"};
    static void Describe(Description<UIPopupUpdate>& type);

    using UIPopup::Show;
    void Show(const std::string& storeURL);
    void OpenStore() const;
    void ContinueRunning();

private:
    std::string _storeUrl;
};
