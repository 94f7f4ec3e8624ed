/*
 * Checks conditions written as short texts, what an action does when its modules carry them, and
 * how an integer holder steps through and bounds its values. A rule names a side, source or
 * target, then a property, a comparison, a value and sometimes one more word. Check puts the rule
 * to the ball as target and leaves the reported transform in result, so a test has to read result
 * before the next call.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/ActionConditions.h"
#include "framework/actions/ActionSpriteSwap.h"
#include "framework/core/Socket.h"
#include "framework/items/SeedPlant.h"
#include "framework/wiring/DataHolders.h"
#include "tests/Game.h"

class Rules : public Game {
protected:
    bool Check(const std::string& rule, GameObject* source = nullptr) {
        return RawConditions::Check(source, &ball, rule, result);
    }

    GameObject& ball = GameObject::Make("Ball");
    Transform* result = nullptr;
};

TEST_F(Rules, CompareWhatTheyAskAbout) {
    auto& renderer = ball.AddComponent<SpriteRenderer>();
    renderer.color = {1, 0, 0, 1};
    auto& numbers = ball.AddComponent<DataHolderInt>();
    // A word behind the compared value picks the place in this list: "== 3 2" reads values[2],
    // which is 3, while "== 3" alone does not hold. The place -1 reads as 0.
    numbers.values = std::vector{7, 8, 3};
    auto& oven = GameObject::Make("oven", ball.GetTransform()).AddComponent<Socket>();
    auto* tag = New<SocketTag>();
    tag->SetName("Oven");
    ball.AddComponent<Socket>().tags.push_back(tag);
    // The ball itself is no plant, so is_plant holds through this child, while plant_grown does
    // not look that far down.
    GameObject::Make("seedling", ball.GetTransform()).AddComponent<SeedPlant>().grown = true;

    const std::pair<const char*, bool> cases[] = {
        {"", true},
        {"target name is Ball", false},  // the rule is read in small letters
        {"target name has BALL", true},
        {"target gameobject_active is x", true},
        {"target renderer_color == 1,0,0,1", true},
        {"target renderer_color == 1,0,0", false},
        {"target renderer_color != 1,1,1,1", false},  // red is the same
        {"target dataholder_int == 3 2", true},
        {"target dataholder_int == 3", false},
        {"target dataholder_int == 0 -1", true},  // outside the list
        {"target dataholder_int > 6 x", true},
        {"target socket_tag is Oven", false},
        {"target socket_tag has oven", true},
        {"target socket_tag is_not Oven", true},
        {"target socket_count == 0", true},
        {"target has_socket is x", true},
        {"target is_plant is x", true},
        {"target plant_grown is x", false},  // what grows below is another one
        {"target is_spaceship is x", false},
        {"target _int == 1 Framework.Extensions.DataHolderInt+direction", true},
        {"target _array_length == 3 Framework.Extensions.DataHolderInt+values", false},  // a list is no array
        {"target _int == 1", false},
        {"source name has ball", false},  // nobody asks
    };
    for (const auto& [rule, holds] : cases) EXPECT_EQ(Check(rule), holds) << rule;
    EXPECT_EQ(numbers.GetValue(), 8);  // to ask was to read
    EXPECT_TRUE(Check("source name has oven", &oven.GetGameObject()));
    EXPECT_EQ(result, &oven.GetTransform());

    // These rules lack a value, give a word where a number belongs, or have an empty word between
    // two spaces. They have to fail and leave a note in the log that stays below an error.
    const std::size_t before = log.lines.size();
    for (const char* rule : {"target name is", "target dataholder_int == many", "target  name is x"})
        EXPECT_FALSE(Check(rule)) << rule;
    EXPECT_GT(log.lines.size(), before);
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(Rules, ChooseWhatAnActionDoes) {
    auto& action = GameObject::Make("action").AddComponent<ActionConditions>();
    auto& receiver = GameObject::Make("receiver").AddComponent<ActionSpriteSwap>();
    action.target = &ball.GetTransform();
    // The ball fits the second rule but not the first, so the receiver gets its target through the
    // second module. push_back stores copies, so rules and module are filled before they are
    // pushed.
    for (const char* rule : {"target name has cup", "target name has ball"}) {
        ActionConditions::Module module;
        RawConditions::Module rules;
        rules.conditions.push_back(std::string(rule));
        module.block.modules.push_back(rules);
        module.component = &receiver;
        action.modules.push_back(module);
    }
    action.Execute();
    EXPECT_EQ(receiver.target, &ball.GetTransform());
    EXPECT_TRUE(action.isOn);

    receiver.target = nullptr;
    // This leaves the cup module to run; its rule fails, so the target cleared above stays null.
    action.ModuleExclusiveActive(0);
    action.Execute();
    EXPECT_EQ(receiver.target, nullptr);
    action.ModuleSetActiveAll(false);
    EXPECT_TRUE(action.modules[1].enabled);
}

TEST_F(Rules, HoldersCountAndWrap) {
    auto& holder = ball.AddComponent<DataHolderInt>();
    using enum DataHolderInt::ClampType;
    // Loop moves by the span until the value lies within both bounds: 3 + 1 gives 4 - 3 = 1, and 0
    // + 9 gives 9 - 3 - 3 = 3, not 0. Bounds in the wrong order still hold 4 at 3, and a span of
    // zero must end at 4 instead of looping forever.
    const struct {
        int value, increment, min, max;
        DataHolderInt::ClampType type;
        int result;
    } cases[] = {{3, 1, 0, 3, Loop, 1},  {0, -1, 0, 3, Loop, 2},    {0, 9, 0, 3, Loop, 3},
                 {3, 1, 0, 3, Clamp, 3}, {3, 1, 0, 3, PingPong, 3}, {2, 2, 3, 0, Clamp, 3},
                 {5, 1, 4, 4, Loop, 4}};
    for (const auto& [value, increment, min, max, type, expected] : cases) {
        holder.values = std::vector{value};
        holder.IncrementAndClampValue(0, increment, min, max, type);
        EXPECT_EQ(holder.values[0], expected) << value << " + " << increment;
    }
    // The PingPong case ran into its upper bound; the cases behind it leave the direction turned
    // round.
    EXPECT_EQ(holder.direction, -1);
    // The list holds a single value here, so place 5 is met with a warning.
    holder.SetValue(1, 5, false);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "has no value 5"));

    holder.values = std::vector{1, 2, 3};
    // Without a place, GetValue moves on from call to call and wraps: 2, 3, then 1. The failed
    // read of place 9 in between gives 0 and does not disturb the walk.
    EXPECT_EQ(holder.GetValue(), 2);
    EXPECT_EQ(holder.GetValue(9), 0);
    EXPECT_EQ(holder.GetValue(), 3);
    EXPECT_EQ(holder.GetValue(), 1);
}
