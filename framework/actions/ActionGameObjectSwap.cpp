/*
 * Passes Execute, Revert and Toggle on to actionModule while the action is enabled. Execute and
 * Revert also record themselves in isOn; Toggle leaves it alone.
 */
#include "framework/actions/ActionGameObjectSwap.h"

void ActionGameObjectSwap::Describe(Description<ActionGameObjectSwap>& type) {
    type.Extends<ActionBase>()
        .Saved("actionModule", &ActionGameObjectSwap::actionModule)
        .Designers("Toggle", &ActionGameObjectSwap::Toggle);
}

void ActionGameObjectSwap::Execute() {
    if (!enabled) return;
    actionModule.Execute();
    isOn = true;
}

void ActionGameObjectSwap::Revert() {
    if (!enabled) return;
    actionModule.Revert();
    isOn = false;
}

void ActionGameObjectSwap::Toggle() {
    if (enabled) actionModule.Toggle();
}
