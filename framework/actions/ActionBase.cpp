/*
 * Keeps a target and an isOn flag for the actions derived from it; ExecuteRevert reads the flag to
 * choose the command.
 */
#include "framework/actions/ActionBase.h"

void ActionBase::Describe(Description<ActionBase>& type) {
    type.Extends<Component>()
        .Saved("target", &ActionBase::target)
        .Saved("isOn", &ActionBase::isOn)
        .Designers("Execute", &ActionBase::Execute)
        .Designers("Revert", &ActionBase::Revert)
        .Designers("ExecuteRevert", &ActionBase::ExecuteRevert)
        .Designers("SetTarget", &ActionBase::SetTarget);
}

void ActionBase::OnCreated() {
    // A target that is already set is kept.
    if (!target) target = &GetTransform();
}

void ActionBase::ExecuteRevert() {
    if (isOn) {
        Revert();
    } else {
        Execute();
    }
}
