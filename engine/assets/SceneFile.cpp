/*
 * Reads a scene in one go by running the steps of SceneLoading in a loop, and opens it on request.
 */
#include "engine/assets/SceneFile.h"

#include "engine/Log.h"
#include "engine/assets/Assets.h"
#include "engine/assets/SceneLoading.h"

std::string SceneFile::GetPath(std::string_view name) { return "scenes/" + std::string(name) + ".json"; }

bool SceneFile::Exists(std::string_view name) {
    try {
        Assets::GetFile(GetPath(name));
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

Scene& SceneFile::Read(std::string_view name) {
    Ref<Scene> scene;
    Guarded(nullptr, [&] {
        SceneLoading loading(name);
        // Taken before the steps run, so a step that throws still leaves the scene with what was
        // read so far.
        scene = loading.scene;
        while (loading.ReadSome()) {
        }
    });
    return scene ? *scene : Scene::Make(std::string(name), GetPath(name));  // empty: the log says why
}

Scene& SceneFile::Load(std::string_view name) {
    Scene& scene = Read(name);
    Scene::Open(scene);
    return scene;
}
