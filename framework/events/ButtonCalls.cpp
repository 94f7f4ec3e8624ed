/*
 * Raises the wired calls when the Button it needs is clicked, subscribed on creation.
 */
#include "framework/events/ButtonCalls.h"

#include "engine/ui/Button.h"

void ButtonCalls::Describe(Description<ButtonCalls>& type) {
    type.Extends<Component>().Needs<Button>().SceneOnly("calls", &ButtonCalls::calls);
}

void ButtonCalls::OnCreated() { Need<Button>().onClick += {this, &ButtonCalls::Click}; }
