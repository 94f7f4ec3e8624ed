#include "framework/wiring/DynamicGetters.h"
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
    first.objectProvider = {&second, "Find"};
    second.objectProvider = {&first, "Find"};
    EXPECT_EQ(first.GetObjectType(), nullptr);
    EXPECT_EQ(first.GetObject().To<Object*>(), nullptr);

    auto& finder = GameObject::Make("finder").AddComponent<Finder>();
    finder.getter = &first;
    first.objectProvider = {&finder, "Ask"};
    EXPECT_EQ(first.GetObject().To<Object*>(), nullptr);

    first.objectProvider = {&finder, "Find"};  // and are none the worse for it
    EXPECT_EQ(first.GetObject().To<Object*>(), &finder);
}
