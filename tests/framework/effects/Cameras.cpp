/*
 * Checks two uses of cameras in a running game: a view that jumps up and down between two heights
 * of a room, and photos of the scene that become sprites. The first group builds its mover and
 * buttons in the fixture, then drives them by taps, direct toggles, pauses and played time, and
 * reads back the camera position, button alpha and the room's slide lock. The second renders
 * through a separate lens camera and judges the results by single pixels, by which objects
 * survive, and by the log.
 */
#include "engine/drawing/Material.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/BoxCollider2D.h"
#include "framework/core/ContextMenu.h"
#include "framework/effects/CameraCapture.h"
#include "framework/rooms/CameraMover.h"
#include "tests/framework/House.h"

// The kitchen has a tall cupboard at its left end. From x = -4 a button leads up.
class Movers : public House {
protected:
    // Start() has to come first, since the current room is asked for right after it. The short
    // Play lets the new objects run before the slide to -4.7, where the tests expect the up
    // button.
    Movers() {
        Start();
        room = rooms->GetCurrentRoom();
        room->xCameraSlidePositions = {-4.2f};
        upButton = &MakeButton("up", {-2, 2});
        downButton = &MakeButton("down", {-2, 14});
        mover = &GameObject::Make("mover").AddComponent<CameraMover>();
        mover->upButton = &upButton->GetGameObject();
        mover->downButton = &downButton->GetGameObject();
        mover->goToY = 12;
        mover->originalY = 3.84f;
        Play(0.1f);
        SlideTo(-4.7f);
    }

    static SpriteRenderer& MakeButton(const std::string& name, Vector2 at) {
        GameObject& button = GameObject::Make(name);
        button.GetTransform().SetPosition(at);
        button.AddComponent<BoxCollider2D>().SetTrigger(true);
        button.AddComponent<SortingGroup>();
        button.AddComponent<Clickable>();
        return button.AddComponent<SpriteRenderer>();
    }
    // Tests compare View() exactly, so the slide needs the played time to end.
    void SlideTo(float x) {
        rooms->MoveCamera(x, true, false);
        Play(0.6f);
    }
    static void Tap(const SpriteRenderer& button) { Hand::Tap(button.GetTransform().GetPosition(), 0.05f); }
    static Vector2 View() { return Camera::GetMain()->GetTransform().GetPosition(); }
    // Only an alpha of exactly 1 counts, so a half-faded button is reported as hidden. "up " keeps
    // its trailing space, and no visible button gives "".
    std::string Shown() const {
        return std::string(upButton->color.a == 1 ? "up " : "") + (downButton->color.a == 1 ? "down" : "");
    }

    Ref<Room> room;
    Ref<SpriteRenderer> upButton, downButton;
    Ref<CameraMover> mover;
};

TEST_F(Movers, LeadUpAndDownAgain) {
    EXPECT_EQ(Shown(), "up ");
    SlideTo(0);
    EXPECT_EQ(Shown(), "");
    Tap(*upButton);  // nobody taps what can't be seen
    EXPECT_FALSE(mover->IsUp());
    SlideTo(-4.7f);
    Tap(*upButton);
    EXPECT_TRUE(mover->IsUp());
    // A toggle during the move must be ignored; otherwise it would turn the camera round and
    // IsUp() would be false.
    mover->ToggleCamera(1);  // it is on its way
    EXPECT_TRUE(mover->IsUp());
    Play(1);
    EXPECT_EQ(View(), Vector2(-4.7f, 12));
    EXPECT_EQ(Shown(), "down");
    EXPECT_TRUE(room->disableSlide);
    Tap(*downButton);
    Play(1);
    EXPECT_EQ(View(), Vector2(-4.7f, 3.84f));
    EXPECT_EQ(Shown(), "up ");
    EXPECT_FALSE(room->disableSlide);

    mover->gotoX = -3;
    // With gotoX set, the buttons still swap but the view stays at its old x and y.
    mover->ToggleCamera(1);
    Play(1.1f);
    EXPECT_EQ(View(), Vector2(-4.7f, 3.84f));
    EXPECT_EQ(Shown(), "down");
}

TEST_F(Movers, ComeDownBeforeASaveAndOtherwiseLeaveTheRoomAlone) {
    // A mover that never went up must not clear this lock on a pause. MoveCamera still slides to
    // -3 despite it.
    room->disableSlide = true;  // its own setting
    SlideTo(-3);
    Engine::Pause();
    Engine::Resume();
    EXPECT_EQ(View().x, -3);
    EXPECT_TRUE(room->disableSlide);

    // Cleared so that a lock found below can come only from the mover.
    room->disableSlide = false;
    for (float played : {0.3f, 1.5f}) {  // on its way, and up
        mover->ToggleCamera(1);
        Play(played);
        // The pause itself must bring the view down, as the checks come before Resume. The time
        // played afterwards shows that no leftover move lifts it again.
        Engine::Pause();
        EXPECT_FALSE(mover->IsUp());
        EXPECT_EQ(View(), Vector2(-3, 3.84f));
        EXPECT_EQ(Shown(), "up ");
        EXPECT_FALSE(room->disableSlide);
        Engine::Resume();
        Play(1.1f);
        EXPECT_EQ(View(), Vector2(-3, 3.84f));
    }
    mover->ToggleCamera(1);
    // Destroying the mover while it is up must also give the slide back.
    DestroyNow(mover);
    EXPECT_FALSE(room->disableSlide);
}

class Photos : public Game {
protected:
    Photos() {
        GameObject::Make("main").AddComponent<Camera>().depth = -1;
        lens->backgroundColor = {0, 1, 0, 1};
        tripod = &GameObject::Make("tripod").AddComponent<CameraCapture>();
    }
    ~Photos() override { Drawing::Close(); }

    static SpriteRenderer& MakePicture(const std::string& name, Color32 color) {
        auto& renderer = GameObject::Make(name).AddComponent<SpriteRenderer>();
        renderer.sprite = Sprite::Make(*Texture2D::Make(256, 128, color), {0, 0, 256, 128}, {0, 0}, 200);
        return renderer;
    }

    // Initialized before the constructor body runs, which already sets its background to green,
    // the colour of empty places in a photo.
    Ref<Camera> lens = &GameObject::Make("lens").AddComponent<Camera>();
    Ref<CameraCapture> tripod;
};

TEST_F(Photos, ReplaceThePictureOfWhatIsNotInThem) {
    lens->GetTransform().SetPosition({0, 0, -10});
    tripod->cam = lens;
    tripod->OnCreated();
    SpriteRenderer &frame = MakePicture("frame", {255, 0, 0}), &bird = MakePicture("bird", {0, 0, 255});
    auto& draggable = frame.GetGameObject().AddComponent<Draggable>();
    bird.GetTransform().SetPosition({0, -5});
    bird.GetTransform().SetLocalScale({10, 10, 1});  // it fills the right half of the view

    Material::worldColor = {0.5f, 0.5f, 0.5f, 1};  // night falls on a photo only when it is looked at
    tripod->Capture(&draggable, ColorFormat::RGBA32, 2);
    Ref<Sprite> first = frame.sprite;
    // The photo takes over the size and pixels per unit of the sprite it replaces, even with 2 as
    // the last argument, so the frame keeps its size in the scene.
    EXPECT_EQ(first->GetRectangle(), (Rect{0, 0, 256, 128}));
    EXPECT_EQ(first->GetPixelsPerUnit(), 200);
    // The bird starts at x = 0, the middle column 128: pixel 20 shows background, pixel 180 the
    // bird. Full 255 values prove that the half-dark worldColor was left out.
    EXPECT_EQ(first->GetTexture()->GetPixel(20, 64), (Color32{0, 255, 0}));
    EXPECT_EQ(first->GetTexture()->GetPixel(180, 64), (Color32{0, 0, 255}));
    EXPECT_TRUE(frame.IsEnabled());
    EXPECT_EQ(frame.GetGameObject().GetDeactivations(), 0);  // or it would fall out of a hand

    Ref<Texture2D> texture = first->GetTexture();
    bird.sprite = first;  // shown elsewhere, too
    // The frame gives up its first photo, but the bird still shows it, so sprite and texture must
    // live on.
    tripod->Capture(&draggable, ColorFormat::RGBA32, 1);
    EXPECT_TRUE(texture);
    // Swaps the two: the bird gets the second photo, the frame the first again. The next capture
    // replaces the first while nothing else shows it, so it is destroyed with its texture, and the
    // bird's stays.
    bird.sprite = std::exchange(frame.sprite, first);
    tripod->Capture(&draggable, ColorFormat::RGBA32, 1);
    EXPECT_FALSE(first || texture);
    EXPECT_TRUE(frame.sprite && bird.sprite);
}

TEST_F(Photos, ShowNoButtonsOfARing) {
    lens->GetTransform().SetPosition({0, 0, -10});
    const SpriteRenderer& button = MakePicture("button", {0, 0, 255});
    auto& ring = button.GetGameObject().AddComponent<ContextMenu>();
    for (const bool isOpen : {true, false}) {  // then it is a picture like any other
        ring.isOpen = isOpen;
        // The capturing object is a temporary that ends with this statement, so the photo must
        // outlive it.
        const Sprite& photo = *ModuleCameraCapture(lens).Capture(8, 8, ColorFormat::RGBA32, 1);
        EXPECT_EQ(photo.GetTexture()->GetPixel(4, 4), isOpen ? Color32(0, 255, 0) : Color32(0, 0, 255));
        EXPECT_TRUE(button.IsEnabled());
    }
}

TEST_F(Photos, AreAsExactAsTheirFormat) {
    // RGB565 keeps the top 5 or 6 bits of a channel: 3 >> 3 and 3 >> 2 are both 0, so the shade is
    // lost. Rounding would fail here, as green 3 * 63 / 255 = 0.74 would become 1.
    lens->backgroundColor = Color32(3, 3, 3);
    for (const auto& [format, shade] :
         {std::pair(ColorFormat::RGBA32, 3), std::pair(ColorFormat::RGB565, 0)}) {
        const Sprite& photo = *ModuleCameraCapture(lens).Capture(8, 8, format, 1);
        EXPECT_EQ(photo.GetTexture()->GetPixel(4, 4), Color32(shade, shade, shade));
    }
}

TEST_F(Photos, NeedACameraAndAPlace) {
    errorsExpected = true;
    auto& toy = GameObject::Make("toy").AddComponent<Draggable>();
    // The three captures get further in turn: no draggable, then no renderer, then no camera. The
    // last must leave the frame its old sprite.
    tripod->Capture(nullptr, ColorFormat::RGBA32, 1);
    tripod->Capture(&toy, ColorFormat::RGBA32, 1);
    EXPECT_TRUE(toy.GetGameObject().IsActive());
    EXPECT_TRUE(log.Has(LogLevel::Warning, "missing SpriteRenderer on draggable: toy"));
    SpriteRenderer& frame = MakePicture("frame", {255, 0, 0});
    tripod->Capture(&frame.GetGameObject().AddComponent<Draggable>(), ColorFormat::RGBA32, 1);
    EXPECT_TRUE(frame.sprite && frame.GetGameObject().IsActive());
    EXPECT_TRUE(log.Has(LogLevel::Error, "ModuleCameraCapture has no Camera refference!"));
}
