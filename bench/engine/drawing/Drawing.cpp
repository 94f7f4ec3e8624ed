/*
 * Measures how long the engine takes to draw thousands of sprites compared with a single
 * SDL_RenderGeometry call for as many squares of the same texture. The vertices of the plain side
 * are worked out once, before the clock starts, so it bears none of the cost of finding out what
 * to draw and where.
 */
#include "engine/drawing/Drawing.h"
#include "bench/Bench.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Device.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"

namespace {

constexpr int Count = 5000;

// Small ones, or filling their pixels would hide what is measured.
double DrawSprites() {
    Drawing::Open({.place = Drawing::Place::Hidden});
    Scene& scene = Scene::Open("drawing");
    auto& camera = GameObject::Make("camera").AddComponent<Camera>();
    camera.GetTransform().SetPosition({0, 0, -10});
    Texture2D* texture = Texture2D::Make(8, 8, {255, 255, 255});
    Sprite* sprite = Sprite::Make(*texture);

    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    for (int i = 0; i < Count; ++i) {
        // A hundred to a row, a tenth of a unit apart: sprite 250 is at (0, -2.3).
        Vector3 place{static_cast<float>(i % 100) / 10 - 5, static_cast<float>(i / 100) / 10 - 2.5f};
        auto& renderer = GameObject::Make("sprite").AddComponent<SpriteRenderer>();
        renderer.sprite = sprite;
        renderer.GetTransform().SetPosition(place);

        // The plain side knows no camera, so its squares are placed in pixels, eight wide like the
        // texture.
        Vector2 corner = camera.WorldToScreen(place);
        // Two triangles share corners 0 and 2, so six indices need four vertices: sprite 3 uses
        // vertices 12 to 15.
        for (int index : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + index);
        for (auto [x, y] : {std::pair{0.f, 0.f}, {1.f, 0.f}, {1.f, 1.f}, {0.f, 1.f}})
            vertices.push_back({{corner.x + 8 * x, corner.y + 8 * y}, {255, 255, 255, 255}, {x, y}});
    }

    double ratio = Ratio(Drawing::Draw, [&] {
        SDL_SetRenderDrawColor(Device::Get(), 0, 0, 0, 255);
        SDL_RenderClear(Device::Get());
        SDL_RenderGeometry(Device::Get(), Device::Upload(*texture).texture, vertices.data(), Count * 4,
                           indices.data(), Count * 6);
        Device::Wait();  // as the engine does
        SDL_RenderPresent(Device::Get());
    });
    Scene::Close(scene);
    Drawing::Close();
    return ratio;
}

const Benchmark drawing{"draw-vs-sdl", DrawSprites};

}  // namespace
