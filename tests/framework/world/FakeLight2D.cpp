/*
 * Draws a camera's plain background through two materials and compares single pixels with
 * worked-out colours. The first material tints the picture, the second lays a coloured copy of it
 * over the result. The light has to survive a new window size and being switched off and on, and
 * must leave the topmost sorting layer alone.
 */
#include "framework/world/FakeLight2D.h"

#include "engine/drawing/Material.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "tests/Screen.h"

namespace {

Ref<Material> MakeMaterial(Color color) {
    Material* material = Material::Make(*Shader::Find("any"), "tint");
    material->Set(Shader::PropertyToID("color"), color);
    return material;
}

// One camera with a plain colour, in coloured light.
class ColouredLight : public Screen {
protected:
    ColouredLight() : Screen(64, 32) {
        camera.backgroundColor = {0.8f, 0.4f, 0.2f, 1};
        light.ColorMaterial = MakeMaterial({1, 0.5f, 1, 1});
        light.BlitMaterial = MakeMaterial({0, 0, 1, 0.5f});
    }

    // The camera is declared before the light because the light is added to the camera's object;
    // both exist before the constructor's body sets their colours.
    Camera& camera = GameObject::Make("camera").AddComponent<Camera>();
    FakeLight2D& light = camera.GetGameObject().AddComponent<FakeLight2D>();
};

}  // namespace

TEST_F(ColouredLight, TintsThePictureAndLaysAnotherOverIt) {
    // Red is 0.8 * 1, half covered by a copy without red: 0.4 * 255 = 102. Green is 0.4 * 0.5 =
    // 0.2, halved to 0.1, about 25. Blue stays at 0.2, or 51, since the copy keeps it. Rounding on
    // the way explains the tolerance.
    const auto expectLight = [this] {
        const Color32 seen = At(5, 5);
        EXPECT_NEAR(seen.r, 102, 2);
        EXPECT_NEAR(seen.g, 25, 2);
        EXPECT_NEAR(seen.b, 51, 2);
        EXPECT_EQ(Camera::GetMain(), &camera);
    };
    expectLight();
    Drawing::Close();  // the window gets another size, and may lose its pictures
    Drawing::Open({.place = Drawing::Place::Memory, .width = 20, .height = 70});
    Drawing::Draw();
    expectLight();
    // The far corner of the new size lies outside the old height of 32, so the light must have
    // taken on the new size.
    EXPECT_EQ(At(19, 69), At(5, 5));
    light.SetEnabled(false);
    EXPECT_EQ(At(5, 5), (Color32{204, 102, 51}));
    light.SetEnabled(true);
    expectLight();
    DestroyNow(&light);
    EXPECT_EQ(At(5, 5), (Color32{204, 102, 51}));
}

TEST_F(ColouredLight, LeavesMenusTheirOwnColours) {
    auto& sign = GameObject::Make("sign").AddComponent<SpriteRenderer>();
    sign.sprite = Sprite::Make(*Texture2D::Make(100, 100, {255, 255, 255}));
    sign.GetTransform().SetPosition({0, 0, 5});
    for (const char* layer : {"S_DRAGGABLE", "S_OVERLAY"}) {
        sign.SetSortingLayerName(layer);
        // The pixel is the middle of the 64 by 32 picture, where the white sign lies. It may stay
        // pure white in the frontmost layer alone; in the other layer the light must change it.
        EXPECT_EQ(At(32, 16) == (Color32{255, 255, 255}), layer == SortingLayers::BackToFront.back())
            << layer;
    }
}
