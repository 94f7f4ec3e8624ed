/*
 * Hides its target after the shake; with no target it only logs an error when tapped.
 */
#include "services/screens/UICloseButton.h"

#include "engine/Log.h"

void UICloseButton::Describe(Description<UICloseButton>& type) {
    type.Extends<UIClickable>().SceneOnly("Target", &UICloseButton::Target);
}

void UICloseButton::OnPointerClick(const Pointer&) {
    OnClick([this] {
        if (!Target) return Log::Error("### UICloseButton target is null.", this);
        Target->Hide();
    });
}
