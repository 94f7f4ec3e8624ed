/*
 * Renders one masked scene through one camera into two pictures that differ in height alone. A
 * ratio near 1 means that masking costs the same however high the picture is, and one near 10 that
 * the cost grows with its rows.
 */
#include "bench/Bench.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"

namespace {

// Forty sprites under a mask, in a high picture against one with a tenth of its rows. Both are but a few
// pixels wide, or filling them would hide what is measured.
double DrawMasked() {
    Drawing::Open({.place = Drawing::Place::Hidden});
    Scene& scene = Scene::Open("masks");
    auto& camera = GameObject::Make("camera").AddComponent<Camera>();
    camera.GetTransform().SetPosition({0, 0, -10});

    Texture2D* disc = Texture2D::Make(200, 200);
    // Indices 0 to 199 have their middle at 99.5. Pixel (0, 100) is about 99.5 away from it and is
    // filled, while the corner (0, 0), about 140.7 away, is left as it was.
    for (int x = 0; x < 200; ++x)
        for (int y = 0; y < 200; ++y)
            if (Vector2{x - 99.5f, y - 99.5f}.Length() < 100) disc->SetPixel(x, y, {255, 255, 255});
    auto& mask = GameObject::Make("mask").AddComponent<SpriteMask>();
    mask.sprite = Sprite::Make(*disc);
    mask.GetTransform().SetLocalScale({3, 3, 1});
    Sprite* square = Sprite::Make(*Texture2D::Make(8, 8, {255, 255, 255}), {}, {0.5f, 0.5f}, 1);
    for (int i = 0; i < 40; ++i) {
        auto& renderer = GameObject::Make("sprite").AddComponent<SpriteRenderer>();
        renderer.sprite = square;
        renderer.maskInteraction = SpriteMaskInteraction::VisibleInsideMask;
        // Angles from 0 to 39, so that no two sprites lie alike.
        renderer.GetTransform().SetAngle(static_cast<float>(i));
    }
    RenderTexture *high = RenderTexture::Make(4, 2000), *low = RenderTexture::Make(4, 200);
    auto drawInto = [&](RenderTexture* picture) {
        // Set before each Render, for the camera still holds the other picture when the sides take
        // turns.
        camera.targetTexture = picture;
        camera.Render();
    };
    const double ratio = Ratio([&] { drawInto(high); }, [&] { drawInto(low); });
    Scene::Close(scene);
    Drawing::Close();
    return ratio;
}

const Benchmark masks{"masks-at-ten-times-the-rows", DrawMasked};

}  // namespace
