#include "engine/objects/Copy.h"

#include "engine/assets/DataAsset.h"
#include "tests/Game.h"

namespace {

struct Lace {
    static constexpr TypeName Stored{"Tests", "Tests.Lace"};
    static void Describe(Description<Lace>& type) {
        type.Saved("ends", &Lace::ends).SceneOnly("color", &Lace::color);
    }
    void OnAfterDeserialize() { ++loaded; }

    Array<Ref<Object>> ends;
    Color color;
    int loaded = 0;
};

struct Shoe : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Shoe"};
    static void Describe(Description<Shoe>& type) {
        type.Extends<Component>()
            .Saved("other", &Shoe::other)
            .Saved("laces", &Shoe::laces)
            .Saved("spare", &Shoe::spare)
            .SceneOnly("sizes", &Shoe::sizes)
            .Raises("worn", &Shoe::worn);
    }
    void OnBeforeSerialize() { sizes = {static_cast<int>(laces.size())}; }
    void OnAfterDeserialize() { lacesWhenLoaded = static_cast<int>(laces.size()); }
    void OnCreated() override { otherWhenCreated = other ? other->GetName() : "none"; }
    void Wear() { ++wears; }

    Ref<Shoe> other;
    List<Lace> laces;
    std::optional<Lace> spare;
    Array<int> sizes = None;
    Event<> worn;
    int lacesWhenLoaded = -1, wears = 0;
    std::string otherWhenCreated;
};

struct Brand : DataAsset {
    static constexpr TypeName Stored{"Tests", "Tests.Brand"};
    static void Describe(Description<Brand>& type) {
        type.Extends<DataAsset>().Saved("motto", &Brand::motto).Saved("parent", &Brand::parent);
    }
    Text motto;
    Ref<Brand> parent;
};

class Copying : public Game {};

}  // namespace

TEST_F(Copying, ReferencesInsideFollowAndThoseOutwardStay) {
    GameObject& shelf = GameObject::Make("shelf");
    GameObject& pair = GameObject::Make("pair", shelf.GetTransform());
    Shoe& left = GameObject::Make("left", pair.GetTransform()).AddComponent<Shoe>();
    Shoe& right = GameObject::Make("right", pair.GetTransform()).AddComponent<Shoe>();
    left.other = &right;
    right.other = &left;
    left.laces.resize(2);
    left.laces[1].ends = {&right.GetGameObject(), &shelf, nullptr};
    left.laces[1].color = Color::White();
    left.spare.emplace().ends = {&left};
    left.worn += {&left, &Shoe::Wear};
    right.SetEnabled(false);
    right.GetGameObject().tag = "Shoe";
    right.GetGameObject().SetActive(false);

    GameObject& copy = Copy(pair);
    EXPECT_EQ(copy.GetName(), "pair(Clone)");
    ASSERT_EQ(copy.GetTransform().GetChildren().size(), 2u);
    GameObject& copiedRight = copy.GetTransform().GetChildren()[1]->GetGameObject();
    auto* copiedLeft = copy.GetComponentInChildren<Shoe>();
    EXPECT_EQ(copiedLeft->other, copiedRight.GetComponent<Shoe>());
    EXPECT_EQ(copiedLeft->otherWhenCreated, "right");
    EXPECT_EQ(copiedLeft->laces[1].ends, (Array<Ref<Object>>{&copiedRight, &shelf, nullptr}));
    EXPECT_EQ(copiedLeft->laces[1].color, Color::White());
    EXPECT_EQ(copiedLeft->laces[1].loaded, 1);
    EXPECT_EQ(copiedLeft->spare->ends[0], copiedLeft);
    EXPECT_EQ(copiedLeft->sizes, Array<int>{2});
    EXPECT_EQ(copiedLeft->lacesWhenLoaded, 2);
    EXPECT_FALSE(copiedLeft->worn);
    EXPECT_FALSE(copiedRight.IsActive());
    EXPECT_FALSE(copiedRight.GetComponent<Shoe>()->IsEnabled());
    EXPECT_EQ(copiedRight.tag, "Shoe");
}

TEST_F(Copying, ACopyStandsWhereItsOriginalDoesOrKeepsItsPlaceBelowAParent) {
    Transform& shelf = GameObject::Make("shelf").GetTransform();
    shelf.SetPosition({10, 0});
    shelf.SetLocalScale({2, 2, 1});
    Shoe& shoe = GameObject::Make("shoe", shelf).AddComponent<Shoe>();
    shoe.GetTransform().SetLocalPosition({1, 2});

    Shoe& free = Copy(shoe);
    EXPECT_EQ(free.GetTransform().GetParent(), nullptr);
    EXPECT_EQ(free.GetTransform().GetPosition(), (Vector3{12, 4}));
    EXPECT_EQ(free.GetTransform().GetLocalScale(), (Vector3{2, 2, 1}));
    EXPECT_EQ(free.GetGameObject().GetScene(), &Scene::GetActive());

    Shoe& nested = Copy(shoe, &free.GetTransform());
    EXPECT_EQ(nested.GetTransform().GetLocalPosition(), (Vector3{1, 2}));
    EXPECT_TRUE(nested.IsActiveAndEnabled());

    Copy(shoe, &shoe.GetTransform());  // a copy may hang below its own original
    EXPECT_EQ(shoe.GetGameObject().GetHierarchy().size(), 2u);
}

TEST_F(Copying, AnAssetsCopyIsItsOwn) {
    Brand& brand = *New<Brand>();
    brand.SetName("Sole");
    brand.motto = "walk";
    brand.parent = &brand;
    Brand* copy = Copy(brand);
    brand.motto = "run";
    EXPECT_EQ(copy->motto, "walk");
    EXPECT_EQ(copy->parent, copy);
    EXPECT_EQ(copy->GetName(), "Sole(Clone)");
    DestroyNow(&brand);
    DestroyNow(copy);
}
