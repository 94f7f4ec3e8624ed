#include "engine/assets/SceneFile.h"

#include "engine/Log.h"
#include "engine/assets/ObjectReader.h"
#include "engine/objects/Copy.h"

Scene& SceneFile::Load(std::string_view name) {
    std::string path = "scenes/" + std::string(name) + ".json";
    Scene& scene = Scene::Make(std::string(name), path);
    Guarded(&scene, [&] { ObjectReader(path).ReadScene(WrittenValue::Read(path), scene); });
    for (GameObject* root : scene.GetRoots()) FinishLoading(*root);
    Scene::Open(scene);
    return scene;
}
