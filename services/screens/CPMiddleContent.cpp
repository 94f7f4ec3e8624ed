/*
 * Builds a copy of the icon prefab for each app of a series and sizes itself to the rows they
 * fill. Title and icons are separate objects, which Show and Hide switch together. The main screen
 * adds up GetHeight of its sections to size its scrolling container.
 */
#include "services/screens/CPMiddleContent.h"

#include "engine/objects/Copy.h"

constexpr float RowHeight = 350;

void CPMiddleContent::Describe(Description<CPMiddleContent>& type) {
    type.Extends<UIObject>()
        .Needs<Layout>()
        .SceneOnly("IconPrefab", &CPMiddleContent::IconPrefab)
        .SceneOnly("Label", &CPMiddleContent::Label);
}

void CPMiddleContent::Show() {
    GetGameObject().SetActive(true);
    Label->GetGameObject().SetActive(true);
    UIObject::Show();
    Label->SetLocalScale({1, 1, 1});
}

void CPMiddleContent::Hide() {
    UIObject::Hide();
    Label->SetLocalScale({});
    Label->GetGameObject().SetActive(false);
    GetGameObject().SetActive(false);
}

void CPMiddleContent::Setup(CrossPromoItems list) {
    _data = std::move(list);
    Show();  // icons get their pictures only in play
    // The icons must exist before the size is set, since SetSize counts them.
    SetupChilds();
    SetSize();
}

void CPMiddleContent::SetupChilds() {
    // Inactive icons are included, and they go at once: any left over would be counted as part of
    // the new list.
    for (CPIcon* old : GetGameObject().GetComponentsInChildren<CPIcon>(true))
        DestroyNow(&old->GetGameObject());
    for (const std::shared_ptr<CrossPromoItem>& item : _data) {
        CPIcon& icon = Copy(*IconPrefab, &GetTransform());
        icon.SetName(item->BasicData.bundle);
        icon.GetTransform().SetLocalScale({1, 1, 1});
        icon.Setup(item);
    }
}

void CPMiddleContent::SetSize() {
    const auto& grid = Need<Layout>();
    const auto icons = static_cast<int>(GetGameObject().GetComponentsInChildren<CPIcon>(true).size());
    const int columns = std::max(grid.columns, 1);
    // Rounds up, so a part-filled row counts whole: 7 icons in 3 columns give (7 + 2) / 3 = 3
    // rows. With a spacing of 10 that is 3 * 360 = 1080. No icons give a height of 0.
    const auto rows = static_cast<float>((icons + columns - 1) / columns);
    RectTransform& place = GetRectTransform();
    place.SetSize({place.GetRect().width, rows * (RowHeight + grid.spacing.y)});
}

float CPMiddleContent::GetHeight() const {
    if (!GetGameObject().IsActive()) return 0;
    return Label->GetRect().height + GetRectTransform().GetRect().height;
}
