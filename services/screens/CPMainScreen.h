/*
 * Keeps one promoted app and five series sections in a scrolling container. Setup fills them and
 * Show decides which are seen, so Setup comes first.
 */
#pragma once
#include "services/screens/CPMiddleContent.h"
#include "services/screens/CPTopContent.h"

// All our other apps, series by series.
class CPMainScreen : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPMainScreen"};
    static void Describe(Description<CPMainScreen>& type);
    void OnLateUpdate() override;

    void Setup(const std::shared_ptr<CrossPromoItem>& promoGame, const CrossPromoItems& allGames);
    void Show() override;
    void Hide() override;  // until it is set up again, it shows no apps

    Ref<CPTopContent> TopContent;
    // These are public because the table of series in the source file reaches them through member
    // pointers.
    Ref<CPMiddleContent> TarnelContent, DorvaneContent, OribelContent, QuillmereContent, TarnelThreeDContent;
    Ref<RectTransform> ScrollView, ScrollViewContainer;
    Ref<Layout> VerticalLayoutGroup;

private:
    // Both limits are exclusive, and the result is sorted downwards by number.
    static CrossPromoItems GetGames(const CrossPromoItems& allGames, int lower, int upper);
    void SortGameSeries();
    void AdjustScrollViewContainerSize();
    int ActiveChildCount() const;
};
