/*
 * One object that holds the promotion screens and popups and is reached through a static Instance.
 */
#pragma once
#include "services/screens/UIObject.h"

// Names are enough for the references below; whoever calls into a screen includes its header.
class CPBanner;
class CPMainScreen;
class UIContentBase;
class UIPopupMessage;
class UIPopupUpdate;

// Leads through all that the app shows of our other apps.
class UIScreenManager : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UIScreenManager"};
    static void Describe(Description<UIScreenManager>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    void ShowSmallBanner();
    void HideSmallBanner();
    void ShowMainScreen();
    void HideMainScreen();
    void ShowNoInternetConnectionPopup();
    void ShowUpdateNeeded(const std::string& storeUrl);

    static inline Ref<UIScreenManager> Instance;
    Ref<CPMainScreen> MainScreen;
    Ref<CPBanner> SmallBanner;
    Ref<UIPopupMessage> PopupMessage;
    Ref<UIPopupUpdate> PopupUpdate;
    // Not listed in Describe, unlike the four above, so the scene doesn't fill it.
    Ref<UIContentBase> Selected;  // what was tapped last

private:
    void Setup();
    void ChangeBanner();
};
