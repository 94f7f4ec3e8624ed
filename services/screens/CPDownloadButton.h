#pragma once
#include "services/screens/UIContentBase.h"

class CPDownloadButton : public UIContentBase {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPDownloadButton"};
    static void Describe(Description<CPDownloadButton>& type) { type.Extends<UIContentBase>(); }
};
