/*
 * Keeps the list of open scenes, the active one and the roots of each scene. A scene from Make
 * stays out of the list; Open puts it in before it refreshes the roots, and Close takes it out
 * before it destroys them. A root's own scene pointer must agree with the list it stands in, so
 * Take changes both before the refresh.
 */
#include "engine/objects/Scene.h"

#include "engine/objects/Lifecycle.h"
#include "engine/objects/Transform.h"

namespace {
std::vector<Scene*> open;
Ref<Scene> active;
}  // namespace

Scene& Scene::Open(std::string name, std::string path) {
    Scene& scene = Make(std::move(name), std::move(path));
    Open(scene);
    return scene;
}

Scene& Scene::Make(std::string name, std::string path) {
    Scene& scene = *New<Scene>();
    scene.SetName(std::move(name));
    scene.path = std::move(path);
    return scene;
}

void Scene::Open(Scene& scene) {
    HooksHeld held;
    scene.isOpen = true;
    open.push_back(&scene);
    if (!active) active = &scene;
    for (GameObject* root : scene.GetRoots()) Lifecycle::Refresh(*root);
}

void Scene::Close(Scene& scene) {
    if (std::erase(open, &scene) == 0) return;  // its own objects' farewell may ask again
    scene.isOpen = false;
    if (active == &scene) active = open.empty() ? nullptr : open.front();
    while (!scene.roots.empty())  // their farewells may bring more
        for (GameObject* root : scene.GetRoots()) DestroyNow(root);
    DestroyNow(&scene);
}

const std::vector<Scene*>& Scene::GetOpen() { return open; }

Scene* Scene::Find(std::string_view nameOrPath) {
    for (Scene* scene : open)
        if (scene->GetName() == nameOrPath || scene->path == nameOrPath) return scene;
    return nullptr;
}

// Open makes the new scene active because none is, so the next call returns the same one.
Scene& Scene::GetActive() { return active ? *active : Open("Untitled"); }
void Scene::SetActive(Scene& scene) { active = &scene; }

Scene& Scene::Lasting() {
    static Ref<Scene> lasting;
    if (!lasting) lasting = &Open("Lasting");
    return *lasting;
}

Scene& Scene::Backstage() {
    static Ref<Scene> backstage;
    if (!backstage) backstage = &Make("Backstage");
    return *backstage;
}

// A copy, so that the loops in Open and Close aren't disturbed when the scene's own list changes
// under them.
std::vector<GameObject*> Scene::GetRoots() const {
    std::vector<GameObject*> all;
    for (Transform* root : roots) all.push_back(&root->GetGameObject());
    return all;
}

void Scene::Take(GameObject& root) {
    // Below a parent, root.scene is null; becoming a root fills it for the lines below.
    root.GetTransform().SetParent(nullptr);
    if (root.scene == this || !root.GetHandle().IsAlive()) return;
    std::erase(root.scene->roots, &root.GetTransform());
    roots.push_back(&root.GetTransform());
    root.scene = this;
    Lifecycle::Refresh(root);
}
