#include "engine/objects/RectTransform.h"

#include "engine/objects/Copy.h"
#include "engine/physics/BoxCollider2D.h"
#include "tests/GameWithFiles.h"

class RectTransforms : public Game {};
class PagesInFiles : public GameWithFiles {};

TEST_F(RectTransforms, TakeThePlaceOfThePlainOne) {
    GameObject& parent = GameObject::Make("parent");
    GameObject& first = GameObject::Make("first", parent.GetTransform());
    GameObject& second = GameObject::Make("second", parent.GetTransform());
    GameObject& child = GameObject::Make("child", first.GetTransform());
    first.GetTransform().SetLocalPosition({1, 2, 3});
    auto& box = child.AddComponent<BoxCollider2D>();

    auto& rect = first.AddComponent<RectTransform>();
    EXPECT_EQ(&first.GetTransform(), &rect);
    EXPECT_EQ(first.GetComponents().size(), 1u);
    EXPECT_EQ(rect.GetSiblingIndex(), 0);
    EXPECT_EQ(child.GetTransform().GetParent(), &rect);
    EXPECT_EQ(rect.GetLocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(rect.GetAnchoredPosition(), Vector2(1, 2));
    EXPECT_THROW(first.AddComponent<Transform>(), std::invalid_argument);

    rect.SetPosition({7, 7});  // physics still follows
    EXPECT_TRUE(box.OverlapPoint({7, 7}));
    DestroyNow(&first);
    EXPECT_EQ(parent.GetTransform().GetChildren(), std::vector<Transform*>{&second.GetTransform()});
}

TEST_F(RectTransforms, FollowTheirParentsRectangle) {
    auto& page = GameObject::Make("page").AddComponent<RectTransform>();
    auto& part = GameObject::Make("part", page).AddComponent<RectTransform>();
    auto& inner = GameObject::Make("inner", part).AddComponent<RectTransform>();
    page.SetSizeDelta({200, 100});
    part.SetAnchorMin({0, 0});  // the left half, ten units inside
    part.SetAnchorMax({0.5f, 1});
    part.SetOffsetMin({10, 10});
    part.SetOffsetMax({-10, -10});
    EXPECT_EQ(part.GetRect(), Rect(-40, -40, 80, 80));
    EXPECT_EQ(part.GetLocalPosition(), Vector3(-50, 0));
    inner.SetAnchorMin({1, 1});
    inner.SetAnchorMax({1, 1});
    inner.SetAnchoredPosition({-5, -5});

    page.SetSizeDelta({400, 200});
    EXPECT_EQ(part.GetRect(), Rect(-90, -90, 180, 180));
    EXPECT_EQ(inner.GetLocalPosition(), Vector3(85, 85));

    inner.SetLocalPosition({90, 80});  // what is set last holds
    EXPECT_EQ(inner.GetAnchoredPosition(), Vector2(0, -10));
    inner.SetParent(&page, false);
    EXPECT_EQ(inner.GetLocalPosition(), Vector3(200, 90));
}

TEST_F(PagesInFiles, StandWhereTheyAreToldAndSoDoTheirCopies) {
    Write("button.json",
          R"({"RectTransform": {"anchorMin": [1, 1], "anchorMax": [1, 1], "anchoredPosition": 9}})");
    Scene& scene = LoadScene(R"({"name": "Page", "RectTransform": {"sizeDelta": [200, 100]}, "children": [
        {"name": "First", "template": "button.json", "position": [-10, -5]}]})");
    Transform& first = *scene.GetRoots()[0]->GetTransform().Find("First");
    EXPECT_EQ(first.GetLocalPosition(), Vector3(90, 45));
    GameObject& copy = Copy(first.GetGameObject(), first.GetParent());
    EXPECT_EQ(copy.GetTransform().GetLocalPosition(), Vector3(90, 45));
}
