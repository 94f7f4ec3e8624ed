/*
 * A panel hidden by its size, with one text box that the scene assigns and derived popups can
 * fill.
 */
#pragma once
#include "engine/ui/TextBox.h"
#include "services/screens/UIObject.h"

class UIPopup : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.UI.UIPopup"};
    static void Describe(Description<UIPopup>& type) {
        type.Extends<UIObject>().SceneOnly("Message", &UIPopup::Message);
    }

    Ref<TextBox> Message;
};
