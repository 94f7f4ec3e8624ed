#pragma once
#include "engine/objects/Component.h"
#include "services/device/Ports.h"
#include "services/start/AndroidPermission.h"

// Asks the system for permissions, one request at a time.
class PermissionHelper : public Component {
public:
    static constexpr TypeName Stored{"Services", "Services.PermissionHelper"};
    static void Describe(Description<PermissionHelper>& type);
    void OnCreated() override;

    void RequestPermission(AndroidPermission permission, Callback<void()> onAllow, Callback<void()> onDeny,
                           Callback<void()> onDenyAndNeverAskAgain);
    static bool IsPermitted(AndroidPermission permission);
    static bool IsBlocked(AndroidPermission permission);
    static std::string GetPermissionStr(AndroidPermission permission);

private:
    void Answered(SystemPermissions::Answer answer);

    std::vector<Callback<void()>> callbacks;  // in the order of the answers; none while nothing was asked
};
