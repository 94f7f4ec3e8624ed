/*
 * Runs the single actions one after another and checks where they end when commands are halted,
 * overtaken, reversed or given again on the first frame. Each test makes its action with its
 * fields already filled in, gives commands and plays time in between. The effect is read from what
 * the action works on, such as a renderer, a transform, a sound player or a body. One test instead
 * loads a scene and sends reactions between its objects.
 */
#include <map>
#include <set>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Texture2D.h"
#include "engine/objects/Lifecycle.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/actions/ActionPhysics2D.h"
#include "framework/actions/ActionReaction.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/actions/ActionSpriteSwap.h"
#include "framework/actions/EffectActions.h"
#include "framework/actions/TransformActions.h"
#include "framework/core/ManagerRunner.h"
#include "framework/sound/SoundManagerData.h"
#include "framework/utility/ComponentExtensions.h"
#include "tests/GameWithFiles.h"

namespace {

// Counts how often an event was raised, which shows both missing and surplus calls.
struct Count : Component {
    static void Describe(Description<Count>& type) { type.Extends<Component>(); }
    void More() { ++number; }
    int number = 0;
};

}  // namespace

class Actions : public GameWithFiles {
protected:
    template <class T>
    static T& Make(auto&& fill) {
        // Keeps the hooks back until fill has run, so an action sees its settings, such as isOn,
        // as if they had been loaded with it.
        HooksHeld held;
        auto& action = GameObject::Make("thing").AddComponent<T>();
        fill(action);
        return action;
    }
    static SpriteRenderer& Draw(Component& on) { return on.GetGameObject().AddComponent<SpriteRenderer>(); }
    // Each call makes a new sprite on a texture of its own, so comparing references is enough to
    // tell pictures apart.
    static Ref<Sprite> MakeSprite() { return Sprite::Make(*Texture2D::Make(4, 4), {0, 0, 4, 4}); }
};

TEST_F(Actions, TintUntilTheyAreHalted) {
    auto& glow = Make<ActionSpriteTint>([](auto& action) {
        Draw(action);
        // Black, so red falls from its starting value towards 0 during the second.
        action.module.executeValue = {0, 0, 0, 1};
        action.SetDuration(1);
    });
    auto& renderer = *glow.GetComponent<SpriteRenderer>();
    glow.Execute();
    Play(0.5f);
    // Halted without finishing: the colour stays where it was half way. The later Halt(true) jumps
    // to the end of the command instead.
    glow.Halt(false);
    const float red = renderer.color.r;
    EXPECT_LT(red, 1);
    // Longer than the whole duration, so a tint that was still running would show itself by a
    // changed value.
    Play(1);
    EXPECT_EQ(renderer.color.r, red);
    glow.Execute();
    glow.Halt(true);
    EXPECT_EQ(renderer.color.r, 0);
}

// A tail that is tapped again and again, by two actions in turn.
TEST_F(Actions, WagAndComeToRest) {
    auto& tail = GameObject::Make("tail").GetTransform();
    const auto makeWag = [&](float angle) -> ActionTransformCurves& {
        return Make<ActionTransformCurves>([&](auto& action) {
            action.target = &tail;
            action.SetDuration(1);
            auto& wag = action.module.modules.emplace_back();
            wag.type = ActionModuleTransformCurves::AnimationType::LocalRotation;
            wag.value = {angle, 0};
            // The curve goes out to the full angle at half time and back to 0 at the end, so an
            // undisturbed wag leaves the tail where it was.
            wag.curveExecute.curveX.keys = {{0, 0}, {0.5f, 1}, {1, 0}};
        });
    };
    auto &left = makeWag(20), &right = makeWag(-30);
    // Each tap comes 0.4 s into a wag of 1 s, before the one under way has returned. If a new wag
    // took the bent tail as its rest position, the error would add up over the five taps.
    for (auto* wag : {&left, &left, &right, &left, &right}) wag->Execute(), Play(0.4f);
    // DeltaAngle gives the signed difference, so an angle just below 360 counts as a small turn
    // and not as a large one.
    EXPECT_GT(std::abs(DeltaAngle(tail.GetLocalAngle(), 0)), 10);
    // The last wag has 0.6 s left, so a second is enough to come to rest.
    Play(1);
    EXPECT_NEAR(DeltaAngle(tail.GetLocalAngle(), 0), 0, 0.01f);
}

// Who listens to a command may give the next.
TEST_F(Actions, AreInTheStateOfTheLastCommand) {
    auto& head = Make<DraggableActionTransformPosition>([](auto& action) {
        action.module.offset = {2, 0};
        action.SetDuration(0.5f);
    });
    const Event<>::Handler back(&head, &DraggableActionTransformPosition::Revert);
    // The handler calls Revert while Execute is still at work. The later command has to win, so
    // the action is off right after Execute returns and the offset of 2 is never kept.
    head.module.OnExecuteStart += back;
    head.Execute();
    EXPECT_FALSE(head.isOn);
    Play(1);
    EXPECT_EQ(head.GetTransform().GetLocalPosition().x, 0);
}

TEST_F(Actions, ShowAnyPictureOfAList) {
    auto& dancer = Make<ActionSpriteAnimator>([](auto& action) {
        Draw(action);
        action.sprites = {MakeSprite(), MakeSprite(), MakeSprite()};
        action.changeInterval = 0.1f;
        // Random order applies to the steps the animator takes by itself. Display has to show
        // exactly the index it is given.
        action.random = action.rewindOnStart = true;
    });
    auto& renderer = *dancer.GetComponent<SpriteRenderer>();
    Play(0.1f);
    for (int i : {2, 1, 0, 2, 1, 0}) {
        dancer.Display(i, 0);
        EXPECT_EQ(renderer.sprite, dancer.sprites[i]);
    }
    dancer.Execute();  // the index is before the first now
    std::set<Sprite*> seen;
    // Thirty steps for three pictures, so that a random choice has ample chance to show each of
    // them. The set holds every picture once, however often it appeared.
    for (int i = 0; i < 30; ++i) Play(0.1f), seen.insert(renderer.sprite);
    EXPECT_EQ(seen.size(), 3u);
}

// On their first frame they give their last command again. A new one was never executed.
TEST_F(Actions, PlaySoundsAsTheyWereLeft) {
    {
        // The sound manager has to be in the runner's list before the runner starts.
        HooksHeld held;
        auto* sounds = New<SoundManager>();
        sounds->soundManagerData = New<SoundManagerData>();
        GameObject::Make("runner").AddComponent<ManagerRunner>().instanceManagers = {sounds};
    }
    auto* tune = New<AudioClip>();
    // 9000 samples at 1000 a second last 9 s, so the tune cannot run out by itself while a box is
    // checked.
    tune->SetSamples(std::vector<float>(9000), 1, 1000);
    for (bool isOn : {false, true})
        for (bool inversed : {false, true}) {
            auto& box = Make<ActionAudioControl>([&](auto& action) {
                action.module.clip = tune;
                action.module.inversed = inversed;
                action.isOn = isOn;
            });
            Play(0.1f);
            auto* player = box.GetGameObject().GetComponentInChildren<AudioController>(true);
            // Stops the test here if no player was made, since the next lines use the pointer.
            ASSERT_TRUE(player);
            // Plays when exactly one of the two flags is set: on and not inversed, or off and
            // inversed. ExecuteRevert turns the first flag round, and with it the result.
            EXPECT_EQ(player->IsPlaying(), isOn != inversed);
            box.ExecuteRevert();
            EXPECT_EQ(player->IsPlaying(), isOn == inversed);
        }
}

TEST_F(Actions, StartAndStopParticles) {
    auto& smoke = Make<ActionParticleSystemControl>([](auto& action) {
        // With playOnAwake off, the particles can be started only by the action. The word template
        // is needed because the type of action is not known yet inside a generic lambda.
        action.GetGameObject().template AddComponent<ParticleSystem>().playOnAwake = false;
        action.property->inDelay = action.property->outDelay = 0.5f;
        // Left on, so the action repeats its command on the first frame. With a delay of 0.5 s,
        // nothing plays after 0.4 s, but it does after 0.6 s.
        action.isOn = true;
    });
    auto& particles = *smoke.GetComponent<ParticleSystem>();
    auto& ends = smoke.GetGameObject().AddComponent<Count>();
    smoke.module.OnExecuteEnd += {&ends, &Count::More};
    smoke.module.OnRevertEnd += {&ends, &Count::More};
    Play(0.4f);
    EXPECT_FALSE(particles.IsPlaying());
    Play(0.2f);
    EXPECT_TRUE(particles.IsPlaying());  // as it was left
    EXPECT_EQ(ends.number, 0);           // in silence
    // Three commands at once, of which only the last may take effect. The two that were overtaken
    // must not report an end, so the count becomes 1 and not 3.
    smoke.Revert();
    smoke.Execute();
    smoke.Revert();
    Play(0.6f);
    EXPECT_FALSE(particles.IsPlaying());
    EXPECT_EQ(ends.number, 1);

    // Particles that do not loop stop by themselves, so here Execute does not leave the action
    // switched on.
    particles.loop = false;
    smoke.Execute();
    EXPECT_FALSE(smoke.isOn);
}

TEST_F(Actions, SwapPicturesAndKnowItAfterALoad) {
    for (bool isOn : {false, true}) {
        auto& lamp = Make<ActionSpriteSwap>([&](auto& action) {
            Draw(action);
            action.original = MakeSprite();
            action.swap = MakeSprite();
            action.isOn = isOn;
        });
        // A reference to the renderer's own field, so it follows the change that Toggle makes
        // further down.
        const Ref<Sprite>& shown = lamp.GetComponent<SpriteRenderer>()->sprite;
        // Nothing was commanded yet. The first frames alone must bring the picture in line with
        // isOn.
        Play(0.1f);
        EXPECT_EQ(shown, isOn ? lamp.swap : lamp.original);
        lamp.Toggle();
        EXPECT_EQ(shown, isOn ? lamp.original : lamp.swap);
    }
}

TEST_F(Actions, PushBodies) {
    // Errors are part of this test: the last one is looked up in the log at the end.
    errorsExpected = true;
    auto& pad = Make<ActionPhysics2D>([](auto& action) {
        ActionPhysics2D::Module push;
        push.type = ActionPhysics2D::Module::Type::SetVelocity;
        // Both values are the same, so the resulting velocity is (2, 0) whichever of them is used.
        push.value1 = push.value2 = {2, 0};
        action.modules = {push};
    });
    auto& body = pad.GetGameObject().AddComponent<Rigidbody2D>();
    body.SetBodyType(BodyType::Kinematic);
    // There is only one module, so index 5 does not exist and the body must stay at rest.
    pad.ExecuteModule(5);
    EXPECT_EQ(body.GetVelocity(), Vector2(0, 0));
    pad.Execute();
    EXPECT_EQ(body.GetVelocity(), Vector2(2, 0));
    // The body was made kinematic above; setting a velocity through the action also turns it
    // dynamic.
    EXPECT_EQ(body.GetBodyType(), BodyType::Dynamic);

    // The new target has no body. The action reports that and switches itself off, so it does not
    // fail again on later commands.
    pad.SetTarget(&GameObject::Make("ghost").GetTransform());
    pad.Execute();
    EXPECT_FALSE(pad.IsEnabled());
    EXPECT_TRUE(log.Has(LogLevel::Error, "No Rigidbody2D found on ghost on on its children."));
}

// The sender's word must be right to the letter; a receiver listens for anything that its own contains.
TEST_F(Actions, AskOthersToReact) {
    // The two senders differ only in the case of one letter, and just "door" may fire. The
    // receiver's "OpenDoor" contains that word if case is ignored, so it reacts as well.
    Scene& scene = LoadScene(R"(
        {"name": "wind", "ActionReaction": {"senders": [
            {"key": "Door", "events": [{"call": "wrong.SetActive", "with": [false]}]},
            {"key": "door", "events": [{"call": "heard.SetActive", "with": [false]}]}]}},
        {"name": "house", "children": [{"name": "front", "children": [
            {"name": "lock", "ActionReaction": {"receivers": [
                {"key": "OpenDoor", "delay": 0.5, "events": [{"call": "late.SetActive", "with": [false]}]}]}}]}]},
        {"name": "wrong"}, {"name": "heard"}, {"name": "late"})");
    // Objects are found by name, so the names in the scene have to be unique.
    std::map<std::string, GameObject*> objects;
    for (GameObject* object : GetObjects(&scene)) objects[object->GetName()] = object;
    const auto shown = [&](const char* name) { return objects.at(name)->IsActive(); };
    auto& wind = *objects["wind"]->GetComponent<ActionReaction>();
    // The number says how many parents to climb from the object. From lock, 1 is front and 2 is
    // house, while 3 leads beyond the root, so nothing at all is sent.
    wind.SendReaction(objects["lock"], "door", false, 3);  // nobody is so far above
    // The house exists, but wind has no sender for this word, so heard stays visible.
    wind.SendReaction(objects["house"], "window", false, 0);
    EXPECT_TRUE(shown("heard"));
    wind.SendReaction(objects["lock"], "door", false, 2);
    EXPECT_FALSE(shown("heard"));
    EXPECT_TRUE(shown("wrong"));
    // The sender's own events come at once, the receiver's after 0.5 s: late is still there at 0.4
    // s and gone at 0.6 s.
    Play(0.4f);
    EXPECT_TRUE(shown("late"));
    Play(0.2f);
    EXPECT_FALSE(shown("late"));
}
