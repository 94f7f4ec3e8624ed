/*
 * Compares reading a scene from JSON with building the same toys through the object calls.
 * LoadToys writes the file into a temporary folder, points Assets there while Ratio runs, and
 * afterwards sets the folder back and removes the files. Each timed call also closes its scene, so
 * that scenes do not pile up from turn to turn.
 */
#include <filesystem>
#include <fstream>

#include "bench/Bench.h"
#include "engine/assets/Assets.h"
#include "engine/assets/SceneFile.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Transform.h"
#include "engine/physics/BoxCollider2D.h"

namespace {

constexpr int Count = 1000;

void WriteScene(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder / "scenes");
    std::ofstream file(folder / "scenes/toys.json");
    // Room comes first and without a comma, so that each toy can begin with one and the list stays
    // valid JSON.
    file << R"({"objects": [{"name": "Room"})";
    for (int i = 0; i < Count; ++i)
        file
            << ",\n{\"name\": \"Toy " << i << "\", \"position\": [" << i % 40 << ", " << i / 40
            << R"(], "SpriteRenderer": {"color": "#FF8000", "sortingOrder": 2}, "BoxCollider2D": {"size": [1, 2]}})";
    file << "]}";
}

void MakeScene() {
    Scene& scene = Scene::Open("toys");
    // Must match WriteScene toy by toy: number 85 is at (5, 2) in both, and #FF8000 there is {1,
    // 0.5, 0} here, to within rounding.
    for (int i = 0; i < Count; ++i) {
        GameObject& toy = GameObject::Make("Toy " + std::to_string(i), &scene);
        toy.GetTransform().SetLocalPosition({i % 40 * 1.f, i / 40 * 1.f});
        auto& renderer = toy.AddComponent<SpriteRenderer>();
        renderer.color = {1, 0.5f, 0, 1};
        renderer.sortingOrder = 2;
        toy.AddComponent<BoxCollider2D>().SetSize({1, 2});
    }
    Scene::Close(scene);
    // The loading side ends with the same two calls, so both pay for clearing up.
    Objects::EndOfFrame(0);
}

// A scene of 1,000 toys read from its file, against the same toys made by code.
double LoadToys() {
    std::filesystem::path folder = std::filesystem::temp_directory_path() / "scene-load";
    WriteScene(folder);
    Assets::SetFolder(folder);
    double ratio = Ratio(
        [] {
            Scene::Close(SceneFile::Load("toys"));
            Objects::EndOfFrame(0);
        },
        MakeScene);
    Assets::SetFolder("assets");
    std::filesystem::remove_all(folder);
    return ratio;
}

const Benchmark loading{"scene-load-vs-code", LoadToys};

}  // namespace
