/*
 * Plays out what fingers do to toys, clickables, zones and mini games, from the press through the
 * drag to the release and the fall. Tests feed touches through Press, Drag, Release and Carry, or
 * through Input when the exact moment counts, and let frames pass before they look at the result.
 * Small listener components record what they are told, because order and number of events matter
 * as much as where a toy ends up. Toys are one unit high and the floor's top is at 1, so a toy
 * made at a height of 1.5 already stands on it.
 */
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/core/MiniGameBase.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

using Dragging = Playroom;

namespace {

// Takes down the state of the toy at the very moment of saving, since looking after the pause
// would not tell which came first.
struct Saver : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Saver"};
    static void Describe(Description<Saver>& type) { type.Extends<Component>(); }
    void Save() { wasSimulated = toy->draggableRigidbody2D->IsSimulated() && !toy->IsInHand(); }
    Ref<Draggable> toy;
    bool wasSimulated = false;
};

struct Listener : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Listener"};
    static void Describe(Description<Listener>& type) { type.Extends<Component>(); }
    // The step is a template argument, so one method can listen to several events and still know
    // which one called.
    template <int Step>
    void Hear(const ZoneEventData&, const DraggableEventData&) {
        // Repeats in a row are kept once: 1, 1, 2 becomes 1, 2.
        if (steps.empty() || steps.back() != Step) steps.push_back(Step);
    }
    std::vector<int> steps;
};

struct Counter : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Counter"};
    static void Describe(Description<Counter>& type) { type.Extends<Component>(); }
    void Up(const UpInputData&) { ++ups; }
    void Tap(const UpInputData&) { ++taps; }
    int ups = 0, taps = 0;
};

struct Puzzle : MiniGameBase {
    static constexpr TypeName Stored{"Tests", "Tests.Puzzle"};
    static void Describe(Description<Puzzle>& type) { type.Extends<MiniGameBase>(); }
};

// Passes the finger on from within an up event, which puts one SwitchInput inside another.
struct Juggler : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Juggler"};
    static void Describe(Description<Juggler>& type) { type.Extends<Component>(); }
    void Give(const UpInputData&) { ManagerRunner::Find<InputManager>()->SwitchInput(from, to, {}); }
    Ref<Draggable> from, to;
};

struct Clumsy : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Clumsy"};
    static void Describe(Description<Clumsy>& type) { type.Extends<Component>(); }
    void Fail(const ZoneEventData&, const DraggableEventData&) { throw std::runtime_error("clumsy"); }
};

Vector2 PositionOf(const Component& component) { return component.GetTransform().GetPosition(); }

}  // namespace

TEST_F(Dragging, AToyFallsLiftsFollowsAndLandsAgain) {
    Draggable& toy = MakeToy({0, 4});
    Play(2);
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
    // A toy at rest is a child of what it stands on. In hand it has no parent, is drawn in the
    // draggable layer and is left out of the physics.
    EXPECT_EQ(toy.GetTransform().GetParent(), &floor->GetTransform());
    EXPECT_FALSE(toy.IsFalling());

    Vector2 rest = PositionOf(toy);
    Press(rest);
    EXPECT_TRUE(toy.IsInHand());
    Drag(rest, {2, 5});
    EXPECT_NEAR(PositionOf(toy).x, 2, 0.05);
    EXPECT_NEAR(PositionOf(toy).y, 5, 0.05);
    EXPECT_EQ(toy.GetTransform().GetParent(), nullptr);
    EXPECT_EQ(toy.sortingGroup->GetSortingLayerName(), "S_DRAGGABLE");
    EXPECT_FALSE(toy.draggableRigidbody2D->IsSimulated());

    Release();
    // The layer goes back at the release itself, not at the landing.
    EXPECT_EQ(toy.sortingGroup->GetSortingLayerName(), "S_INTERACTIVE");
    Play(2);
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
    EXPECT_NEAR(PositionOf(toy).x, 2, 0.05);
}

TEST_F(Dragging, WhatIsHeldWithoutMovingStaysWhereItStands) {
    MakeToy({0, 1.5f});
    Draggable& toy = MakeToy({0.3f, 1.5f});  // before the other, which it might be dropped on
    Play(1);
    Press(PositionOf(toy));
    Play(0.5f);
    Release();
    EXPECT_FALSE(toy.IsFalling());
}

TEST_F(Dragging, WhatWasCarriedAwayUnderAFingerComesBackToIt) {
    Draggable& toy = MakeToy({0, 1.5f});
    Play(1);
    const Vector2 at = PositionOf(toy);
    Press(at);
    // Something else moves the toy during the press. The toy must follow the finger to at.x + 1
    // and not keep the gap, which would leave it at -3.
    toy.GetTransform().SetPosition({-4, at.y});
    Drag(at, at + Vector2{1, 1});
    EXPECT_NEAR(PositionOf(toy).x, at.x + 1, 0.05f);
}

TEST_F(Dragging, OnlyAnUpwardFlickThrows) {
    Draggable& toy = MakeToy({0, 1.5f});
    Play(1);
    Press(PositionOf(toy));
    // Six frames of 0.4 each make a quick rise of 2.4, which carries on after the release.
    for (int step = 1; step <= 6; ++step) {
        Input::Move(0, camera->WorldToScreen({0, 1.5f + 0.4f * step}));
        Engine::Step(Frame);
    }
    float released = PositionOf(toy).y;
    Release();
    Play(0.1f);
    EXPECT_GT(PositionOf(toy).y, released);
    Play(3);
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);

    const Vector2 at = PositionOf(toy);
    Press(at);
    // 0.19 is still within what a tap may slip, 0.25 is not. The toy then counts as dragged, but a
    // last rise of 0.06 after a rest is no flick.
    Input::Move(0, camera->WorldToScreen(at + Vector2{0, 0.19f}));
    Play(0.2f);
    Input::Move(0, camera->WorldToScreen(at + Vector2{0, 0.25f}));  // a tap that slips too far
    Engine::Step(Frame);
    EXPECT_TRUE(toy.WasDragged());
    Release();
    EXPECT_FALSE(toy.IsThrown());
}

TEST_F(Dragging, InHandAToyObeysTheFingerThatPressedIt) {
    Draggable& toy = MakeToy({0, 1.5f});
    Play(1);
    Vector2 at = PositionOf(toy);
    Press(at, 1);
    // The second finger comes too late: neither its drag nor its release changes anything for the
    // toy.
    Press(at, 2);
    Drag(at, {-3, 3}, 2);
    EXPECT_NEAR(PositionOf(toy).x, 0, 0.01);
    Drag(at, {3, 3}, 1);
    EXPECT_NEAR(PositionOf(toy).x, 3, 0.05);
    Release(2);
    EXPECT_TRUE(toy.IsInHand());
    Release(1);
    EXPECT_FALSE(toy.IsInHand());
}

TEST_F(Dragging, HoweverAPressEndsTheToyCanBeTouchedAgain) {
    // Each case breaks off a press in its own way, and all but the last act while the toy or the
    // input changes state. The Release that follows may then find nothing to let go of and must do
    // no harm.
    struct {
        const char* name;
        void (*end)(Draggable&, InputManager&);
    } cases[] = {
        {"disabled", [](Draggable& toy, InputManager&) { toy.SetEnabled(false), toy.SetEnabled(true); }},
        {"switched off",
         [](Draggable& toy, InputManager&) {
             toy.GetGameObject().SetActive(false), toy.GetGameObject().SetActive(true);
         }},
        {"input off",
         [](Draggable&, InputManager& input) {
             input.ToggleInputs(false, true), input.ToggleInputs(true, false);
         }},
        {"lifted while input was off",
         [](Draggable&, InputManager& input) {
             // The finger goes up while nobody listens, so the input has to find out later that it
             // is gone.
             input.ToggleInputs(false, false), Input::Up(0), Play(0.1f), input.ToggleInputs(true, false);
         }},
        {"paused", [](Draggable&, InputManager&) { Engine::Pause(), Engine::Resume(); }},
    };
    for (auto& [name, end] : cases) {
        SCOPED_TRACE(name);
        Draggable& toy = MakeToy({0, 1.5f});
        Play(1);
        Vector2 at = PositionOf(toy);
        Press(at);
        Drag(at, {2, 4});
        end(toy, *input);
        Release();
        Play(2);
        EXPECT_FALSE(toy.IsInHand());
        EXPECT_TRUE(toy.draggableRigidbody2D->IsSimulated());
        at = PositionOf(toy);
        // Only a second carry proves that no trace of the broken press is left.
        Carry(at, {-2, 4});
        EXPECT_NEAR(PositionOf(toy).x, -2, 0.1);
        DestroyNow(&toy.GetGameObject());
    }
}

TEST_F(Dragging, AToyThatItsTapTakesAwayIsReleasedOnce) {
    Draggable& toy = MakeToy({0, 1.5f});
    Counter& counter = GameObject::Make("counter").AddComponent<Counter>();
    toy.onPointerUp += {&counter, &Counter::Up};
    // The tap calls SetActive(false) by name, so the toy is switched off in the middle of its own
    // release. That must not raise a second up.
    toy.pointerTap.listeners.emplace_back(&toy.GetGameObject(), "SetActive", std::vector<Value>{false});
    Play(1);
    Press({0, 1.5f});
    Release();
    EXPECT_FALSE(toy.GetGameObject().IsActive());
    EXPECT_EQ(counter.ups, 1);
}

TEST_F(Dragging, APauseLetsGoBeforeTheRoomIsSaved) {
    Saver& saver = GameObject::Make("saver").AddComponent<Saver>();
    saver.toy = &MakeToy({0, 1.5f});
    // OnUnfocus is raised by the pause, and the toy has to be out of the hand and simulated by
    // then.
    runner->OnUnfocus += {&saver, &Saver::Save};
    Play(1);
    Press({0, 1.5f});
    Drag({0, 1.5f}, {2, 4});
    Engine::Pause();
    EXPECT_TRUE(saver.wasSimulated);
    Engine::Resume();
}

TEST_F(Dragging, ZonesHearEachStepInOrder) {
    Listener& listener = GameObject::Make("listener").AddComponent<Listener>();
    GameObject& area = MakeBox("area", {4, 4}, {2, 2}, true);
    area.AddComponent<SortingGroup>();
    Zone& zone = area.AddComponent<Zone>();
    zone.onDraggableEnter += {&listener, &Listener::Hear<1>};
    zone.onDraggableExit += {&listener, &Listener::Hear<2>};
    zone.onDraggableDrop += {&listener, &Listener::Hear<3>};
    MakeToy({0, 1.5f});
    Play(1);
    Carry({0, 1.5f}, {4, 4});
    // At the release the toy leaves the zone before it is dropped there, so the exit comes ahead
    // of the drop.
    EXPECT_EQ(listener.steps, (std::vector{1, 2, 3}));
}

TEST_F(Dragging, WhoeverFailsAtADropLeavesNoToyInTheAir) {
    // The listener throws on purpose, and the fixture has to be told.
    errorsExpected = true;
    // The zone hangs above the floor, so a toy whose release was cut short would stay up there.
    GameObject& area = MakeBox("area", {4, 5}, {2, 2}, true);
    area.AddComponent<SortingGroup>();
    area.AddComponent<Zone>().onDraggableDrop += {&area.AddComponent<Clumsy>(), &Clumsy::Fail};
    Draggable& toy = MakeToy({0, 1.5f});
    Play(1);
    Carry({0, 1.5f}, {4, 5});
    Play(2);
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
}

// One that a toy machine, a menu or a dress rail puts into a finger that is already there.
TEST_F(Dragging, WhatIsGivenToAFingerStaysWithItAndFallsAfterwards) {
    Draggable& machine = MakeToy({0, 1.5f});
    SocketTag* tag = SocketTagValues::GetSocketTag("SHELF");
    Socket& store = MakeSocket({0, 5}, tag);
    Play(1);
    // A new toy has never been in a socket, the other has been stored, switched off and taken out.
    // Each is let go both with and without a drag before.
    for (bool isNew : {false, true}) {
        for (bool isDragged : {false, true}) {
            SCOPED_TRACE(testing::Message() << "is new: " << isNew << ", is dragged: " << isDragged);
            machine.GetTransform().SetPosition({0, 1.5f});  // it may have made room for the one before
            Press({0, 1.5f});
            Draggable& toy = MakeToy({0, 5}, tag);
            if (!isNew) {
                auto& handler = *toy.GetComponent<SocketHandlerBase>();
                store.TryToReceive(handler);
                Play(0.5f);
                store.DeactivateAllElements();
                store.TryToRemove(handler, false);
                toy.GetGameObject().SetActive(true);
            }
            // The finger is at 1.5 and the toy at 5. The toy stays put and keeps this gap of 3.5,
            // so a drag of 2 to the side leaves its height at 5.
            ASSERT_TRUE(input->SwitchInput(&machine, &toy, {0, 1.5f}));
            Play(0.1f);
            EXPECT_EQ(PositionOf(toy), (Vector2{0, 5}));
            if (isDragged) {
                Play(1);
                Drag({0, 1.5f}, {2, 1.5f});
                EXPECT_NEAR(PositionOf(toy).x, 2, 0.05);
                EXPECT_NEAR(PositionOf(toy).y, 5, 0.05);
            }
            Release();
            EXPECT_TRUE(toy.IsFalling());
            Play(2);
            EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
            DestroyNow(&toy.GetGameObject());
        }
    }
}

TEST_F(Dragging, AClickableTellsATapFromAPress) {
    GameObject& object = MakeBox("bell", {0, 4}, {1, 1}, true);
    object.AddComponent<SortingGroup>();
    Clickable& bell = object.AddComponent<Clickable>();
    Counter& counter = object.AddComponent<Counter>();
    bell.onPointerUp += {&counter, &Counter::Up};
    bell.onPointerTap += {&counter, &Counter::Tap};
    Press({0, 4});
    Release();
    EXPECT_EQ(counter.taps, 1);
    Press({0, 4});  // too soon after the last
    Release();
    // The press that came too soon is dropped whole, so it gives no up either.
    EXPECT_EQ(counter.ups, 1);
    Play(0.3f);
    Press({0, 4});
    // 1.6 s is too long for a tap, so this release counts as an up only.
    Play(1.6f);
    Release();
    EXPECT_EQ(counter.ups, 2);
    EXPECT_EQ(counter.taps, 1);
}

TEST_F(Dragging, AClickableWarnsWhenNoFingerReachesIt) {
    constexpr int Touched = 5;
    // Only layer 5 is in the mask. A lamp can be touched if it is on that layer and its box is a
    // trigger; the cases break one condition at a time.
    input->raycastLayerMask = LayerMask{1 << Touched};
    const struct {
        int layer;
        bool isTrigger, warns;
    } cases[] = {{Touched, true, false}, {Touched, false, true}, {0, true, true}};
    for (const auto& [layer, isTrigger, warns] : cases) {
        // Otherwise the warning of the lamp before would be found again.
        log.lines.clear();
        GameObject& lamp = MakeBox("lamp", {0, 4}, {1, 1}, isTrigger);
        lamp.layer = layer;
        lamp.AddComponent<Clickable>();
        Play(0.1f);
        EXPECT_EQ(log.Has(LogLevel::Warning, "lamp can't be touched"), warns) << layer << isTrigger;
    }
}

TEST_F(Dragging, ATapIsAsShortAsTheFingerMadeIt) {
    GameObject& object = MakeBox("bell", {0, 4}, {1, 1}, true);
    object.AddComponent<SortingGroup>();
    Counter& counter = object.AddComponent<Counter>();
    object.AddComponent<Clickable>().onPointerTap += {&counter, &Counter::Tap};
    Draggable& toy = MakeToy({3, 1.5f});
    toy.onPointerTap += {&counter, &Counter::Tap};
    // So long after the first frame the finger comes, and by so much it stays too long.
    const struct {
        float frame, down, up;  // the finger's moments are counted from the first frame
        int taps;
    } cases[] = {{0.033f, 0.001f, 1.485f, 1}, {0.033f, 0.03f, 1.55f, 0}, {0.5f, 0.1f, 0.2f, 1},
                 {0.5f, 0.45f, 0.55f, 1},     {0.5f, 0.03f, 1.58f, 0},   {0.5f, 0.45f, 2.05f, 0}};
    for (const Vector2 thing : {Vector2{0, 4}, {3, 1.5f}})
        for (const auto& [frame, down, up, taps] : cases) {
            SCOPED_TRACE(testing::Message() << frame << ": " << down << " to " << up);
            Play(1);
            counter.taps = 0;
            // Whole frames pass first and the rest is given to Up: for 1.58 with frames of 0.5
            // that is 3 frames, then 0.08 into the next one.
            const int frames = static_cast<int>(up / frame);
            Input::Down(0, camera->WorldToScreen(thing), down);
            for (int i = 0; i < frames; ++i) Engine::Step(frame);
            Input::Up(0, up - static_cast<float>(frames) * frame);
            Engine::Step(frame);
            Engine::Step(frame);
            EXPECT_EQ(counter.taps, taps);
        }
}

TEST_F(Dragging, ASmallFingerMaySlipAsItTaps) {
    Draggable& toy = MakeToy({0, 1.5f});
    Counter& counter = toy.GetGameObject().AddComponent<Counter>();
    toy.onPointerTap += {&counter, &Counter::Tap};
    Play(1);
    for (const auto& [slip, taps] : {std::pair{0.18f, 1}, {0.3f, 0}}) {
        // Read anew in each round, as a slip that became a drag has moved the toy.
        const Vector2 place = PositionOf(toy);
        counter.taps = 0;
        Press(place);
        Input::Move(0, camera->WorldToScreen(place + Vector2{slip, 0}));
        Play(0.1f);
        // Tap and drag exclude each other: 0.18 is still a tap, 0.3 is a drag and no tap.
        EXPECT_EQ(toy.WasDragged(), taps == 0) << slip;
        Release();
        Play(1);
        EXPECT_EQ(counter.taps, taps) << slip;
    }
}

TEST_F(Dragging, TapsCountThatBeganBeforeTheGameOrBeforeTheLastOneEnded) {
    GameObject& object = MakeBox("drum", {0, 4}, {1, 1}, true);
    object.AddComponent<SortingGroup>();
    Clickable& drum = object.AddComponent<Clickable>();
    Counter& counter = object.AddComponent<Counter>();
    drum.onPointerTap += {&counter, &Counter::Tap};
    // Without this the taps that follow so closely would be dropped.
    drum.inputCoolDown = 0;
    const Vector2 place = camera->WorldToScreen({0, 4});
    // A moment long before the first frame must not make the tap look too long.
    Input::Down(0, place, -100);
    Engine::Step(0.1f);
    Input::Up(0, -100);
    Input::Down(1, place, 0.02f);
    Engine::Step(0.1f);
    EXPECT_EQ(counter.taps, 1);
    Input::Up(1, 0.02f);
    // Finger 0 comes at 0.01, before finger 1 leaves at 0.02, so the two taps overlap. Both must
    // count, which makes three in all.
    Input::Down(0, place, 0.01f);
    Engine::Step(0.1f);
    Input::Up(0, 0.01f);
    Engine::Step(0.1f);
    EXPECT_EQ(counter.taps, 3);
}

TEST_F(Dragging, AFingerAlwaysLetsGoOfWhatItHeld) {
    Draggable &first = MakeToy({0, 1.5f}), &second = MakeToy({3, 1.5f});
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("first released", first.onPointerUp);
    diary.Follow("second pressed", second.onPointerDown);
    diary.Follow("second released", second.onPointerUp);
    Play(1);
    Press({0, 1.5f});
    // The cases build on each other: the finger holds the first toy, then the second, then the
    // first again, and at last nothing. So their order can't be changed.
    const struct {
        const char* name;
        std::function<void()> take;
        std::vector<std::string> heard;
    } cases[] = {
        {"handed over",
         [&] {
             // The old toy hears its release before the new one hears its press.
             EXPECT_TRUE(input->SwitchInput(&first, &second, {3, 1.5f}));
         },
         {"first released", "second pressed"}},
        {"bound to something else",
         [&] {
             input->AddExplicitInput(&first, {0, 1.5f}, 0, 0);
         },
         {"second released"}},
        {"dropped", [&] { input->DropInput(&first), Engine::Step(Frame); }, {"first released"}},
    };
    for (const auto& [name, take, heard] : cases) {
        diary.lines.clear();
        take();
        EXPECT_EQ(diary.lines, heard) << name;
    }
    EXPECT_TRUE(input->GetInputs().empty());
    EXPECT_FALSE(first.IsInHand() || second.IsInHand());
}

TEST_F(Dragging, AFingerThatIsGivenOnHoldsOnlyTheLast) {
    Draggable &first = MakeToy({0, 1.5f}), &second = MakeToy({2, 1.5f}), &third = MakeToy({4, 1.5f});
    Juggler& juggler = GameObject::Make("juggler").AddComponent<Juggler>();
    juggler.from = &second, juggler.to = &third;
    first.onPointerUp += {&juggler, &Juggler::Give};
    Play(1);
    Press({0, 1.5f});
    // While this hands the finger to the second toy, the first one's up event already passes it on
    // to the third. The outer call must not give it back to the second.
    input->SwitchInput(&first, &second, {});
    EXPECT_FALSE(second.IsInHand());
    EXPECT_TRUE(third.IsInHand());
    Release();
    EXPECT_FALSE(third.IsInHand());
}

TEST_F(Dragging, WhatIsDrawnInFrontTakesTheFinger) {
    Draggable &behind = MakeToy({0, 1.5f}), &inFront = MakeToy({0.6f, 1.5f});
    Play(1);
    // The toys reach from -0.5 to 0.5 and from 0.1 to 1.1, so 0.2 lies in both and 0.7 in the
    // second alone. With equal orders the toy made later wins.
    behind.sortingGroup->sortingOrder = inFront.sortingGroup->sortingOrder = 5;  // the later one, then
    EXPECT_EQ(input->GetObjectAtPosition({0.2f, 1.5f}), &inFront);
    behind.sortingGroup->sortingOrder = 6;
    EXPECT_EQ(input->GetObjectAtPosition({0.2f, 1.5f}), &behind);
    EXPECT_EQ(input->GetObjectAtPosition({0.7f, 1.5f}), &inFront);
}

TEST_F(Dragging, WhatIsSmallAnswersBesideItToo) {
    Draggable &small = MakeToy({0, 1.5f}), &other = MakeToy({0.9f, 1.5f});
    for (Draggable* toy : {&small, &other}) toy->GetTransform().SetLocalScale({0.3f, 0.3f, 1});
    Draggable& large = MakeToy({3, 1.6f});
    large.GetTransform().SetLocalScale({1.2f, 1.2f, 1});
    // This point is outside both small toys, 0.5 from the centre of the first and about 0.58 from
    // the other's. At {0.5, 1.5} it is 0.5 against 0.4, so the other answers.
    EXPECT_EQ(input->GetObjectAtPosition({0.4f, 1.2f}), &small);
    EXPECT_EQ(input->GetObjectAtPosition({0.5f, 1.5f}), &other) << "The nearest";
    EXPECT_EQ(input->GetObjectAtPosition({-0.7f, 1.5f}), nullptr);
    // The large toy begins at 2.4. It is missed by just 0.1, but gets no margin.
    EXPECT_EQ(input->GetObjectAtPosition({2.3f, 1.6f}), nullptr) << "It is easily hit";
}

TEST_F(Dragging, AToyAnswersWhereItsPictureIs) {
    constexpr int Size = 20;
    const Ref<Texture2D> disc = Texture2D::Make(Size, Size);
    // Fills a disc with a radius of 10 pixels and leaves the corners empty. At 10 pixels per unit
    // the picture is 2 wide, while the toy's outline is 1.
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x)
            if (Vector2{x - 9.5f, y - 9.5f}.Length() < 10) disc->SetPixel(x, y, {255, 80, 80, 255});
    Draggable& toy = MakeToy({0, 1.5f});
    auto& picture = GameObject::Make("picture", toy.GetTransform()).AddComponent<SpriteRenderer>();
    picture.sprite = Sprite::Make(*disc, {}, {0.5f, 0.5f}, Size / 2.f);  // twice as large as the outline
    Play(1);
    // 0.9 from the centre is outside the outline but inside the disc. 0.9 both ways is about 1.27
    // away, beyond its radius of 1.
    EXPECT_EQ(input->GetObjectAtPosition({0.9f, 1.5f}), &toy);
    EXPECT_EQ(input->GetObjectAtPosition({0.9f, 2.4f}), nullptr) << "The corner is empty";
    toy.GetTransform().SetAngle(45);
    EXPECT_EQ(input->GetObjectAtPosition({0, 2.4f}), &toy);
    // The disc now has a radius of 0.4. A touch 0.05 beside it still counts, one 0.5 beside it
    // does not.
    picture.GetTransform().SetLocalScale({0.4f, 0.4f, 1});
    EXPECT_EQ(input->GetObjectAtPosition({0.45f, 1.5f}), &toy) << "It is narrower than a finger";
    EXPECT_EQ(input->GetObjectAtPosition({0.9f, 1.5f}), nullptr);
}

TEST_F(Dragging, AMiniGameCountsOutOnlyWhatItCountedIn) {
    auto& game = GameObject::Make("game").AddComponent<Puzzle>();
    auto& other = GameObject::Make("other").AddComponent<Puzzle>();
    game.StartGame();
    // Starting a game that is already playing must not count it twice.
    game.StartGame();
    other.StartGame();
    EXPECT_EQ(runner->RunningMiniGames, 2);
    game.StopGame(1, 1);
    EXPECT_EQ(runner->RunningMiniGames, 1);
    // It was counted out when it stopped, so its destruction takes nothing more off.
    DestroyNow(&game.GetGameObject());
    EXPECT_EQ(runner->RunningMiniGames, 1);

    // As it comes from a save that was made while it was playing.
    MiniGameBase& saved = Copy(other);
    EXPECT_TRUE(saved.IsPlaying());
    // The copy says that it is playing but was never counted in, so the count must stay at 1.
    DestroyNow(&saved.GetGameObject());
    EXPECT_EQ(runner->RunningMiniGames, 1);
    // This one is still playing and was counted, so here the destruction has to count it out.
    DestroyNow(&other.GetGameObject());  // with its room
    EXPECT_EQ(runner->RunningMiniGames, 0);
}
