/*
 * Turns the two commands into events and keeps isOn in step.
 */
#include "framework/actions/DraggableAction.h"

void DraggableAction::Describe(Description<DraggableAction>& type) {
    type.Extends<DraggableActionBase>()
        .Saved("Executed", &DraggableAction::Executed)
        .Saved("Reverted", &DraggableAction::Reverted);
}

void DraggableAction::Execute() {
    if (!enabled) return;
    // Set before the event, so that a listener reads the new state.
    isOn = true;
    Executed();
}

void DraggableAction::Revert() {
    if (!enabled) return;
    isOn = false;
    Reverted();
}
