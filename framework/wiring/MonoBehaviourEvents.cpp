/*
 * Forwards being enabled, disabled and destroyed, first to the events that designers set up, then
 * to listeners in code.
 */
#include "framework/wiring/MonoBehaviourEvents.h"

void MonoBehaviourEvents::Describe(Description<MonoBehaviourEvents>& type) {
    type.Extends<Component>()
        .Saved("onEnable", &MonoBehaviourEvents::onEnable)
        .Saved("onDisable", &MonoBehaviourEvents::onDisable)
        .Saved("onDestroy", &MonoBehaviourEvents::onDestroy)
        .Raises("OnEnabled", &MonoBehaviourEvents::WasEnabled)
        .Raises("OnDisabled", &MonoBehaviourEvents::WasDisabled)
        .Raises("OnDestroyed", &MonoBehaviourEvents::WasDestroyed);
}

// Listeners in code get the component itself, so one handler can tell several objects apart.
void MonoBehaviourEvents::OnEnabled() {
    onEnable();
    WasEnabled(this);
}

void MonoBehaviourEvents::OnDisabled() {
    onDisable();
    WasDisabled(this);
}

void MonoBehaviourEvents::OnDestroyed() {
    onDestroy();
    WasDestroyed(this);
}
