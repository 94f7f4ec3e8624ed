/*
 * Fills and lays out a scrolling list with one promoted app on top and a section for each series
 * below. Setup sorts the apps into sections by number and leaves all sections visible; Show,
 * called after it, hides the empty ones, puts favoured series first and arranges the layout. While
 * the screen is visible, each late update fits the container's height to what is shown. Hide
 * empties everything, so Setup must run again before the next Show.
 */
#include "services/screens/CPMainScreen.h"

#include "services/web/CrossPromoManager.h"

namespace {

// The number of an app tells its series. Those at the limits belong to none.
constexpr struct {
    // A pointer to a member, so that one loop can serve all sections of whichever screen it is
    // applied to.
    Ref<CPMiddleContent> CPMainScreen::*content;
    int lower, upper;
} AllSeries[] = {
    {&CPMainScreen::TarnelContent, 0, 1000},          {&CPMainScreen::DorvaneContent, 1000, 2000},
    {&CPMainScreen::OribelContent, 2000, 3000},       {&CPMainScreen::QuillmereContent, 3000, 4000},
    {&CPMainScreen::TarnelThreeDContent, 4000, 5000},
};

constexpr int OffsetBelowEdge = 55, OffsetWithoutPromoGame = -50;
constexpr float SpaceAtTheEnd = 99;

}  // namespace

void CPMainScreen::Describe(Description<CPMainScreen>& type) {
    type.Extends<UIObject>()
        .SceneOnly("TopContent", &CPMainScreen::TopContent)
        .SceneOnly("TarnelContent", &CPMainScreen::TarnelContent)
        .SceneOnly("DorvaneContent", &CPMainScreen::DorvaneContent)
        .SceneOnly("OribelContent", &CPMainScreen::OribelContent)
        .SceneOnly("QuillmereContent", &CPMainScreen::QuillmereContent)
        .SceneOnly("TarnelThreeDContent", &CPMainScreen::TarnelThreeDContent)
        .SceneOnly("ScrollView", &CPMainScreen::ScrollView)
        .SceneOnly("ScrollViewContainer", &CPMainScreen::ScrollViewContainer)
        .SceneOnly("VerticalLayoutGroup", &CPMainScreen::VerticalLayoutGroup);
}

void CPMainScreen::Setup(const std::shared_ptr<CrossPromoItem>& promoGame, const CrossPromoItems& allGames) {
    UIObject::Show();  // pictures are loaded as large as they are seen
    TopContent->Show();
    TopContent->Setup(promoGame);
    for (const auto& series : AllSeries)
        (this->*series.content)->Setup(GetGames(allGames, series.lower, series.upper));
}

CrossPromoItems CPMainScreen::GetGames(const CrossPromoItems& allGames, int lower, int upper) {
    CrossPromoItems games;
    std::ranges::copy_if(allGames, std::back_inserter(games), [&](const auto& game) {
        const int id = game->BasicData.id;
        // Both limits are exclusive: 1500 falls into the second series, while 1000 falls into
        // neither the first nor the second. The running game never lists itself.
        return id > lower && id < upper && id != CrossPromoManager::Instance->GameId &&
               CrossPromoGeneralData::CanShowGame(game->CrossPromoData);
    });
    // Highest number first; apps with equal numbers keep the order they came in.
    std::ranges::stable_sort(games, std::greater(), [](const auto& game) { return game->BasicData.id; });
    return games;
}

void CPMainScreen::Show() {
    UIObject::Show();
    // Each showing begins at the container's starting position, not where the last one was
    // scrolled to.
    ScrollViewContainer->SetAnchoredPosition({});
    // The manager is asked again here, because Setup shows the top whether or not it was given an
    // app.
    if (CrossPromoManager::Instance->GetPromoGame()) {
        TopContent->Show();
        VerticalLayoutGroup->padding = {.top = OffsetBelowEdge};
    } else {
        TopContent->Hide();
        VerticalLayoutGroup->padding = {.top = OffsetWithoutPromoGame};
    }
    for (const auto& series : AllSeries) {
        CPMiddleContent& content = *(this->*series.content);
        // Setting up a section also shows it, even with an empty list, so the empty ones are
        // hidden only at this point.
        content.IsEmpty() ? content.Hide() : content.Show();
    }
    SortGameSeries();
    Layout::ArrangeAll();
}

// Apps of a group see their own series first.
void CPMainScreen::SortGameSeries() {
    const GameInformations* game = GameInformations::GetInstance();
    std::vector<CPMiddleContent*> first;
    if (game && game->AppGroup == "velmora") first = {QuillmereContent, OribelContent};
    if (game && game->AppGroup == "oribel") first = {OribelContent, QuillmereContent};
    int place = 1;  // after the top
    for (CPMiddleContent* content : first) {
        // Title and icons are separate siblings and must stay neighbours. For "velmora" the
        // Quillmere title gets place 1 and its icons 2, then the Oribel title 3 and its icons 4.
        content->Label->SetSiblingIndex(place++);
        content->GetTransform().SetSiblingIndex(place++);
    }
}

// Its pictures would fill much memory.
void CPMainScreen::Hide() {
    UIObject::Hide();
    TopContent->Setup(nullptr);
    // An empty list destroys the icons of a section, and with them their pictures.
    for (const auto& series : AllSeries) (this->*series.content)->Setup({});
}

void CPMainScreen::OnLateUpdate() {
    if (!IsHidden()) AdjustScrollViewContainerSize();
}

void CPMainScreen::AdjustScrollViewContainerSize() {
    const Vector2 size = ScrollViewContainer->GetRect().Size();
    // Hidden sections add nothing to the height. For example, 40 of spacing and two sections of
    // 400 make 840. A visible top of 300 makes 1140: in a view 1000 high the container gets 1140 +
    // 99 = 1239, in one 1200 high it keeps its present height.
    float height = VerticalLayoutGroup->spacing.y * static_cast<float>(ActiveChildCount());
    for (const auto& series : AllSeries) height += (this->*series.content)->GetHeight();
    if (!TopContent->IsHidden()) {
        height += TopContent->GetRectTransform().GetRect().height;
        height = height > ScrollView->GetRect().height ? height + SpaceAtTheEnd : size.y;
    }
    ScrollViewContainer->SetSize({size.x, height});
}

int CPMainScreen::ActiveChildCount() const {
    const std::vector<Transform*>& children = ScrollViewContainer->GetChildren();
    // The last child is left out, so four active children count as three, the number of gaps
    // between them. With no children nothing is subtracted from the end, and the count is 0.
    return static_cast<int>(
        std::count_if(children.begin(), children.end() - !children.empty(),
                      [](const Transform* child) { return child->GetGameObject().IsActive(); }));
}
