/*
 * Times a full engine step with a particle system in flight against one SDL_RenderGeometry call
 * for an equal number of squares. The system flies for a while first, and the number of particles
 * found then sets the size of the plain side, which stays fixed while the measurement runs. The
 * ratio therefore holds the moving of the particles as well as their drawing.
 */
#include "bench/Bench.h"
#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Device.h"
#include "engine/drawing/Drawing.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "engine/particles/ParticleSystem.h"

namespace {

// A whole frame in which some five thousand fly, against drawing as many squares that stand still.
double FlyAndDraw() {
    Drawing::Open({.place = Drawing::Place::Hidden});
    Scene& scene = Scene::Open("particles");
    GameObject::Make("camera").AddComponent<Camera>().GetTransform().SetPosition({0, 0, -10});
    auto& system = GameObject::Make("system").AddComponent<ParticleSystem>();
    system.rateOverTime = {2500, 2500};
    system.startSize = {0.08f, 0.08f};
    system.gravityModifier = {0.1f, 0.2f};
    // About 3.3 seconds of flight. Measuring at once would time a system that is still filling.
    for (int frame = 0; frame < 200; ++frame) Engine::Step(1 / 60.f);

    const int count = system.GetParticleCount();
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    for (int i = 0; i < count; ++i) {
        for (int index : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + index);
        // In pixels, ten apart and a hundred to a row: square 250 is at (500, 20), and at a width
        // of 8 none overlap.
        const float x = static_cast<float>(i % 100) * 10, y = static_cast<float>(i / 100) * 10;
        // Half transparent, so they have to be blended. The texture coordinates stay empty, as no
        // texture is handed over.
        for (auto [right, up] : {std::pair{0.f, 0.f}, {8.f, 0.f}, {8.f, 8.f}, {0.f, 8.f}})
            vertices.push_back({{x + right, y + up}, {255, 255, 255, 128}, {}});
    }
    const double ratio = Ratio([] { Engine::Step(1 / 60.f); },
                               [&] {
                                   SDL_SetRenderDrawColor(Device::Get(), 0, 0, 0, 255);
                                   SDL_RenderClear(Device::Get());
                                   SDL_RenderGeometry(Device::Get(), nullptr, vertices.data(), count * 4,
                                                      indices.data(), count * 6);
                                   Device::Wait();  // as the engine does
                                   SDL_RenderPresent(Device::Get());
                               });
    Scene::Close(scene);
    Drawing::Close();
    return ratio;
}

const Benchmark particles{"particles-vs-sdl", FlyAndDraw};

}  // namespace
