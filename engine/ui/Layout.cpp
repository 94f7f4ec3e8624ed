/*
 * Sizes and places the children of a panel in cells, filled from left to right and then downwards.
 * Enabled layouts stand in one shared list, and ArrangeAll goes through it from the deepest object
 * to the shallowest, so that an inner panel has its fitted size before an outer one measures it.
 * Arrange reads the children first, then derives column widths and row heights, then resizes its
 * own rectangle where that is wanted, and only then moves the children. The list is sorted again
 * only after the hierarchy has changed or a layout has been enabled.
 */
#include "engine/ui/Layout.h"

#include <utility>

#include "engine/Log.h"

namespace {

// Pointers that own nothing: OnEnabled puts a layout in and OnDisabled takes it out, so each must
// be disabled before it is destroyed.
std::vector<Layout*> layouts;
unsigned seenChanges = 0;

// Counts the object itself too, so a root has depth 1 and its child 2.
int DepthOf(const Layout* layout) {
    int depth = 0;
    for (const Transform* above = &layout->GetTransform(); above; above = above->GetParent()) ++depth;
    return depth;
}

// Three anchors to a row, the top row first. Index 5 gives column 2 and row 1, hence {1, 0.5}: the
// right edge, halfway up. The division by 3 must stay one of integers, or the rows would blur into
// each other.
Vector2 ShareOf(TextAnchor anchor) {  // of the free room, from the lower left
    const int index = static_cast<int>(anchor);
    return {static_cast<float>(index % 3) / 2, 1 - static_cast<float>(index / 3) / 2};
}

// Not a mere query: it also sets the size of children that have a LayoutElement, so Arrange must
// call it before it measures anything. Inactive children and those without a RectTransform are
// left out and take up no cell.
std::vector<RectTransform*> SizedChildren(const Transform& parent) {
    std::vector<RectTransform*> children;
    for (Transform* child : parent.GetChildren()) {
        auto* place = As<RectTransform>(child);
        if (!place || !place->GetGameObject().IsActive()) continue;
        if (auto* element = place->GetComponent<LayoutElement>()) {
            // Each axis is decided alone: a negative preference keeps the present length, while 0
            // is a real wish and makes the child that narrow or flat.
            const Vector2 own = place->GetRect().Size();
            place->SetSize({element->preferredWidth < 0 ? own.x : element->preferredWidth,
                            element->preferredHeight < 0 ? own.y : element->preferredHeight});
        }
        children.push_back(place);
    }
    return children;
}

float Sum(const std::vector<float>& lengths, float spacing) {
    // One gap fewer than there are lengths: 10, 20 and 30 with a spacing of 5 make 70. The test
    // for empty comes first because size() is unsigned, and 0 - 1 would become a huge number.
    float sum = lengths.empty() ? 0 : spacing * static_cast<float>(lengths.size() - 1);
    for (float length : lengths) sum += length;
    return sum;
}

}  // namespace

void Layout::Describe(Description<Layout>& type) {
    type.Extends<Component>()
        .Needs<RectTransform>()
        .SceneOnly("columns", &Layout::columns)
        .SceneOnly("padding", &Layout::padding)
        .SceneOnly("spacing", &Layout::spacing)
        .SceneOnly("childAlignment", &Layout::childAlignment)
        .SceneOnly("fitsWidth", &Layout::fitsWidth)
        .SceneOnly("fitsHeight", &Layout::fitsHeight)
        .Designers("Arrange", &Layout::Arrange);
}

void LayoutElement::Describe(Description<LayoutElement>& type) {
    type.Extends<Component>()
        .SceneOnly("preferredWidth", &LayoutElement::preferredWidth)
        .SceneOnly("preferredHeight", &LayoutElement::preferredHeight);
}

void Layout::OnEnabled() {
    layouts.push_back(this);
    // The new layout was appended whatever its depth, so the remembered count is made to differ
    // and the next ArrangeAll sorts.
    seenChanges = Transform::hierarchyChanges - 1;
}
// Erasing keeps the others in order, so this needs no new sorting.
void Layout::OnDisabled() { std::erase(layouts, this); }

// The inner ones first: their size counts for those around them.
void Layout::ArrangeAll() {
    // The exchange stores the present count and yields the old one, so the test and the update are
    // one step. Layouts of equal depth keep their order.
    if (std::exchange(seenChanges, Transform::hierarchyChanges) != Transform::hierarchyChanges)
        std::ranges::stable_sort(layouts, std::greater(), DepthOf);
    for (Layout* layout : layouts) layout->Arrange();
}

void Layout::Arrange() {
    // The cast relies on Needs<RectTransform> in Describe.
    auto& place = static_cast<RectTransform&>(GetTransform());
    const std::vector<RectTransform*> children = SizedChildren(place);
    // At least 1, even without children, since it divides and takes remainders below.
    const std::size_t across = columns > 0 ? columns : std::max<std::size_t>(children.size(), 1);
    // Five children in 2 columns need (5 + 1) / 2 = 3 rows. Three children in 5 columns get only 3
    // widths, so that empty columns add no spacing to the sum.
    std::vector<float> widths(std::min(across, children.size())),
        heights((children.size() + across - 1) / across);
    for (std::size_t i = 0; i < children.size(); ++i) {
        const Vector2 size = children[i]->GetRect().Size();
        widths[i % across] = std::max(widths[i % across], size.x);
        heights[i / across] = std::max(heights[i / across], size.y);
    }

    const Vector2 filled{Sum(widths, spacing.x), Sum(heights, spacing.y)};
    const Vector2 edges{static_cast<float>(padding.left + padding.right),
                        static_cast<float>(padding.top + padding.bottom)};
    const Vector2 own = place.GetRect().Size();
    place.SetSize({fitsWidth ? filled.x + edges.x : own.x, fitsHeight ? filled.y + edges.y : own.y});

    // Read anew, since SetSize may just have moved the edges. On an axis that fits its children,
    // room comes out as 0 and the alignment no longer shifts the block as a whole.
    const Rect rect = place.GetRect();
    // With 100 units of width, 20 of padding and 50 filled, room is 30, and a share of 0.5 moves
    // the block 15 to the right. Room is negative where the children need more than there is, and
    // they then stick out by the same shares.
    const Vector2 share = ShareOf(childAlignment), room = rect.Size() - edges - filled;
    const float left = rect.x + static_cast<float>(padding.left) + room.x * share.x;
    // The upper left corner of the current cell. Heights grow upwards, so it starts at the top and
    // goes down, and the share is turned round: 1 means no distance from the top.
    Vector2 at{left, rect.Max().y - static_cast<float>(padding.top) - room.y * (1 - share.y)};
    for (std::size_t i = 0; i < children.size(); ++i) {
        RectTransform& child = *children[i];
        const std::size_t column = i % across, row = i / across;
        const Vector2 cell{widths[column], heights[row]}, free = cell - child.GetRect().Size();
        // The lower left corner of the child. In a cell of 40 by 30, a centred child of 20 by 10
        // has {20, 20} free and lands at {10, -20} from the cell's upper left corner.
        const Vector2 corner = at - Vector2{0, cell.y} + free * share;
        // From the corner to the child's origin: where its rectangle begins 10 to the left of the
        // origin, the position must be 10 further right.
        const Vector2 goal = corner - child.GetRect().Min();
        // A child that is already in place is not written to, and one that moves keeps its z.
        if (goal != Vector2(child.GetLocalPosition()))
            child.SetLocalPosition({goal, child.GetLocalPosition().z});
        at.x += cell.x + spacing.x;
        if (column + 1 == across) at = {left, at.y - cell.y - spacing.y};
    }
}
