/*
 * Shows a message with a button to agree and one to leave, and quits the app when Exit is clicked.
 * Each call of Show sets the message and arranges the buttons anew.
 */
#include "services/start/UIPopupPermission.h"

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "framework/texts/LocalizedText.h"

void UIPopupPermission::Describe(Description<UIPopupPermission>& type) {
    type.Extends<UIPopup>()
        .SceneOnly("Ok", &UIPopupPermission::Ok)
        .SceneOnly("Exit", &UIPopupPermission::Exit);
}

void UIPopupPermission::OnFirstFrame() {
    if (Exit) Exit->onClick += {this, &UIPopupPermission::ExitApplication};
}

void UIPopupPermission::Show(bool isBlocked, const std::string& message) {
    Show();
    Log::Info("Show UIPermission");
    SetMessage(message);
    if (Ok) Ok->GetGameObject().SetActive(!isBlocked);
    if (!Ok || !Exit) return;
    // Beside the other button, or alone in the middle.
    const Vector2 other = Ok->Need<RectTransform>().GetAnchoredPosition();
    // With Ok at x = 150, Exit goes to -150, or to 0 when Ok is hidden. Ok isn't moved here, so
    // repeated calls give the same places.
    Exit->Need<RectTransform>().SetAnchoredPosition({isBlocked ? 0 : -other.x, other.y});
}

void UIPopupPermission::SetMessage(const std::string& message) {
    if (!Message) return;
    // With a LocalizedText beside it the message is taken as a key, otherwise as the text itself.
    if (auto* localized = Message->GetComponent<LocalizedText>()) {
        localized->SetKey(message);
    } else {
        Message->text = message;
    }
}

void UIPopupPermission::ExitApplication() {
    Log::Info("Exit application");
    Application::Quit();
}
