#pragma once
#include <functional>
#include <span>
#include <string_view>

#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"

// How the functions below take an object: itself, or one of its components, which stands for it.
class TransformOf {
public:
    TransformOf(const Component& component) : transform(component.GetTransform()) {}
    TransformOf(const GameObject& object) : transform(object.GetTransform()) {}
    Transform* operator->() const { return &transform; }

private:
    Transform& transform;
};

void SetXPosition(TransformOf object, float value);
void SetYPosition(TransformOf object, float value);
void SetZPosition(TransformOf object, float value);
void SetLocalXPosition(TransformOf object, float value);
void SetLocalYPosition(TransformOf object, float value);
void SetLocalZPosition(TransformOf object, float value);

// Degrees about z; how it is tilted about x and y stays.
void SetRotation(TransformOf object, float degrees);
void SetLocalRotation(TransformOf object, float degrees);
void SetPositionAndRotation(TransformOf object, Vector3 position, float degrees);
void SetLocalPositionAndRotation(TransformOf object, Vector3 position, float degrees);

void SetLocalScale(TransformOf object, float uniformScale);
void SetLocalScale(TransformOf object, Vector2 scale);  // z becomes 1, whatever a 3D scale says

// All keep where the object is in the world. Without a parent it stands at the top of its scene.
void SetParent(TransformOf object, const Component* parent);
void SetParent(TransformOf object, const GameObject* parent);
void SetNullParent(TransformOf object);

// Every object that has a sprite, from this one down.
void SetSpritesActive(TransformOf object, bool active);

int IndexOnGameObject(const Component& component);  // among all components of its object

Transform& NeedChild(TransformOf object, std::size_t index);   // a missing one is an error that tells whose
Transform* GetNthParent(const Transform& transform, int nth);  // 1 and all below: the direct parent

template <class T>
using ComponentFilter = std::function<bool(T&)>;  // an empty one accepts all

// Those that are accepted, in their order.
template <class T>
std::vector<T*> FindAccepted(std::vector<T*> components, const ComponentFilter<T>& isOk) {
    if (isOk) std::erase_if(components, [&](T* component) { return !isOk(*component); });
    return components;
}
template <class T>
T* FindFirstAccepted(const std::vector<T*>& components, const ComponentFilter<T>& isOk) {
    for (T* component : components)
        if (!isOk || isOk(*component)) return component;
    return nullptr;
}

template <class T>
T* GetComponentWhere(TransformOf object, const ComponentFilter<T>& shouldAccept) {
    return FindFirstAccepted(object->GetGameObject().GetComponents<T>(), shouldAccept);
}
template <class T>
T* GetFirstComponentInParent(TransformOf object, const ComponentFilter<T>& isOk) {
    for (const GameObject* holder = &object->GetGameObject(); holder; holder = holder->GetParent())
        if (T* found = GetComponentWhere(*holder, isOk)) return found;
    return nullptr;
}
// Its own first, then those of what holds it; of active objects only.
template <class T>
std::vector<T*> GetComponentsInParent(TransformOf object) {
    std::vector<T*> all;
    for (const GameObject* holder = &object->GetGameObject(); holder; holder = holder->GetParent())
        if (holder->IsActiveInHierarchy())
            std::ranges::copy(holder->GetComponents<T>(), std::back_inserter(all));
    return all;
}
template <class T>
std::vector<T*> FindAllComponentsOfTypeRecursive(TransformOf object, const ComponentFilter<T>& isOk = {}) {
    return FindAccepted(object->GetGameObject().GetComponentsInChildren<T>(true), isOk);
}
template <class T>
void ComponentsSetActive(TransformOf object, bool enabled, const ComponentFilter<T>& shouldSet = {}) {
    for (T* component : FindAccepted(object->GetGameObject().GetComponents<T>(), shouldSet))
        component->SetEnabled(enabled);
}

// Where the functions below look: in one scene, in none when it is not loaded, or in all of Scene::GetOpen().
class Scenes {
public:
    Scenes(const Scene* scene) : one(scene), all(&one, scene ? 1 : 0) {}
    Scenes(const std::vector<Scene*>& scenes) : all(scenes) {}
    Scenes(const Scenes&) = delete;
    auto begin() const { return all.begin(); }
    auto end() const { return all.end(); }

private:
    const Scene* one = nullptr;
    std::span<const Scene* const> all;
};

std::vector<GameObject*> GetObjects(const Scenes& scenes, bool includeInactive = true);

template <class T>
std::vector<T*> FindComponents(const Scenes& scenes, std::same_as<bool> auto includeInactive) {
    std::vector<T*> all;
    for (const GameObject* object : GetObjects(scenes, includeInactive))
        for (T* component : object->GetComponents<T>()) all.push_back(component);
    return all;
}
template <class T>
std::vector<T*> FindComponents(const Scenes& scenes, const ComponentFilter<T>& isOk = {}) {
    return FindAccepted(FindComponents<T>(scenes, true), isOk);
}
template <class T>
T* FindComponent(const Scenes& scenes, const ComponentFilter<T>& isOk = {}) {
    return FindFirstAccepted(FindComponents<T>(scenes, true), isOk);
}
template <class T>
T* FindComponent(const Scenes& scenes, std::same_as<bool> auto includeInactive) {
    return FindFirstAccepted<T>(FindComponents<T>(scenes, includeInactive), {});
}
template <class T>
T* FindNamed(const Scenes& scenes, std::string_view name, bool includeInactive = true) {
    return FindFirstAccepted<T>(FindComponents<T>(scenes, includeInactive),
                                [name](const T& found) { return found.GetName() == name; });
}
