/*
 * Checks a handful of unrelated helpers: rounding, colour comparison, sorted lists, type
 * references, repeated routines, mirrors and log remarks. The pure ones run as plain tests; those
 * that need objects, passing time or the log run in a game.
 */
#include "engine/device/Machine.h"
#include "framework/utility/CorutineExtensions.h"
#include "framework/utility/ListExtensions.h"
#include "framework/utility/Logger.h"
#include "framework/utility/MathExtensions.h"
#include "framework/utility/MirrorHandler.h"
#include "framework/utility/SerializableType.h"
#include "tests/Game.h"

TEST(SmallHelpers, RoundToTheEvenNeighbour) {
    // 0.125 and 0.375 are exact in binary and so are true ties: 12.5 goes to the even 12, 37.5 to
    // the even 38.
    EXPECT_EQ(MathfExtensions::Simplify(0.125f, 2), 0.12f);
    EXPECT_EQ(MathfExtensions::Simplify(0.375f, 2), 0.38f);
    EXPECT_EQ(MathfExtensions::Simplify(Vector3{-0.125f, 2.5f, 7}, 2), (Vector3{-0.12f, 2.5f, 7}));
    // Both pairs are 0.002 apart. Rounded to two decimals the first becomes 0.50 twice, the second
    // 0.50 and 0.51, so rounding decides and not the distance.
    EXPECT_TRUE(ColorExtensions::Compare({0.501f, 0, 0, 1}, {0.499f, 0, 0, 1}));
    EXPECT_FALSE(ColorExtensions::Compare({0.504f, 0, 0, 1}, {0.506f, 0, 0, 1}));
}

TEST(SmallHelpers, SearchSortedLists) {
    std::vector<int> list{1, 2, 2, 2, 3}, shuffled = list, again = list;
    auto less = std::ranges::less();
    auto all = [](int) { return true; };
    // The list must already be sorted by the same comparison that is passed in.
    EXPECT_EQ(BinarySearchRange(list, 2, less), (std::vector{2, 2, 2}));
    EXPECT_TRUE(BinarySearchRange(list, 4, less).empty());
    // With true as the last argument one match goes; with false, all that are left.
    BinarySearchRemove(list, 2, less, all, true);
    EXPECT_EQ(list, (std::vector{1, 2, 2, 3}));
    BinarySearchRemove(list, 2, less, all, false);
    EXPECT_EQ(list, (std::vector{1, 3}));
    // The same seed gives the same order for equal lists.
    Shuffle(shuffled, 7);
    Shuffle(again, 7);
    EXPECT_EQ(shuffled, again);
}

TEST(SmallHelpers, RememberTypesByTheirIdentifier) {
    EXPECT_EQ(SerializableType(), nullptr);
    EXPECT_EQ(SerializableType(&TypeOf<Transform>()), &TypeOf<Transform>());
}

class SmallHelpersInGame : public Game {};

TEST_F(SmallHelpersInGame, RepeatWhileTheyShould) {
    std::string steps;
    Component& owner = GameObject::Make("owner").GetTransform();
    auto step = [&] { steps += "s"; };
    auto end = [&] { steps += "e"; };
    // The step runs once before the condition is asked, so even a false condition gives "s" and
    // then "e".
    StartRoutine(owner, ExecuteWhile([] { return false; }, step, end));
    EXPECT_EQ(steps, "se");
    // The first step runs at once; later frames add "s" until the length is 5, and then the end
    // adds its "e".
    StartRoutine(owner, ExecuteWhile([&] { return steps.size() < 5; }, step, end));
    EXPECT_EQ(steps, "ses");
    Play(0.1f);
    EXPECT_EQ(steps, "sessse");
}

TEST_F(SmallHelpersInGame, SpareSmallDevicesTheMirror) {
    // The limit is 600: one megabyte less loses the reflection and shows the dummy.
    for (int megabytes : {599, 600}) {
        Machine::SetMemory(megabytes);
        MirrorHandler& handler = GameObject::Make("mirror").AddComponent<MirrorHandler>();
        handler.reflection = &GameObject::Make("reflection");
        handler.dummyObject = &GameObject::Make("dummy");
        handler.dummyObject->SetActive(false);
        Play(0.1f);
        EXPECT_EQ(handler.reflection != nullptr, megabytes == 600);
        EXPECT_EQ(handler.dummyObject && handler.dummyObject->IsActive(), megabytes == 599);
    }
    // The amount is not tied to this game, so it is set back for later tests.
    Machine::SetMemory(0);
}

TEST_F(SmallHelpersInGame, KeepRemarksForDevelopers) {
    EditorLog(5, "Start", 12);
    // With true the remark goes to the frame log, and the ordinary log keeps its single line.
    EditorLog("Hello", "Start", 13, true);
    EXPECT_TRUE(log.Has(LogLevel::Info, "Caller:Start Line:12 :5"));
    EXPECT_EQ(log.lines.size(), 1u);
    EXPECT_EQ(Logger::GetInstance().frameLog.back().text, "Caller:Start Line:13 :Hello");
}
