/*
 * Holds the start back until the player lets the app write to storage. StartUp asks the system and
 * either completes at once or shows a popup, whose Ok button sends the request. The answer comes
 * back through Helper to OnAllow, OnDeny or OnDenyAndNeverAskAgain. Only OnAllow completes; the
 * other two show the popup again. Each answer stores the build's day, which later tells whether
 * this build has asked.
 */
#include "services/start/PermissionHandler.h"

#include "engine/device/StoredSettings.h"
#include "serializer/WithoutSavedForm.h"
#include "services/start/GameInformations.h"

namespace {

constexpr AndroidPermission Wanted = AndroidPermission::WRITE_EXTERNAL_STORAGE;

std::string AskedSetting() { return "ASKED_PERMISSION_" + GetPermissionName(Wanted); }

// By which one build knows another.
int GetBuildDay() {
    using namespace std::chrono;
    const GameInformations* game = GameInformations::GetInstance();
    if (!game) return 1;
    const local_days day = floor<days>(game->GetBuildDate());
    // The day within the year, counted from 1: for 1 February it is 31 + 1 = 32.
    return static_cast<int>((day - local_days(year_month_day(day).year() / January / 1)).count()) + 1;
}

}  // namespace

void PermissionHandler::Describe(Description<PermissionHandler>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("PermissionUi", &PermissionHandler::PermissionUi)
        .SceneOnly("Helper", &PermissionHandler::Helper)
        .Raises("OnRequestCompleted", &PermissionHandler::OnRequestCompleted);
}

void PermissionHandler::OnFirstFrame() {
    Initialize();
    StartUp();
}

void PermissionHandler::WhenCompleted(Callback<void()> handler) {
    // The event may have passed already, and waiting for it would then hold the caller up for
    // good.
    if (isGranted) return handler();
    OnRequestCompleted.Once(handler);
}

// Where the system can't tell, the answer is no: the player is asked.
void PermissionHandler::StartUp() {
    bool isPermitted = false, isBlocked = false;
    Guarded(this, [&] { isPermitted = PermissionHelper::IsPermitted(Wanted); });
    if (isPermitted) return OnAllow();
    Guarded(this, [&] { isBlocked = CheckIfPermissionIsBlocked(); });
    if (isBlocked) return OnDenyAndNeverAskAgain();
    Ask(false, "permission_popup_msg_2");
}

// The system's word counts only once this build has asked.
bool PermissionHandler::CheckIfPermissionIsBlocked() const {
    // A missing setting reads as 0, which never equals a build day, as those start at 1.
    return StoredSettings::Get(AskedSetting(), 0) == GetBuildDay() && PermissionHelper::IsBlocked(Wanted);
}

void PermissionHandler::RequestPermission() {
    // A request that throws brings no answer, so it is taken as a refusal and the player can try
    // again.
    if (!Guarded(this, [this] {
            Helper->RequestPermission(Wanted, {this, &PermissionHandler::OnAllow},
                                      {this, &PermissionHandler::OnDeny},
                                      {this, &PermissionHandler::OnDenyAndNeverAskAgain});
        }))
        OnDeny();
}

void PermissionHandler::OnAllow() {
    Remember();
    if (PermissionUi) PermissionUi->Hide();
    // Set before the event, so that a handler which calls WhenCompleted in turn is served at once.
    isGranted = true;
    OnRequestCompleted();
}

void PermissionHandler::OnDeny() {
    Remember();
    Ask(false, "permission_popup_msg_1");
}

void PermissionHandler::OnDenyAndNeverAskAgain() {
    Remember();
    Ask(true, "permission_popup_msg_0");
}

void PermissionHandler::Ask(bool isBlocked, const std::string& message) {
    PermissionUi->Show(isBlocked, message);
    // While blocked, Ok sends no request. After a plain refusal it does so again.
    PermissionUi->Ok->onClick.Toggle({this, &PermissionHandler::RequestPermission}, !isBlocked);
}

void PermissionHandler::Remember() const { StoredSettings::Set(AskedSetting(), GetBuildDay()); }
