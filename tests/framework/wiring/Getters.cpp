/*
 * Checks getters that fetch an object through a named method, a directory that is made on demand,
 * and a step that finds a child by its path. The getter test wires them into circles and expects
 * null, not endless recursion.
 */
#include "framework/wiring/DynamicGetters.h"
#include "framework/wiring/SafeDirectory.h"
#include "tests/Game.h"

namespace {

struct Finder : Component {
    static void Describe(Description<Finder>& type) {
        type.Extends<Component>().Designers("Find", &Finder::Find).Designers("Ask", &Finder::Ask);
    }
    Component* Find() { return this; }
    Component* Ask() { return As<Component>(getter->GetObject().To<Object*>()); }

    Ref<DynamicGetObject> getter;
};

}  // namespace

class Getters : public Game {};

TEST_F(Getters, FindNothingWhenTheyAskThemselves) {
    auto& first = GameObject::Make("first").AddComponent<DynamicGetObject>();
    auto& second = GameObject::Make("second").AddComponent<DynamicGetObject>();
    // Each getter has the other as its provider, which closes the circle.
    first.objectProvider = {&second, "Find"};
    second.objectProvider = {&first, "Find"};
    EXPECT_EQ(first.GetObjectType(), nullptr);
    EXPECT_EQ(first.GetObject().To<Object*>(), nullptr);

    auto& finder = GameObject::Make("finder").AddComponent<Finder>();
    finder.getter = &first;
    // Here the circle runs through an ordinary method: first calls Ask, which asks first again.
    // The inner call gives null, and Ask passes it on.
    first.objectProvider = {&finder, "Ask"};
    EXPECT_EQ(first.GetObject().To<Object*>(), nullptr);

    first.objectProvider = {&finder, "Find"};  // and are none the worse for it
    EXPECT_EQ(first.GetObject().To<Object*>(), &finder);
}

TEST_F(Getters, MakeTheFolderThatTheyName) {
    const auto root = std::filesystem::path(testing::TempDir()) / "safe-directory";
    // Leftovers of an earlier run would make the check for absence fail.
    std::filesystem::remove_all(root);
    const SafeDirectory directory({root.string(), "a", "b"});
    // Constructing the object makes no folder; GetDirectory does, and a second call accepts the
    // one that is there.
    EXPECT_FALSE(std::filesystem::exists(root));
    for (int visit = 0; visit < 2; ++visit) EXPECT_EQ(directory.GetDirectory(), (root / "a" / "b").string());
    EXPECT_TRUE(std::filesystem::is_directory(root / "a" / "b"));
    std::filesystem::remove_all(root);
}

TEST_F(Getters, FollowAWayOfNames) {
    Transform& body = GameObject::Make("body").GetTransform();
    Transform& hand = GameObject::Make("hand", GameObject::Make("arm", body).GetTransform()).GetTransform();
    ModuleHierarchyExplorer step;
    step.find = ModuleHierarchyExplorer::Find::ChildByName;
    step.strictCompare = true;
    // Each slash goes one level down. "hand" alone fails because it is a grandchild of the body,
    // and "Arm" because the strict comparison minds capitals.
    const std::pair<const char*, Transform*> cases[] = {
        {"arm/hand", &hand}, {"arm", hand.GetParent()}, {"hand", nullptr}, {"Arm", nullptr}};
    for (const auto& [name, found] : cases) {
        step.byName = std::string(name);
        EXPECT_EQ(step.GetTransform(&body), found) << name;
    }
}
