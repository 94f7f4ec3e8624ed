#pragma once
#include "services/screens/UIPopup.h"

// Dresses popups in the pictures of this app: the sheet, and the buttons that agree and refuse.
class UITextureSetter : public Component {
public:
    static constexpr TypeName Stored{"Services", "Services.UITextureSetter"};
    static void Describe(Description<UITextureSetter>& type);
    void OnFirstFrame() override;

    Array<Ref<UIPopup>> Popups;

private:
    void SetupUI();
};
