/*
 * Reads scenes in steps so that the game can go on. Begin puts a loading into underWay, and each
 * RunAll lets it do one ReadSome, which first makes objects and then sets fields. When nothing is
 * left, Run opens the scene as soon as allowActivation is true, and the loading leaves the list.
 */
#include "engine/assets/SceneLoading.h"

#include <stdexcept>

#include "engine/Log.h"
#include "engine/assets/SceneFile.h"
#include "engine/objects/Copy.h"

namespace {
constexpr std::size_t ComponentsInStep = 100;
std::vector<std::shared_ptr<SceneLoading>> underWay;

std::vector<WrittenValue> ReadObjects(const std::string& path) {
    const WrittenValue written = WrittenValue::Read(path);
    if (const WrittenValue* list = written.Find("objects")) return list->GetList();
    throw std::invalid_argument(path + ": A scene has a list \"objects\"");
}

}  // namespace

std::shared_ptr<SceneLoading> SceneLoading::Begin(std::string_view name, Place place) {
    return underWay.emplace_back(std::make_shared<SceneLoading>(name, place));
}

// The order of the members counts: the file is read before a scene is made, and reader takes its
// path from that scene.
SceneLoading::SceneLoading(std::string_view name, Place place)
    : objects(ReadObjects(SceneFile::GetPath(name))),
      scene(&Scene::Make(std::string(name), SceneFile::GetPath(name))),
      place(place),
      reader(scene->GetPath()) {}

float SceneLoading::GetProgress() const {
    if (IsDone()) return 1;
    if (isRead) return 0.9f;
    // With 9 objects, 5 of them read, this gives 0.9 * 5 / 10 = 0.45.
    const std::size_t all = objects.size() + 1;  // the last step sets fields
    return 0.9f * static_cast<float>(objectsRead) / static_cast<float>(all);
}

void SceneLoading::RunAll() {
    // Goes over a copy, since objects that wake in an opened scene may call Begin and change
    // underWay.
    for (const std::shared_ptr<SceneLoading>& loading : std::vector(underWay)) loading->Run();
    std::erase_if(underWay, [](const auto& loading) { return loading->IsDone(); });
}

void SceneLoading::Run() {
    if (IsDone() || (!isRead && ReadSome())) return;
    isRead = true;
    if (allowActivation) Guarded(scene, [this] { Open(); });
}

bool SceneLoading::ReadSome() {
    if (objectsRead < objects.size()) {
        // Counted in components, but no object is split: from 250 on, the step ends at 350 or a
        // little above.
        const std::size_t enough = reader.CountComponents() + ComponentsInStep;
        // objectsRead goes up before AddObject can throw, so a bad object is not tried again.
        while (objectsRead < objects.size() && reader.CountComponents() < enough)
            Guarded(scene, [this] { reader.AddObject(objects[objectsRead++], *scene); });
        return true;
    }
    if (reader.SetFields(ComponentsInStep)) return true;
    for (GameObject* root : scene->GetRoots()) FinishLoading(*root);
    return false;
}

void SceneLoading::Open() {
    // Set first, so an error below does not make the next frame open the scene again.
    isDone = true;
    if (place == Place::InsteadOfOthers) {
        const std::vector<Scene*> before = Scene::GetOpen();
        for (const Ref<Scene>& other : std::vector<Ref<Scene>>(before.begin(), before.end()))
            if (other && other != &Scene::Lasting()) Scene::Close(*other);
    }
    Scene::Open(*scene);
    if (place == Place::InsteadOfOthers) Scene::SetActive(*scene);
}
