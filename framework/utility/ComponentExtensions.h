#pragma once
#include <functional>

#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"

// Takes a component, which stands for its object, or the object itself.
class Place {
public:
    Place(const Component& component) : transform(component.GetTransform()) {}
    Place(const GameObject& object) : transform(object.GetTransform()) {}
    Transform* operator->() const { return &transform; }

private:
    Transform& transform;
};

void SetXPosition(Place place, float value);
void SetYPosition(Place place, float value);
void SetZPosition(Place place, float value);
void SetLocalXPosition(Place place, float value);
void SetLocalYPosition(Place place, float value);
void SetLocalZPosition(Place place, float value);

// Degrees about z; how it is tilted about x and y stays.
void SetRotation(Place place, float degrees);
void SetLocalRotation(Place place, float degrees);
void SetPositionAndRotation(Place place, Vector3 position, float degrees);
void SetLocalPositionAndRotation(Place place, Vector3 position, float degrees);

void SetLocalScale(Place place, float uniformScale);
void SetLocalScale(Place place, Vector2 scale);  // z becomes 1, whatever a 3D scale says

// All keep where the object is in the world. Without a parent it stands at the top of its scene.
void SetParent(Place place, const Component* parent);
void SetParent(Place place, const GameObject* parent);
void SetNullParent(Place place);

// Every object that has a sprite, from this one down.
void SetSpritesActive(Place place, bool active);

Transform* GetNthParent(const Transform& transform, int nth);  // 1 and all below: the direct parent

template <class T>
using Filter = std::function<bool(T&)>;  // an empty one accepts all

// Behind all searches below: the components that are accepted, in the order of their objects.
template <class T>
std::vector<T*> FindAmong(const std::vector<GameObject*>& objects, const Filter<T>& isOk,
                          std::size_t most = SIZE_MAX) {
    std::vector<T*> found;
    for (const GameObject* object : objects)
        for (T* component : object->GetComponents<T>()) {
            if (found.size() == most) return found;
            if (!isOk || isOk(*component)) found.push_back(component);
        }
    return found;
}
template <class T>
T* FindOneAmong(const std::vector<GameObject*>& objects, const Filter<T>& isOk) {
    std::vector<T*> found = FindAmong(objects, isOk, 1);
    return found.empty() ? nullptr : found[0];
}

std::vector<GameObject*> GetAncestors(Place place);                                    // itself first
std::vector<GameObject*> GetObjects(const Scene* scene, bool includeInactive = true);  // none when not loaded

template <class T>
T* GetComponentWhere(Place place, const Filter<T>& shouldAccept) {
    return FindOneAmong({&place->GetGameObject()}, shouldAccept);
}
template <class T>
T* GetFirstComponentInParent(Place place, const Filter<T>& isOk) {
    return FindOneAmong(GetAncestors(place), isOk);
}
template <class T>
std::vector<T*> FindAllComponentsOfTypeRecursive(Place place, const Filter<T>& isOk = {}) {
    return FindAmong(place->GetGameObject().GetHierarchy(), isOk);
}
template <class T>
void ComponentsSetActive(Place place, bool enabled, const Filter<T>& shouldSet = {}) {
    for (T* component : FindAmong({&place->GetGameObject()}, shouldSet)) component->SetEnabled(enabled);
}

template <class T>
T* FindComponent(const Scene* scene, const Filter<T>& isOk = {}) {
    return FindOneAmong(GetObjects(scene), isOk);
}
template <class T>
std::vector<T*> FindComponents(const Scene* scene, const Filter<T>& isOk = {}) {
    return FindAmong(GetObjects(scene), isOk);
}
template <class T>
std::vector<T*> FindComponents(const Scene* scene, std::same_as<bool> auto includeInactive) {
    return FindAmong<T>(GetObjects(scene, includeInactive), {});
}
