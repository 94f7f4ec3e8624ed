/*
 * Checks that action modules move, turn and scale a Transform over time, alone and joined into one
 * command, and that they tell of it through events. A Mover component owns the modules and adds a
 * letter to one string per event, so a test starts a command, lets time pass with Play, then
 * compares the Transform and the letters. Reading the letters clears them, so a check covers what
 * happened since the last reading. The fixture uses the Mover's own Transform as the target.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Sprite.h"
#include "framework/actions/modules/ActionModuleTransform.h"
#include "tests/framework/House.h"

namespace {

// Drives one of each kind of module, and notes what it hears of them.
struct Mover : Component {
    static constexpr TypeName Stored{"Tests", "Mover"};
    static void Describe(Description<Mover>& type) {
        type.Extends<Component>()
            .Saved("position", &Mover::position)
            .Saved("all", &Mover::all)
            .Saved("property", &Mover::property);
    }
    void OnCreated() override {
        for (ActionModule* module :
             std::initializer_list<ActionModule*>{&position, &rotation, &scale, &all}) {
            module->SetOwner(*this);
            module->OnExecuteStart += {this, &Mover::Begun};
            module->OnExecuteEnd += {this, &Mover::Ended};
            module->OnRevertEnd += {this, &Mover::Back};
        }
        // These are the two modules that Describe lists as saved; rotation and scale are in
        // neither place.
        position.InitSaveLoad();
        all.InitSaveLoad();
    }
    void Begun() { notes += "b"; }
    void Ended() { notes += "e"; }
    void Back() { notes += "r"; }
    std::string Notes() { return std::exchange(notes, ""); }

    ActionModuleTransformPosition position;
    ActionModuleTransformRotation rotation;
    ActionModuleTransformScale scale;
    ActionModuleTransform all;
    Shared<ActionBasicProperty> property{ActionBasicProperty(2, 0.5f, 0)};
    std::string notes;
};

}  // namespace

class Modules : public Game {
protected:
    static Vector2 Place(const Component& component) { return component.GetTransform().GetLocalPosition(); }

    Mover& mover = GameObject::Make("mover").AddComponent<Mover>();
    Transform& target = mover.GetTransform();
};

TEST_F(Modules, GoThereAndBack) {
    Play(0.1f);
    mover.position.offset = {3, 2};
    mover.position.Execute(&target, mover.property);
    EXPECT_EQ(mover.Notes(), "b");
    Play(0.4f);
    EXPECT_EQ(Place(mover), Vector2(0, 0));
    Play(1.1f);
    // 1.5 s have passed, of which 0.5 were the wait, so 1 of the 2 s of motion is done and x is
    // halfway to 3.
    EXPECT_NEAR(Place(mover).x, 1.5f, 0.1f);
    // The wait counts as progress: 1.5 of 2.5 s is 0.6. Once nothing runs, the value is -1.
    EXPECT_NEAR(mover.position.GetTweenProgress(), 0.6f, 0.02f);
    Play(1.1f);
    EXPECT_EQ(Place(mover), Vector2(3, 2));
    EXPECT_EQ(mover.Notes(), "e");
    EXPECT_EQ(mover.position.GetTweenProgress(), -1);
    // Without a target the module goes back on the one it was last executed on. A revert notes "r"
    // alone, with no "b" or "e".
    mover.position.Revert(nullptr, 0.5f, 0);
    Play(0.6f);
    EXPECT_EQ(Place(mover), Vector2(0, 0));
    EXPECT_EQ(mover.Notes(), "r");
}

// The goal of each command is the one that the command before left.
TEST_F(Modules, MoveTheirGoals) {
    mover.position.difference = {1, 0};
    mover.position.animationType = ActionModule::AnimateType::Accumulative;
    // The first command goes to the offset as it stands, 0, and the second to the 1 that
    // difference has made of it.
    for (float x : {0.f, 1.f}) {
        mover.position.Execute(&target, 0.1f, 0);
        Play(0.2f);
        EXPECT_EQ(Place(mover).x, x);
    }
    mover.position.Revert(&target, 0.1f, 0);
    EXPECT_EQ(mover.position.offset, Vector2(1, 0));

    mover.rotation.difference = 90;
    mover.rotation.animationType = ActionModule::AnimateType::Shifting;
    mover.rotation.Execute(&target, 0.1f, 0);
    Play(0.2f);
    // No goal was set, so this is the one the module starts with, as in SeveralAreOneCommand.
    EXPECT_NEAR(target.GetLocalAngle(), 270, 0.01f);
    mover.rotation.Revert(&target, 0.1f, 0);
    Play(0.2f);
    EXPECT_NEAR(target.GetLocalAngle(), 270, 0.01f);
    EXPECT_EQ(mover.rotation.rotation, 90);
}

TEST_F(Modules, ScaleToASizeOrLeaveIt) {
    using enum ActionModule::ScaleType;
    using enum ActionModule::SizingType;
    auto& renderer = mover.GetGameObject().AddComponent<SpriteRenderer>();
    renderer.sprite = Sprite::Make(*Texture2D::Make(150, 75), {0, 0, 150, 75});
    // At scale 1 the sprite is 1.5 wide and 0.75 high. A width of 3 thus needs a factor of 3 / 1.5
    // = 2, and a height of 3 needs 3 / 0.75 = 4. UniformScale takes x for all axes, while
    // FreeScale and FixedSize leave z at 1.
    const struct {
        ActionModule::ScaleType type;
        ActionModule::SizingType sizing;
        Vector3 scale, goal;
    } cases[] = {{UniformScale, ShrinkAndStretch, {2, 5, 7}, {2, 2, 2}},
                 {FreeScale, ShrinkAndStretch, {2, 5, 7}, {2, 5, 1}},
                 {UniformWidthSize, ShrinkAndStretch, {3, 0, 0}, {2, 2, 2}},
                 {UniformWidthSize, ShrinkOnly, {3, 0, 0}, {1, 1, 1}},  // it is only 1.5 wide
                 {UniformHeightSize, StretchOnly, {0, 3, 0}, {4, 4, 4}},
                 {FixedSize, ShrinkAndStretch, {3, 3, 0}, {2, 4, 1}},
                 {DynamicSize, ShrinkAndStretch, {3, 3, 0}, {1, 1, 1}}};
    for (const auto& [type, sizing, scale, goal] : cases) {
        // Without this, a goal of 1 could not show that the command left the scale alone.
        target.SetLocalScale({1, 1, 1});
        mover.scale.scaleType = type;
        mover.scale.sizeType = sizing;
        mover.scale.scale = scale;
        mover.scale.Execute(&target, 0.1f, 0);
        Play(0.2f);
        EXPECT_EQ(target.GetLocalScale(), goal);
        EXPECT_EQ(mover.Notes(), "be");
    }
    // The width counts as 1.5 and not -1.5, so 0.75 is a shrink, by a factor of 0.5.
    target.SetLocalScale({-1, 1, 1});  // mirrored, it is no smaller
    mover.scale.scaleType = UniformWidthSize;
    mover.scale.sizeType = ShrinkOnly;
    mover.scale.scale = {0.75f, 0, 0};
    mover.scale.Execute(&target, 0.1f, 0);
    Play(0.2f);
    EXPECT_EQ(target.GetLocalScale().y, 0.5f);

    target.SetLocalScale({1, 1, 1});
    // With no sprite there is no size to work from, so the scale stays and a warning names the
    // object.
    renderer.sprite = nullptr;
    mover.scale.scaleType = FixedSize;
    mover.scale.Execute(&target, 0.1f, 0);
    Play(0.2f);
    EXPECT_EQ(target.GetLocalScale(), Vector3(1, 1, 1));
    EXPECT_TRUE(log.Has(LogLevel::Warning, "mover"));
}

TEST_F(Modules, SeveralAreOneCommand) {
    mover.all.doRotation = mover.all.doScale = true;
    mover.all.scale.scale = {2, 2, 2};
    mover.all.Execute(&target, 0.3f, 0);
    // Two modules run, but the joint one tells of a single start and a single end.
    EXPECT_EQ(mover.Notes(), "b");
    Play(0.4f);
    EXPECT_EQ(mover.Notes(), "e");
    EXPECT_NEAR(target.GetLocalAngle(), 270, 0.01f);
    EXPECT_EQ(target.GetLocalScale().x, 2);

    mover.all.doRotation = mover.all.doScale = false;
    mover.all.Execute(&target, 0.3f, 0);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "No transform action selected on mover!"));
}

TEST_F(Modules, AreReplacedSilencedAndHalted) {
    mover.position.offset = {2, 0};
    mover.position.noEventsNextRound = true;
    mover.position.Execute(&target, 1, 0);
    Play(0.5f);
    // The silence lasts until a round is completed, so it covers this command too; the Execute
    // further down is heard again.
    mover.position.Execute(&target, 1, 0);  // the silenced one never ended
    Play(1.1f);
    EXPECT_EQ(mover.Notes(), "");
    mover.position.Revert(&target, 1, 0);
    Play(0.5f);
    // Halt(false) leaves the target where it is and raises no event. Halt(true) puts it at the
    // goal and raises the end event.
    mover.position.Halt(false);
    const Vector2 where = Place(mover);
    Play(1);
    EXPECT_EQ(Place(mover), where);
    EXPECT_EQ(mover.Notes(), "");
    mover.position.Execute(&target, 1, 0);
    mover.position.Halt(true);
    EXPECT_EQ(Place(mover), Vector2(2, 0));
    EXPECT_EQ(mover.Notes(), "be");

    // Unlike Revert, Execute has no earlier target to fall back on: it warns and starts nothing.
    mover.position.Execute(nullptr, 1, 0);
    EXPECT_TRUE(
        log.Has(LogLevel::Warning,
                "ActionModuleTransformPosition null target parameter received at Execute. Make sure"));
    EXPECT_FALSE(mover.position.IsRunning());
}
