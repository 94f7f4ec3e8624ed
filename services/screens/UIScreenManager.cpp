/*
 * Keeps the promotion screens in step with the catalogue and shows or hides them on demand. When
 * the catalogue reports that it is finished, a repeating call begins that hands the next game to
 * the banner. The main screen and the popups are filled just before they are shown.
 */
#include "services/screens/UIScreenManager.h"

#include "engine/time/Calls.h"
#include "services/screens/CPBanner.h"
#include "services/screens/CPMainScreen.h"
#include "services/screens/UIPopupMessage.h"
#include "services/screens/UIPopupUpdate.h"
#include "services/web/CrossPromoManager.h"

void UIScreenManager::Describe(Description<UIScreenManager>& type) {
    type.Extends<UIObject>()
        .SceneOnly("MainScreen", &UIScreenManager::MainScreen)
        .SceneOnly("SmallBanner", &UIScreenManager::SmallBanner)
        .SceneOnly("PopupMessage", &UIScreenManager::PopupMessage)
        .SceneOnly("PopupUpdate", &UIScreenManager::PopupUpdate)
        .Designers("ShowSmallBanner", &UIScreenManager::ShowSmallBanner)
        .Designers("HideSmallBanner", &UIScreenManager::HideSmallBanner)
        .Designers("ShowMainScreen", &UIScreenManager::ShowMainScreen)
        .Designers("HideMainScreen", &UIScreenManager::HideMainScreen);
}

void UIScreenManager::OnCreated() {
    // The base still has to note the scale and hide the object if the scene asks for it.
    UIObject::OnCreated();
    Survive(GetGameObject());
    // The first one created stays the one that others find.
    if (!Instance) Instance = this;
}

void UIScreenManager::OnFirstFrame() {
    // Not done in OnCreated, when the other manager may not have set its Instance yet.
    if (CrossPromoManager::Instance)
        CrossPromoManager::Instance->OnFinnished += {this, &UIScreenManager::Setup};
}

void UIScreenManager::Setup() {
    Log::Info("CPScreen Manager: CPM Finnished");
    CancelCalls(this, &UIScreenManager::ChangeBanner);  // a later catalogue begins anew
    CallRepeatedly(this, &UIScreenManager::ChangeBanner, 0, CrossPromoManager::Instance->PromoGameChangeTime);
}

void UIScreenManager::ChangeBanner() {
    try {
        // With no game to offer, the banner keeps what it has. An exception ends this change only
        // and doesn't reach the timer.
        if (auto next = CrossPromoManager::Instance->GetPromoGame()) SmallBanner->Setup(std::move(next));
    } catch (...) {
        Log::Error("Something went wrong with the banner.\n" + DescribeCaught(), this);
    }
}

void UIScreenManager::ShowSmallBanner() { SmallBanner->Show(); }
void UIScreenManager::HideSmallBanner() { SmallBanner->Hide(); }

void UIScreenManager::ShowMainScreen() {
    CrossPromoManager& catalogue = *CrossPromoManager::Instance;
    // Filled before it is shown, so that the content of the last time isn't seen first.
    MainScreen->Setup(catalogue.GetPromoGame(), catalogue.AllGames);
    MainScreen->Show();
}

void UIScreenManager::HideMainScreen() { MainScreen->Hide(); }

void UIScreenManager::ShowNoInternetConnectionPopup() {
    PopupMessage->SetMessage("WOW... can't find a connection.\nPlease connect to internet.");
    PopupMessage->Show();
}

void UIScreenManager::ShowUpdateNeeded(const std::string& storeUrl) { PopupUpdate->Show(storeUrl); }
