/*
 * Switches the target's object off on Execute and on again on Revert, so isOn means hidden; Toggle
 * goes by the object's active state and leaves isOn as it is.
 */
#include "framework/actions/ActionGameObjectActivator.h"

void ActionGameObjectActivator::Describe(Description<ActionGameObjectActivator>& type) {
    type.Extends<ActionBase>().Designers("Toggle", &ActionGameObjectActivator::Toggle);
}

void ActionGameObjectActivator::Execute() {
    if (!enabled) return;
    target->GetGameObject().SetActive(false);
    isOn = true;
}

void ActionGameObjectActivator::Revert() {
    if (!enabled) return;
    target->GetGameObject().SetActive(true);
    isOn = false;
}

void ActionGameObjectActivator::Toggle() {
    if (enabled) target->GetGameObject().SetActive(!target->GetGameObject().IsActive());
}
