/*
 * Touches toys, failing targets and parts of panels, and checks what the input manager makes of
 * it. Brittle fails in an event's listener and Thorn in the pointer methods themselves; tests that
 * use them set errorsExpected first and then search the log for the message. Thumbnail hands its
 * finger over to a toy in the middle of a drag. Press, Drag and Release take a finger's number,
 * which keeps several touches apart.
 */
#include "framework/core/InputManager.h"

#include "engine/objects/RectTransform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "tests/framework/Playroom.h"

namespace {

struct Brittle : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Brittle"};
    static void Describe(Description<Brittle>& type) {
        // Break is registered under a name, so that an event can find it by text as wiring made by
        // designers does.
        type.Extends<Component>().Designers("Break", &Brittle::Break);
    }
    void Break() { throw std::runtime_error("It broke"); }
};

// Fails at whatever a finger does to it.
struct Thorn : Clickable {
    static constexpr TypeName Stored{"Tests", "Tests.Thorn"};
    static void Describe(Description<Thorn>& type) { type.Extends<Clickable>(); }
    void PointerDown(Vector2, int, int) override { throw std::runtime_error("Ouch"); }
    void PointerHold(Vector2, int, int) override { throw std::runtime_error("Ouch"); }
    void PointerUp(Vector2, int, int, bool) override { throw std::runtime_error("Ouch"); }
};

// On a panel: pulled upwards, it becomes a toy in the hand.
struct Thumbnail : Component, IPointerDrag {
    static constexpr TypeName Stored{"Tests", "Tests.Thumbnail"};
    static void Describe(Description<Thumbnail>& type) { type.Extends<Component, IPointerDrag>(); }
    void OnDragBegan(const Pointer& pointer) override { start = pointer.position; }
    void OnDragged(const Pointer& pointer) override {
        // Compares the height on the screen alone: a drag that starts at 100 does nothing until it
        // reaches 115, however far it goes sideways.
        if (pointer.position.y < start.y + 15) return;
        const Vector2 at = Camera::GetMain()->ScreenToWorld(pointer.position);
        // The toy is brought under the finger before the finger is handed to it, so that it is
        // held where it is touched.
        toy->GetTransform().SetPosition(at);
        input->AddExplicitInput(toy, at, pointer.fingerId, 0);
    }
    void OnDragEnded(const Pointer&) override { ++ends; }

    Vector2 start;
    Ref<Draggable> toy;
    Ref<InputManager> input;
    // Has to be 1 after the handover and stay so when the finger is lifted, since the panel's drag
    // must not end twice.
    int ends = 0;
};

using Touching = Playroom;

}  // namespace

TEST_F(Touching, AToyWhoseWiringFailsIsPutDownAllTheSame) {
    errorsExpected = true;
    Draggable& toy = MakeToy({0, 1.5f});
    auto& brittle = toy.GetGameObject().AddComponent<Brittle>();
    // Pressing, tapping and releasing all run into the exception, so a failure at either end of
    // the touch is covered.
    for (FrameworkEvent<>* event : {&toy.pointerDown, &toy.pointerTap, &toy.pointerUp})
        event->listeners = {{&brittle, "Break"}};
    // The second round shows that the failures of the first left nothing behind: the toy can be
    // lifted again and falls as before.
    for (float x : {2.f, -2.f}) {
        Play(1);
        Carry(toy.GetTransform().GetPosition(), {x, 4});
        Play(2);
        EXPECT_NEAR(toy.GetTransform().GetPosition().x, x, 0.1);
        EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
    }
    EXPECT_TRUE(log.Has(LogLevel::Error, "toy (Draggable): It broke"));
}

TEST_F(Touching, ATargetThatFailsCostsNoOtherFingerItsTouch) {
    errorsExpected = true;
    MakeBox("rose", {-3, 4}, {1, 1}, true).AddComponent<Thorn>();
    Draggable& toy = MakeToy({0, 1.5f});
    Play(1);
    Press({-3, 4}, 0);
    Vector2 at = toy.GetTransform().GetPosition();
    Press(at, 1);
    Drag(at, {3, 4}, 1);
    EXPECT_NEAR(toy.GetTransform().GetPosition().x, 3, 0.05);
    // This runs the thorn's failing PointerUp. The toy in the other finger must not be dropped by
    // it.
    Release(0);
    EXPECT_TRUE(toy.IsInHand());
    EXPECT_TRUE(log.Has(LogLevel::Error, "Ouch [rose (Thorn)]"));
}

TEST_F(Touching, AThumbnailOnAPanelBecomesAToyInTheHand) {
    auto& image =
        GameObject::Make("thumbnail", GameObject::Make("menu").AddComponent<Canvas>().GetTransform())
            .AddComponent<Image>();
    auto& thumbnail = image.GetGameObject().AddComponent<Thumbnail>();
    thumbnail.toy = &MakeToy({-4, 1.5f});
    thumbnail.input = input;
    Play(1);
    const Vector2 at = image.GetTransform().GetPosition();
    Press(at);
    // Sideways only, so the height stays below the 15 that Thumbnail waits for and the toy isn't
    // taken yet.
    Drag(at, at + Vector2{2, 0});
    EXPECT_FALSE(thumbnail.toy->IsInHand());
    Drag(at + Vector2{2, 0}, {3, 6});
    EXPECT_TRUE(thumbnail.toy->IsInHand());
    EXPECT_NEAR(thumbnail.toy->GetTransform().GetPosition().x, 3, 0.05);
    EXPECT_EQ(thumbnail.ends, 1);
    Release();
    EXPECT_FALSE(thumbnail.toy->IsInHand());
    EXPECT_EQ(thumbnail.ends, 1);
}

TEST_F(Touching, AClickableOnAPanelIsWhereItIsSeen) {
    auto& canvas = GameObject::Make("menu").AddComponent<Canvas>();
    auto& place = GameObject::Make("button", canvas.GetTransform()).AddComponent<RectTransform>();
    place.SetAnchoredPosition({200, 100});
    auto& box = place.GetGameObject().AddComponent<BoxCollider2D>();
    box.SetSize({100, 100});
    box.SetTrigger(true);
    auto& clickable = place.GetGameObject().AddComponent<Clickable>();
    // The box is 100 wide around 200, so its right edge is at 250 on the canvas, which is 2.5
    // units beside the camera: 2.45 hits and 2.55 misses. The second round moves the camera to 5
    // to show that the place on the screen counts and not a fixed one in the world.
    for (float x : {0.f, 5.f}) {
        camera->GetTransform().SetPosition({x, 3.84f});
        Play(0.1f);
        Press({x + 2.45f, 4.4f});
        EXPECT_EQ(input->GetInputs(), std::vector<IInput*>{&clickable});
        Release();
        Press({x + 2.55f, 4.4f});
        EXPECT_TRUE(input->GetInputs().empty());
        Release();
    }
}
