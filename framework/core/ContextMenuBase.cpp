#include "framework/core/ContextMenuBase.h"

#include "engine/physics/Collider2D.h"
#include "engine/ui/Button.h"
#include "framework/core/Clickable.h"

void ContextMenuClickable::OnCreated() {
    if (auto* clickable = GetComponent<Clickable>())
        clickable->onPointerDown += {this, &ContextMenuClickable::PointerDown};
}

Rect ContextMenuClickable::GetBounds() const {
    const auto* clickable = GetComponent<Clickable>();
    return clickable && clickable->clickableCollider ? clickable->clickableCollider->GetBounds() : Rect();
}

void ContextMenuClickable::SetActive(bool active) {
    if (auto* clickable = GetComponent<Clickable>()) clickable->SetEnabled(active);
}

void ContextMenuUIButton::OnCreated() {
    if (auto* button = GetComponent<Button>())
        button->onClick += {static_cast<ContextMenuBase*>(this), &ContextMenuBase::Tap};
}

void ContextMenuUIButton::SetActive(bool active) {
    if (auto* button = GetComponent<Button>()) button->interactable = active;
}
