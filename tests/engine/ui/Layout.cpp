/*
 * Checks where layouts put their children and how they grow around them. Boxes of known sizes are
 * placed under a layout, a frame or ArrangeAll arranges them, and the results are compared as
 * rounded corners or as sizes.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/TextBox.h"
#include "tests/Game.h"

namespace {

class Layouts : public Game {
protected:
    static RectTransform& MakeBox(Transform& parent, Vector2 size) {
        auto& box = GameObject::Make("box", parent).AddComponent<RectTransform>();
        box.SetSize(size);
        return box;
    }
    // The lower left corners of the children, seen from the upper left one of the whole.
    static std::string Corners(const RectTransform& place) {
        std::string corners;
        // Each child must have a RectTransform, as the cast below does not check it. Since y
        // counts down from the upper edge, it comes out negative.
        for (const Transform* child : place.GetChildren()) {
            const Vector2 corner = child->GetLocalPosition() +
                                   Vector3(static_cast<const RectTransform*>(child)->GetRect().Min()) -
                                   Vector3(Vector2{place.GetRect().x, place.GetRect().Max().y});
            corners +=
                std::to_string(std::lround(corner.x)) + "," + std::to_string(std::lround(corner.y)) + " ";
        }
        return corners;
    }
};

}  // namespace

TEST_F(Layouts, PutTheirChildrenInRowsColumnsAndGrids) {
    auto& place = GameObject::Make("list").AddComponent<RectTransform>();
    place.SetSize({200, 100});
    for (Vector2 size : {Vector2{20, 10}, {40, 30}, {10, 10}, {10, 20}}) MakeBox(place, size);
    auto& layout = place.GetGameObject().AddComponent<Layout>();
    layout.padding.left = 5;
    layout.padding.top = 3;
    layout.spacing = {2, 1};
    // No columns means a single row: x goes 5, 5 + 20 + 2 = 27, 27 + 40 + 2 = 69, 69 + 10 + 2 =
    // 81. With two columns the first row is as high as its tallest box, so the second begins at 3
    // + 30 + 1 = 34. To the right, the row of 86 begins at 200 - 86 = 114.
    const struct {
        int columns;
        TextAnchor alignment;
        std::string corners;
    } cases[] = {
        {0, TextAnchor::UpperLeft, "5,-13 27,-33 69,-13 81,-23 "},
        {1, TextAnchor::UpperLeft, "5,-13 5,-44 5,-55 5,-76 "},
        {2, TextAnchor::UpperLeft, "5,-13 27,-33 5,-44 27,-54 "},
        {0, TextAnchor::MiddleRight, "114,-57 136,-67 178,-57 190,-62 "},
    };
    for (const auto& [columns, alignment, corners] : cases) {
        layout.columns = columns;
        layout.childAlignment = alignment;
        Engine::Step(0.02f);
        EXPECT_EQ(Corners(place), corners) << columns;
    }
}

TEST_F(Layouts, GrowWithWhatIsBelowThem) {
    auto& column = GameObject::Make("column").AddComponent<RectTransform>();
    auto& outer = column.GetGameObject().AddComponent<Layout>();
    outer.columns = 1;
    outer.fitsHeight = true;
    auto& row = MakeBox(column, {0, 0});
    auto& inner = row.GetGameObject().AddComponent<Layout>();
    inner.fitsWidth = inner.fitsHeight = true;
    MakeBox(column, {10, 10});
    auto& element = MakeBox(row, {30, 20}).GetGameObject().AddComponent<LayoutElement>();
    Engine::Step(0.02f);
    EXPECT_EQ(row.GetRect().Size(), Vector2(30, 20));
    // The row has to be measured before the column, which adds 20 + 10. The width stays, as only
    // the height is fitted.
    EXPECT_EQ(column.GetRect().Size(), Vector2(100, 30));

    element.preferredWidth = 50;
    element.preferredHeight = 70;
    // Inactive children take no room, or the row would be 55 wide.
    MakeBox(row, {5, 5}).GetGameObject().SetActive(false);
    Layout::ArrangeAll();
    EXPECT_EQ(row.GetRect().Size(), Vector2(50, 70));
    EXPECT_EQ(column.GetRect().Size(), Vector2(100, 80));
}
