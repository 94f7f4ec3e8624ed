#pragma once
#include "engine/objects/Object.h"

class Component;
class Scene;
class Transform;

// A thing in a scene: a name, a place among others (its transform) and components, which make it what it is.
class GameObject final : public Object {
public:
    static void Describe(Description<GameObject>& type);

    // In the given scene, or in the active one.
    static GameObject& Make(std::string name, Scene* scene = nullptr);
    static GameObject& Make(std::string name, Transform& parent);

    Transform& GetTransform() const { return *transform; }
    Scene* GetScene() const;

    bool IsActive() const { return active; }
    bool IsActiveInHierarchy() const { return activeInHierarchy; }
    void SetActive(bool activate);
    int GetDeactivations() const { return deactivations; }  // routines end when it rises

    Component& AddComponent(const Type& type);
    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(TypeOf<T>()));
    }

    void SetComponentIndex(Component& component, std::size_t index);  // the transform stays in front

    // Look-ups are by class, base class or interface.
    const std::vector<Component*>& GetComponents() const { return components; }
    template <class T>
    T* GetComponent() const;
    Component* GetComponent(const Type& type, int index = 0) const;  // the first, the second...
    template <class T>
    std::vector<T*> GetComponents() const;
    template <class T>
    T& Need() const;  // what others can't do without: fails like a reference to nothing, and says of whom
    template <class T>
    T* GetComponentInParent(bool includeInactive = false) const;  // itself first, then upwards
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const;  // itself first, parents before children
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const;

    // Itself and all below it, parents before children.
    std::vector<GameObject*> GetHierarchy(bool includeInactive = true) const;
    GameObject* GetParent() const;

    Text tag = "Untagged";
    int layer = 0;
    bool isStatic = false;

protected:
    void BeforeDestruction() override;

private:
    friend class Component;
    friend class Lifecycle;
    friend class Transform;
    friend class Scene;

    static GameObject& Make(std::string name, Scene* scene, Transform* parent);
    void Replace(Transform& newTransform);
    void Collect(std::vector<GameObject*>& into, bool includeInactive) const;

    std::vector<Component*> components;  // the transform always first
    Transform* transform = nullptr;
    Scene* scene = nullptr;  // of a root; all others ask upwards
    bool active = true, activeInHierarchy = false;
    int deactivations = 0;
};
