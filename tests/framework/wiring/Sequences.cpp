/*
 * Plays sequences of steps and single delays in game time and checks which steps ran, how often
 * and in what order. AddStep gives the shared sequencer a module whose listener calls Note, which
 * appends the step's name to a text. Play with a number of seconds lets time pass, and Taken then
 * hands out the text and empties it, so an expectation sees just the steps since the last one.
 */
#include "framework/wiring/EventDelayer.h"
#include "framework/wiring/EventSequencer.h"
#include "tests/Game.h"

namespace {

struct Steps : Component {
    // Listeners find these methods by the names given here, so the names must match those used in
    // AddStep and in the tests.
    static void Describe(Description<Steps>& type) {
        type.Extends<Component>().Designers("Note", &Steps::Note).Designers("Again", &Steps::Again);
    }
    void Note(const Text& step) { text += step; }
    void Again() { sequencer->RewindAndPlay(); }
    std::string Taken() { return std::exchange(text, ""); }

    // Must be set before a listener calls Again, which follows it without a check.
    Ref<EventSequencer> sequencer;
    std::string text;
};

}  // namespace

class Sequences : public Game {
protected:
    void AddStep(const std::string& name, float startDelay, float endDelay) {
        EventSequencer::Module step;
        step.events.listeners.push_back({&steps, "Note", {Value(name)}});
        step.startDelay = startDelay;
        step.endDelay = endDelay;
        sequencer.modules.push_back(step);
    }

    EventSequencer& sequencer = GameObject::Make("sequencer").AddComponent<EventSequencer>();
    Steps& steps = GameObject::Make("steps").AddComponent<Steps>();
};

TEST_F(Sequences, PlayInOrderAndEndAsTheyShould) {
    AddStep("a", 0.5f, 0);
    AddStep("b", 0, 0.5f);
    AddStep("c", 0, 0);
    // With true the sequence begins at its first step; with false it goes on from where it stands.
    // Step a runs after 0.5 seconds, b directly behind it, and c after the 0.5 seconds that b
    // waits at its end.
    sequencer.Play(true);
    Play(0.4f);
    EXPECT_EQ(steps.Taken(), "");
    Play(0.3f);
    EXPECT_EQ(steps.Taken(), "ab");
    Play(1);
    EXPECT_EQ(steps.Taken(), "c");
    EXPECT_FALSE(sequencer.isPlaying);
    EXPECT_EQ(sequencer.current, 2);

    sequencer.modules[1].endBehaviour = EventSequencer::Module::EndBehaviour::Stop;
    sequencer.Play(true);
    Play(2);
    EXPECT_EQ(steps.Taken(), "ab");
    sequencer.Play(false);
    Play(2);
    EXPECT_EQ(steps.Taken(), "c");
}

TEST_F(Sequences, NeitherHangNorRunTwice) {
    AddStep("a", 0.1f, 0.1f);
    AddStep("b", 0.1f, 0.1f);
    sequencer.endBehaviour = EventSequencer::EndBehaviour::RewindAndPlay;
    sequencer.Play(true);
    // The second call must replace the first run. Step a is due at 0.1 and b at 0.3 seconds, so
    // two runs side by side would note "aabb" by 0.35.
    sequencer.Play(true);
    Play(0.35f);
    EXPECT_EQ(steps.Taken(), "ab");

    // Step a now restarts the sequence before b is reached, so b must not appear however long it
    // plays.
    sequencer.modules[0].events.listeners.push_back({&steps, "Again"});  // from within a step
    steps.sequencer = &sequencer;
    sequencer.Play(true);
    Play(1);
    EXPECT_EQ(steps.Taken().find("b"), std::string::npos);

    // With no step left to wait for, a sequence that rewinds at its end could turn round forever
    // within one call.
    for (EventSequencer::Module& step : sequencer.modules) step.enabled = false;
    sequencer.RewindAndPlay();  // comes back
    Play(0.1f);
}

TEST_F(Sequences, DelaysEndOnceAndCanBeStopped) {
    auto& delayer = GameObject::Make("delayer").AddComponent<EventDelayer>();
    EventDelayer::Module module;
    module.delay = 1;
    module.events.listeners.push_back({&steps, "Note", {Value("d")}});
    module.destroy = true;
    module.component = &steps.GetTransform();
    delayer.modules.push_back(module);
    Play(0.1f);
    delayer.StartDelay(0);
    Play(0.5f);
    // Starting again restarts the countdown: 1.2 seconds after the first start, but just 0.7 after
    // this one, nothing has happened yet.
    delayer.StartDelay(0);
    Play(0.7f);
    EXPECT_EQ(steps.Taken(), "");
    delayer.StopDelay(0);
    Play(2);
    EXPECT_EQ(steps.Taken(), "");
    // The wait is now 0.2 seconds, neither the module's own 1 nor the sum 0.4. The module destroys
    // the transform and so the whole object, hence the Ref: the plain reference steps must not be
    // used afterwards.
    delayer.StartDelayExtra(0, 0.2f, 0.2f);
    const Ref<Component> who = &steps;
    Play(0.19f);
    EXPECT_TRUE(who);
    Play(0.1f);
    EXPECT_FALSE(who);
}

TEST_F(Sequences, DelayStoppedWhileHiddenDoesNotComeBackAfterALoad) {
    auto& delayer = GameObject::Make("delayer").AddComponent<EventDelayer>();
    delayer.modules.emplace_back().delay = 1;
    Play(0.1f);
    delayer.StartDelay(0);
    delayer.GetGameObject().SetActive(false);  // ends the countdown; a load would take it up again
    EXPECT_TRUE(delayer.modules[0].active);
    // No countdown runs any more, yet stopping must still clear the mark that would revive it.
    delayer.StopDelay(0);
    EXPECT_FALSE(delayer.modules[0].active);
}

TEST_F(Sequences, StayWhereAStepOfTheirOwnStopsThem) {
    AddStep("a", 0, 0);
    AddStep("b", 0, 0);
    sequencer.modules[1].events.listeners.push_back({&sequencer, "RewindAndStop"});
    // The second round shows that Play(false) starts from the place the step rewound to.
    for (int round = 0; round < 2; ++round) {
        sequencer.Play(false);
        Play(0.5f);
        EXPECT_EQ(steps.Taken(), "ab");
        EXPECT_EQ(sequencer.current, 0);
    }
}

TEST_F(Sequences, BeginAnewWhenTheyWereRewound) {
    AddStep("a", 0, 0.2f);
    AddStep("b", 0, 0);
    sequencer.Play(true);
    Play(0.1f);
    sequencer.Rewind();  // in the wait behind a step
    // The wait behind a runs out at 0.2 seconds, and the rewind makes a the next step instead of
    // b.
    Play(0.2f);
    EXPECT_EQ(steps.Taken(), "aa");
    Play(0.2f);
    EXPECT_EQ(steps.Taken(), "b");

    sequencer.Play(true);
    Play(0.1f);
    sequencer.Rewind();
    // GoTo(0) takes back the pending rewind, so b follows once the wait behind step 0 is over.
    sequencer.GoTo(0);  // what was said last counts
    Play(0.2f);
    EXPECT_EQ(steps.Taken(), "ab");

    sequencer.GoTo(1);
    sequencer.Play(false);
    // Step b has no delay and already ran inside Play, so it is noted although the stop comes
    // before the next frame.
    sequencer.RewindAndStop();  // in the frame behind one without a wait
    Play(0.1f);
    EXPECT_EQ(steps.Taken(), "b");
    EXPECT_EQ(sequencer.current, 0);
}
