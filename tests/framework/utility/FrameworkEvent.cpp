/*
 * Checks that an event calls methods by name with the arguments stored beside each listener. Lamp
 * offers its methods in Describe; the test lists two of them as listeners, invokes the event and
 * looks at the values it hands back.
 */
#include "framework/utility/FrameworkEvent.h"

#include "tests/Game.h"

namespace {

enum class Mood { Sleepy = 3, Happy = 1 };

}  // namespace
// A specialization cannot stand inside the unnamed namespace, which is therefore closed before it
// and reopened after it.
template <>
inline constexpr auto EnumerationOf<Mood> = Enumeration({"Tests", "Tests.Mood"},
                                                        {{"Sleepy", 3}, {"Happy", 1}});
namespace {

struct Lamp : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Lamp"};
    static void Describe(Description<Lamp>& type) {
        type.Extends<Component>()
            .Saved("tapped", &Lamp::tapped)
            .Designers("SetColor", &Lamp::SetColor)
            .Designers("GetColor", &Lamp::GetColor)
            .Designers("Watch", &Lamp::Watch);
    }

    void SetColor(Color newColor) { color = newColor; }
    Color GetColor() const { return color; }
    void Watch(Transform* whom) { watched = whom; }

    FrameworkEvent<> tapped;
    FrameworkEventTransform received;
    Color color;
    Ref<Transform> watched;
};

class FrameworkEvents : public Game {
protected:
    Lamp& lamp = GameObject::Make("lamp").AddComponent<Lamp>();
};

}  // namespace

TEST_F(FrameworkEvents, CallMethodsByNameWithStoredArguments) {
    // Order matters: GetColor reads the red that SetColor has just stored.
    lamp.tapped.listeners = {{&lamp, "SetColor", {Color{1, 0, 0, 1}}}, {&lamp, "GetColor"}};
    std::vector<Value> results = lamp.tapped.Invoke();
    ASSERT_EQ(results.size(), 2u);
    // A method without a result still takes its place in the list.
    EXPECT_TRUE(results[0].IsNone());
    EXPECT_EQ(results[1].To<Color>(), (Color{1, 0, 0, 1}));
}
