/*
 * Kills and restarts the app while actions and delays are under way and checks that they end as
 * they would have without the break. The fixture replaces the kitchen with objects that move,
 * turn, scale or wait, and starts the game. Kill pauses the engine, which is the last chance to
 * save, and then starts a new run from the files. References from before a Kill are no longer
 * valid, so tests call Find again afterwards.
 */
#include "framework/actions/TransformActions.h"
#include "framework/wiring/EventDelayer.h"
#include "tests/framework/House.h"

// The app pauses in the middle of things, is killed and started again.
class Interrupted : public House {
protected:
    Interrupted() {
        // Written over the kitchen that House made, and before Start, so the first run already
        // loads these objects.
        WriteScene("kitchen",
                   R"({"name": "gate", "ActionTransform": {"property": {"duration": 2}, "m_transform": {
            "doPosition": true, "doRotation": true,
            "position": {"offset": [0, 3], "difference": [1, 0], "animationType": "Accumulative"}}}},
            {"name": "swing", "ActionTransformCurves": {"property": {"duration": 2}, "curves": {"modules": [
                {"type": "LocalPosition", "value": [4, 0]}, {"type": "UniformScale", "value": [2, 0]}]}}},
            {"name": "lift", "position": [0, 3], "ActionTransform": {"property": {"duration": 2}, "m_transform": {
                "doPosition": true, "position": {"offset": [0, 3], "difference": [1, 0], "animationType": "Shifting"},
                "RevertEnded": [{"call": "#ActionTransform.Execute"}]}}},
            {"name": "bell", "EventDelayer": {"modules": [
                {"delay": 3, "events": [{"call": "swing.SetActive", "with": [false]}]}]}})");
        Start();
    }
    template <class T>
    T& Find(const std::string& name) {
        for (T* found : FindComponents<T>(rooms->GetCurrentRoom()->GetSaveScene(), true))
            if (found->GetName() == name) return *found;
        // Throwing ends the test with the missing name, and lets the method return a reference
        // that callers need not check.
        throw std::logic_error("no " + name);
    }
    void Kill() {
        // The pause has to come first, because Start throws away what is only in memory.
        Engine::Pause();
        Start();
    }
    static Vector2 PlaceOf(const Component& thing) { return thing.GetTransform().GetLocalPosition(); }
};

TEST_F(Interrupted, CommandsComeToTheSameEnd) {
    Find<ActionTransform>("gate").Execute();
    Play(1);
    Kill();
    auto& gate = Find<ActionTransform>("gate");
    EXPECT_GT(PlaceOf(gate).y, 0.1f);
    // Longer than the full 2 s of the movement, so it is over no matter how much of it was left.
    Play(2.5f);
    EXPECT_EQ(PlaceOf(gate), Vector2(0, 3));
    // Accumulative adds the difference to the offset with each command: (0, 3) and (1, 0) make (1,
    // 3). Had the restart counted as a second command, x would be 2. The way back takes the same
    // step off again.
    EXPECT_EQ(gate.module.position.offset, Vector2(1, 3));  // one command, one step
    EXPECT_NEAR(gate.GetTransform().GetLocalAngle(), 270, 0.01f);

    gate.Revert();
    Play(1);
    Kill();
    Play(2.5f);
    EXPECT_EQ(PlaceOf(Find<ActionTransform>("gate")), Vector2(0, 0));
    EXPECT_EQ(Find<ActionTransform>("gate").module.position.offset, Vector2(0, 3));

    Engine::Pause();  // what has ended does not begin again
    Engine::Resume();
    Play(1);
    EXPECT_FALSE(Find<ActionTransform>("gate").module.IsRunning());
}

// Nobody had sent it up before.
TEST_F(Interrupted, AWayBackMayBeTheFirstCommand) {
    Find<ActionTransform>("lift").Revert();
    Play(1);
    Kill();
    EXPECT_GT(PlaceOf(Find<ActionTransform>("lift")).y, 0.1f);
    float lowest = 3;
    // When lift reaches the bottom, its RevertEnded event sends it up again, so its final position
    // would prove nothing. Forty looks, 0.05 s apart, cover 2 s and catch the lowest point.
    for (int i = 0; i < 40; ++i)
        Play(0.05f), lowest = std::min(lowest, PlaceOf(Find<ActionTransform>("lift")).y);
    EXPECT_NEAR(lowest, 0, 0.1f);
}

TEST_F(Interrupted, WhatFollowsAHaltComesToItsEnd) {
    auto& lift = Find<ActionTransform>("lift");
    lift.Revert();
    // Halt(true) jumps to the end of the way back and so raises RevertEnded, which starts Execute.
    // It is this second movement that the kill interrupts.
    lift.Halt(true);  // and up again
    EXPECT_EQ(PlaceOf(lift).y, 0);
    Play(1);
    Kill();
    Play(2.5f);
    EXPECT_EQ(PlaceOf(Find<ActionTransform>("lift")).y, 3);
}

// What a child carries through a door goes on meanwhile.
TEST_F(Interrupted, WhatEndsBetweenTwoRoomsStaysAsItIs) {
    auto& gate = Find<ActionTransform>("gate");
    gate.Execute();
    Play(2.5f);
    gate.Revert();
    // Calls the manager's steps for saving and loading directly, so the objects stay alive and the
    // reference to gate remains valid. The way back takes 2 s and ends between the two calls;
    // loading must not start it again from what was saved.
    rooms->OnRoomBeforeSave(rooms->GetCurrentRoom());
    Play(2.5f);
    rooms->OnRoomLoaded(rooms->GetCurrentRoom());
    Play(0.1f);
    EXPECT_EQ(PlaceOf(gate), Vector2(0, 0));
}

TEST_F(Interrupted, CurvesGoOnFromWhereTheyWere) {
    Find<ActionTransformCurves>("swing").Execute();
    Play(1.5f);
    // A pause that is followed by a resume must not disturb what the pause within Kill saves a
    // moment later.
    Engine::Pause();
    Engine::Resume();
    Kill();
    auto& swing = Find<ActionTransformCurves>("swing");
    // After 1.5 of 2 s, x is near 3. Had the movement begun anew, the second played by Start would
    // have brought it only to about 2.
    EXPECT_GT(PlaceOf(swing).x, 2.9f);
    Play(0.6f);
    EXPECT_EQ(PlaceOf(swing), Vector2(4, 0));
    EXPECT_EQ(swing.GetTransform().GetLocalScale().x, 2);
    swing.Revert();  // from the start of its own time
    Play(1);
    // Half of the 2 s are over, so x is half way from 4 back to 0. Time left over from the
    // interrupted run would show up here as a different place.
    EXPECT_NEAR(PlaceOf(swing).x, 2, 0.2f);
}

TEST_F(Interrupted, DelaysHaveTheirRestLeft) {
    Find<EventDelayer>("bell").StartDelay(0);
    Play(1);
    Kill();  // plays for a second
    Kill();
    EXPECT_TRUE(Find<ActionTransformCurves>("swing").GetGameObject().IsActive());
    // If the second Kill had started the delay anew, just 2.5 of its 3 s would be over by now and
    // swing would still be active.
    Play(1.5f);
    EXPECT_FALSE(Find<ActionTransformCurves>("swing").GetGameObject().IsActive());
}
