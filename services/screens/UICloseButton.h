/*
 * A button that hides one other screen object, of whatever kind, when it is tapped.
 */
#pragma once
#include "services/screens/UIClickable.h"

class UICloseButton : public UIClickable {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UICloseButton"};
    static void Describe(Description<UICloseButton>& type);
    void OnPointerClick(const Pointer& pointer) override;

    Ref<UIObject> Target;  // what it hides
};
