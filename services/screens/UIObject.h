#pragma once
#include "engine/objects/Component.h"
#include "engine/objects/RectTransform.h"

// Something on a panel that is hidden by its size. It stays in play meanwhile.
class UIObject : public Component {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UIObject"};
    static void Describe(Description<UIObject>& type);
    void OnCreated() override;
    void OnApplicationFocus(bool hasFocus) override;

    virtual void Show();
    virtual void Hide();
    bool IsHidden() const { return isHidden; }
    RectTransform& GetRectTransform() const { return dynamic_cast<RectTransform&>(GetTransform()); }

    bool HideOnStart = false, HideWhenFocusLost = false;

protected:
    Vector3 DefaultScale;

private:
    bool isHidden = false;
};
