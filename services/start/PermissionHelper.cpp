/*
 * Passes permission requests to the system under their Android names and leads the answer back to
 * whoever asked. RequestPermission stores three callbacks, and Answered picks one and forgets them
 * all. The two checks ask the system directly and log the result.
 */
#include "services/start/PermissionHelper.h"

#include <utility>

#include "engine/Log.h"
#include "serializer/WithoutSavedForm.h"
#include "services/start/BaseManager.h"

void PermissionHelper::Describe(Description<PermissionHelper>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

// Stays when the scene changes, so an answer still finds it.
void PermissionHelper::OnCreated() { Survive(GetGameObject()); }

void PermissionHelper::RequestPermission(AndroidPermission permission, Callback<void()> onAllow,
                                         Callback<void()> onDeny, Callback<void()> onDenyAndNeverAskAgain) {
    // The order has to match the values of the system's answer, which serve as the index below. A
    // new request replaces callbacks still waiting.
    callbacks = {onAllow, onDeny, onDenyAndNeverAskAgain};  // before the system can answer
    Port<SystemPermissions>::Get().Request(GetPermissionStr(permission), {this, &PermissionHelper::Answered});
}

void PermissionHelper::Answered(SystemPermissions::Answer answer) {
    // Emptied before the call, because the callback may make a new request and its callbacks must
    // not be lost.
    const std::vector<Callback<void()>> asked = std::exchange(callbacks, {});
    if (asked.empty()) return;
    const Callback<void()>& callback = asked[static_cast<std::size_t>(answer)];
    // The asker may be gone by the time the player answers.
    if (callback.IsAlive()) callback();
}

bool PermissionHelper::IsPermitted(AndroidPermission permission) {
    const bool is = Port<SystemPermissions>::Get().IsPermitted(GetPermissionStr(permission));
    Log::Info("Permission " + GetPermissionName(permission) + " is " + (is ? "" : "not") + " permitted");
    return is;
}

bool PermissionHelper::IsBlocked(AndroidPermission permission) {
    const bool is = Port<SystemPermissions>::Get().IsBlocked(GetPermissionStr(permission));
    Log::Info("Permission " + GetPermissionName(permission) + " is " + (is ? "" : "not") + " blocked");
    return is;
}

std::string PermissionHelper::GetPermissionStr(AndroidPermission permission) {
    return "android.permission." + GetPermissionName(permission);
}
