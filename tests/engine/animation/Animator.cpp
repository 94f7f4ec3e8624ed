/*
 * Plays clips from a controller written as JSON on a small tree of objects, dog over Tail over
 * Flea, and looks at what tracks and events have done to them. The fixture writes the file to a
 * temporary folder, loads it and builds the tree. The tests then start a state and let game time
 * run in small steps. Events come back as calls to Dog, which counts its barks and can start
 * another state from within an event.
 */
#include <filesystem>
#include <fstream>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/drawing/SpriteRenderer.h"
#include "tests/Game.h"

namespace {

struct Dog : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Dog"};
    static void Describe(Description<Dog>& type) {
        type.Extends<Component>().Designers("Bark", &Dog::Bark).Designers("LieDown", &Dog::LieDown);
    }
    void Bark() { ++barks; }
    void LieDown() { GetComponent<Animator>()->Play("Sleep"); }
    int barks = 0;
};

class Animation : public Game {
protected:
    Animation() {
        // The process number in the folder's name keeps test processes that run side by side
        // apart.
        std::filesystem::create_directories(folder);
        std::ofstream(folder / "dog.json") << R"({
            "type": "RuntimeAnimatorController",
            "states": [
                {"name": "Wag", "length": 1, "loop": true,
                 "tracks": [
                    {"part": "Tail", "angle": [[0, 0], [0.5, 40], [1, 0]], "scale": [[0, 1], [0.5, 3, "InQuad"]]},
                    {"color": [[0, "#FF0000"], [1, "#0000FF"]]},
                    {"part": "Tail/Flea", "active": [[0, false], [0.5, true]],
                     "position": [[0, [0, 0]], [1, [2, 0]]]}
                 ],
                 "events": [[0, "Bark"], [0.8, "Bark"]]},
                {"name": "Turn", "length": 0.4, "tracks": [{"angle": [[0, 0], [0.4, 90]]}],
                 "events": [[0.4, "LieDown"], [0.4, "Bark"]]},
                {"name": "Sleep"}
            ]
        })";
        Assets::SetFolder(folder);
        animator.controller = Assets::Load<RuntimeAnimatorController>("dog.json");
        // The names and nesting must match the paths in the tracks, "Tail" and "Tail/Flea", which
        // start at the animator's own object.
        Transform& tail = GameObject::Make("Tail").GetTransform();
        tail.SetParent(&dog.GetTransform());
        flea.GetTransform().SetParent(&tail);
        flea.GetTransform().SetLocalPosition({0, 0, 5});
    }
    ~Animation() override {
        // The asset folder outlives the fixture, so it is set back before the temporary one goes.
        Assets::SetFolder("assets");
        std::filesystem::remove_all(folder);
    }

    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("animation" + std::to_string(getpid()));
    GameObject &dog = GameObject::Make("dog"), &flea = GameObject::Make("Flea");
    Dog& barker = dog.AddComponent<Dog>();
    SpriteRenderer& renderer = dog.AddComponent<SpriteRenderer>();
    Animator& animator = dog.AddComponent<Animator>();
};

}  // namespace

TEST_F(Animation, MovesPartsAndCallsAtItsTimes) {
    animator.Play("Wag");
    Play(0.25f, 0.05f);
    Transform& tail = *dog.GetTransform().Find("Tail");
    EXPECT_NEAR(tail.GetLocalAngle(), 20, 0.01f);
    // Halfway to the key at 0.5, InQuad has gone 0.5 * 0.5 = 0.25 of the way from 1 to 3, hence
    // 1.5.
    EXPECT_NEAR(tail.GetLocalScale().x, 1.5f, 1e-3f);
    EXPECT_NEAR(renderer.color.b, 0.25f, 1e-3f);
    EXPECT_FALSE(flea.IsActive());
    EXPECT_EQ(barker.barks, 1);
    Play(0.5f, 0.05f);
    EXPECT_TRUE(flea.IsActive());
    EXPECT_NEAR(flea.GetTransform().GetLocalPosition().x, 1.5f, 1e-3f);
    // The position keys have two numbers, so the depth set by the fixture must stay.
    EXPECT_EQ(flea.GetTransform().GetLocalPosition().z, 5);
    Play(0.5f, 0.05f);
    EXPECT_NEAR(tail.GetLocalAngle(), 20, 0.01f) << "it begins again";
    // After 1.25 seconds the barks are those at 0, at 0.8 and at 0 of the second round.
    EXPECT_EQ(barker.barks, 3);
}

TEST_F(Animation, EndsWhereItsLastKeyIs) {
    animator.speed = 2;
    animator.Play("Turn");
    Play(0.15f, 0.05f);
    EXPECT_NEAR(animator.GetStateTime(), 0.3f, 1e-4f);
    EXPECT_EQ(animator.GetState(), "Turn");
    Play(0.1f, 0.05f);
    // At double speed 0.25 seconds are 0.5 of the state, past its end at 0.4. LieDown comes first
    // and starts Sleep, so the Bark at the same time is dropped, yet the last key's 90 degrees are
    // still set.
    EXPECT_EQ(animator.GetState(), "Sleep") << "a call leads from state to state";
    EXPECT_EQ(barker.barks, 0);
    EXPECT_NEAR(dog.GetTransform().GetLocalAngle(), 90, 1e-3f);
    // Sleep has no tracks, so an angle set by hand must hold.
    dog.GetTransform().SetLocalAngle(10);
    Play(0.1f, 0.05f);
    EXPECT_NEAR(dog.GetTransform().GetLocalAngle(), 10, 1e-3f);

    animator.Play("Fly");
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Fly"));
}
