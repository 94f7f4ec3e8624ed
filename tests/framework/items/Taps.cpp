/*
 * Works taps by simulated clicks and simulated time, and checks what runs into cups, a sink and a
 * container that refills itself. The fixture builds cups and machines by hand; a test tips a tap's
 * button, lets time pass, then reads the tap's isOn, the amount in the cup and the parent of the
 * stream. That parent is the main sign: the stream hangs on the cup it fills and goes back to its
 * machine afterwards. The last test runs the app from scene files instead, with a restart in the
 * middle of pouring.
 */
#include "engine/assets/Assets.h"
#include "engine/math/Paints.h"
#include "engine/sound/AudioClip.h"
#include "framework/items/LiquidPouringMachine.h"
#include "framework/items/SimpleContainer.h"
#include "framework/items/Sink.h"
#include "tests/framework/Diary.h"
#include "tests/framework/House.h"
#include "tests/framework/Playroom.h"

namespace {

constexpr Color Red{1, 0, 0, 1}, Blue{0, 0, 1, 1};

class Taps : public Playroom {
protected:
    Taps() { place->SetName("tap"); }

    // A cup that can stand under taps. Its surface is drawn at order 5.
    LiquidItem& MakeCup(Vector2 at, float amount) {
        // The components' hooks wait until this goes out of scope, so they first run with the
        // surface and the amount already set.
        HooksHeld held;
        GameObject& object = MakeToy(at, place).GetGameObject();
        Transform& look = GameObject::Make("look", object.GetTransform()).GetTransform();
        auto& surface = GameObject::Make("surface", look).AddComponent<SpriteRenderer>();
        surface.sortingOrder = 5;
        auto& liquid = object.AddComponent<LiquidItem>();
        liquid.levels.target = &surface.GetTransform();
        liquid.SetAmount(amount);
        return liquid;
    }
    // For a socket at (-3, 3) the stream starts at (-3, 4) and the button lies at (-3, 5). The
    // stream begins as a child of the owner, which is where it has to return after a cup.
    void MakeTap(::Tap& tap, GameObject& owner, Socket& under, Color color) const {
        tap.socket = &under;
        tap.color = color;
        GameObject& stream = GameObject::Make("stream", owner.GetTransform());
        stream.GetTransform().SetPosition(under.GetTransform().GetPosition() + Vector3{0, 1});
        stream.AddComponent<SortingGroup>();
        tap.particleSystem = &stream.AddComponent<ParticleSystemEntity>();
        tap.particleSystem->start = false;
        tap.clickable =
            &MakeBox("button", under.GetTransform().GetPosition() + Vector3{0, 2}, {0.5f, 0.5f}, true)
                 .AddComponent<Clickable>();
    }
    LiquidPouringMachine& MakeMachine(Socket& left, Socket& right) const {
        HooksHeld held;
        GameObject& object = GameObject::Make("machine");
        auto& machine = object.AddComponent<LiquidPouringMachine>();
        // At 0.5 a second an empty cup is full after 2 seconds, inside the 3 that a tap stays
        // open.
        machine.fillingSpeed = 0.5f;
        machine.workDuration = 3;
        // Both taps exist before references to them are taken; growing the list later could move
        // them and leave those references dangling.
        machine.juiceTaps.resize(2);
        MakeTap(machine.juiceTaps[0], object, left, Red);
        MakeTap(machine.juiceTaps[1], object, right, Blue);
        return machine;
    }
    void Tip(const ::Tap& tap) {
        Press(tap.clickable->GetTransform().GetPosition());
        Release();
        Play(0.3f);
    }
    static Transform* Around(const ::Tap& tap) { return tap.particleSystem->GetTransform().GetParent(); }

    SocketTag* place = New<SocketTag>();
};

}  // namespace

TEST_F(Taps, AJuiceMachineFillsCups) {
    Socket &left = MakeSocket({-3, 3}, place), &right = MakeSocket({3, 3}, place);
    LiquidItem& cup = MakeCup({0, 1.5f}, 0);
    LiquidPouringMachine& machine = MakeMachine(left, right);
    GameObject& object = machine.GetGameObject();
    auto &red = machine.juiceTaps[0], &blue = machine.juiceTaps[1];
    Play(1);
    const Vector3 spout = red.particleSystem->GetTransform().GetPosition();

    Tip(red);  // into nothing, until its time is up
    EXPECT_TRUE(red.isOn && red.particleSystem->IsPlaying());
    EXPECT_FALSE(blue.isOn);
    // With the 0.3 seconds in Tip this makes 3.3, past the workDuration of 3, so the tap shuts
    // itself without a cup.
    Play(3);
    EXPECT_FALSE(red.isOn || red.particleSystem->IsPlaying());

    Tip(red);
    Carry({0, 1.5f}, {-3, 3}, 0.5f);
    EXPECT_EQ(Around(red), &cup.GetTransform());
    // One less than the cup's surface at 5, so the juice is drawn in front of the stream.
    EXPECT_EQ(red.particleSystem->GetComponent<SortingGroup>()->sortingOrder, 4);
    Carry({-3, 3}, {0, 3}, Frame);
    // Taken out before the turn ends, the cup keeps its amount, the stream goes back to exactly
    // where it was, and the tap runs on into nothing.
    const float filled = cup.GetAmount();
    EXPECT_GT(filled, 0.2f);
    EXPECT_EQ(Around(red), &object.GetTransform());
    EXPECT_EQ(red.particleSystem->GetTransform().GetPosition(), spout);
    EXPECT_TRUE(red.isOn);
    Play(3);
    EXPECT_EQ(cup.GetAmount(), filled);

    // Caught while it still glides in, it moves the stream no more than otherwise.
    Press(cup.GetTransform().GetPosition());
    Drag(cup.GetTransform().GetPosition(), {-2.2f, 3.3f});
    Release();
    Carry({-2.2f, 3.3f}, {0, 3});
    EXPECT_EQ(Around(red), &object.GetTransform());
    EXPECT_EQ(red.particleSystem->GetTransform().GetPosition(), spout);
    Play(1);

    right.TryToReceive(&cup.GetGameObject());
    Play(0.5f);
    Tip(blue);
    // The cup holds over 0.2 and 2.3 seconds could add 1.15, so it is full before the 3 seconds
    // end. Filling stops at 1 and shuts the tap.
    Play(2);
    EXPECT_EQ(cup.GetAmount(), 1);
    EXPECT_FALSE(blue.isOn);  // nothing more goes in
    // Blue makes up what was lacking: after 0.4 of red, 0.6 of the full cup is blue.
    EXPECT_NEAR(cup.color.r, MixPaints(red.color, blue.color, 1 - filled).r, 0.02f);
    Diary& diary = object.AddComponent<Diary>();
    diary.Follow("begins", blue.BeginPouring);
    diary.Follow("ends", blue.OnEndPouring);
    // With a full cup the tap opens and shuts within this one call; no time passes before the
    // diary is read.
    machine.TogglePouring(1);
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"begins", "ends"}));

    // What is thrown away leaves the stream behind.
    auto* thing = cup.GetComponent<Draggable>();
    thing->destroyForever = true;
    thing->DestroyMe(true, false, false);
    Play(0.1f);
    // A stream still hanging on the cup would be destroyed with it. This stops the test, as the
    // next line follows the reference.
    ASSERT_TRUE(blue.particleSystem);
    EXPECT_EQ(Around(blue), &object.GetTransform());

    Draggable& block = MakeToy({0, 1.5f}, place);  // holds no drink
    Play(0.1f);
    machine.StartAllTaps();
    EXPECT_TRUE(right.TryToReceive(&block.GetGameObject()));
    Play(1);
    EXPECT_TRUE(red.isOn && blue.isOn);
    machine.StopAllTaps();
    EXPECT_FALSE(red.isOn || blue.isOn);
}

// The full cup arrives first and the empty one is filled; then the first is emptied and gets its
// turn. So neither the first nor the last to arrive wins, but the one with room.
TEST_F(Taps, OfTwoCupsTheOneWithRoomIsFilled) {
    Socket &under = MakeSocket({-3, 3}, place), &other = MakeSocket({3, 3}, place);
    under.maxAcceptedItems = 2;
    LiquidItem &behind = MakeCup({0, 1.5f}, 1), &inFront = MakeCup({1, 1.5f}, 0);
    auto& machine = MakeMachine(under, other);
    auto& tap = machine.juiceTaps[0];
    Play(0.1f);
    for (LiquidItem* cup : {&behind, &inFront}) ASSERT_TRUE(under.TryToReceive(&cup->GetGameObject()));
    Play(0.5f);
    Tip(tap);
    Play(2.5f);
    EXPECT_EQ(inFront.GetAmount(), 1);
    behind.SetAmount(0);
    Tip(tap);
    Play(2.5f);
    EXPECT_EQ(behind.GetAmount(), 1);
    under.TryToRemove(&behind.GetGameObject(), true, true);
    EXPECT_EQ(Around(tap), &inFront.GetTransform()) << "the stream doesn't leave with a cup";
}

TEST_F(Taps, ASinkFillsDishesFirstAndDrainsByItself) {
    Socket& under = MakeSocket({3, 3}, place);
    LiquidItem& bowl = MakeCup({0, 1.5f}, 0);
    const auto makeSink = [&]() -> Sink& {
        HooksHeld held;
        GameObject& object = GameObject::Make("sink");
        auto& sink = object.AddComponent<Sink>();
        sink.sinkFillingSpeed = sink.dishFillingSpeed = 0.5f;
        // The sink is itself the tap, and the LiquidItem on the same object is its basin.
        MakeTap(sink, object, under, Blue);
        object.AddComponent<LiquidItem>().SetAmount(0.3f);
        return sink;
    };
    Sink& sink = makeSink();
    auto& basin = *sink.GetComponent<LiquidItem>();
    Play(1);
    EXPECT_EQ(basin.GetAmount(), 0);  // what a save left there runs off

    Tip(sink);
    Play(1.5f);
    EXPECT_GT(basin.GetAmount(), 0.8f);
    ASSERT_TRUE(under.TryToReceive(&bowl.GetGameObject()));
    Play(1);
    // The bowl takes the stream, nearly 0.5 in this second, while the basin runs off although the
    // tap is open.
    EXPECT_NEAR(bowl.GetAmount(), 0.45f, 0.05f);
    EXPECT_LT(basin.GetAmount(), 0.6f);
    EXPECT_EQ(Around(sink), &bowl.GetTransform());
    Play(4);  // then the basin has its turn
    EXPECT_EQ(bowl.GetAmount(), 1);
    EXPECT_EQ(basin.GetAmount(), 1);

    // The second click shuts the tap: the basin drains, the bowl doesn't.
    Tip(sink);
    Play(3);
    EXPECT_EQ(bowl.GetAmount(), 1);
    EXPECT_EQ(basin.GetAmount(), 0);
}

TEST_F(Taps, AContainerRefillsItself) {
    SimpleContainer berries;
    berries.maximum = 3;
    berries.refillAmount = 1;
    berries.refillPeriod = 5;
    int full = 0, empty = 0;
    berries.OnFull = [&] { ++full; };
    berries.OnEmpty = [&] { ++empty; };
    berries.SetCurrent(-1);
    EXPECT_TRUE(berries.IsEmpty());
    // The container is on no object, so the test calls Refill itself. In 11 seconds a period of 5
    // passes twice, giving 2.
    for (int second = 0; second < 11; ++second) Play(1), berries.Refill();
    EXPECT_EQ(berries.GetCurrent(), 2);
    EXPECT_NEAR(berries.GetPercent(), 2 / 3.f, 1e-6);
    for (int second = 0; second < 20; ++second) Play(1), berries.Refill();
    EXPECT_EQ(berries.GetCurrent(), 3);
    // Held at 3, where it already is, so OnFull isn't called again.
    berries.SetCurrent(4);
    EXPECT_TRUE(berries.IsFull());
    EXPECT_TRUE(full == 1 && empty == 1);
}

// Juice runs into a glass, and the app is killed.
TEST_F(House, ATapGivesUpAGlassThatWasSavedUnderIt) {
    Write("tags/SocketTagValues.json", R"({"type": "SocketTagValues"})");
    Write("tags/tap.json", R"({"type": "SocketTag"})");
    // With the machine at (1, 3) the button is at (1, 5) and the stream at (1, 4). The glass
    // stands in the socket from the start.
    WriteScene("kitchen", FloorWith("") + R"(, {"name": "machine", "position": [1, 3],
        "LiquidPouringMachine": {"fillingSpeed": 0.1, "juiceTaps": [
            {"clickable": "button", "socket": "place", "particleSystem": "stream"}]},
        "children": [
            {"name": "button", "position": [0, 2], "Clickable": {}, "BoxCollider2D": {"isTrigger": true}},
            {"name": "stream", "position": [0, 1], "SortingGroup": {}, "ParticleSystemEntity": {"start": false}},
            {"name": "place", "Zone": {}, "Socket": {"tags": ["tags/tap.json"]},
             "BoxCollider2D": {"isTrigger": true, "size": 2}, "children": [)" +
                              MakeToy("glass", 0, R"(,
                "DraggableSocketHandler": {"tagData": [{"tag": "tags/tap.json"}]},
                "LiquidItem": {"_amount": 0, "levels": {"target": "look/juice"}},
                "children": [{"name": "look", "children": [{"name": "juice", "SpriteRenderer": {}}]}])") +
                              "]}]}");
    const auto press = [] {
        Press({1, 5});
        Input::Up(0);
        Play(0.5f);
    };
    const auto streamOf = [&](const GameObject& object) {
        return object.GetComponentInChildren<ParticleSystemEntity>();
    };
    Start();
    press();
    ASSERT_TRUE(streamOf(FindToy("glass")->GetGameObject()));
    Engine::Pause();
    Start();
    // The new start finds the stream saved under the glass, not under the machine. Glass and
    // machine are looked up again, as the first run's objects are no longer the ones in play.
    Draggable& glass = *FindToy("glass");
    auto& machine = *FindComponent<LiquidPouringMachine>(rooms->GetCurrentRoom()->GetSaveScene());
    ASSERT_TRUE(streamOf(glass.GetGameObject()));
    EXPECT_TRUE(streamOf(glass.GetGameObject())->IsPlaying());
    Play(5);  // it runs on, and ends as always
    EXPECT_FALSE(machine.juiceTaps[0].isOn);
    const float amount = glass.GetComponent<LiquidItem>()->GetAmount();
    EXPECT_GT(amount, 0.4f);
    press();
    EXPECT_GT(glass.GetComponent<LiquidItem>()->GetAmount(), amount);
    Press({1, 3.5f});
    Drag({1, 3.5f}, {-3, 3});
    EXPECT_FALSE(streamOf(glass.GetGameObject()));
    // (1, 3) plus (0, 1): the place from the scene, though in this run the stream began under the
    // glass.
    EXPECT_EQ(streamOf(machine.GetGameObject())->GetTransform().GetPosition(), Vector3(1, 4));
}
