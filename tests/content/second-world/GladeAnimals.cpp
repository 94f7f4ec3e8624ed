/*
 * Puts three animals into scenes that lack something: a caterpillar whose song names notes it does
 * not have, a chameleon with no place to go or just one, and a crab whose target is itself. Each
 * test wires its component by hand, plays a moment, starts the movement and lets time pass before
 * it looks at the result.
 */
#include "content/second-world/VelmoraSecondChamelionMovement.h"
#include "content/second-world/VelmoraSecondCrabMovement.h"
#include "content/second-world/VelmoraTwoCaterpillar.h"
#include "engine/physics/BoxCollider2D.h"
#include "tests/Game.h"

namespace {

// Scenes may lack something.
class GladeAnimals : public Game {
protected:
    // The action sits on an object of its own and moves the target by an offset, so where it ends
    // depends on where the target was at the start.
    static ActionTransform& MakeAction(Transform& target, Vector2 to) {
        auto& action = GameObject::Make("Action").AddComponent<ActionTransform>();
        action.SetTarget(&target);
        action.module.doPosition = true;
        action.module.position.offset = to;
        action.SetDuration(0.1f);
        return action;
    }
};

}  // namespace

TEST_F(GladeAnimals, TheCaterpillarSkipsNotesThatItDoesNotHave) {
    auto& caterpillar = GameObject::Make("Caterpillar").AddComponent<VelmoraTwoCaterpillar>();
    // Digits count notes from 1, so 1 and 2 play notes 0 and 1; x, 9 and 0 name neither and are
    // passed over.
    caterpillar.Songs = {"1x920", ""};
    caterpillar.CaterpillarTransform = &MakeAction(caterpillar.GetTransform(), {0, 1});
    for (int i = 0; i < 2; ++i) {
        ActionTransform& note = MakeAction(GameObject::Make("Note").GetTransform(), {0, 1});
        // Puts the note back when it ends, or each play would leave it one unit higher.
        note.module.OnExecuteEnd += {&note, &ActionTransform::Revert};
        caterpillar.NoteTransforms.push_back(&note);
    }
    Play(0.1f);
    for (const std::vector<int>& expected : {std::vector{0, 1}, {}}) {
        caterpillar.CaterpillarTransform->Execute();
        std::vector<int> played;
        for (int frame = 0; frame < 60; ++frame) {
            Play(1 / 60.f);
            // A note lasts about 6 frames, so it is written down only when it differs from the
            // last one; the same note twice in a row would show up once.
            for (int note = 0; note < 2; ++note)
                if (caterpillar.NoteTransforms[note]->isOn && (played.empty() || played.back() != note))
                    played.push_back(note);
        }
        EXPECT_EQ(played, expected);
        EXPECT_FALSE(caterpillar.CaterpillarTransform->isOn) << "it is over";
    }
}

TEST_F(GladeAnimals, TheChameleonNeedsNoOtherPlaceAndNoColour) {
    GameObject& object = GameObject::Make("Chameleon");
    // A reference, so that the checks below read the sprite's present colour.
    const Color& color = object.AddComponent<SpriteRenderer>().color;
    auto& chameleon = object.AddComponent<VelmoraSecondChamelionMovement>();
    chameleon.BaseColor = {0, 1, 0, 1};
    Play(0.1f);
    chameleon.MoveToNewPosition();
    EXPECT_EQ(color, Color::White()) << "there is no place at all";
    chameleon.TransformPositions = {&MakeAction(object.GetTransform(), {3, 0})};
    for (int jump = 0; jump < 3; ++jump) {
        // The only place is an offset of 3, so without this the next jumps would end at 6 and 9.
        object.GetTransform().SetPosition({});
        chameleon.MoveToNewPosition();
        chameleon.LerpColor();
        Play(1);
        EXPECT_EQ(object.GetTransform().GetPosition().x, 3);
        EXPECT_EQ(color, chameleon.BaseColor);
    }
}

TEST_F(GladeAnimals, TheCrabHasArrivedWhereItIs) {
    GameObject& object = GameObject::Make("Crab");
    object.GetTransform().SetPosition({2, 1});
    const auto& touch = object.AddComponent<BoxCollider2D>();
    auto& crab = object.AddComponent<VelmoraSecondCrabMovement>();
    crab.target = &object.GetTransform();
    Play(0.1f);
    // The way has no length, yet the crab must go through its whole course: touch goes off at the
    // start and has to come back on arrival, or the crab would stay out of reach.
    crab.MoveToPosition();
    EXPECT_FALSE(touch.IsEnabled());
    Play(0.1f);
    EXPECT_TRUE(touch.IsEnabled());
    EXPECT_EQ(object.GetTransform().GetPosition(), (Vector3{2, 1}));
}
