#include "framework/utility/SortingGroupExtensions.h"

#include "engine/drawing/SortingGroup.h"
#include "tests/Game.h"

namespace {

SortingGroup& Group(int order, float z, SortingGroup* parent = nullptr) {
    GameObject& object = GameObject::Make("group");
    if (parent) object.GetTransform().SetParent(&parent->GetTransform());
    object.GetTransform().SetPosition({0, 0, z});
    SortingGroup& group = object.AddComponent<SortingGroup>();
    group.sortingOrder = order;
    return group;
}

class SortingGroups : public Game {};

}  // namespace

TEST_F(SortingGroups, StandBeforeEachOther) {
    SortingGroup &low = Group(3, 0), &high = Group(5, 9), &near = Group(3, -1), &twin = Group(3, 0);
    SortingGroup &child = Group(-7, 99, &high), &x = Group(0, 1, &low), &y1 = Group(0, 1, &low);
    SortingGroup &y2 = Group(0, 1, &y1), &y2BehindX = Group(0, 2, &y1);
    SortingGroup &floating = Group(-9, 9, &low), &held = Group(-25, 1, &twin);
    floating.SetSortingLayerName("S_OVERLAY");
    const struct {
        SortingGroup &front, &back;
    } cases[] = {{high, low},                    // the higher order, whatever the depth
                 {near, low},                    // the nearer one
                 {child, high},                  // what lies below it, whatever its order and depth
                 {child, low},                   // as its parent does
                 {y2, x},       {y2BehindX, x},  // on a tie the later one, with all that it has
                 {held, low},   {twin, x},      {floating, high}};  // over the room, whoever holds it
    for (auto [front, back] : cases) {
        EXPECT_TRUE(IsInFront(front, back));
        EXPECT_FALSE(IsInFront(back, front));
    }
    EXPECT_FALSE(IsInFront(low, low));
    EXPECT_FALSE(IsInFront(low, twin));
    EXPECT_FALSE(IsInFront(twin, low));
}

TEST(GetOrderByY, FallsAsHeightRises) {
    EXPECT_EQ(GetOrderByY(-0.5f), 31000);
    EXPECT_EQ(GetOrderByY(0), 30995);
    EXPECT_EQ(GetOrderByY(1), 26959);
    EXPECT_EQ(GetOrderByY(10), -9368);
}
