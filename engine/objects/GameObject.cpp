/*
 * Makes objects, manages their components and takes them apart in order. Every new object gets its
 * transform first and is linked to its parent or scene before Lifecycle hears of it, so that hooks
 * find it in place. Adding a component or switching the object also ends in Lifecycle, which
 * decides what wakes. Destruction goes the other way: switched off first, then children and
 * components, the transform last.
 */
#include "engine/objects/GameObject.h"

#include <utility>

#include "engine/Log.h"
#include "engine/objects/Lifecycle.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"

void GameObject::Describe(Description<GameObject>& type) {
    type.Extends<Object>()
        .SceneOnly("tag", &GameObject::tag)
        .SceneOnly("layer", &GameObject::layer)
        .SceneOnly("isStatic", &GameObject::isStatic)
        .SceneOnly("active", &GameObject::active)
        .Designers("SetActive", &GameObject::SetActive);
}

GameObject& GameObject::Make(std::string name, Scene* scene) {
    return Make(std::move(name), scene ? scene : &Scene::GetActive(), nullptr);
}

GameObject& GameObject::Make(std::string name, Transform& parent) {
    return Make(std::move(name), nullptr, &parent);
}

GameObject& GameObject::Make(std::string name, Scene* scene, Transform* parent) {
    // The public overloads pass either a parent or a scene, so one of the two is there.
    const Object& home = parent ? static_cast<Object&>(*parent) : *scene;
    if (!home.GetHandle().IsAlive()) throw std::logic_error("Nothing can be made in what was destroyed");
    GameObject& object = *New<GameObject>();
    object.SetName(std::move(name));
    object.scene = scene;
    object.components.reserve(8);
    // No transform is set yet, so AddComponent appends this one, at the front. The object is still
    // inactive in the hierarchy, so nothing wakes until Refresh below.
    object.transform = &object.AddComponent<Transform>();
    object.transform->parent = parent;
    object.transform->Siblings().push_back(object.transform);
    Lifecycle::Refresh(object);
    Lifecycle::ChildrenChanged(parent);
    return object;
}

void GameObject::SetComponentIndex(Component& component, std::size_t index) {
    if (&component == transform || components.at(index) == &component) return;
    // The index counts after the removal: in [T, A, B, C], moving A to 3 gives [T, B, C, A].
    std::erase(components, &component);
    components.insert(components.begin() + std::max<std::size_t>(index, 1), &component);
}

Scene* GameObject::GetScene() const {
    const GameObject* root = this;
    while (const GameObject* parent = root->GetParent()) root = parent;
    return root->scene;
}

GameObject* GameObject::GetParent() const {
    Transform* parent = transform->GetParent();
    return parent ? &parent->GetGameObject() : nullptr;
}

void GameObject::SetActive(bool activate) {
    if (activate == active) return;
    active = activate;
    Lifecycle::Refresh(*this);
}

Component& GameObject::AddComponent(const Type& type) {
    if (!GetHandle().IsAlive()) throw std::logic_error("A destroyed object gets no components");
    if (!type.Is(TypeOf<Component>()))
        throw std::invalid_argument(std::string(type.name.full) + " is no component");
    bool isTransform = transform && type.Is(TypeOf<Transform>());
    // A more derived transform may replace the present one; the same class or a base of it may
    // not.
    if (isTransform && transform->GetType().Is(type))
        throw std::invalid_argument("An object has one transform, from the start");
    if (const Type* needed = type.Details().needed; needed && !GetComponent(*needed)) AddComponent(*needed);
    auto& component = static_cast<Component&>(*Objects::Make(type));
    component.gameObject = this;
    if (isTransform)
        Replace(static_cast<Transform&>(component));
    else
        components.push_back(&component);
    Lifecycle::Added(component);
    return component;
}

void GameObject::Replace(Transform& newTransform) {
    newTransform.TakePlaceOf(*transform);
    components.front() = &newTransform;
    // The pointer changes before the old transform ends, so whoever asks during its farewell gets
    // the new one.
    DestroyNow(std::exchange(transform, &newTransform));
}

Component* GameObject::GetComponent(const Type& type, int index) const {
    for (Component* component : components)
        if (component->GetType().Offers(type) && index-- == 0) return component;
    return nullptr;
}

std::vector<GameObject*> GameObject::GetHierarchy(bool includeInactive) const {
    std::vector<GameObject*> all;
    Collect(all, includeInactive);
    return all;
}

void GameObject::Collect(std::vector<GameObject*>& into, bool includeInactive) const {
    // An inactive object hides its whole branch.
    if (!includeInactive && !activeInHierarchy) return;
    into.push_back(const_cast<GameObject*>(this));
    for (Transform* child : transform->GetChildren()) child->GetGameObject().Collect(into, includeInactive);
}

void GameObject::BeforeDestruction() {
    // With its own flag off, Refresh can only switch off, which is never held back.
    active = false;
    Lifecycle::Refresh(*this);
    while (components.size() > 1 || !transform->children.empty()) {  // their farewells may bring more
        // Copies, because each child takes itself out of the list when it ends.
        for (Transform* child : std::vector(transform->children)) DestroyNow(&child->GetGameObject());
        for (Component* component : std::vector(components))
            if (component != transform) DestroyNow(component);
    }
    // The siblings are found through the transform, so it must outlive this step.
    std::erase(transform->Siblings(), transform);
    DestroyNow(transform);
}
