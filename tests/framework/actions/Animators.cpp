/*
 * Describes the behaviour of animators as short texts and compares them with what is expected.
 * Listeners write down the index of each state as it is shown and an "e" at the end of a pass, so
 * "3e" means that state 3 came and then the pass ended. Played lets time run and takes the text
 * away, and Shown draws which objects are active at the moment. The notes object exists before any
 * animator is made, since Make connects the two.
 */
#include "engine/objects/Lifecycle.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "tests/Game.h"

using enum ActionBaseAnimator::AnimCompleteActions;

namespace {

// The numbers of the states shown, and "e" at the end of a pass.
struct Notes : Component {
    static void Describe(Description<Notes>& type) { type.Extends<Component>(); }
    void Change(ActionBaseAnimator*, int index, int) { text += std::to_string(index); }
    void End(ActionBaseAnimator*, int, int) { text += "e"; }
    std::string text;
};

}  // namespace

class Animators : public Game {
protected:
    // Steps every half second.
    ActionGameObjectAnimator& Make(int states, ActionBaseAnimator::AnimCompleteActions endBehaviour = Stop) {
        // The states, interval and listeners are set while the hooks are held, so the animator
        // begins with all of them.
        HooksHeld held;
        auto& animator = GameObject::Make("animator").AddComponent<ActionGameObjectAnimator>();
        for (int i = 0; i < states; ++i)
            animator.gameObjects.push_back(&GameObject::Make("state", animator.GetTransform()));
        animator.changeInterval = 0.5f;
        animator.endBehaviour = endBehaviour;
        animator.OnAnimationChange += {notes, &Notes::Change};
        animator.OnAnimationEnd += {notes, &Notes::End};
        return animator;
    }
    std::string Played(float seconds) {
        Play(seconds);
        // Hands over the text and empties it. Notes written between two calls, such as a step that
        // comes at once, are part of the next result.
        return std::exchange(notes->text, "");
    }
    static std::string Shown(const ActionGameObjectAnimator& animator) {
        std::string shown;
        for (GameObject* state : animator.gameObjects) shown += state->IsActive() ? "x" : "-";
        return shown;
    }

    Notes* notes = &GameObject::Make("notes").AddComponent<Notes>();
};

TEST_F(Animators, PlayForwardsAndBack) {
    ActionGameObjectAnimator& door = Make(4);
    Play(0.1f);
    EXPECT_EQ(Shown(door), "x---");
    door.ExecuteRevert();
    // The steps fall at 0.5 s and 1.0 s, so 1.1 s shows two of them. State 3 follows at 1.5 s and
    // the end at 2.0 s, because the last state is also held for one interval.
    EXPECT_EQ(Played(1.1f), "12");
    EXPECT_EQ(Shown(door), "--x-");
    EXPECT_TRUE(door.isOn);
    EXPECT_EQ(Played(1), "3e");
    door.ExecuteRevert();
    EXPECT_EQ(notes->text, "2");  // the first step of the way back comes at once
    // Still includes the 2 from before, as only Played clears the text. The other steps follow at
    // 0.5 s and 1.0 s and the end at 1.5 s.
    EXPECT_EQ(Played(2), "210e");
    EXPECT_FALSE(door.isOn);
    EXPECT_EQ(Shown(door), "x---");

    door.Execute();
    EXPECT_EQ(Played(0.6f), "01");
    // Toggle stops the running animation where it is. The next one lets it go on with state 2 and
    // does not start over.
    door.Toggle();
    EXPECT_EQ(Played(2), "");
    door.Toggle();
    EXPECT_EQ(Played(0.6f), "2");
    door.ResetAnimation(true);
    // The reset reports an end but no step, although state 0 is shown again.
    EXPECT_EQ(Played(2), "e");
    EXPECT_EQ(Shown(door), "x---");

    door.SetEnabled(false);
    door.Execute();
    EXPECT_EQ(Played(2), "");
}

TEST_F(Animators, GoOnByThemselves) {
    const struct {
        int states;
        ActionBaseAnimator::AnimCompleteActions endBehaviour;
        bool rewinds, backwards;
        std::string played;
    } cases[] = {
        {3, Loop, false, false, "12e012e0"},     {3, Loop, true, true, "10e10e10"},
        {3, PingPong, false, false, "12e10e12"}, {3, PingPong, true, false, "012e10e0"},
        {1, PingPong, false, false, "eeeeeeee"}, {0, Loop, false, false, ""},
    };
    // A case with one state has nothing to change to and reports only ends, and one without states
    // must stay silent and not fail.
    for (const auto& [states, endBehaviour, rewinds, backwards, played] : cases) {
        ActionGameObjectAnimator& animator = Make(states, endBehaviour);
        animator.rewindOnStart = rewinds;
        Play(0.1f);
        if (backwards) {
            animator.Revert();
        } else {
            animator.Execute();
        }
        // Five seconds hold about ten steps of half a second. Only the first eight characters are
        // compared, so the exact moment of the cut does not matter.
        EXPECT_EQ(Played(5).substr(0, 8), played);
        // Looping animators never stop by themselves, so each is removed before it can write into
        // the notes of the next case.
        DestroyNow(&animator);
    }
}

// A door that was switched off on its way can be opened again.
TEST_F(Animators, PlayAgainAfterTheirObjectWasOff) {
    ActionGameObjectAnimator& door = Make(3);
    Play(0.1f);
    door.Execute();
    EXPECT_EQ(Played(0.6f), "1");
    door.GetGameObject().SetActive(false);
    Play(1);
    door.GetGameObject().SetActive(true);
    // The steps stopped while the object was off. Execute must start them again and go on from
    // state 1, so only 2 and the end are left.
    door.Execute();
    EXPECT_EQ(Played(2), "2e");
}

TEST_F(Animators, ShowNeighbours) {
    ActionGameObjectAnimator& lights = Make(5);
    Play(0.1f);
    // Of five lights, index 3 with 2 more means 3, 4 and, if it wraps, 0; without wrapping the row
    // ends at 4. A negative number counts backwards: 1 with -2 gives 1, 0 and 4. Index 2 with 4
    // more is expected to light only 2, 3 and 4, even though wrapping is on.
    const struct {
        int index, more;
        bool wraps;
        std::string shown;
    } cases[] = {
        {3, 2, false, "---xx"},  {3, 2, true, "x--xx"}, {1, -2, true, "xx--x"},
        {1, -2, false, "xx---"}, {2, 4, true, "--xxx"}, {2, 0, true, "--x--"},
    };
    for (const auto& [index, more, wraps, shown] : cases) {
        lights.additionalObjects = more;
        lights.additionalLoop = wraps;
        lights.Display(index, 0);
        EXPECT_EQ(Shown(lights), shown);
    }
}
