/*
 * Swaps two objects by switching one off and the other on, all within one call and without tweens.
 * Take settles which objects are meant before any event is sent, then Show runs between the start
 * and end events, so start listeners see the old state and end listeners the new.
 */
#include "framework/actions/modules/ActionModuleGameObjectSwap.h"

#include "engine/Log.h"
#include "engine/objects/Transform.h"

void ActionModuleGameObjectSwap::Describe(Description<ActionModuleGameObjectSwap>& type) {
    type.Saved("swapTargetGameObject", &ActionModuleGameObjectSwap::swapTargetGameObject)
        .Saved("targetGameObject", &ActionModuleGameObjectSwap::targetGameObject)
        .Saved("ExecuteStart", &ActionModuleGameObjectSwap::ExecuteStart)
        .Saved("ExecuteEnd", &ActionModuleGameObjectSwap::ExecuteEnd)
        .Saved("RevertStart", &ActionModuleGameObjectSwap::RevertStart)
        .Saved("RevertEnd", &ActionModuleGameObjectSwap::RevertEnd);
}

void ActionModuleGameObjectSwap::Init(Transform& target) {
    // The exchange comes first, so the first call counts even when an object was already set, and
    // later calls change nothing.
    if (!std::exchange(inited, true) && !targetGameObject) targetGameObject = &target.GetGameObject();
}

void ActionModuleGameObjectSwap::Execute(Transform* target, Transform* swap) {
    if (!Take(target, swap)) return;
    OnExecuteStart();
    ExecuteStart();
    Show(true);
    OnExecuteEnd();
    ExecuteEnd();
}

void ActionModuleGameObjectSwap::Revert(Transform* target, Transform* swap) {
    if (!Take(target, swap)) return;
    OnRevertStart();
    RevertStart();
    Show(false);
    OnRevertEnd();
    RevertEnd();
}

void ActionModuleGameObjectSwap::Toggle(Transform* target, Transform* swap) {
    if (!targetGameObject) return;
    // An active target means that the swap is not shown, so Execute is next; an inactive one leads
    // to Revert.
    targetGameObject->IsActive() ? Execute(target, swap) : Revert(target, swap);
}

bool ActionModuleGameObjectSwap::Take(Transform* target, Transform* swap) {
    // What is given is kept for later calls, even if the other object is missing and this one
    // fails.
    if (target) targetGameObject = &target->GetGameObject();
    if (swap) swapTargetGameObject = &swap->GetGameObject();
    if (targetGameObject && swapTargetGameObject) return true;
    Log::Warning("ActionModuleGameObjectSwap target or swap GO are null.");
    return false;
}

void ActionModuleGameObjectSwap::Show(bool swapped) {
    // Checked again although Take found both, because start listeners have run in between.
    if (targetGameObject) targetGameObject->SetActive(!swapped);
    if (swapTargetGameObject) swapTargetGameObject->SetActive(swapped);
}
