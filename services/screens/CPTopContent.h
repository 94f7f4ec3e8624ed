/*
 * Hands one app to an icon, a large picture and a download button, so that a tap on any of them
 * leads to the same place.
 */
#pragma once
#include "services/screens/CPDownloadButton.h"
#include "services/screens/CPIcon.h"
#include "services/screens/CPTopImage.h"

// The app that the main screen speaks of first.
class CPTopContent : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPTopContent"};
    static void Describe(Description<CPTopContent>& type) {
        type.Extends<UIObject>()
            .SceneOnly("Icon", &CPTopContent::Icon)
            .SceneOnly("TopImage", &CPTopContent::TopImage)
            .SceneOnly("DownloadButton", &CPTopContent::DownloadButton);
    }

    // Null empties all three parts and drops their pictures, which the main screen relies on when
    // it hides.
    void Setup(const std::shared_ptr<CrossPromoItem>& data) {
        Icon->Setup(data);
        TopImage->Setup(data);
        DownloadButton->Setup(data);
    }

    Ref<CPIcon> Icon;
    Ref<CPTopImage> TopImage;
    Ref<CPDownloadButton> DownloadButton;
};
