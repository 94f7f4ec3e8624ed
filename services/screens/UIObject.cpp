/*
 * Hides by shrinking the object to nothing and shows by giving it full size; the object itself is
 * never switched off here. A flag makes a repeated call do nothing.
 */
#include "services/screens/UIObject.h"

#include "serializer/WithoutSavedForm.h"

void UIObject::Describe(Description<UIObject>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("HideOnStart", &UIObject::HideOnStart)
        .SceneOnly("HideWhenFocusLost", &UIObject::HideWhenFocusLost)
        .Designers("Show", &UIObject::Show)
        .Designers("Hide", &UIObject::Hide);
}

void UIObject::OnCreated() {
    // Read before the hiding below, which would leave a zero here.
    DefaultScale = GetTransform().GetLocalScale();
    if (HideOnStart) Hide();
}

void UIObject::OnApplicationFocus(bool) {
    if (HideWhenFocusLost) Hide();
}

void UIObject::Show() {
    if (!isHidden) return;
    GetTransform().SetLocalScale({1, 1, 1});
    isHidden = false;
}

void UIObject::Hide() {
    if (isHidden) return;
    GetTransform().SetLocalScale({});
    isHidden = true;
}
