#pragma once
#include "services/start/BaseManager.h"
#include "services/start/PermissionHelper.h"
#include "services/start/UIPopupPermission.h"

// The gate before the house: the saves lie in a folder for which the player's permission is needed.
class PermissionHandler : public BaseManager<PermissionHandler> {
public:
    static constexpr TypeName Stored{"Services", "Services.PermissionHandler"};
    static void Describe(Description<PermissionHandler>& type);
    void OnFirstFrame() override;

    void WhenCompleted(Callback<void()> handler);  // once: at the grant, or now if there was one

    Ref<UIPopupPermission> PermissionUi;
    Ref<PermissionHelper> Helper;

private:
    void StartUp();
    void RequestPermission();
    void OnAllow();
    void OnDeny();
    void OnDenyAndNeverAskAgain();
    void Ask(bool isBlocked, const std::string& message);
    void Remember() const;
    bool CheckIfPermissionIsBlocked() const;

    Event<> OnRequestCompleted;
    bool isGranted = false;
};
