/*
 * Switches a component on or off and takes it apart. In both cases the flag is set first, and
 * Lifecycle::Refresh then acts on it.
 */
#include "engine/objects/Component.h"

#include <utility>

#include "engine/Log.h"
#include "engine/objects/Lifecycle.h"
#include "engine/time/Routine.h"

void Component::Describe(Description<Component>& type) {
    type.Extends<Object>()
        .SceneOnly("enabled", &Component::enabled)
        .Designers("SetEnabled", &Component::SetEnabled);
}

void Component::SetName(std::string name) { gameObject->SetName(std::move(name)); }

void Component::SetEnabled(bool enable) {
    if (enable == enabled) return;
    enabled = enable;
    Lifecycle::Refresh(*this);
}

void Component::BeforeDestruction() {
    enabled = false;
    Lifecycle::Refresh(*this);
    // It may destroy its object, and so lead here again.
    if (isCreated && !std::exchange(hasEnded, true)) Guarded(this, [this] { OnDestroyed(); });
    // After OnDestroyed, so that routines started in it stop too. The object's list comes last:
    // during the hook it still holds this component.
    StopRoutines(*this);
    std::erase(gameObject->components, this);
}
