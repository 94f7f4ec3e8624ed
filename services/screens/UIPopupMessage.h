/*
 * A popup whose words come from code. SetMessage writes into the inherited text box, so the scene
 * must have assigned one.
 */
#pragma once
#include "services/screens/UIPopup.h"

class UIPopupMessage : public UIPopup {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UIPopupMessage"};
    static void Describe(Description<UIPopupMessage>& type) { type.Extends<UIPopup>(); }

    void SetMessage(const std::string& text) { Message->text = text; }
};
