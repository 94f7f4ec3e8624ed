/*
 * Checks how TaskManager runs queues of waits and steps from frame to frame, and what an
 * exception, a destroyed owner or a stop of all queues does to the others. Steps append to the
 * shared string done, so its text shows what ran and in which order.
 */
#include "services/start/TaskManager.h"
#include "tests/Game.h"

class TaskQueues : public Game {
protected:
    TaskManager& manager = GameObject::Make("manager").AddComponent<TaskManager>();
    Ref<GameObject> owner = &GameObject::Make("owner");
    std::string done;
};

TEST_F(TaskQueues, DoOneStepInAFrame) {
    Engine::Step(0.1f);  // from the second one on, it hears of frames
    float waited = 0;
    // The wait of 0 ends in the first frame below and "a" runs in the second; the 0.2 seconds fill
    // the third and fourth, leaving "b" for the fifth. The other queue sees 0.3 in the third frame
    // and adds "c" in the fourth.
    manager.WaitFor(*owner, 0).Then([this] { done += "a"; }).ThenWaitFor(0.2f).Then([this] { done += "b"; });
    manager.WaitUntil(*owner, [&waited](float elapsedTime) { return (waited = elapsedTime) > 0.25f; })
        .Then([this] { done += "c"; });
    const std::string expected[] = {"", "a", "a", "ac", "acb"};
    for (const std::string& sofar : expected) {
        Engine::Step(0.1f);
        EXPECT_EQ(done, sofar);
    }
    EXPECT_NEAR(waited, 0.3f, 1e-4f);
}

TEST_F(TaskQueues, CostNobodyElseAnything) {
    errorsExpected = true;
    int tries = 0;
    // Throws on two calls and succeeds on the third: a queue whose condition throws is asked again
    // in later frames.
    manager.WaitUntil(*owner, [&](float) -> bool {
        if (++tries < 3) throw std::runtime_error("not yet");
        return true;
    });
    manager.WaitFor(*owner, 0).Then([this] { done += "next"; });
    GameObject& guest = GameObject::Make("guest");
    manager.WaitFor(guest, 0).Then([this] { done += "never"; });
    // The owner goes before a frame has run, so its step must never run.
    Destroy(&guest);
    Play(0.2f);
    EXPECT_EQ(done, "next");
    EXPECT_EQ(tries, 3);
    EXPECT_EQ(log.Count(LogLevel::Error), 1);  // for each that fails, however often

    manager.WaitFor(*owner, 0).Then([this] {
        manager.StopAllTaskQueues();
        done += ", last";
    });
    // Still waiting when the step above stops all queues, so it must not run in the 0.3 seconds
    // that follow.
    manager.WaitFor(*owner, 0.1f).Then([this] { done += "never"; });
    Play(0.3f);
    EXPECT_EQ(done, "next, last");
}
