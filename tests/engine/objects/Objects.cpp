#include <functional>

#include "engine/objects/Lifecycle.h"
#include "tests/Game.h"

namespace {

struct Toy : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Toy"};
    static void Describe(Description<Toy>& type) {
        type.Extends<Component>()
            .Saved("overrideDropSound", &Toy::shines)
            .Saved("tags", &Toy::friends)
            .Saved("values", &Toy::numbers)
            .Designers("Add", &Toy::Add)
            .Raises("added", &Toy::added);
    }
    void OnCreated() override { calls.push_back(GetName() + " created"); }
    void OnEnabled() override { calls.push_back(GetName() + " enabled"); }
    void OnFirstFrame() override { calls.push_back(GetName() + " first frame"); }
    void OnUpdate() override { calls.push_back(GetName() + " update"); }
    void OnDisabled() override { calls.push_back(GetName() + " disabled"); }
    void OnDestroyed() override { calls.push_back(GetName() + " destroyed"); }

    int Add(int a, float) {
        added(a);
        return a + 1;
    }
    void Hear(int heard) { total += heard; }
    void HearAndEnd(int) { DestroyNow(owner); }

    static inline std::vector<std::string> calls;
    bool shines = false;
    Array<Ref<Toy>> friends;
    List<int> numbers;
    Event<int> added;
    int total = 0;
    Ref<GameObject> owner;
};

struct Early : Toy {
    static constexpr TypeName Stored{"Tests", "Tests.Early"};
    static void Describe(Description<Early>& type) { type.Extends<Toy>().CreationOrder(-1); }
};

// Does something while it ends.
struct Farewell : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Farewell"};
    static void Describe(Description<Farewell>& type) { type.Extends<Component>(); }
    void OnDestroyed() override { say(GetGameObject()); }

    std::function<void(GameObject&)> say;
};

using Calls = std::vector<std::string>;

class Objects_ : public Game {
protected:
    Objects_() { Toy::calls.clear(); }
};

}  // namespace

TEST(Types, IdsFollowFromNamesAndTypes) {
    Types::Register<Toy>();
    EXPECT_EQ(TypeOf<Toy>().Details().fields[0].id, -1100315733);
    EXPECT_EQ(TypeOf<Toy>().Details().fields[2].id, -1666487241);
    EXPECT_EQ((TypeName{"Core", "Framework.Core.Draggable"}.Id()), -4813308085249139100);
    EXPECT_EQ(GetInt32Hash("abc"), 781547);
    EXPECT_EQ(GetInt32Hash("\U0001F600"), (23 * 31 + 0xD83D) * 31 + 0xDE00);
}

TEST_F(Objects_, HooksComeInTheOrderOfAnObjectsLife) {
    {
        HooksHeld held;
        GameObject& child = GameObject::Make("child");
        child.AddComponent<Toy>();
        GameObject& parent = GameObject::Make("parent");
        parent.AddComponent<Toy>();
        child.GetTransform().SetParent(&parent.GetTransform());
        GameObject::Make("early").AddComponent<Early>();
        EXPECT_EQ(Toy::calls, Calls{});
    }
    EXPECT_EQ(Toy::calls, (Calls{"early created", "parent created", "child created", "early enabled",
                                 "parent enabled", "child enabled"}));
    Toy::calls.clear();
    GameObject* parent = Scene::GetActive().GetRoots()[0];
    Play(1 / 60.f);
    EXPECT_EQ(Toy::calls.size(), 6u);
    EXPECT_EQ(Toy::calls[3], "early update");

    Toy::calls.clear();
    parent->SetActive(false);
    parent->SetActive(false);
    EXPECT_EQ(Toy::calls, (Calls{"parent disabled", "child disabled"}));
    Toy::calls.clear();
    DestroyNow(parent);
    EXPECT_EQ(Toy::calls, (Calls{"child destroyed", "parent destroyed"}));
}

TEST_F(Objects_, ReferencesTellNeverSetFromDestroyed) {
    Ref<Toy> toy, never;
    toy = &GameObject::Make("toy").AddComponent<Toy>();
    EXPECT_TRUE(toy);
    Destroy(&toy->GetGameObject());
    EXPECT_TRUE(toy);
    Engine::Step(0.1f);
    EXPECT_FALSE(toy);
    EXPECT_TRUE(toy.IsSet());
    EXPECT_FALSE(never.IsSet());
    EXPECT_THROW(toy->Hear(1), std::logic_error);
}

TEST_F(Objects_, AnEventOutlivesItsOwnerWhileItIsRaised) {
    Toy& owner = GameObject::Make("owner").AddComponent<Toy>();
    Toy& ender = GameObject::Make("ender").AddComponent<Toy>();
    Toy& last = GameObject::Make("last").AddComponent<Toy>();
    ender.owner = &owner.GetGameObject();
    owner.added += {&ender, &Toy::HearAndEnd};
    owner.added += {&last, &Toy::Hear};
    owner.added += {&last, &Toy::Hear};
    owner.added(3);
    EXPECT_EQ(last.total, 6);
}

TEST_F(Objects_, DesignersCallMethodsWithWidenedValues) {
    Toy& toy = GameObject::Make("toy").AddComponent<Toy>();
    const Method& add = TypeOf<Toy>().Details().methods[0];
    Value arguments[] = {Value(std::uint8_t(3)), Value(2)};
    EXPECT_EQ(add.Call(&toy, arguments).To<int>(), 4);
    for (const Value& wrong : {Value("three"), Value(3.5f), Value(std::int64_t(3))})
        EXPECT_THROW(add.Call(&toy, std::array{wrong, Value(2)}), std::invalid_argument);
    EXPECT_THROW(Value(3.5f).To<std::int64_t>(), std::invalid_argument);
    EXPECT_THROW(Value(-3).To<std::uint64_t>(), std::invalid_argument);
}

TEST_F(Objects_, WhatWasDestroyedTakesNoPlaceAmongTheLiving) {
    Transform &living = GameObject::Make("living").GetTransform(),
              &dead = GameObject::Make("dead").GetTransform();
    DestroyNow(&dead.GetGameObject());
    EXPECT_FALSE(dead.SetParent(&living));
    EXPECT_FALSE(living.SetParent(&dead));
    EXPECT_TRUE(living.GetChildren().empty());
    EXPECT_THROW(GameObject::Make("child", dead), std::logic_error);
    EXPECT_THROW(dead.GetGameObject().AddComponent<Toy>(), std::logic_error);
}

TEST_F(Objects_, AFarewellMayEndItsObjectAndLeavesNothingBehind) {
    int farewells = 0;
    Ref<Object> late;
    const std::function<void(GameObject&)> cases[] = {
        [](GameObject& own) { DestroyNow(&own); },
        [&](GameObject& own) { late = &own.AddComponent<Toy>(); },
        [&](GameObject& own) { late = &GameObject::Make("child", own.GetTransform()); },
        [&](GameObject& own) { late = &GameObject::Make("neighbour", own.GetScene()); },
    };
    for (const auto& say : cases) {
        Scene& scene = Scene::Open("ending");
        GameObject::Make("ending", &scene).AddComponent<Farewell>().say = [&](GameObject& own) {
            if (++farewells < 100) say(own);
        };
        Scene::Close(scene);
        EXPECT_FALSE(late);
    }
    EXPECT_EQ(farewells, 4);
}

TEST_F(Objects_, ANewParentLeavesTheWorldPoseAsItIs) {
    Transform& parent = GameObject::Make("parent").GetTransform();
    Transform& child = GameObject::Make("child").GetTransform();
    parent.SetPosition({10, 1, 0});
    parent.SetAngle(90);
    child.SetPosition({1, 2, 0});
    child.SetAngle(30);
    struct {
        Vector3 scale;
        float angle;
    } cases[] = {{{2, 2, 1}, 30}, {{-1, 1, 1}, 30}, {{0, 0, 0}, 30}};
    for (auto [scale, angle] : cases) {
        parent.SetLocalScale(scale);
        ASSERT_TRUE(child.SetParent(&parent));
        if (scale.x != 0) {
            EXPECT_NEAR(child.GetPosition().x, 1, 1e-4);
            EXPECT_NEAR(child.GetPosition().y, 2, 1e-4);
            EXPECT_NEAR(child.GetAngle(), angle, 1e-3);
        }
        EXPECT_TRUE(std::isfinite(child.GetLocalPosition().x) && std::isfinite(child.GetLocalScale().x));
        EXPECT_FALSE(parent.SetParent(&child));
        child.SetParent(nullptr);
        child.SetPosition({1, 2, 0});
        child.SetAngle(30);
        child.SetLocalScale({1, 1, 1});
    }
}
