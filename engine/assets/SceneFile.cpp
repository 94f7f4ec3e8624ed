#include "engine/assets/SceneFile.h"

#include "engine/Log.h"
#include "engine/assets/Assets.h"
#include "engine/assets/ObjectReader.h"
#include "engine/objects/Copy.h"

static std::string PathOf(std::string_view name) { return "scenes/" + std::string(name) + ".json"; }

bool SceneFile::Exists(std::string_view name) {
    try {
        Assets::GetFile(PathOf(name));
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

Scene& SceneFile::Read(std::string_view name) {
    const std::string path = PathOf(name);
    Scene& scene = Scene::Make(std::string(name), path);
    Guarded(&scene, [&] { ObjectReader(path).ReadScene(WrittenValue::Read(path), scene); });
    for (GameObject* root : scene.GetRoots()) FinishLoading(*root);
    return scene;
}

Scene& SceneFile::Load(std::string_view name) {
    Scene& scene = Read(name);
    Scene::Open(scene);
    return scene;
}
