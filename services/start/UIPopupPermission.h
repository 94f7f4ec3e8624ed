#pragma once
#include "engine/ui/Button.h"
#include "services/screens/UIPopup.h"

// Tells why the app needs something, and lets the player agree or leave.
class UIPopupPermission : public UIPopup {
public:
    static constexpr TypeName Stored{"Services", "Services.UI.UIPopupPermission"};
    static void Describe(Description<UIPopupPermission>& type);
    void OnFirstFrame() override;

    using UIPopup::Show;
    void Show(bool isBlocked, const std::string& message);  // blocked: there is nothing to agree to
    void SetMessage(const std::string& message);            // or the key of one

    Ref<Button> Ok, Exit;

private:
    void ExitApplication();
};
