#pragma once
#include "services/screens/UIContentBase.h"

// The large picture of the app that the screen speaks of first. It is there when another app brought it.
class CPTopImage : public UIContentBase {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPTopImage"};
    static void Describe(Description<CPTopImage>& type) { type.Extends<UIContentBase>(); }
    CPTopImage() { shakeOnTap = false; }

    void Setup(std::shared_ptr<CrossPromoItem> data) override {
        UIContentBase::Setup(std::move(data));
        if (Data) LoadImage(Data->GetTopImageUrl());
    }
};
