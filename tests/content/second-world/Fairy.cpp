/*
 * Tests how a fairy picks among three paths, where isOn of a path tells that it was taken. The
 * series test clears isOn itself and calls MoveToNext, as if the flight were over, instead of
 * waiting for it. The others close paths or tap the fairy until it is caught.
 */
#include "content/second-world/VelmoraSecondFairy.h"

#include "tests/Game.h"

namespace {

class Fairy : public Game {
protected:
    // The fairy exists already, made by its member initializer, and gets its paths before the
    // first Play.
    Fairy() {
        for (int i = 0; i < 3; ++i) {
            paths.push_back(&GameObject::Make("Path").AddComponent<ActionTransformCurves>());
            fairy.actionTransforms.push_back(paths.back());
        }
        Play(0.1f);
    }
    // One sign for each path in order, so x-- means that only the first was taken.
    std::string Taken() const {  // so far
        std::string taken;
        for (const ActionTransformCurves* path : paths) taken += path->isOn ? 'x' : '-';
        return taken;
    }

    VelmoraSecondFairy& fairy = GameObject::Make("Fairy").AddComponent<VelmoraSecondFairy>();
    std::vector<ActionTransformCurves*> paths;
};

}  // namespace

TEST_F(Fairy, FliesThreePathsAndNoneTwiceInARow) {
    int last = 0;  // where every series begins
    for (int i = 0; i < 100; ++i) {
        const int path = fairy.RandomNumber();
        EXPECT_NE(path, last);
        last = path;
    }
    const auto flights = [this] {
        int count = 0;
        fairy.StartMovement();
        // Each turn ends the present flight by hand and asks for the next; the count is complete
        // once no path is taken.
        for (; Taken() != "---"; ++count, fairy.MoveToNext())
            for (ActionTransformCurves* path : paths) path->isOn = false;
        return count;
    };
    EXPECT_EQ(flights(), 3);
    // StartMovement has to count anew, or the second series would be shorter.
    EXPECT_EQ(flights(), 3);
}

TEST_F(Fairy, TakesOffOnlyWhereAPathIsOpen) {
    for (ActionTransformCurves* path : paths) path->SetEnabled(false);
    fairy.MoveToExistingPosition();
    fairy.MoveTo();
    EXPECT_EQ(Taken(), "---");
    paths[0]->SetEnabled(true);  // the present one: there is no other
    // With one path open the rule against repeats must yield, or the fairy would have nowhere to
    // go.
    fairy.MoveToExistingPosition();
    EXPECT_EQ(Taken(), "x--");
}

TEST_F(Fairy, IsCaughtByTheFourthTapOnOneWay) {
    fairy.DraggableFairy = &GameObject::Make("Toy");
    fairy.DraggableFairy->SetActive(false);
    for (int tap = 0; tap < 3; ++tap) fairy.TapCount();
    // A new way starts the count of taps anew: six taps in all leave the fairy free, and the
    // seventh, the fourth on this way, catches it.
    fairy.MoveToNext();
    for (int tap = 0; tap < 3; ++tap) fairy.TapCount();
    EXPECT_TRUE(fairy.GetGameObject().IsActive());
    fairy.TapCount();
    EXPECT_FALSE(fairy.GetGameObject().IsActive());
    EXPECT_TRUE(fairy.DraggableFairy->IsActive());
}
