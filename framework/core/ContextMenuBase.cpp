/*
 * Connects the two kinds of ring button to what they are made of: touches on a Clickable or a
 * Button end in Tap, and SetActive switches that same component.
 */
#include "framework/core/ContextMenuBase.h"

#include "engine/physics/Collider2D.h"
#include "engine/ui/Button.h"
#include "framework/core/Clickable.h"

void ContextMenuClickable::OnCreated() {
    Need<Clickable>().onPointerDown += {this, &ContextMenuClickable::PointerDown};
}

Rect ContextMenuClickable::GetBounds() const {
    const Collider2D* outline = Need<Clickable>().clickableCollider;
    return outline ? outline->GetBounds() : Rect();
}

void ContextMenuClickable::SetActive(bool active) { Need<Clickable>().SetEnabled(active); }

void ContextMenuUIButton::OnCreated() {
    // Tap is virtual, so an override would still be called.
    Need<Button>().onClick += {static_cast<ContextMenuBase*>(this), &ContextMenuBase::Tap};
}

void ContextMenuUIButton::SetActive(bool active) { Need<Button>().interactable = active; }
