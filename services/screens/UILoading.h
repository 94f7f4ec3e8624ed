#pragma once
#include "engine/objects/Component.h"

// Turns while something is on its way.
class UILoading : public Component {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UILoading"};
    static void Describe(Description<UILoading>& type);
    void OnUpdate() override;

    void Show() { GetGameObject().SetActive(true); }
    void Hide();
};
