/*
 * Photographs an object made of coloured pictures, checks single pixels of the result, and checks
 * that the game is left as it was: the object's place, the main camera, the scene's roots and the
 * screen. Capturing needs a main camera, so the tests make one first, except where its absence is
 * tested.
 */
#include "framework/utility/GameObjectCapture.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "tests/Screen.h"

namespace {

class Captures : public Screen {
protected:
    Captures() : Screen(100, 50) {}

    // A picture of one colour that covers this much of the world.
    static SpriteRenderer& Picture(GameObject& parent, Rect covered, Color32 color) {
        GameObject& object = GameObject::Make("picture", parent.GetTransform());
        // Set in world terms after the parent is known, so the crab's own place does not shift the
        // covered area.
        object.GetTransform().SetPosition(Vector3(covered.Center()));
        SpriteRenderer& renderer = object.AddComponent<SpriteRenderer>();
        Texture2D& texture = *Texture2D::Make(4, 4, color);
        // Four pixels at four per unit make a picture one unit wide, so the scale below equals the
        // covered size.
        renderer.sprite = Sprite::Make(texture, {0, 0, 4, 4}, {0.5f, 0.5f}, 4);
        object.GetTransform().SetLocalScale({covered.width, covered.height, 1});
        return renderer;
    }
    static Camera& MakeMainCamera() {
        Camera& camera = GameObject::Make("camera").AddComponent<Camera>();
        camera.GetTransform().SetPosition({5, 5, -10});
        return camera;
    }

    GameObject& crab = GameObject::Make("Crab");
};

}  // namespace

TEST_F(Captures, ShowAnObjectAndPutItBack) {
    Camera& main = MakeMainCamera();
    crab.GetTransform().SetPosition({0.1f, 0.7f, 3});
    Vector3 home = crab.GetTransform().GetPosition();
    Picture(crab, {-1, -2, 2, 2}, {255, 0, 0});
    Picture(crab, {1, 0, 2, 1}, {0, 0, 255});
    // Red spans x -1..1 and y -2..0, blue x 1..3 and y 0..1; together they are 4 wide and 3 high.
    EXPECT_EQ(GameObjectCapture::CalculateSpritesView(crab), (Rect{-1, -2, 4, 3}));

    Texture2D* photograph = GameObjectCapture::Capture(40, 30, crab);
    EXPECT_EQ(photograph->GetName(), "photograph ofCrab");
    EXPECT_EQ(photograph->GetWidth(), 40);
    // 40 by 30 pixels for 4 by 3 units is 10 per unit. Pixel (37, 27) is at about (2.7, 0.7), in
    // the blue; (37, 2) lies below the blue and right of the red.
    EXPECT_EQ(photograph->GetPixel(2, 2), (Color32{255, 0, 0}));
    EXPECT_EQ(photograph->GetPixel(37, 27), (Color32{0, 0, 255}));
    EXPECT_EQ(photograph->GetPixel(37, 2).a, 0);
    EXPECT_EQ(crab.GetTransform().GetPosition(), home);
    EXPECT_EQ(Camera::GetMain(), &main);

    // A wide view on a square: the width decides, and the rest stays empty.
    photograph = GameObjectCapture::Capture(40, 40, crab, Vector2{500, 500});
    // Three units of height fill 30 of the 40 rows, leaving 5 empty at each end, so row 2 is empty
    // and row 8 is red.
    EXPECT_EQ(photograph->GetPixel(2, 2).a, 0);
    EXPECT_EQ(photograph->GetPixel(2, 8), (Color32{255, 0, 0}));
}

TEST_F(Captures, NeedAMainCamera) {
    EXPECT_THROW(GameObjectCapture::Capture(10, 10, crab), std::logic_error);
    // The failed capture leaves no object behind: the crab is the only root.
    EXPECT_EQ(Scene::GetActive().GetRoots().size(), 1u);
    MakeMainCamera();
    EXPECT_EQ(GameObjectCapture::Capture(10, 10, crab)->GetPixel(5, 5).a, 0);
}

TEST_F(Captures, LeaveTheScreenAsItWas) {
    MakeMainCamera().backgroundColor = {0, 1, 0, 1};
    GameObjectCapture::Capture(40, 30, crab);
    Play(1 / 60.f);
    EXPECT_EQ(Drawing::GetScreenSize(), Vector2Int(100, 50));
    // This corner lies outside 40 by 30, so it would show if the photograph's size had stuck.
    EXPECT_EQ(At(99, 49), (Color32{0, 255, 0}));
}
