/*
 * A section made of a title and a grid of icons, which Setup rebuilds whole from the list it is
 * given.
 */
#pragma once
#include "engine/ui/Layout.h"
#include "services/screens/CPIcon.h"

// The apps of one series, below its title.
class CPMiddleContent : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPMiddleContent"};
    static void Describe(Description<CPMiddleContent>& type);

    void Show() override;
    void Hide() override;  // leaves no gap
    void Setup(CrossPromoItems list);
    // Setup shows the section even when this is true; hiding it is left to the caller.
    bool IsEmpty() const { return _data.empty(); }
    float GetHeight() const;

    Ref<CPIcon> IconPrefab;
    Ref<RectTransform> Label;

private:
    void SetupChilds();
    void SetSize();

    CrossPromoItems _data;
};
