/*
 * Defines the base of all that can be attached to a GameObject, and the templates that search
 * objects for components by type. HooksOf works out at compile time which hooks a class overrides,
 * and Has tests bits of that kind in the component's Type, without calling a hook. GameObject and
 * Lifecycle are friends and so reach the owner, the flags and the slots.
 */
#pragma once
#include "engine/objects/GameObject.h"

struct Collision2D;
class Collider2D;

// What game code is made of. The engine calls the hooks, in this order over an object's life.
class Component : public Object {
public:
    static void Describe(Description<Component>& type);

    // Once, when the object is first active. All fields hold their values from scene data or a save by then.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnFirstFrame() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    virtual void OnChildrenChanged() {}
    virtual void OnCollisionBegan(const Collision2D&) {}
    virtual void OnTriggerEntered(Collider2D&) {}
    virtual void OnTriggerLeft(Collider2D&) {}
    virtual void OnApplicationPaused() {}
    virtual void OnApplicationResumed() {}
    virtual void OnApplicationFocus([[maybe_unused]] bool hasFocus) {}  // when that changes

    // gameObject is still null while a constructor runs, so this and all that goes through it,
    // such as GetName, must wait for a hook.
    GameObject& GetGameObject() const { return *gameObject; }
    Transform& GetTransform() const { return gameObject->GetTransform(); }
    const std::string& GetName() const override { return gameObject->GetName(); }
    // Renames the whole object, as a component has no name of its own.
    void SetName(std::string name) override;
    int GetHideFlags() const override { return Object::GetHideFlags() | gameObject->GetHideFlags(); }

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enable);
    // IsEnabled tells just the component's own switch; this one also asks whether the object is
    // active.
    bool IsActiveAndEnabled() const { return enabled && gameObject->IsActiveInHierarchy(); }
    bool Has(std::uint32_t hook) const { return GetType().hooks & hook; }

    template <class T>
    T* GetComponent() const {
        return gameObject->GetComponent<T>();
    }
    // For what has to be there: where GetComponent gives null, this ends in ThrowMissing.
    template <class T>
    T& Need() const {
        return gameObject->Need<T>();
    }

protected:
    void BeforeDestruction() override;

    // Writing it directly changes just the flag; SetEnabled also refreshes the lifecycle.
    bool enabled = true;

private:
    friend class GameObject;
    friend class Lifecycle;

    GameObject* gameObject = nullptr;
    // OnDestroyed runs only after isCreated was set, and hasEnded keeps it to one call.
    bool isCreated = false, isOn = false, isStarted = false, hasEnded = false;
    int updateSlot = -1, lateUpdateSlot = -1;
};

// One bit each, so that a set of them fits one number: Update and LateUpdate together are 3.
struct Hooks {
    enum : std::uint32_t {
        Update = 1,
        LateUpdate = 2,
        ChildrenChanged = 4,
        Collision = 8,
        // Stands for both trigger hooks; overriding either sets it. Pause likewise covers pausing
        // and resuming.
        Trigger = 16,
        Pause = 32,
        Focus = 64
    };
};

template <std::derived_from<Component> T>
inline constexpr std::uint32_t HooksOf<T> = [] {
    // A pointer to a member has the type of the class that declares it. If T has no OnUpdate of
    // its own, &T::OnUpdate is a pointer into Component and the types are the same; an override in
    // T or in a class between makes them differ. The hooks must be public in T and not overloaded,
    // or this does not compile.
    auto overrides = [](auto own, auto base) { return !std::is_same_v<decltype(own), decltype(base)>; };
    std::uint32_t hooks = 0;
    if (overrides(&T::OnUpdate, &Component::OnUpdate)) hooks |= Hooks::Update;
    if (overrides(&T::OnLateUpdate, &Component::OnLateUpdate)) hooks |= Hooks::LateUpdate;
    if (overrides(&T::OnChildrenChanged, &Component::OnChildrenChanged)) hooks |= Hooks::ChildrenChanged;
    if (overrides(&T::OnCollisionBegan, &Component::OnCollisionBegan)) hooks |= Hooks::Collision;
    if (overrides(&T::OnTriggerEntered, &Component::OnTriggerEntered)) hooks |= Hooks::Trigger;
    if (overrides(&T::OnTriggerLeft, &Component::OnTriggerLeft)) hooks |= Hooks::Trigger;
    if (overrides(&T::OnApplicationPaused, &Component::OnApplicationPaused)) hooks |= Hooks::Pause;
    if (overrides(&T::OnApplicationResumed, &Component::OnApplicationResumed)) hooks |= Hooks::Pause;
    if (overrides(&T::OnApplicationFocus, &Component::OnApplicationFocus)) hooks |= Hooks::Focus;
    return hooks;
}();

// The look-ups of GameObject, which knows no components yet.

template <class T>
T* GameObject::GetComponent() const {
    // The first in the list wins, so the order matters where two components fit.
    for (Component* component : components)
        if (T* found = As<T>(component)) return found;
    return nullptr;
}

template <class T>
T& GameObject::Need() const {
    if (T* found = GetComponent<T>()) return *found;
    // Must not come back, as there is nothing to return after it.
    ThrowMissing(NameOf<T>, GetName());
}

template <class T>
std::vector<T*> GameObject::GetComponents() const {
    std::vector<T*> all;
    for (Component* component : components)
        if (T* found = As<T>(component)) all.push_back(found);
    return all;
}

template <class T>
T* GameObject::GetComponentInParent(bool includeInactive) const {
    // Begins with this object itself. An inactive one is passed over but does not end the search.
    for (const GameObject* object = this; object; object = object->GetParent())
        if (includeInactive || object->activeInHierarchy)
            if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}

template <class T>
T* GameObject::GetComponentInChildren(bool includeInactive) const {
    for (GameObject* object : GetHierarchy(includeInactive))
        if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}

template <class T>
std::vector<T*> GameObject::GetComponentsInChildren(bool includeInactive) const {
    std::vector<T*> all;
    for (GameObject* object : GetHierarchy(includeInactive))
        for (T* found : object->GetComponents<T>()) all.push_back(found);
    return all;
}
