/*
 * Draws panels into a 200 x 100 screen in memory and plays a finger on them, then checks single
 * pixels and the events that were heard. The fixture sets up a camera with a red background and a
 * canvas. MakeImage places coloured rectangles in pixels from the panel's middle, and Touch walks
 * one finger through press, move and release. What is drawn is read with At, and what is told to
 * components is collected by Listener as a string of words, whose order matters.
 */
#include "engine/ui/Canvas.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/RectTransform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "tests/Screen.h"

namespace {

// Hears everything that happens to it.
class Listener : public Component, public IPointerPress, public IPointerClick, public IPointerDrag {
public:
    static constexpr TypeName Stored{"Tests", "Tests.PointerListener"};
    static void Describe(Description<Listener>& type) {
        type.Extends<Component, IPointerPress, IPointerClick, IPointerDrag>().Needs<RectTransform>();
    }
    void OnPointerDown(const Pointer&) override { heard += "down "; }
    void OnPointerUp(const Pointer&) override { heard += "up "; }
    void OnPointerClick(const Pointer&) override { heard += "click "; }
    void OnDragBegan(const Pointer&) override { heard += "begin "; }
    void OnDragged(const Pointer& pointer) override {
        heard += "drag ";
        // Gives the finger up from within the event that reports its movement, which is the
        // hardest moment for whoever is handing out the events.
        if (letsGo) Pointers::LetGo(pointer.fingerId);
    }
    void OnDragEnded(const Pointer&) override { heard += "end "; }

    void Count() { heard += "clicked "; }
    // Empties the record as it hands it over, so each check sees only what came since the last
    // one.
    std::string Take() { return std::exchange(heard, ""); }

    bool letsGo = false;

private:
    std::string heard;
};

// The camera sees half of the screen, 100 x 100 pixels. A panel's unit is 100 / 768 of them.
class Canvases : public Screen {
protected:
    static constexpr float Pixel = Canvas::ScreenHeight / 100;

    Canvases() : Screen(200, 100) {
        camera = &GameObject::Make("camera").AddComponent<Camera>();
        camera->GetTransform().SetPosition({50, 0, -10});
        camera->backgroundColor = {1, 0, 0, 1};
        // Leaves columns 50 to 150 to the camera, so the panel's middle is pixel (100, 50).
        camera->viewport = {0.25f, 0, 0.5f, 1};
        canvas = &GameObject::Make("canvas").AddComponent<Canvas>();
    }

    // Its rectangle in pixels from the middle of the panel.
    Image& MakeImage(Rect pixels, Color color, Transform* parent = nullptr) {
        auto& image =
            GameObject::Make("image", parent ? *parent : canvas->GetTransform()).AddComponent<Image>();
        image.color = color;
        image.GetPlace().SetSize(pixels.Size() * Pixel);
        // Counts from the parent's middle. The rectangle {0, 0, 30, 30} on the canvas covers the
        // pixels from (100, 50) to (130, 80), which is why the tests probe (105, 55) for inside
        // and (95, 55) for outside.
        image.GetPlace().SetAnchoredPosition(pixels.Center() * Pixel);
        return image;
    }
    static void Frame() { Engine::Step(0.02f); }
    // Gives press, move and release a frame each, so none is merged with the next. With equal
    // points it is a plain tap.
    static void Touch(Vector2 from, Vector2 to) {
        Input::Down(7, from);
        Frame();
        Input::Move(7, to);
        Frame();
        Input::Up(7);
        Frame();
        Frame();
    }

    Ref<Camera> camera;
    Ref<Canvas> canvas;
};

constexpr Color Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

}  // namespace

TEST_F(Canvases, LieBeforeTheCameraInTheSameSpaceAsTheWorld) {
    Image& image = MakeImage({0, 0, 30, 30}, {0, 0, 1, 0.5f});
    EXPECT_EQ(image.GetPlace().GetRect().width, 30 * Pixel);
    EXPECT_EQ(canvas->GetComponent<RectTransform>()->GetRect().Size(), Vector2(768, 768));
    EXPECT_NEAR(image.GetTransform().GetPosition().x, 50 + 15 * 0.0768f, 1e-4f);
    Frame();
    EXPECT_EQ(At(95, 55), Color32(255, 0, 0));
    EXPECT_NEAR(At(105, 55).b, 127, 1);

    camera->GetTransform().SetPosition({-7, 3, -10});
    // The view is now 2 units high on 100 pixels, so a pixel is 0.02 units. The image changes its
    // place in the world but keeps its pixels, because the canvas follows the camera.
    camera->orthographicSize = 1;
    Frame();
    EXPECT_NEAR(At(105, 55).b, 127, 1);
    EXPECT_NEAR(image.GetTransform().GetPosition().x, -7 + 15 * 0.02f, 1e-4f);

    canvas->isInWorld = true;
    // A canvas in the world stays behind when the camera moves: 0.3 / 0.02 = 15 pixels, so the
    // image now begins at column 115.
    camera->GetTransform().SetPosition({-7.3f, 3, -10});
    Frame();
    EXPECT_EQ(At(105, 55), Color32(255, 0, 0));  // the camera moved on by 15 pixels
    EXPECT_NEAR(At(120, 55).b, 127, 1);
    canvas->SetEnabled(false);
    EXPECT_EQ(At(120, 55), Color32(255, 0, 0));
}

TEST_F(Canvases, OutlastAWindowThatIsPutAway) {
    MakeImage({-20, -20, 40, 40}, Blue);
    // The frame at height 0 must leave nothing broken behind for the one at height 100, which has
    // to show the image as usual.
    for (const int height : {0, 100}) {
        Drawing::Open({.place = Drawing::Place::Memory, .width = 200, .height = height});
        Frame();
    }
    EXPECT_EQ(At(100, 50), Color32(Blue));
}

TEST_F(Canvases, AreSortedLikeAllElseAndWhatLiesOnThemStaysOnThem) {
    auto& sprite = GameObject::Make("sprite", canvas->GetTransform()).AddComponent<SpriteRenderer>();
    sprite.sprite = Sprite::Make(*Texture2D::Make(100, 100, {255, 255, 255}));
    sprite.GetTransform().SetLocalScale({100, 100, 1});  // a panel's units are small
    MakeImage({-10, -10, 20, 20}, Blue);
    Frame();
    EXPECT_EQ(At(100, 50), Color32(Blue));  // it came later
    // Puts the sprite after the image among the canvas's children, so it is drawn over it: within
    // a canvas the order of siblings decides, for sprites too.
    sprite.GetTransform().SetSiblingIndex(1);
    EXPECT_EQ(At(100, 50), Color32(Color::White()));
    auto& toy = GameObject::Make("toy").AddComponent<SpriteRenderer>();
    toy.GetTransform().SetPosition({50, 0});
    toy.sprite = sprite.sprite;
    toy.color = Green;
    toy.SetSortingLayerName("S_DRAGGABLE");
    EXPECT_EQ(At(100, 50), Color32(Color::White()));
    // The canvas is sorted as a whole: its own layer decides whether the toy covers it, and the
    // sprite on it goes along.
    canvas->SetSortingLayerName("S_INTERACTIVE");
    EXPECT_EQ(At(100, 50), Color32(Green));
}

TEST_F(Canvases, ImagesFillTheirRectangleOrAShareOfIt) {
    Image& image = MakeImage({-20, -20, 40, 40}, Blue);
    image.type = ImageType::Filled;
    // From a bird's view: which of the eight directions around the middle are filled, from the bottom on.
    auto filled = [&](FillMethod method, float amount) {
        image.fillMethod = method;
        image.fillAmount = amount;
        std::string around;
        // Goes clockwise in eighths, starting just left of the bottom. A radial share of 0.25 thus
        // fills the first two points and 0.625 the first five, while 2 counts as full.
        for (Vector2 way :
             {Vector2{-3, -10}, {-10, -3}, {-10, 3}, {-3, 10}, {3, 10}, {10, 3}, {10, -3}, {3, -10}})
            around +=
                At(100 + static_cast<int>(way.x), 50 + static_cast<int>(way.y)) == Color32(Blue) ? 'X' : '.';
        return around;
    };
    Frame();
    EXPECT_EQ(filled(FillMethod::Horizontal, 0.5f), "XXXX....");
    EXPECT_EQ(filled(FillMethod::Vertical, 0.5f), "XX....XX");
    EXPECT_EQ(filled(FillMethod::Radial360, 0), "........");
    EXPECT_EQ(filled(FillMethod::Radial360, 0.25f), "XX......");
    EXPECT_EQ(filled(FillMethod::Radial360, 0.625f), "XXXXX...");
    EXPECT_EQ(filled(FillMethod::Radial360, 2), "XXXXXXXX");

    image.sprite = Sprite::Make(*Texture2D::Make(12, 12, {255, 255, 255}), {}, {0, 0}, 200, {4, 4, 4, 4});
    image.sprite->GetTexture()->SetPixel(6, 6, {0, 0, 0});
    image.SetNativeSize();
    EXPECT_EQ(image.GetRect().Size(), Vector2(6, 6));
}

TEST_F(Canvases, AFingerHasOneOwner) {
    Image& image = MakeImage({0, 0, 30, 30}, Blue);
    // Sits on the canvas and not on the image: a press that hits the image is passed up to it,
    // while one beside the image is not heard.
    auto& listener = canvas->GetGameObject().AddComponent<Listener>();
    auto press = [&](Vector2 at) {
        Touch(at, at);
        return listener.Take();
    };
    EXPECT_EQ(press({95, 55}), "");
    EXPECT_EQ(press({110, 55}), "down up click ");
    image.GetTransform().SetLocalScale({0, 0, 0});
    EXPECT_EQ(press({100, 50}), "");
    image.GetTransform().SetLocalScale({1, 1, 1});
    image.raycastTarget = false;
    EXPECT_EQ(press({110, 55}), "");
    image.raycastTarget = true;

    // Ends outside the image, yet the listener still hears it to the end. Having become a drag, it
    // gives no click.
    Touch({110, 55}, {150, 90});
    EXPECT_EQ(listener.Take(), "down begin drag up end ");
    listener.letsGo = true;
    Input::Down(7, {110, 55});
    Frame();
    EXPECT_TRUE(Pointers::IsOnPanel(7));
    Input::Move(7, {150, 90});
    Frame();
    EXPECT_FALSE(Pointers::IsOnPanel(7));
    // Comes back over the image after the finger was let go. The list of words must not grow by
    // this, nor by the release.
    Input::Move(7, {110, 55});
    Frame();
    Input::Up(7);
    Frame();
    EXPECT_EQ(listener.Take(), "down begin drag up end ");
}

TEST_F(Canvases, TellNobodyWhoIsDisabledAndTakeNoSwipeForAClick) {
    GameObject& object = MakeImage({0, 0, 30, 30}, Blue).GetGameObject();
    auto& button = object.AddComponent<Button>();
    auto& disabled = object.AddComponent<Listener>();
    button.onClick += {&disabled, &Listener::Count};
    // Silences the pointer events only. The button still calls Count, since that listener was
    // hooked up directly, so "clicked " comes without "down up click ".
    disabled.SetEnabled(false);
    Input::Down(7, {110, 55});
    Frame();
    Input::Up(7);
    Frame();
    EXPECT_EQ(disabled.Take(), "clicked ");

    Input::Down(7, {110, 55});
    Frame();
    // No frame ever sees the finger on its way, so the distance has to be judged at the release.
    Input::Move(7, {150, 90});  // in the same frame
    Input::Up(7);
    Frame();
    EXPECT_EQ(disabled.Take(), "");
}

TEST_F(Canvases, ButtonsAnswerClicksAndScrollViewsDrags) {
    auto& view = MakeImage({-25, -25, 50, 50}, Green).GetGameObject().AddComponent<ScrollView>();
    Image& content = MakeImage({-25, -25, 50, 200}, Blue, &view.GetTransform());
    view.content = &content.GetPlace();
    // Its middle is 75 pixels below that of the content, which is itself 75 above that of the
    // view. So the button starts at the centre of the screen, from row 40 to 60.
    auto& button = MakeImage({-10, -85, 20, 20}, Color::White(), &content.GetTransform())
                       .GetGameObject()
                       .AddComponent<Button>();
    auto& listener = GameObject::Make("listener").AddComponent<Listener>();
    button.onClick += {&listener, &Listener::Count};
    Touch({100, 50}, {100, 50});
    EXPECT_EQ(listener.Take(), "clicked ");
    button.interactable = false;
    Touch({100, 50}, {100, 50});
    EXPECT_EQ(listener.Take(), "");
    button.interactable = true;

    Input::Down(7, {100, 50});  // on the button: the drag is the list's all the same
    Frame();
    Input::Move(7, {100, 20});
    // Holds the finger still before the release, so the list stays 30 pixels down and the button
    // covers rows 10 to 30. The view ends at row 25.
    Play(0.5f, 0.02f);
    Input::Up(7);
    Play(0.5f, 0.02f);
    EXPECT_EQ(listener.Take(), "");
    EXPECT_EQ(At(100, 28), Color32(Color::White()));
    EXPECT_EQ(At(100, 22), Color32(255, 0, 0));  // cut off
    // Within the button's rectangle but below the view's edge: what is cut off cannot be clicked
    // either.
    Touch({100, 22}, {100, 22});
    EXPECT_EQ(listener.Take(), "");
    Touch({100, 28}, {100, 28});
    EXPECT_EQ(listener.Take(), "clicked ");

    const float before = content.GetTransform().GetLocalPosition().y;
    // The finger travels only 5 pixels, so more than 6 must come from the glide after its release.
    Touch({100, 50}, {100, 45});
    Play(0.2f, 0.02f);
    EXPECT_LT(content.GetTransform().GetLocalPosition().y, before - 6 * Pixel);  // it glides on
    Touch({100, 70}, {100, 0});
    Play(3, 0.02f);
    // The content is 200 pixels high and the view 50, so its middle can lie at most (200 - 50) / 2
    // = 75 pixels below the view's.
    EXPECT_NEAR(content.GetTransform().GetLocalPosition().y, -75 * Pixel, 0.01f);  // up to its end
}

TEST_F(Canvases, AListThatIsClosedInMidSwipeRestsWhenItOpensAgain) {
    Image& window = MakeImage({-25, -25, 50, 50}, Green);
    auto& view = window.GetGameObject().AddComponent<ScrollView>();
    // Centred on the view, so it has 75 pixels of room both ways and no limit could be what holds
    // it still.
    view.content = &MakeImage({-25, -100, 50, 200}, Blue, &window.GetTransform()).GetPlace();
    Input::Down(7, {100, 50});
    Frame();
    Input::Move(7, {100, 60});
    Frame();
    const float before = view.content->GetLocalPosition().y;
    // The finger is raised while the list is closed, so the list gets no ordinary end of the drag.
    // It must not glide on from the old swipe later.
    window.GetGameObject().SetActive(false);
    Input::Up(7);
    Frame();
    window.GetGameObject().SetActive(true);
    Play(0.5f, 0.02f);
    EXPECT_EQ(view.content->GetLocalPosition().y, before);
}
