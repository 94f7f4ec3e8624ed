/*
 * Describes the button to scene data and passes a click on to onClick while interactable is set.
 */
#include "engine/ui/Button.h"

void Button::Describe(Description<Button>& type) {
    type.Extends<Component, IPointerClick>()
        .SceneOnly("interactable", &Button::interactable)
        .Raises("onClick", &Button::onClick);
}

void Button::OnPointerClick(const Pointer&) {
    if (interactable) onClick();
}
